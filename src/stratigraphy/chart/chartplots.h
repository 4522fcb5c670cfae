// The eight kinds of plot that a panel of the stratigraphic chart can hold.
#pragma once

#include "graphics/render/marks.h"
#include "stratigraphy/chart/chartlayout.h"

class QFontMetricsF;

namespace stratigraphy {

// A panel's plot area, and the levels and values that it spans.
struct Frame {
    QRectF area;
    LevelRange levels;
    bool depths;
    double xstart = 0, xend = 100;

    double dconvert(double level) const {
        const double distance = (level - levels.least) / (levels.greatest - levels.least) * area.height();
        return depths ? area.top() + distance : area.bottom() - distance;
    }
    double xconvert(double value) const {
        return area.left() + area.width() * (xstart == xend ? 0.5 : (value - xstart) / (xend - xstart));
    }
    QPointF transpoint(double level, double value) const { return {xconvert(value), dconvert(level)}; }
    bool inside(double level, double value) const {
        return levels.least <= level && level <= levels.greatest && xstart <= value && value <= xend
            && !num::isMissing(value);
    }
    double cut(double level) const { return std::clamp(level, levels.least, levels.greatest); }
};

// Nothing reaches beyond the plot area but the rim of a dot or a bar, and a zone's name.
void drawplot(PlotType type, const PanelData &data, const Frame &frame, const QFontMetricsF &font,
              GraphBackend &out);

// Text that reads upwards.
void TextOutA(QPointF centre, const QString &text, const QFontMetricsF &font, GraphBackend &out);

} // namespace stratigraphy
