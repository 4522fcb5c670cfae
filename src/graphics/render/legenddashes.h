// Without colours a legend tells its lines apart by their dashes.
#pragma once

#include "graphics/graphmodel.h"

#include <map>

// The dashes of the lines, by their colour; none in a graph with colours. What the legend doesn't
// name is to have the style Custom: a single line stays solid, a curve has the dashes of confidence limits.
std::map<Argb, TStrokeDash> legenddashes(const grcontext &g);

// The graph's items with these dashes. Lines that go on where the last in their colour ended become one, as
// the dashes would begin anew with each.
std::vector<grobject> withlegenddashes(const grcontext &g);
