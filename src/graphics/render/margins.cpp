#include "graphics/render/margins.h"

#include "graphics/render/drawing.h"
#include "graphics/render/fixedtext.h"
#include "graphics/render/legend.h"
#include "graphics/render/spanlabels.h"
#include "graphics/ticks.h"
#include "graphics/viewport.h"

#include <QtMath>

#include <algorithm>

namespace {

// A text that points into a margin from `depth` inside the plot area.
struct Reaching {
    QString text;
    double depth = 0;
};

// Of thousands of texts only those with the most letters are measured.
double reach(std::vector<Reaching> texts, const QFontMetricsF &font, double share = 1) {
    const auto guess = [letter = font.averageCharWidth() * share](const Reaching &t) {
        return letter * static_cast<double>(t.text.size()) - t.depth;
    };
    const auto measured = texts.begin() + std::min<std::ptrdiff_t>(std::ssize(texts), 50);
    std::ranges::nth_element(texts, measured, std::greater(), guess);
    double most = 0;
    for (auto t = texts.begin(); t != measured; ++t)
        most = std::max(most, font.horizontalAdvance(t->text) * share - t->depth);
    return most;
}

double reach(const QStringList &names, const QFontMetricsF &font, double share = 1) {
    std::vector<Reaching> texts;
    for (const QString &name : names) texts.push_back({name});
    return reach(std::move(texts), font, share);
}

double rise(const grcontext &g) { return std::sin(qDegreesToRadians(1.0 * g.vertfontrotation)); }

double forYNumbers(const grcontext &g, const QFontMetricsF &font) {
    if (g.centerAx) return 0;
    QStringList numbers;
    for (const AxisTick &tick : yticks(g)) numbers.append(tick.number);
    const bool titled = !(g.flipaxes ? g.xlabeltext : g.ylabeltext).isEmpty();
    return reach(numbers, font) + 7 + (titled ? font.height() : 0);
}

// Steep names end below their tick, so the first ones reach to the left of it.
double forSlantedNames(const grcontext &g, const QFontMetricsF &font, const QStringList &names) {
    const auto atScale = [&](double scalex) {
        std::vector<Reaching> texts;
        for (int i = 1; i <= names.size(); ++i)
            if (const double x = i + g.xlabeloffset; x >= g.xscalestart)
                texts.push_back({names[i - 1], (x - g.xscalestart) * scalex - 5});
        return reach(std::move(texts), font, std::sqrt(1 - rise(g) * rise(g)));
    };
    // A wider margin takes up to a third from the plot area, which brings the ticks closer to it.
    return atScale(g.scalex) > sideMargin ? atScale(g.scalex * 2 / 3) : 0;
}

double forColorScale(const grcontext &g, const QFontMetricsF &font) {
    return std::clamp(std::ceil(18 + reach(colorscalenumbers(g), font)), sideMargin,
                      std::max(sideMargin, g.bitmapsize.width() / 4.0));
}

void makeRoomForAxes(const grcontext &g, const QFontMetricsF &font, QMarginsF &needed) {
    const QStringList columns = g.xlabels ? g.xlabelstringlist.mid(0, g.M) : QStringList();
    const QStringList rows = g.ylabels ? g.ylabelstringlist.mid(0, g.N) : QStringList();
    if (g.ylabels || (g.xlabels && g.flipaxes)) {
        needed.setLeft(reach(g.flipaxes ? rows + columns : rows, font) + 3);
    } else {
        needed.setLeft(forYNumbers(g, font));
        // The plot area moves rather than shrinks, so that maps and shapes keep their proportions.
        if (!g.colorscale)
            needed.setRight(std::clamp(2 * sideMargin - std::ceil(needed.left()), 30.0, sideMargin));
    }
    if (!g.flipaxes && steepnames(g) && g.vertfontrotation < 90)
        needed.setLeft(std::max(needed.left(), forSlantedNames(g, font, columns)));
    if (g.xlabels && !g.flipaxes)
        needed.setBottom(3 + reach(columns, font, rise(g))
                         + font.ascent() * std::sqrt(1 - rise(g) * rise(g)));
    else
        needed.setBottom(xtitledistance(font) + font.height());
}

double forTurnedTexts(const grcontext &g, const QFontMetricsF &font) {
    std::vector<Reaching> texts;
    for (const grobject &item : g.grobjects)
        if (standsabove(g, item))
            texts.push_back({item.detail().text, -8});
        else if (item.otyp == otype::TxtRot && !g.frame && item.detail().span == 0
                 && !outsideview(g, item.x1, item.y1))
            texts.push_back({item.detail().text, (g.yscaleend - item.y1) * g.scaley});
    return reach(std::move(texts), font, rise(g));
}

// How far fixed texts reach beyond the picture's sides. Those near its middle would hardly move if the plot
// area became smaller.
double beyondSides(const grcontext &g, const QFontMetricsF &font) {
    std::vector<Reaching> texts;
    for (const grobject &item : g.grobjects) {
        if (!isfixedtext(item) || !item.visible || outsideview(g, namedpoint(g, item))) continue;
        const auto [top, anchor] = fixedplace(g, item, font.height());
        if (anchor == TextMark::Anchor::Middle) continue;
        const double room = anchor == TextMark::Anchor::End ? top.x() : g.bitmapsize.width() - top.x();
        if (g.bitmapsize.width() / 2.0 - room < g.width / 6) continue;
        texts.push_back({item.detail().text, room - 2});
    }
    return reach(std::move(texts), font);
}

// All margins grow alike, so that a pie stays round; it keeps half of its size.
void makeRoomAround(grcontext &g, const QFontMetricsF &font) {
    setscale(g);
    double spare = std::floor(std::min(g.width, g.height) / 4);
    while (spare > 0) {
        const double more = std::min(std::ceil(beyondSides(g, font)), spare);
        if (more == 0) return;
        g.margins += more;
        spare -= more;
        setscale(g);
    }
}

// What the numbers beside a square map take from its width goes from its height too.
void keepSquare(grcontext &g) {
    setscale(g);
    g.margins.setBottom(g.margins.bottom() + std::max(0.0, g.height - g.width));
}

} // namespace

void fitmargins(grcontext &g, const QFontMetricsF &font) {
    const double W = g.bitmapsize.width(), H = g.bitmapsize.height();
    const auto limited = [](double needed, double usual, double picture) {
        return std::max(usual, std::min(std::ceil(needed), std::floor(picture / 3)));
    };
    g.margins = usualMargins;
    setscale(g);
    const bool squareMap = g.colorscale && !g.xlabels && g.width == g.height;

    QMarginsF needed(0, 0, sideMargin, 0);
    if (g.axes && !g.ternary) makeRoomForAxes(g, font, needed);
    if (showscale(g) && !g.ternary) needed.setRight(forColorScale(g, font));
    g.spansturned = turnedspans(g, font);
    const QSizeF spans = roomforspans(g, font);
    g.margins = {limited(std::max(needed.left(), spans.width()), sideMargin, W),
                 limited(spans.height(), topMargin, H), needed.right(),
                 limited(needed.bottom(), topMargin, H)};
    if (g.axes && g.legend && !g.ternary)
        g.margins.setTop(std::max(g.margins.top(), std::ceil(Legend(g).bottom())));
    if (squareMap) keepSquare(g);
    if (!g.frame && !g.axes) makeRoomAround(g, font);

    // As the plot area shrinks, the texts in it come closer to its top.
    for (int pass = 1; pass <= 3; ++pass) {
        setscale(g);
        const double top = limited(forTurnedTexts(g, font) + pass - 1, g.margins.top(), H);
        if (top == g.margins.top()) return;
        g.margins.setTop(top);
    }
    setscale(g);
}

QString fittedname(const QString &name, const QFontMetricsF &font, double room) {
    return font.horizontalAdvance(name) <= room + 1 ? name : font.elidedText(name, Qt::ElideMiddle, room);
}

double xtitledistance(const QFontMetricsF &font) { return std::max(25.0, font.height() + 5); }
