/*
 * Places texts by their font's measures and breaks compound marks into single lines. The default
 * grid, axis and errorBar call line once for each part, so a back end that implements line draws
 * them too.
 */
#include "graphics/render/marks.h"

QList<double> dashpattern(TStrokeDash style) {
    switch (style) {
    case TStrokeDash::Dash:
        return {4, 2};
    case TStrokeDash::Dot:
        return {1, 2};
    case TStrokeDash::DashDot:
        return {4, 2, 1, 2};
    case TStrokeDash::DashDotDot:
        return {4, 2, 1, 2, 1, 2};
    case TStrokeDash::LongDash:
        return {12, 3};
    default:
        return {};
    }
}

TextMark::TextMark(const QString &text, Argb color, const QFontMetricsF &font, QPointF top, Anchor anchor)
    : text(text),
      color(color),
      anchor(anchor),
      box(top, QSizeF(font.horizontalAdvance(text), font.height())),
      baseline(top + QPointF(0, font.ascent())) {
    // Only the box moves: an End text 40 wide with its top at x = 100 spans 60 to 100, while its
    // baseline point stays at 100.
    box.translate(anchor == Anchor::End ? -box.width() : anchor == Anchor::Middle ? -box.width() / 2 : 0, 0);
}

// The ascent turns with the text: at 90 degrees the baseline starts that far to the left of the
// corner.
RotatedTextMark::RotatedTextMark(const QString &text, Argb color, const QFontMetricsF &font, QPointF corner,
                                 double angle)
    : text(text),
      color(color),
      corner(corner),
      angle(angle),
      size(font.horizontalAdvance(text), font.height()),
      baseline(corner + QTransform().rotate(angle).map(QPointF(0, font.ascent()))) {}

void GraphBackend::grid(const std::vector<QLineF> &lines) {
    for (const QLineF &each : lines) line({each.p1(), each.p2(), grey, 1, TStrokeDash::Dash});
}

void GraphBackend::axis(const std::vector<QLineF> &lines) {
    for (const QLineF &each : lines) line({each.p1(), each.p2(), black, 1, TStrokeDash::Solid});
}

void GraphBackend::errorBar(const ErrorBarMark &mark) {
    for (const QLineF &each : mark.lines()) line({each.p1(), each.p2(), mark.color, mark.width, mark.style});
}
