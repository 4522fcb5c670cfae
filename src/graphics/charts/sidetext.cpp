#include "graphics/charts/sidetext.h"

#include <numbers>

void addsidetext(grcontext &g, Layer layer, Argb color, QPointF point, Side side, const QString &text) {
    addtext(g, layer, color, point.x(), point.y(), text);
    grdetail detail = g.grobjects.back().detail();
    detail.r = 3;
    detail.a1 = static_cast<int>(side) * std::numbers::pi / 4;
    g.grobjects.back().setDetail(std::move(detail));
}
