// The room around the plot area, which grows where a text needs it: up to a third of the picture on each
// side.
#pragma once

#include "graphics/graphmodel.h"

#include <QFontMetricsF>

// Sets the graph's margins and its scale.
void fitmargins(grcontext &g, const QFontMetricsF &font);

// Steep names end below their tick, others are centred under it.
inline bool steepnames(const grcontext &g) { return g.vertfontrotation > 30; }

// The name without its middle when it is longer than the room.
QString fittedname(const QString &name, const QFontMetricsF &font, double room);

// The distance from the bottom of the plot area to the top of the x axis's title.
double xtitledistance(const QFontMetricsF &font);
