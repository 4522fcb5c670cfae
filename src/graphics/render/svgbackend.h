// Writes a graph as an SVG file.
#pragma once

#include "graphics/render/marks.h"
#include "graphics/render/svgdocument.h"

class SvgBackend final : public GraphBackend {
public:
    QByteArray finished() const {
        return svg.finished((plain ? QRectF({0, 0}, page) : area).toAlignedRect());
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
    void colcircle(const EllipseMark &mark) override { ellipse(mark); }
    void bubble(const BubbleMark &) override;
    void matrix(const MatrixMark &) override;
    void text(const TextMark &) override;
    void rotatedText(const RotatedTextMark &) override;
    void colorBar(const ColorBarMark &) override;
    void legendSample(const LineMark &) override;

private:
    SvgDocument svg;
    QSizeF page;
    QMarginsF margins;
    QRectF area; // the page, and the texts around the plot area that reach beyond it
    double fontsize = 0;
    bool plain = false;
};
