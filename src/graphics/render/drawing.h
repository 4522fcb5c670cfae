// What the steps of one drawgraph share.
#pragma once

#include "graphics/graphmodel.h"
#include "graphics/render/marks.h"
#include "graphics/render/narrowbars.h"
#include "graphics/ticks.h"

#include <QFontMetricsF>

struct Drawing {
    const grcontext &g;
    GraphBackend &out;
    QFontMetricsF font;
    double W, H; // the picture's size
    QRectF room; // for the items: within the frame, or without one the whole picture
    double bubblescale;
    NarrowBars narrowbars;

    QSizeF textsize(const QString &text) const { return {font.horizontalAdvance(text), font.height()}; }

    void text(const QString &text, QPointF top, TextMark::Anchor anchor, Argb color = black) const {
        out.text({text, color, font, top, anchor});
    }
    // The text's middle line is at `at`.
    void textAtRow(const QString &text, QPointF at, TextMark::Anchor anchor, Argb color = black) const {
        this->text(text, at - QPointF(0, font.height() / 2), anchor, color);
    }
};

inline QRectF plotarea(const Drawing &drawing) {
    return QRectF(0, 0, drawing.W, drawing.H) - drawing.g.margins;
}

void drawitem(const Drawing &drawing, const grobject &item);
bool standsonframe(const grcontext &g, const grobject &item); // a point or error bar, which is drawn whole
void drawtext(const Drawing &drawing, const grobject &item);  // every kind of text in the plot area
bool standsabove(const grcontext &g, const grobject &item);   // a Toplabel, with its place in view
void drawtoplabels(const Drawing &drawing);

// An area or curve, which is cut there also without a frame.
bool leavesplotarea(const Drawing &drawing, const grobject &item);

void drawpolygon(const Drawing &drawing, const grobject &item);
void drawrect(const Drawing &drawing, const grobject &item);
void drawarc(const Drawing &drawing, const grobject &item);
void drawsector(const Drawing &drawing, const grobject &item);
void drawellipse(const Drawing &drawing, const grobject &item);
void drawcolcircle(const Drawing &drawing, const grobject &item);
void drawbubble(const Drawing &drawing, const grobject &item);
double bubbleradius(const Drawing &drawing, const grobject &item); // in pixels
void drawmatrix(const Drawing &drawing, const grobject &item);

void drawgrid(const Drawing &drawing);
void drawaxes(const Drawing &drawing);
bool showscale(const grcontext &g); // of colours
void drawcolorscale(const Drawing &drawing);
std::vector<AxisTick> yticks(const grcontext &g);
QStringList colorscalenumbers(const grcontext &g);                   // from the bottom up
int everytoplabel(const Drawing &drawing, const QStringList &names); // 3: there is room for every third

// The vertices in pixels, to single precision.
std::vector<QPointF> vertices(const grcontext &g, const grobject &item);
