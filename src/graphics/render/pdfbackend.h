// Writes a graph as a PDF file.
#pragma once

#include "graphics/render/marks.h"
#include "graphics/render/pdfdocument.h"

class PdfBackend final : public GraphBackend {
public:
    QByteArray finished() const {
        const QRectF shown = plain ? QRectF({0, 0}, page) : area;
        return pdf.finished(QRectF(up(shown.bottomLeft()), shown.size()).toAlignedRect());
    }

    void begin(const PageMark &) override;
    void end() override {}
    void frame(const FrameMark &) override;
    void beginClip(const QRectF &plotArea, bool framed) override;
    void endClip() override;
    void grid(const std::vector<QLineF> &) override;
    void axis(const std::vector<QLineF> &) override;
    void symbol(const SymbolMark &) override;
    void image(const ImageMark &) override {}
    void line(const LineMark &) override;
    void errorBar(const ErrorBarMark &) override;
    void polyline(const PolylineMark &) override;
    void polygon(const PolygonMark &) override;
    void rectangle(const RectangleMark &) override;
    void arc(const ArcMark &) override;
    void sector(const SectorMark &) override;
    void ellipse(const EllipseMark &) override;
    void colcircle(const EllipseMark &) override;
    void bubble(const BubbleMark &) override;
    void matrix(const MatrixMark &) override;
    void text(const TextMark &) override;
    void rotatedText(const RotatedTextMark &) override;
    void colorBar(const ColorBarMark &) override;
    void legendSample(const LineMark &) override;

private:
    // The page counts upwards.
    QPointF up(QPointF p) const { return {p.x(), page.height() - p.y()}; }
    QByteArray rect(const QRectF &r) const { return tokens(up(r.bottomLeft()), r.width(), r.height()); }
    QByteArray strokes(const QLineF *first, const QLineF *last) const;
    void solid();

    PdfDocument pdf;
    QSizeF page;
    QMarginsF margins;
    QRectF area; // as in SVG
    double fontsize = 0;
    bool dashed = false; // the dash pattern in force
    bool hasImage = false;
    bool plain = false;
};
