// The one walk over the stratigraphic chart, behind its picture on the screen and its SVG and PDF files.
#pragma once

#include "document/stratchart.h"
#include "graphics/render/marks.h"

namespace stratigraphy {

// It follows the numbers on the axes. Nothing when a picture of it would be too large.
std::optional<QSize> chartsize(const StratChart &chart);

// For a usable chart that has a size. A panel without its columns gets only its title and level axes.
void redrawchart(const StratChart &chart, GraphBackend &out);

} // namespace stratigraphy
