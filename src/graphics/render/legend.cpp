/*
 * Fits the legend's entries into the space above the plot area and draws them. The constructor
 * tries one font size after another, with setFontsize measuring the texts and arrange placing them
 * in columns, until one arrangement has room. It leaves `rows`, `columns` and `shown` behind, and
 * draw relies on these three belonging together.
 */
#include "graphics/render/legend.h"

#include "graphics/colormaps.h"
#include "graphics/render/drawgraph.h"
#include "graphics/render/legenddashes.h"
#include "graphics/viewport.h"

Legend::Legend(const grcontext &g) : g(g) {
    constexpr double smallestFont = 8;
    const int count = static_cast<int>(g.legendstringlist.size());
    const double W = g.bitmapsize.width(), H = g.bitmapsize.height();

    // Size 12 goes on to 10, 9 and 8. The last size may fill half of the picture's height instead
    // of a third.
    for (double size = g.fontsize;; size = std::max(smallestFont, std::floor(0.9 * size))) {
        setFontsize(size);
        const bool last = size <= smallestFont;
        const double room = std::max(topMargin, last ? H / 2 : H / 3);
        rows = std::min(3, count);
        // Four columns span the plot area; more stand closer, and long texts push them on.
        if (bottom() <= room && arrange(sideMargin, (W - 2 * sideMargin) / std::max(4, (count + 2) / 3)))
            return;
        for (rows = 1; rows <= count && bottom() <= room; ++rows)
            if (arrange(10, 0)) return;
        if (last) break;
    }
    // The loop ended one past the last number of rows it tried. arrange may fail again here, but
    // `shown` then tells how many entries have room.
    rows = std::max(1, rows - 1);
    arrange(10, 0);
}

void Legend::setFontsize(double size) {
    const QFontMetricsF font(graphfont(g.font, size));
    fontsize = size;
    lineheight =
        size < g.fontsize ? std::ceil(0.9 * font.height()) : std::max(12.0, std::ceil(0.9 * font.height()));
    widths.clear();
    for (const QString &text : g.legendstringlist) widths.push_back(font.horizontalAdvance(text));
}

bool Legend::arrange(double left, double leastDistance) {
    columns.clear();
    double end = 0;
    for (std::size_t i = 0; i < widths.size(); ++i) {
        // A new column starts 10 pixels after the longest text so far, or further right at its
        // regular place. With two rows, left 10 and widths 50 and 80, the first column ends at 10
        // + 24 + 80 = 114 and the second starts at 124.
        if (i % rows == 0) columns.push_back(std::max(left + columns.size() * leastDistance, end + 10));
        end = std::max(end, columns.back() + sampleWidth + widths[i]);
        // The first column may overrun the picture, so that at least its entries are shown.
        if (end > g.bitmapsize.width() && columns.size() > 1) return false;
        shown = static_cast<int>(i) + 1;
    }
    return end <= g.bitmapsize.width();
}

void Legend::draw(const Drawing &drawing) const {
    const QFontMetricsF font(graphfont(g.font, fontsize));
    const std::map<Argb, TStrokeDash> dashes = legenddashes(g);
    for (int i = 0; i < shown; ++i) {
        const QPointF sample(columns[i / rows], top + lineheight * (i % rows + 0.5));
        // The dots take the place of the last entry with room: with 5 of 8 shown, four names stand
        // before them.
        const bool dots = i == shown - 1 && shown < g.legendstringlist.size();
        // The colours count from 1, the texts from 0.
        const Argb color = i < g.legendcolors.size() ? g.legendcolors[i + 1] : black;
        LineMark line{sample, sample + QPointF(20, 0), g.colors ? color : graycolor(color), 4,
                      TStrokeDash::Solid};
        if (const auto dash = dashes.find(color); dash != dashes.end())
            line = {line.from, line.to, black, static_cast<double>(g.penwidth), dash->second};
        if (!dots) drawing.out.line(line);

        TextMark name(dots ? "..." : g.legendstringlist[i], black, font,
                      sample + QPointF(sampleWidth, -font.height() / 2), TextMark::Anchor::Start);
        name.fontsize = fontsize;
        drawing.out.text(name);
    }
}
