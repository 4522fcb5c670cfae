// Moves a graph's point labels apart.
#pragma once

#include "graphics/graphmodel.h"

#include <QFontMetricsF>

// The visible Txt items whose anchor lies in the viewport get places beside their points where they cover
// neither each other nor other labelled points. More than 200 labels stay where they are.
void placelabels(grcontext &g, const QFontMetricsF &font);
