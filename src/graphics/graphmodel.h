// The graph that every window fills: items in data coordinates, the viewport and the display settings.
#pragma once

#include "graphics/grobject.h"

#include <QMarginsF>
#include <QSize>
#include <QStringList>

#include <vector>

// The margins around the plot area, where the texts fit.
inline constexpr double sideMargin = 60, topMargin = 70;
inline constexpr QMarginsF usualMargins{sideMargin, topMargin, sideMargin, topMargin};

struct TurnedSpans {
    bool left = false, top = false;
};

struct grcontext {
    QString name;               // in the graphics basket
    QSize bitmapsize{640, 480}; // the picture in logical pixels; its view keeps this up to date
    QImage thumbnail;           // 80 by 80 pixels, made when the graph goes into the basket
    std::vector<grobject> grobjects;

    QMarginsF margins = usualMargins; // these two follow the texts when the graph is drawn
    TurnedSpans spansturned;
    double height = 0, width = 0; // the plot area in pixels, set by setscale
    double xscalestart = 0, xscaleend = 1, yscalestart = 0, yscaleend = 1; // the viewport; log10 on log axes
    double scalex = 0, scaley = 0; // pixels per data unit, set by setscale
    double ellipselevel = 95;      // percent
    double symbolsize = 1.5;       // a point symbol spans four times this
    double doublescalefact = 0;    // kept for copies and basket files
    double colorscalemin = 0, colorscalemax = 0;
    double xlabeloffset = 0;   // category label i stands at i + xlabeloffset
    int M = 0, N = 0;          // number of category labels shown along x and y
    int vertfontrotation = 90; // degrees
    int mintick = 11, mintick2 = 11;
    int penwidth = 1;
    int colorscheme = 0;  // Cold-hot, Grayscale, Flame, Autumn, Correlation
    double fontsize = 11; // pixels

    bool xlabels = false, ylabels = false; // M or N category labels in place of numbers
    bool grid = false;
    bool axes = true;       // with them the colour scale and the legend
    bool centerAx = false;  // axes through the origin
    bool colors = true;     // false: black and grey
    bool polargrid = false; // no rectangular grid
    bool colorscale = false;
    bool ternary = false;
    bool legend = false;
    bool absolutey = false;  // y numbers with their sign reversed
    bool linearizey = false; // y numbers as powers of 2
    bool pointsymbols = false;
    bool filledpoly = false;
    bool frame = true;
    bool blue = false; // frame filled with framecol
    bool nohorizaxis = false;
    bool doublescale = false;
    bool flipaxes = false; // set before the items are added: their x runs upwards and their y to the right
    bool logx = false, logy = false;
    bool countedx = false, countedy = false; // x or y numbers the items: its axis has whole steps

    QStringList xlabelstringlist, ylabelstringlist, legendstringlist;
    num::TarrayCol legendcolors; // from 1
    QString xlabeltext, ylabeltext, title;
    QString ternarylabel1, ternarylabel2, ternarylabel3;
    QString font = QStringLiteral("Segoe UI");
    Argb framecol = 0xFFADD8E6;
};

// Removes the items, with their labels and legend, and what was counted; every setting stays.
void cleargraph(grcontext &g);

void addlegend(grcontext &g, Argb color, const QString &text);

// Plot area and scale from the picture's size and the viewport.
void setscale(grcontext &g);

// Viewport from the finite bounds of all items, then setscale. The axes that the items' x or y run along get
// round numbers at their ends.
enum class Rounded { None, X, Y, Both };
void autoscale(grcontext &g, Rounded axes = Rounded::Both);

// Whether the viewport's range along that axis holds any item, or there is none to hold. While the start lies
// beyond the end, because one of them is still to be changed, each has to leave an item on its side.
bool holdsitems(const grcontext &g, Qt::Orientation axis);

double safelog10(double x); // -10 when x <= 0

// Semi-axes of an Ellipse; those of a concentration ellipse follow the graph's ellipselevel.
struct SemiAxes {
    double a, b;
};
SemiAxes semiaxes(const grcontext &g, const grobject &ellipse);
SemiAxes extent(const SemiAxes &axes, double angle); // half the width and height of the turned ellipse

// The point symbols by index 0 to 15: "Dot", "Plus", ... An empty name or -1 when there is none.
QString symbolname(int index);
int symbolindex(QStringView name);
otype symbolkind(int index);

// For what no routine below adds: an item as it stands on unflipped axes.
grobject makeItem(otype kind, Layer layer, Argb color, double x1, double y1, double x2, double y2,
                  TStrokeDash style = TStrokeDash::Solid);
void append(grcontext &g, grobject item, grdetail detail);

// What is added names its layer, where it has a choice, then its colour and its place.

void addpoint(grcontext &g, Layer layer, Argb color, double x, double y, otype pointsymbol = otype::Dot);
void addimage(grcontext &g, Layer layer, Argb color, double x, double y, int image);

// Drops a line with a missing coordinate; the other routines take what they are given.
void addline(grcontext &g, Layer layer, Argb color, double x1, double y1, double x2, double y2,
             TStrokeDash style = TStrokeDash::Solid);
void addhoribarline(grcontext &g, Argb color, double x1, double x2, double y,
                    TStrokeDash style = TStrokeDash::Solid);
void addvertbarline(grcontext &g, Argb color, double x, double y1, double y2,
                    TStrokeDash style = TStrokeDash::Solid);
enum class Opacity { Partial, Full };
void addrect(grcontext &g, Argb color, double x1, double y1, double x2, double y2,
             Opacity opacity = Opacity::Full);
void addcolcircle(grcontext &g, double x, double y, double r, double value);
void addellipse(grcontext &g, Layer layer, Argb color, double cx, double cy, double a, double b, double angle,
                Opacity opacity = Opacity::Full, TStrokeDash style = TStrokeDash::Solid);
void addarc(grcontext &g, Argb color, double a1, double a2, double r, TStrokeDash style = TStrokeDash::Solid);
void addsector(grcontext &g, Argb color, double a1, double a2, double r, double cx = 0, double cy = 0);
// Row 1 stands at the top. Smooth: without the edges of its cells.
void addmatrix(grcontext &g, double x1, double y1, double x2, double y2, num::TarrayDD matrix, bool smooth,
               MatrixMask mask = MatrixMask::None);

// An area without fillColor is filled only with "Filled regions".
struct AreaFill {
    Argb fillColor = 0;
    bool colormapped = false; // the colour map's colour of fillValue in place of fillColor
    double fillValue = 0;
};
void addpolygon(grcontext &g, Layer layer, Argb color, std::vector<double> x, std::vector<double> y,
                TStrokeDash style = TStrokeDash::Solid, const AreaFill &fill = {});
void addbubble(grcontext &g, Argb color, double x, double y, double r, // in pixels when it is colour-mapped
               const AreaFill &fill = {});
void addpolyline(grcontext &g, Layer layer, Argb color, std::vector<double> x, std::vector<double> y,
                 TStrokeDash style = TStrokeDash::Solid);

// A label that moves out of others' way; addsidetext has one that stays on its side.
void addtext(grcontext &g, Layer layer, Argb color, double x, double y, const QString &text,
             bool visible = true);
void addtextright(grcontext &g, Layer layer, Argb color, double x, double y, const QString &text,
                  bool visible = true);
void addtextcenter(grcontext &g, Layer layer, Argb color, double x, double y, const QString &text,
                   bool visible = true);
void addtextrot(grcontext &g, Layer layer, Argb color, double x, double y, const QString &text);
// The name of a stretch of this length, above it from x on or upright beside it from y on. See spanlabels.h.
void addtopspan(grcontext &g, Argb color, double x, double y, double span, const QString &text);
void addleftspan(grcontext &g, Layer layer, Argb color, double x, double y, double span, const QString &text);
// The name of what stands at x, above the plot area. Other readers of the basket's files place it by the
// count: the whole view is count + 1 wide.
void addtoplabel(grcontext &g, Argb color, double x, int count, const QString &text);
