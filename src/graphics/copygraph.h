// Graphs that outlive the window that drew them.
#pragma once

#include "graphics/graphmodel.h"

// A copy without label lists, legend colours, ternary corner labels and frame colour.
grcontext copygraph(const grcontext &g);

void appendobjects(grcontext &g, const std::vector<grobject> &objects);
