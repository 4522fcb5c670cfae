// Writes a graph as an SVG file.
#pragma once

#include "graphics/render/marks.h"
#include "graphics/render/svgdocument.h"

// Collects the whole file in memory while the marks arrive; finished may be called once the
// drawing is done.
class SvgBackend final : public GraphBackend {
public:
    explicit SvgBackend(TextEdges edges = {}) : edges(std::move(edges)) {}

    QByteArray finished() const {
        // A plain graph keeps exactly its page, even if texts reach beyond it. Otherwise the
        // rectangle is rounded outwards, so a left edge of -3.2 becomes -4 and no text is cut.
        return svg.finished((plain ? QRectF({0, 0}, page) : area).toAlignedRect());
    }

    // Tests against the page, not the current clip.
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
    // The part of the page where a path can show at the moment.
    QRectF seen() const { return clipped ? clip : QRectF({0, 0}, page); }

    TextEdges edges;
    SvgDocument svg;
    QSizeF page;
    QRectF clip; // the last one defined
    // The number of clip paths defined, and so also the id of the last.
    int clips = 0;
    QRectF area; // the page, and the texts around the plot area that reach beyond it
    double fontsize = 0;
    bool plain = false, clipped = false;
};
