#include "windows/shared/presencetable.h"

#include "dialogs/dialogs.h"
#include "document/savefiles.h"
#include "graphics/render/svgdocument.h"

#include <QFontMetricsF>
#include <QPainter>

#include <cmath>

namespace {

constexpr int halfMark = 8;

QByteArray line(int x1, int y1, int x2, int y2, double width) {
    SvgElement element("line");
    element.set("x1", x1).set("y1", y1).set("x2", x2).set("y2", y2);
    return element.set("stroke-width", width).set("stroke", "black").empty(" />");
}

QByteArray name(SvgElement placed, const QString &text, int size, bool endsThere) {
    placed.set("font-size", size).set("fill", "black").set("font-family", "Arial");
    if (endsThere) placed.set("text-anchor", "end");
    return placed.with(text);
}

// The names' room has a tenth to spare, as the reader's font may be a wider one.
int roomFor(const QStringList &names, int size) {
    QFont font("Arial");
    font.setPixelSize(size);
    font.setHintingPreference(QFont::PreferNoHinting);
    const QFontMetricsF metrics(font);
    double longest = 0;
    for (const QString &text : names) longest = std::max(longest, metrics.horizontalAdvance(text));
    return static_cast<int>(std::ceil(1.1 * longest));
}

void drawMark(SvgDocument &svg, int x, int y, Presence presence) {
    if (presence == Presence::Crossed) {
        svg.line(line(x - halfMark, y - halfMark, x + halfMark, y + halfMark, 1));
        svg.line(line(x + halfMark, y - halfMark, x - halfMark, y + halfMark, 1));
    } else if (presence != Presence::White) {
        SvgElement square("rect");
        square.set("x", x - halfMark)
            .set("y", y - halfMark)
            .set("width", 2 * halfMark)
            .set("height", 2 * halfMark);
        square.set("fill", presence == Presence::Grey ? "gray" : "black").set("stroke", "none");
        svg.line(square.empty(" />"));
    }
}

} // namespace

void paintPresence(QPainter &painter, const QRect &cell, Presence presence) {
    const QRect inner = cell.adjusted(1, 1, -1, -1);
    painter.fillRect(inner, presence == Presence::Black  ? Qt::black
                            : presence == Presence::Grey ? Qt::darkGray
                                                         : Qt::white);
    if (presence != Presence::Crossed) return;
    painter.setPen(Qt::black);
    painter.drawLine(inner.topLeft(), inner.bottomRight());
    painter.drawLine(inner.topRight(), inner.bottomLeft());
}

QByteArray presenceDrawing(const PresenceTable &table, const PresenceLayout &layout) {
    constexpr int top = 100, colnameSize = 12, colnameEnd = 96, half = presenceWidth / 2;
    const int rows = table.cells.rows(), columns = table.cells.columns();
    const int bottom = top + presenceWidth * rows;
    const int rownameRoom = roomFor(table.rownames, layout.nameSize);
    const int left =
        layout.namesEndThere ? layout.left : std::max(layout.left, layout.nameX + rownameRoom - half);
    const auto xOf = [&](int column) { return left + presenceWidth * column; };

    SvgDocument svg;
    for (int k = 1; k <= columns; ++k) {
        svg.line(line(xOf(k), top, xOf(k), bottom, layout.lineWidth));
        const QByteArray turn = "translate(" + QByteArray::number(xOf(k) - 3) + ","
                              + QByteArray::number(colnameEnd) + "),rotate(90)";
        svg.line(name(SvgElement("text").set("transform", turn), table.colnames[k - 1], colnameSize, true));
    }
    for (int r = 1; r <= rows; ++r) {
        const int y = top + presenceWidth * r - half;
        svg.line(line(xOf(1) - half, y, xOf(columns) + half, y, layout.lineWidth));
        svg.line(name(SvgElement("text").set("x", layout.nameX).set("y", y + 5), table.rownames[r - 1],
                      layout.nameSize, layout.namesEndThere));
        for (int k = 1; k <= columns; ++k) drawMark(svg, xOf(k), y, table.cells[r][k]);
    }

    // The page grows to the left and upwards for long names.
    const int pageLeft = layout.namesEndThere ? std::min(0, layout.nameX - rownameRoom) : 0;
    const int pageTop = std::min(0, colnameEnd - roomFor(table.colnames, colnameSize));
    return svg.finished(QRect(pageLeft, pageTop, xOf(columns) + layout.right - pageLeft, bottom - pageTop));
}

void savePresenceDrawing(const PresenceTable &table, const PresenceLayout &layout) {
    const QString path = chooseOutput("Save as SVG", {}, {"SVG (*.svg)"}, withExtension(".svg"));
    if (path.isEmpty()) return;
    const QString failure = saveFiles(path, {{"", presenceDrawing(table, layout)}});
    if (!failure.isEmpty()) dialogs().error(failure);
}
