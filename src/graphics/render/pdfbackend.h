// Writes a graph as a PDF file.
#pragma once

#include "graphics/render/marks.h"
#include "graphics/render/pdfdocument.h"

#include <span>

// Holds what must outlast a single mark: the page size for turning y around, the current clip, and
// the area that finished() turns into the page box.
class PdfBackend final : public GraphBackend {
public:
    explicit PdfBackend(TextEdges edges = {}) : edges(std::move(edges)) {}

    QByteArray finished() const {
        // A plain page keeps exactly its own size; otherwise texts that stick out widen the box.
        const QRectF shown = plain ? QRectF({0, 0}, page) : area;
        // The bottom left in the marks' coordinates is the lower left corner of the page. Aligning
        // rounds outwards, so that nothing at the rim is cut off.
        return pdf.finished(QRectF(up(shown.bottomLeft()), shown.size()).toAlignedRect());
    }

    bool shows(const QRectF &box) const override { return QRectF({0, 0}, page).intersects(box); }
    void begin(const PageMark &) override;
    void end() override {}
    void frame(const FrameMark &) override;
    void beginClip(const QRectF &) override;
    void endClip() override;
    void symbol(const SymbolMark &) override;
    void line(const LineMark &) override;
    void polyline(const PolylineMark &) override;
    void polygon(const PolygonMark &) override;
    void rectangle(const RectangleMark &) override;
    void arc(const ArcMark &) override;
    void sector(const SectorMark &) override;
    void ellipse(const EllipseMark &) override;
    void bubble(const BubbleMark &) override;
    void matrix(const MatrixMark &) override;
    void text(const TextMark &) override;
    void rotatedText(const RotatedTextMark &) override;
    void colorBar(const ColorBarMark &) override;

private:
    // The region handed to filepath() along with the points of long paths.
    QRectF seen() const { return clipped ? clip : QRectF({0, 0}, page); }
    // The page counts upwards.
    QPointF up(QPointF p) const { return {p.x(), page.height() - p.y()}; }
    QByteArray rect(const QRectF &r) const { return tokens(up(r.bottomLeft()), r.width(), r.height()); }
    QByteArray pathThrough(std::span<const QPointF> points) const;
    void paint(const QByteArray &pen, const Fill &fill, const QByteArray &path);

    TextEdges edges;
    PdfDocument pdf;
    QSizeF page;
    // Meaningful only while `clipped` is set.
    QRectF clip;
    QRectF area; // as in SVG
    // For texts that bring no size of their own.
    double fontsize = 0;
    bool plain = false, clipped = false;
};
