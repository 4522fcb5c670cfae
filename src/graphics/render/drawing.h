// What the steps of one drawgraph share.
#pragma once

#include "graphics/graphmodel.h"
#include "graphics/render/marks.h"
#include "graphics/ticks.h"

#include <QFontMetricsF>

struct Drawing {
    const grcontext &g;
    GraphBackend &out;
    QFontMetricsF font;
    double W, H;                 // the picture's size
    const grobject *firstmatrix; // the PDF shows this one for every matrix
    std::shared_ptr<const MatrixMark> firstmark;

    QSizeF textsize(const QString &text) const { return {font.horizontalAdvance(text), font.height()}; }

    // The PDF, which knows no anchors, starts where the text of that size begins.
    void text(const QString &text, Argb color, const QRectF &box, QPointF at, TextMark::Anchor anchor,
              TextMark::Form form) const;
};

void drawitem(const Drawing &drawing, const grobject &item);
void drawtext(const Drawing &drawing, const grobject &item); // every kind of text in the plot area
void drawtoplabels(const Drawing &drawing);

void drawpolygon(const Drawing &drawing, const grobject &item);
void drawrect(const Drawing &drawing, const grobject &item);
void drawarc(const Drawing &drawing, const grobject &item);
void drawsector(const Drawing &drawing, const grobject &item);
void drawellipse(const Drawing &drawing, const grobject &item);
void drawcolcircle(const Drawing &drawing, const grobject &item);
void drawbubble(const Drawing &drawing, const grobject &item);

void drawgrid(const Drawing &drawing);
void drawaxes(const Drawing &drawing);
std::vector<AxisTick> yticks(const grcontext &g);
QStringList colorscalenumbers(const grcontext &g);                   // from the bottom up
int everytoplabel(const Drawing &drawing, const QStringList &names); // only each so manieth has room

// The vertices in pixels, to single precision.
std::vector<QPointF> vertices(const grcontext &g, const grobject &item);

// Null when the matrix has no part inside the viewport.
std::shared_ptr<const MatrixMark> matrixmark(const grcontext &g, const grobject &item);
