// The graph that every window fills: items in data coordinates, the viewport and the display settings.
#pragma once

#include "graphics/grobject.h"

#include <QMarginsF>
#include <QSize>
#include <QStringList>

#include <vector>

// Around the plot area, where the texts fit.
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

    bool xlabels = false, ylabels = false; // category labels in place of numbers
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

    QStringList xlabelstringlist, ylabelstringlist, legendstringlist;
    num::TarrayCol legendcolors; // from 1
    QString xlabeltext, ylabeltext, title;
    QString ternarylabel1, ternarylabel2, ternarylabel3;
    QString font = QStringLiteral("Segoe UI");
    Argb framecol = 0xFFADD8E6;
};

// Removes the items, label lists and legend colours; every setting stays.
void cleargraph(grcontext &g);

void addlegend(grcontext &g, const QString &text, Argb color);

// Plot area and scale from the picture's size and the viewport.
void setscale(grcontext &g);

// Viewport from the finite bounds of all items, rounded where asked; then setscale.
void autoscale(grcontext &g, bool roundx, bool roundy);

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

// One of the 16 point symbols; the two commonest have a routine of their own.
void addpoint(grcontext &g, otype kind, int tag, Argb color, double x, double y);
void adddot(grcontext &g, int tag, Argb color, double x, double y);
void addcross(grcontext &g, int tag, Argb color, double x, double y);
void addimage(grcontext &g, int tag, int image, double x, double y, Argb color);

// Drops a line with a missing coordinate; the other routines take what they are given.
void addline(grcontext &g, int tag, Argb color, double x1, double y1, double x2, double y2,
             TStrokeDash style = TStrokeDash::Solid);
void addhoribarline(grcontext &g, int tag, Argb color, double x1, double x2, double y,
                    TStrokeDash style = TStrokeDash::Solid);
void addvertbarline(grcontext &g, int tag, Argb color, double y1, double y2, double x,
                    TStrokeDash style = TStrokeDash::Solid);
void addrect(grcontext &g, int tag, Argb color, double x1, double y1, double x2, double y2, bool transparent);
void addbubble(grcontext &g, Argb color, Argb fillcolor, double x, double y, double r, bool colormapped,
               double value);
void addcolcircle(grcontext &g, int tag, bool transparent, double x, double y, double r, double value);
// With a sample size N, a and b are the variances along the two axes of a concentration ellipse.
void addellipse(grcontext &g, int tag, Argb color, double cx, double cy, double a, double b, double angle,
                TStrokeDash style, int N, bool transparent);
void addarc(grcontext &g, int tag, Argb color, double a1, double a2, double r,
            TStrokeDash style = TStrokeDash::Solid);
void addsector(grcontext &g, int tag, Argb color, double a1, double a2, double value, double cx, double cy,
               TStrokeDash style, bool sqrtradius, bool label);
// Row 1 stands at the top. Mask mode: 0 none, 1 a disc, 2 a triangle.
void addmatrix(grcontext &g, num::TarrayDD matrix, int tag, double x1, double y1, double x2, double y2,
               int mode, bool colormapped);

// A polygon without fillColor is filled only with "Filled regions".
struct PolygonFill {
    Argb fillColor = 0;
    bool colormapped = false; // the colour map's colour of fillValue in place of fillColor
    double fillValue = 0;
};
void addpolygon(grcontext &g, int tag, Argb color, std::vector<double> x, std::vector<double> y,
                TStrokeDash style = TStrokeDash::Solid, const PolygonFill &fill = {});
void addpolyline(grcontext &g, int tag, Argb color, std::vector<double> x, std::vector<double> y,
                 TStrokeDash style = TStrokeDash::Solid);

void addtext(grcontext &g, int tag, Argb color, double x, double y, const QString &text, bool visible = true);
void addtextright(grcontext &g, int tag, Argb color, double x, double y, const QString &text,
                  bool visible = true);
void addtextcenter(grcontext &g, int tag, Argb color, double x, double y, const QString &text,
                   bool visible = true);
void addtextrot(grcontext &g, int tag, Argb color, double x, double y, const QString &text);
// The name of a stretch of this length, above it from x on or upright beside it from y on. See spanlabels.h.
void addtopspan(grcontext &g, Argb color, double x, double y, double span, const QString &text);
void addleftspan(grcontext &g, int tag, Argb color, double x, double y, double span, const QString &text);
// The name of what stands at x, above the plot area. Other readers of the basket's files place it by the
// count: the whole view is count + 1 wide.
void addtoplabel(grcontext &g, int tag, Argb color, double x, int count, const QString &text);
