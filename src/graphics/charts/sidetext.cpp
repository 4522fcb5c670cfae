/*
 * Appends a visible text whose side of the point is stored as an angle, 45 degrees per Side step:
 * Above, 2, becomes pi / 2.
 */
#include "graphics/charts/sidetext.h"

#include <numbers>

void addsidetext(grcontext &g, Layer layer, Argb color, QPointF point, Side side, const QString &text) {
    grobject item = makeItem(otype::Txt, layer, color, point.x(), point.y(), point.x(), point.y());
    item.visible = true;
    append(g, std::move(item),
           {.x1r = point.x(),
            .y1r = point.y(),
            .r = 3,
            .a1 = static_cast<int>(side) * std::numbers::pi / 4,
            .text = text});
}
