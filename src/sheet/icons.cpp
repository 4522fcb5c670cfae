#include "sheet/icons.h"

#include <QHash>
#include <QIconEngine>
#include <QPainter>
#include <QPainterPath>

#include <cmath>
#include <functional>
#include <numbers>

namespace {

// Draws itself in a square of 16 units.
class PaintedIcon : public QIconEngine {
public:
    using Drawing = std::function<void(QPainter &)>;
    explicit PaintedIcon(Drawing draw) : draw(std::move(draw)) {}

    void paint(QPainter *painter, const QRect &rect, QIcon::Mode mode, QIcon::State) override {
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        if (mode == QIcon::Disabled) painter->setOpacity(0.4);
        painter->translate(rect.topLeft());
        painter->scale(rect.width() / 16.0, rect.height() / 16.0);
        draw(*painter);
        painter->restore();
    }
    QPixmap pixmap(const QSize &size, QIcon::Mode mode, QIcon::State state) override {
        QPixmap result(size);
        result.fill(Qt::transparent);
        QPainter painter(&result);
        paint(&painter, QRect(QPoint(), size), mode, state);
        return result;
    }
    QIconEngine *clone() const override { return new PaintedIcon(draw); }

private:
    Drawing draw;
};

QIcon letterIcon(QChar letter) {
    return QIcon(new PaintedIcon([letter](QPainter &painter) {
        painter.setPen(Qt::NoPen);
        painter.setBrush(QColor(0x2F, 0x6F, 0xC4));
        painter.drawRoundedRect(QRectF(1, 1, 14, 14), 2, 2);
        QFont font = painter.font();
        font.setPixelSize(11);
        font.setBold(true);
        painter.setFont(font);
        painter.setPen(Qt::white);
        painter.drawText(QRectF(0, 0, 16, 16), Qt::AlignCenter, letter);
    }));
}

void drawScissors(QPainter &painter) {
    painter.drawLine(QPointF(4, 1.5), QPointF(10.2, 10.6));
    painter.drawLine(QPointF(12, 1.5), QPointF(5.8, 10.6));
    painter.drawEllipse(QPointF(4.5, 12.3), 2, 2);
    painter.drawEllipse(QPointF(11.5, 12.3), 2, 2);
}

void drawSheets(QPainter &painter) {
    painter.drawPolyline(QPolygonF({{4.5, 11.5}, {1.5, 11.5}, {1.5, 1.5}, {9.5, 1.5}, {9.5, 4.5}}));
    painter.drawRect(QRectF(5.5, 5.5, 9, 9));
}

void drawClipboard(QPainter &painter) {
    painter.drawRect(QRectF(2.5, 2.5, 11, 12));
    painter.fillRect(QRectF(5, 1, 6, 3.2), painter.pen().color());
    for (const double y : {7.5, 9.5, 11.5}) painter.drawLine(QPointF(5, y), QPointF(11, y));
}

void drawSelectedCells(QPainter &painter) {
    QColor tint = painter.pen().color();
    tint.setAlphaF(0.25F);
    painter.fillRect(QRectF(1.5, 1.5, 13, 13), tint);
    painter.drawRect(QRectF(1.5, 1.5, 13, 13));
    for (const double at : {5.8, 10.2}) {
        painter.drawLine(QPointF(at, 1.5), QPointF(at, 14.5));
        painter.drawLine(QPointF(1.5, at), QPointF(14.5, at));
    }
}

// A logarithmic spiral: each whorl is three times as wide as the one inside it.
void drawAmmonite(QPainter &painter) {
    constexpr double turn = 2 * std::numbers::pi, whorls = 3;
    const auto point = [](double turns, double scale = 1) {
        const double radius = 9.9 * scale * std::pow(3, turns - whorls), angle = turn * (turns + 0.08);
        return QPointF(6.05 + radius * std::cos(angle), 6.9 - radius * std::sin(angle));
    };
    QPolygonF shell, spiral;
    for (double turns = 0; turns <= whorls; turns += 0.01) {
        spiral.append(point(turns));
        if (turns >= whorls - 1) shell.append(point(turns));
    }
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(0xF2, 0xC9, 0x8A));
    painter.drawPolygon(shell);
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(QColor(0xC8, 0x8A, 0x3C), 0.35));
    for (double turns = 1; turns < whorls - 0.1; turns += 1 / 22.0)
        painter.drawLine(point(turns), point(turns + 0.02, 1 / 3.0));
    painter.setPen(QPen(QColor(0x6E, 0x3F, 0x12), 0.7, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPolyline(spiral);
    painter.drawLine(point(whorls), point(whorls, 1 / 3.0));
}

// The symbols fill a box of 6 units around the centre.
QPainterPath outline(const QString &symbol) {
    QPainterPath path;
    const auto polygon = [&path](const QPolygonF &corners) {
        path.addPolygon(corners);
        path.closeSubpath();
    };
    const auto line = [&path](double x1, double y1, double x2, double y2) {
        path.moveTo(x1, y1);
        path.lineTo(x2, y2);
    };
    if (symbol == "Plus" || symbol == "Star") {
        line(-3, 0, 3, 0);
        line(0, -3, 0, 3);
    }
    if (symbol == "X" || symbol == "Star") {
        line(-3, -3, 3, 3);
        line(-3, 3, 3, -3);
    }
    if (symbol == "Dot" || symbol == "O") path.addEllipse(QPointF(), 3, 3);
    if (symbol == "Oval") path.addEllipse(QPointF(), 2, 3);
    if (symbol == "Square" || symbol == "Fill square") path.addRect(-3, -3, 6, 6);
    if (symbol == "Dash") path.addRect(-3, -1, 6, 2);
    if (symbol == "Bar") path.addRect(-1, -3, 2, 6);
    if (symbol == "Diamond" || symbol == "Fill diamond") polygon({{0, -3}, {3, 0}, {0, 3}, {-3, 0}});
    if (symbol == "Triangle" || symbol == "Fill triang") polygon({{0, -3}, {-3, 3}, {3, 3}});
    if (symbol == "Inv. triang" || symbol == "Fill inv. tri") polygon({{-3, -3}, {3, -3}, {0, 3}});
    return path;
}

bool isFilled(const QString &symbol) {
    return symbol.startsWith("Fill") || symbol == "Dot" || symbol == "Dash" || symbol == "Bar";
}

} // namespace

QIcon typeIcon(const QString &type) {
    static const QHash<QString, QIcon> icons = [] {
        QHash<QString, QIcon> result;
        for (const QString &name : columnTypes().mid(1)) result.insert(name, letterIcon(name.front()));
        return result;
    }();
    return icons.value(type);
}

QIcon editIcon(EditIcon icon, const QColor &color) {
    static constexpr void (*drawings[])(QPainter &) = {drawScissors, drawSheets, drawClipboard,
                                                       drawSelectedCells};
    return QIcon(new PaintedIcon([draw = drawings[static_cast<int>(icon)], color](QPainter &painter) {
        painter.setPen(QPen(color, 1.2));
        draw(painter);
    }));
}

void drawRowSymbol(QPainter &painter, const QRectF &cell, const QString &symbol, Argb color,
                   const std::array<SymbolImage, 8> &images) {
    const QString valid = validsymbol(symbol);
    if (valid.startsWith("Image")) {
        const QImage &image = images[valid.back().digitValue() - 1].image;
        if (image.isNull()) return;
        const double height = cell.height() - 2, width = height * image.width() / image.height();
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawImage(QRectF(cell.right() - 1 - width, cell.top() + 1, width, height), image);
        return;
    }
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(cell.right() - 7, cell.center().y());
    painter.setPen(QPen(toColor(color), 1));
    painter.setBrush(isFilled(valid) ? QBrush(toColor(color)) : Qt::NoBrush);
    painter.drawPath(outline(valid));
    painter.restore();
}

QIcon programIcon() { return QIcon(new PaintedIcon(drawAmmonite)); }
