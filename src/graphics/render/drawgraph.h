// The one walk over a graph, behind its picture on the screen and its SVG and PDF files alike.
#pragma once

#include "graphics/graphmodel.h"
#include "graphics/render/marks.h"

#include <QFont>

// Hands every visible part of the graph to `out`, in drawing order. False, and nothing handed over, for an
// empty viewport or a picture under 120 by 140 pixels. Spreads the graph's labels first.
bool drawgraph(grcontext &g, GraphBackend &out);

// The font that texts are measured and drawn in: the family given, or a sans serif one that is installed.
QFont graphfont(const QString &family, double pixels);
