#include "graphics/render/drawgraph.h"

#include "graphics/charts/charts.h"
#include "graphics/charts/sidetext.h"
#include "graphics/colormaps.h"
#include "graphics/functioncurves.h"
#include "graphics/render/picture.h"
#include "graphics/viewport.h"

#include <QFontMetricsF>
#include <QPainter>

#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <numbers>
#include <set>

namespace {

// Notes what it is given: names in order, and the marks that the tests look at.
struct Recorder : GraphBackend {
    QStringList calls;
    std::vector<SymbolMark> symbols;
    std::vector<LineMark> lines;
    std::vector<RectangleMark> rectangles;
    std::vector<std::vector<QPointF>> curves;
    std::vector<TStrokeDash> dashes; // of the curves
    std::vector<PolygonMark> polygons;
    std::vector<EllipseMark> ellipses;
    std::vector<BubbleMark> bubbles;
    std::vector<MatrixMark> matrices;
    std::vector<RotatedTextMark> rotated;
    std::vector<Argb> scale; // of colours
    QStringList texts;
    QList<QRectF> boxes; // of the texts

    void begin(const PageMark &) override { calls << "begin"; }
    void end() override { calls << "end"; }
    void frame(const FrameMark &) override { calls << "frame"; }
    void beginClip(const QRectF &) override { calls << "clip"; }
    void endClip() override { calls << "unclip"; }
    void grid(const std::vector<QLineF> &) override { calls << "grid"; }
    void axis(const std::vector<QLineF> &) override {}
    void symbol(const SymbolMark &mark) override {
        calls << "symbol";
        symbols.push_back(mark);
    }
    void image(const ImageMark &) override { calls << "image"; }
    void line(const LineMark &mark) override {
        calls << "line";
        lines.push_back(mark);
    }
    void errorBar(const ErrorBarMark &) override { calls << "errorBar"; }
    void polyline(const PolylineMark &mark) override {
        calls << "polyline";
        curves.push_back(mark.points);
        dashes.push_back(mark.style);
    }
    void polygon(const PolygonMark &mark) override {
        calls << "polygon";
        polygons.push_back(mark);
    }
    void rectangle(const RectangleMark &mark) override {
        calls << "rectangle";
        rectangles.push_back(mark);
    }
    void arc(const ArcMark &) override { calls << "arc"; }
    void sector(const SectorMark &) override { calls << "sector"; }
    void ellipse(const EllipseMark &mark) override {
        calls << "ellipse";
        ellipses.push_back(mark);
    }
    void bubble(const BubbleMark &mark) override {
        calls << "bubble";
        bubbles.push_back(mark);
    }
    void matrix(const MatrixMark &mark) override {
        calls << "matrix";
        matrices.push_back(mark);
    }
    void text(const TextMark &mark) override {
        texts << mark.text;
        boxes << mark.box;
    }
    void rotatedText(const RotatedTextMark &mark) override {
        texts << mark.text;
        rotated.push_back(mark);
        boxes << mark.box();
    }
    void colorBar(const ColorBarMark &mark) override {
        calls << "colorBar";
        scale = mark.colors;
    }
};

// A plot area of 400 by 300 pixels for 0 to 1 on both axes.
struct DrawGraph : testing::Test {
    DrawGraph() {
        g.bitmapsize = {520, 440};
        g.axes = false;
        setscale(g);
    }
    Recorder draw() {
        Recorder recorder;
        drawgraph(g, recorder);
        return recorder;
    }
    grcontext g;
};

} // namespace

TEST_F(DrawGraph, LayersLieOverEachOtherWithTheGridAfterTheFirst) {
    addpolyline(g, Layer::Top, black, {0.0, 1.0}, {0.0, 1.0});
    addpoint(g, Layer::Data, black, 0.5, 0.5);
    addline(g, Layer::Ground, black, 0, 0, 1, 1);
    addpoint(g, Layer(4), black, 0.5, 0.5); // no such layer
    addtoplabel(g, black, 1, 2, "hidden");
    g.grobjects.back().layer = Layer::Top;
    addtoplabel(g, black, 1, 2, "A label of more than eighteen characters");
    g.grid = true;
    const Recorder drawn = draw();
    EXPECT_EQ(drawn.calls,
              QStringList({"begin", "frame", "clip", "line", "grid", "symbol", "polyline", "unclip", "end"}));
    ASSERT_EQ(drawn.texts.size(), 1);
    EXPECT_TRUE(drawn.texts[0].contains(u'…')); // longer than a third of the picture
}

TEST_F(DrawGraph, CountedPositionsHaveWholeSteps) {
    g.axes = true;
    for (const bool flip : {false, true}) {
        cleargraph(g);
        g.flipaxes = flip;
        addindexpoints(g, black, num::TarrayD{0.5, 1, 2});
        autoscale(g, Rounded::None);
        const QStringList numbers = draw().texts;
        EXPECT_EQ(flip ? numbers.last(3) : numbers.first(3), QStringList({"1", "2", "3"}));
        EXPECT_TRUE(numbers.contains("1.50")); // the values keep their steps
    }
}

TEST_F(DrawGraph, NothingForAnEmptyViewportOrATinyPicture) {
    Recorder recorder;
    g.xscaleend = 0;
    EXPECT_FALSE(drawgraph(g, recorder));
    g.xscaleend = std::numeric_limits<double>::infinity();
    EXPECT_FALSE(drawgraph(g, recorder));
    g.xscaleend = 1;
    g.bitmapsize = {119, 440};
    EXPECT_FALSE(drawgraph(g, recorder));
    EXPECT_EQ(recorder.calls, QStringList());
}

TEST_F(DrawGraph, PointsOnTheEdgeShowThoseBeyondDoNot) {
    addpoint(g, Layer::Over, red, 0, 0, otype::Square);
    addpoint(g, Layer::Over, red, 1, 1, otype::Square);
    addpoint(g, Layer::Over, red, 1.001, 0.5, otype::Square);
    addpoint(g, Layer::Over, red, std::numeric_limits<double>::quiet_NaN(), 0.5, otype::Square);
    Recorder drawn = draw();
    ASSERT_EQ(drawn.symbols.size(), 2u);
    EXPECT_EQ(drawn.symbols[0].at, QPointF(60, 370));
    EXPECT_EQ(drawn.symbols[1].at, QPointF(460, 70));
    EXPECT_EQ(drawn.symbols[0].color, red);

    g.colors = false;
    g.pointsymbols = true;
    drawn = draw();
    EXPECT_EQ(drawn.symbols[0].color, black);
    EXPECT_EQ(drawn.symbols[0].kind, otype::Dot);
}

TEST_F(DrawGraph, TheHighestPointKeepsItsLabel) {
    for (int i = 1; i < 50; ++i) { // whatever the rounding of its place at the upper edge
        g.grobjects.clear();
        g.yscaleend = i / 7.0;
        setscale(g);
        addtext(g, Layer::Over, black, 0.5, g.yscaleend, "highest");
        EXPECT_EQ(draw().texts, QStringList("highest")) << i;
    }
}

TEST_F(DrawGraph, LinesAreCutToTheViewport) {
    addline(g, Layer::Data, black, -1, 0.5, 2, 0.5);
    addline(g, Layer::Data, black, -2, 0, -1, 1);
    addline(g, Layer::Data, black, 0, -std::numeric_limits<double>::infinity(), 1, 1);
    const Recorder drawn = draw();
    ASSERT_EQ(drawn.lines.size(), 1u);
    EXPECT_EQ(drawn.lines[0].from, QPointF(60, 220));
    EXPECT_EQ(drawn.lines[0].to, QPointF(460, 220));
}

TEST_F(DrawGraph, RectanglesTakeTheirCornersInAnyOrder) {
    addrect(g, red, 0.5, 0.5, 0.25, 0, Opacity::Partial);
    addrect(g, red, 0.5, 0, 7, 0.5);
    const Recorder drawn = draw();
    ASSERT_EQ(drawn.rectangles.size(), 2u);
    EXPECT_EQ(drawn.rectangles[0].rect, QRectF(160, 220, 100, 150));
    EXPECT_EQ(drawn.rectangles[0].fill.opacity, 0.5);
    EXPECT_EQ(drawn.rectangles[1].rect, QRectF(260, 220, 200, 150));
}

TEST_F(DrawGraph, LogarithmicAxesMoveEveryPoint) {
    addpoint(g, Layer::Data, black, 10, 10);
    addimage(g, Layer::Data, black, 10, 10, 1);
    addellipse(g, Layer::Ground, black, 0.5, 0.5, 0.1, 0.1, 0); // has no place there
    g.logx = g.logy = true;
    const Recorder drawn = draw();
    EXPECT_EQ(drawn.calls, QStringList({"begin", "frame", "clip", "unclip", "symbol", "clip", "unclip",
                                        "image", "clip", "unclip", "end"}));
    EXPECT_EQ(drawn.symbols[0].at, QPointF(460, 70));
}

TEST_F(DrawGraph, LargePicturesAreSmallSymbols) {
    addimage(g, Layer::Data, black, 0.5, 0.5, 1);
    for (const QSize size : {QSize(48, 32), QSize(600, 400)}) {
        QImage photograph(size, QImage::Format_RGB32);
        photograph.fill(QColorConstants::Red);
        const QImage picture = drawpicture(g, 1, [&](int) { return photograph; });
        EXPECT_TRUE(picture.pixel(260 - 10, 220 - 6) == red && picture.pixel(260 + 10, 220 + 6) == red);
        EXPECT_TRUE(picture.pixel(260 - 14, 220) != red && picture.pixel(260, 220 + 10) != red);
    }
}

TEST_F(DrawGraph, LogAxesLeaveOutWhatIsNotPositive) {
    g.logy = true;
    g.yscalestart = -12; // 20 pixels to a decade
    g.yscaleend = 3;
    addpoint(g, Layer::Data, black, 0.5, 0);
    addtext(g, Layer::Data, black, 0.5, -1, "lost");
    addline(g, Layer::Data, black, 0, 0, 1, 10);
    addline(g, Layer::Data, black, 0, 0, 1, 0);
    addrect(g, black, 0, 0, 0.5, -3);
    EXPECT_EQ(draw().calls, QStringList({"begin", "frame", "clip", "unclip", "end"}));
    EXPECT_TRUE(draw().texts.isEmpty());

    addrect(g, black, 0, 0, 0.5, 100);
    addline(g, Layer::Data, black, 0.5, 0, 0.5, 100);
    addpolyline(g, Layer::Data, black, {0, 0.25, 0.5, 0.75, 1}, {1, 10, 0, 10, 100});
    const Recorder drawn = draw();
    EXPECT_EQ(drawn.rectangles.at(0).rect.toRect(), QRect(60, 90, 200, 280));
    EXPECT_EQ(drawn.lines.at(0).from.toPoint(), QPoint(260, 370));
    ASSERT_EQ(drawn.curves.size(), 2u);
    EXPECT_EQ(drawn.curves[0].back(), QPointF(160, 110));
    EXPECT_EQ(drawn.curves[1].front(), QPointF(360, 110));
}

TEST_F(DrawGraph, FunctionsAreTrueOnLogAxes) {
    const auto line = [](double x) { return 2 * x - 10; };
    const auto saturation = [](double x) { return 1000 * x / (5 + x); };
    addfunctionline(g, Layer::Data, black, 0, 1000, line); // a control with dose 0
    const num::CurveSteps x = num::withLogSteps(num::evenlySpaced({0, 1000}, 50));
    addfunctioncurve(g, Layer::Data, black, x, num::mapped(x, saturation));
    addpoint(g, Layer::Data, black, 0.1, 1);
    addpoint(g, Layer::Data, black, 1000, 1000);

    autoscale(g);
    EXPECT_EQ(draw().lines.size(), 1u);
    for (const auto &[logx, logy] : {std::pair(true, false), {false, true}, {true, true}}) {
        g.logx = logx;
        g.logy = logy;
        autoscale(g, Rounded::None);
        const std::vector<std::vector<QPointF>> curves = draw().curves;
        ASSERT_EQ(curves.size(), 2u);
        const auto farthest = [&](const std::vector<QPointF> &curve, const auto &function) { // in pixels
            double most = 0;
            for (std::size_t k = 1; k < curve.size(); ++k) {
                const QPointF middle = (curve[k - 1] + curve[k]) / 2;
                if (!QRectF(60, 70, 400, 300).contains(middle)) continue;
                const double at = dataPoint(g, g.xscalestart + (middle.x() - 60) / g.scalex, 0).x();
                most = std::max(most, std::abs(toscreen(g, axisPoint(g, at, function(at))).y() - middle.y()));
            }
            return most;
        };
        EXPECT_LT(farthest(curves[1], saturation), 1) << logx << logy;
        EXPECT_LT(farthest(curves[0], line), 3) << logx << logy;
        EXPECT_TRUE(!logy || curves[0].front().y() > 369.99); // down to the frame
    }
}

TEST_F(DrawGraph, DataSetWhereALogAxisBegins) {
    addrect(g, blue, 1, 0, 2, 4);
    const num::CurveSteps x = num::withLogSteps(num::evenlySpaced({-1, 9}, 100));
    const num::TarrayD bell = num::mapped(x, [](double at) { return 5 * std::exp(-8 * at * at); });
    addfunctionarea(g, Layer::Over, red, x, bell);
    g.logx = g.logy = true;
    autoscale(g, Rounded::None);
    EXPECT_EQ(dataPoint(g, g.xscalestart, g.yscalestart), QPointF(1, 2)); // room for half of the bar
    EXPECT_NEAR(dataPoint(g, g.xscaleend, g.yscaleend).y(), 5, 0.1);

    g.grobjects.clear();
    addfunctioncurve(g, Layer::Over, red, x, bell);
    autoscale(g, Rounded::None);
    EXPECT_NEAR(g.yscaleend - g.yscalestart, 4, 1e-9);
}

TEST_F(DrawGraph, StepsReachTheEdgeOfALogAxis) {
    addpolyline(g, Layer::Data, black, {0, 3, 3, 5, 5, 9}, {1, 1, 0.5, 0.5, 0, 0});
    g.logx = g.logy = true;
    g.xscalestart = 0; // from 1 to 10
    g.yscalestart = -1;
    g.yscaleend = 0;
    setscale(g);
    const std::vector<std::vector<QPointF>> curves = draw().curves;
    ASSERT_EQ(curves.size(), 1u);
    EXPECT_EQ(curves[0].front(), QPointF(60, 70));
    EXPECT_NEAR(curves[0].back().x(), 60 + 400 * std::log10(5), 1e-3);
    EXPECT_NEAR(curves[0].back().y(), 370, 1e-3);
}

TEST_F(DrawGraph, CellsOfAMatrixStandAtTheirValuesOnALogAxis) {
    num::TarrayDD matrix(10, 1);
    matrix[10][1] = 1; // the lowest cell, from 0 to 10
    addmatrix(g, 0, 0, 1, 100, matrix, false);
    g.colorscalemax = 1;
    g.logy = true;
    autoscale(g, Rounded::None);
    EXPECT_DOUBLE_EQ(g.yscalestart, std::log10(5));
    setlineary(g, 0, 100);
    EXPECT_DOUBLE_EQ(g.yscaleend, 2);

    g.yscalestart = 0; // 10 is halfway up, in row 220
    setscale(g);
    const QImage picture = drawpicture(g, 1, {});
    EXPECT_EQ(picture.pixel(200, 225), valuecolor(g, 1));
    EXPECT_EQ(picture.pixel(200, 215), valuecolor(g, 0));
}

TEST_F(DrawGraph, ColourScaleNumbersDiffer) {
    g.axes = g.colorscale = g.xlabels = g.ylabels = true;
    const auto numbers = [this](double low, double high) {
        g.colorscalemin = low;
        g.colorscalemax = high;
        return draw().texts.join(' ').toStdString();
    };
    EXPECT_EQ(numbers(0, 1), "0 0.333 0.667 1");
    EXPECT_EQ(numbers(0.7081, 0.7084), "0.7081 0.7082 0.7083 0.7084");
    EXPECT_EQ(numbers(-1, 1), "-1 -0.5 0 0.5 1");
    EXPECT_EQ(numbers(1 / 3.0, 1 / 3.0), "0.333 0.333 0.333 0.333");
}

TEST_F(DrawGraph, NamesAboveManyColumnsDoNotOverprint) {
    g.ylabels = true;
    g.xscaleend = 60;
    for (int i = 1; i <= 60; ++i) addtoplabel(g, black, i, 59, QString::number(i));
    const Recorder drawn = draw();
    ASSERT_EQ(drawn.rotated.size(), 30u);
    EXPECT_GE(drawn.rotated[1].corner.x() - drawn.rotated[0].corner.x(), g.fontsize);
}

TEST_F(DrawGraph, NamesMoveWithWhatTheyNameOrGoWithIt) {
    const QStringList names{"a", "b", "c", "d"};
    const std::function<void(grcontext &)> cases[] = {
        [&](grcontext &graph) {
            for (int i = 1; i <= 4; ++i) addtoplabel(graph, black, i, 4, names[i - 1]);
        },
        [&](grcontext &graph) { graph.axes = graph.xlabels = true; },
        [&](grcontext &graph) { graph.axes = graph.xlabels = graph.flipaxes = true; },
        [&](grcontext &graph) {
            graph.axes = graph.ylabels = true;
            graph.xlabeloffset = 4; // from the top
        },
    };
    for (const auto &fill : cases) {
        SCOPED_TRACE(&fill - cases);
        grcontext graph = g;
        graph.M = graph.N = 4;
        graph.xlabelstringlist = graph.ylabelstringlist = names;
        graph.nohorizaxis = true;
        fill(graph);
        const auto places = [&](double start, double end) {
            graph.xscalestart = graph.yscalestart = start;
            graph.xscaleend = graph.yscaleend = end;
            Recorder seen;
            drawgraph(graph, seen);
            QStringList shown;
            for (qsizetype i = 0; i < seen.texts.size(); ++i) {
                if (!names.contains(seen.texts[i])) continue;
                const double x = (seen.boxes[i].center().x() - graph.margins.left()) / graph.scalex + start;
                const double y = end - (seen.boxes[i].center().y() - graph.margins.top()) / graph.scaley;
                shown << seen.texts[i] + QString::number(std::round(graph.flipaxes || graph.ylabels ? y : x));
            }
            return shown;
        };
        const QStringList whole =
            graph.ylabels ? QStringList{"a4", "b3", "c2", "d1"} : QStringList{"a1", "b2", "c3", "d4"};
        EXPECT_EQ(places(0, 5), whole);
        EXPECT_EQ(places(1.5, 3.5), whole.mid(1, 2));
    }

    g.ternary = g.axes = true;
    g.frame = false;
    g.xlabelstringlist = QStringList{"80", "60", "40", "20"};
    g.ternarylabel1 = "top", g.ternarylabel2 = "left", g.ternarylabel3 = "right";
    EXPECT_EQ(draw().texts.join(' ').toStdString(), "top left right 80 60 40 20");
    g.xscaleend = g.yscaleend = 0.5;
    EXPECT_EQ(draw().texts.join(' ').toStdString(), "left 80 60");
    g.yscalestart = 0.2;
    EXPECT_EQ(draw().texts.join(' ').toStdString(), "");
}

TEST_F(DrawGraph, BubblesFollowTheColourMap) {
    addbubble(g, black, 0.5, 0.5, 5, {.fillColor = red, .colormapped = true, .fillValue = 1});
    addbubble(g, black, 0.5, 0.5, 0.1, {.fillColor = red, .fillValue = 1});
    g.colorscalemax = 1;
    g.colorscheme = 1;
    const Recorder drawn = draw();
    EXPECT_EQ(drawn.bubbles[0].fill.color, black);
    EXPECT_EQ(drawn.bubbles[0].radius, 6);
    EXPECT_EQ(drawn.bubbles[1].fill.color, red);
    EXPECT_DOUBLE_EQ(drawn.bubbles[1].radius, 41);
}

TEST_F(DrawGraph, BubblesCanBeSeenOnThePaper) {
    g.colorscalemax = 1;
    g.colorscheme = 1; // from white to black
    for (const double value : {0.5, 0.05, 0.0, -1.0, 2.0}) {
        const Argb color = valuecolor(g, value);
        addbubble(g, color, 0.5, 0.5, 5, {.fillColor = color, .colormapped = true, .fillValue = value});
    }
    addbubble(g, white, 0.5, 0.5, 0.1);
    const Recorder drawn = draw();
    EXPECT_EQ(drawn.bubbles[0].outline, valuecolor(g, 0.5));
    for (std::size_t i = 1; i < drawn.bubbles.size(); ++i) EXPECT_EQ(drawn.bubbles[i].outline, black) << i;
}

TEST_F(DrawGraph, BubblesKeepTheirSizeOnALogAxis) {
    for (const double x : {1, 900}) addbubble(g, black, x, 0.5, 50);
    autoscale(g);
    const double radius = draw().bubbles.at(0).radius;
    g.logx = true;
    autoscale(g);
    EXPECT_DOUBLE_EQ(draw().bubbles.at(0).radius, radius);
}

TEST_F(DrawGraph, WithoutColoursNegativeDiscsAreWhite) {
    g.filledpoly = true;
    g.colors = false;
    for (const double r : {0.99, -0.99}) addcolcircle(g, 0.5, 0.5, 0.4, r);
    const Recorder drawn = draw();
    EXPECT_EQ(drawn.ellipses.at(0).fill.color, black);
    EXPECT_EQ(drawn.ellipses.at(1).fill.color, white);
    EXPECT_EQ(drawn.ellipses.at(1).outline, black);
}

TEST_F(DrawGraph, WithoutAFrameOnlyPointsAndLabelsLeaveThePlotArea) {
    using Graph = grcontext &;
    const struct {
        const char *name;
        bool leaves;
        void (*add)(Graph);
    } cases[] = {
        {"curve", false,
         [](Graph g) {
             addpolyline(g, Layer::Data, black, {0.5, 1.5}, {0.5, 0.6});
         }},
        {"hull", false,
         [](Graph g) {
             addpolygon(g, Layer::Ground, black, {0.5, 1.2, 0.5}, {0.5, 0.5, 1.2});
         }},
        {"ellipse", false, [](Graph g) { addellipse(g, Layer::Ground, black, 0.5, 0.5, 0.6, 0.6, 0); }},
        {"disc", false, [](Graph g) { addcolcircle(g, 0.9, 0.9, 0.2, 0); }},
        {"arc", false, [](Graph g) { addarc(g, black, 0, 6, 0.5); }},
        {"slice", false, [](Graph g) { addsector(g, red, 0, 300, 0.5, 0.8, 0.5); }},
        {"line", false, [](Graph g) { addline(g, Layer::Data, black, -0.1, 0.95, 0.1, 1.2); }},
        {"error bar", false, [](Graph g) { addvertbarline(g, black, 0.5, 0.5, 1.1); }},
        {"large bubble", false, [](Graph g) { addbubble(g, black, 0.9, 0.5, 0.5); }},
        {"bubble", true, [](Graph g) { addbubble(g, black, 1, 0.5, 0.05); }},
        {"point", true, [](Graph g) { addpoint(g, Layer::Data, black, 1, 0.5); }},
        {"label", true, [](Graph g) { addtextcenter(g, Layer::Over, black, 1, 0.5, "label"); }},
    };
    g.frame = false;
    for (const auto &c : cases) {
        g.grobjects.clear();
        c.add(g);
        QImage picture = drawpicture(g);
        const auto inked = [&] {
            const QImage empty = whitepicture(picture.size());
            return picture != empty;
        };
        EXPECT_TRUE(inked() || c.name == QString("line")) << c.name;
        QPainter(&picture).fillRect(QRectF(59, 69, 403, 303), Qt::white);
        EXPECT_EQ(inked(), c.leaves) << c.name;
    }
}

TEST_F(DrawGraph, AMatrixIsCutToTheViewport) {
    addmatrix(g, 0, 0, 1, 1, {{0, 1}, {2, 3}}, false);
    g.colorscheme = 1;
    g.colorscalemax = 3;

    g.xscalestart = 0.5; // the right column, and as much again beyond the matrix
    g.xscaleend = 1.5;
    setscale(g);
    const MatrixMark half = draw().matrices.at(0);
    EXPECT_EQ(half.source, QRectF(1, 0, 2, 2));
    EXPECT_EQ(half.target, QRectF(60, 70, 200, 300));
    EXPECT_EQ(half.documentTarget, QRectF(60, 70, 400, 300));
    QImage picture = half.documentImage();
    ASSERT_EQ(picture.size(), QSize(2, 2));
    EXPECT_EQ(picture.pixel(0, 1), black);
    EXPECT_EQ(picture.pixel(1, 1), white);

    g.xscalestart = -1e9; // once asked for a picture of billions of pixels
    g.xscaleend = 1e9;
    setscale(g);
    picture = draw().matrices.at(0).documentImage();
    EXPECT_LE(std::max(picture.width(), picture.height()), 8192);

    g.xscalestart = 2;
    setscale(g);
    EXPECT_TRUE(draw().matrices.empty());
}

TEST_F(DrawGraph, AxisNumbers) {
    g.axes = true;
    g.nohorizaxis = true;
    g.mintick2 = 5;
    const auto numbers = [this](double start, double end) {
        g.yscalestart = start;
        g.yscaleend = end;
        setscale(g);
        return draw().texts;
    };
    EXPECT_EQ(numbers(0, 1), QStringList({"0.00", "0.25", "0.50", "0.75"}));
    g.logy = true;
    EXPECT_EQ(numbers(-2, 2), QStringList({"0.01", "0.1", "1", "10", "100"}));
    g.logy = false;
    g.linearizey = true;
    EXPECT_EQ(numbers(-2, 2), QStringList({"0.25", "0.5", "1", "2", "4"}));
    g.linearizey = false;
    g.absolutey = true;
    EXPECT_EQ(numbers(-4, 0), QStringList({"4", "3", "2", "1"}));
}

TEST_F(DrawGraph, NamesStandUnderTheirTickAtEveryRotation) {
    g.axes = g.xlabels = true;
    g.M = 1;
    g.xlabelstringlist = {"Ammonites"};
    const double width = QFontMetricsF(graphfont(g.font, g.fontsize)).horizontalAdvance("Ammonites");
    const auto along = [&](int rotation, double part) { // a point on the upper edge of the text
        g.vertfontrotation = rotation;
        const RotatedTextMark name = draw().rotated.at(0);
        const double angle = name.angle * std::numbers::pi / 180;
        return (name.corner + part * width * QPointF(std::cos(angle), std::sin(angle))).toPoint();
    };
    EXPECT_EQ(along(90, 1), QPoint(455, 373)); // the tick is at 460, the axis at 370
    EXPECT_EQ(along(45, 1), QPoint(455, 373));
    EXPECT_EQ(along(0, 0.5), QPoint(460, 373));
}

TEST_F(DrawGraph, NumbersAndNamesThatWouldCollideAreLeftOut) {
    g.axes = true;
    g.nohorizaxis = true;
    g.bitmapsize.setHeight(200); // 60 pixels for the axis
    setscale(g);
    EXPECT_EQ(draw().texts, QStringList({"0.0", "0.2", "0.4", "0.6", "0.8", "1.0"}));

    g.ylabels = true;
    g.N = 8;
    g.ylabelstringlist = {"a", "b", "c", "d", "e", "f", "g", "h"};
    g.yscalestart = -8;
    g.yscaleend = 0;
    setscale(g);
    EXPECT_EQ(draw().texts, QStringList({"a", "c", "e", "g"}));
}

TEST_F(DrawGraph, LongTextsStayWholeApartAndInThePicture) {
    QStringList names;
    for (int i = 1; i <= 30; ++i) names << QString::number(i) + " Globigerinoides ruber";
    const auto categories = [&](grcontext &graph) {
        graph.xlabels = true;
        graph.xlabelstringlist = names;
        graph.M = 30;
    };
    const auto legend = [&](grcontext &graph) {
        graph.legend = true;
        for (const QString &name : names) addlegend(graph, black, name);
    };
    const std::function<void(grcontext &)> cases[] = {
        categories,
        [&](grcontext &graph) { categories(graph), graph.flipaxes = true; },
        legend,
        [&](grcontext &graph) { legend(graph), graph.fontsize = 18; },
        [&](grcontext &graph) { legend(graph), graph.fontsize = 40; },
        [&](grcontext &graph) {
            for (int i = 1; i <= 30; ++i) addtoplabel(graph, black, i, 30, names[i - 1]);
        },
        [&](grcontext &graph) {
            graph.axes = graph.frame = false;
            for (int i = 0; i < 15; ++i)
                addleftspan(graph, Layer::Over, black, 0, 5 + i / 10.0, 0.1, names[i]);
            for (int i = 15; i < 30; ++i) addtopspan(graph, black, i / 2.0, 30, 0.5, names[i]);
        },
    };
    for (const auto &fill : cases) {
        SCOPED_TRACE(&fill - cases);
        grcontext graph;
        graph.bitmapsize = {800, 640};
        graph.xscaleend = graph.yscaleend = 31;
        fill(graph);
        Recorder seen;
        drawgraph(graph, seen);
        QList<QRectF> boxes;
        for (const QString &name : names) {
            ASSERT_TRUE(seen.texts.contains(name)) << name.toStdString();
            const QRectF box = seen.boxes[seen.texts.indexOf(name)].adjusted(1.5, 1.5, -1.5, -1.5);
            EXPECT_TRUE(QRectF(0, 0, 800, 640).contains(box)) << name.toStdString();
            for (const QRectF &other : boxes) EXPECT_FALSE(box.intersects(other)) << name.toStdString();
            boxes << box;
        }
    }
}

TEST_F(DrawGraph, SlantedNamesBeginInThePicture) {
    g.axes = g.xlabels = true;
    g.bitmapsize = {800, 640};
    g.xscaleend = 31;
    g.vertfontrotation = 35;
    for (g.M = 0; g.M < 30;) g.xlabelstringlist << "Barro Colorado Island, plot " + QString::number(++g.M);
    Recorder seen;
    drawgraph(g, seen);
    EXPECT_GE(seen.boxes[seen.texts.indexOf(g.xlabelstringlist.first())].left(), 0);
}

TEST_F(DrawGraph, TernaryCornersKeepTheirNames) {
    g.axes = g.ternary = true;
    g.ternarylabel2 = g.ternarylabel3 = "Rock fragments, total";
    Recorder seen;
    drawgraph(g, seen);
    EXPECT_EQ(seen.texts.count(g.ternarylabel3), 2);
    for (const QRectF &box : seen.boxes) EXPECT_TRUE(box.left() >= 0 && box.right() <= 520);
}

TEST_F(DrawGraph, TextOnAFilledShapeHasNoPaleEdge) {
    addrect(g, grey, 0, 0, 1, 1);
    addtext(g, Layer::Over, black, 0.5, 0.5, "1234");
    const QImage picture = drawpicture(g, 1, {});
    int lightest = 0;
    for (int y = 200; y < 250; ++y)
        for (int x = 240; x < 320; ++x) lightest = std::max(lightest, qGray(picture.pixel(x, y)));
    EXPECT_EQ(lightest, qGray(grey));
}

TEST_F(DrawGraph, LegendTextsStayApart) {
    g.axes = g.legend = true;
    for (int i = 0; i < 4; ++i) addlegend(g, black, "A");
    EXPECT_EQ(draw().lines.at(3).from, QPointF(160, 16)); // a quarter of the plot area further

    g.legendstringlist[1] = "Neogloboquadrina pachyderma";
    const double width =
        QFontMetricsF(graphfont(g.font, g.fontsize)).horizontalAdvance(g.legendstringlist[1]);
    EXPECT_GT(draw().lines.at(3).from.x(), 84 + width);

    cleargraph(g);
    for (int i = 0; i < 20; ++i) addlegend(g, black, "A");
    EXPECT_LT(draw().lines.at(19).to.x(), 460);
}

TEST_F(DrawGraph, ALegendHasAsManyNamesAsFitAndLeavesRoomForTheGraph) {
    g.axes = g.legend = true;
    for (int i = 1; i <= 2000; ++i) addlegend(g, black, "Wavelength " + QString::number(i));
    const Recorder drawn = draw();
    EXPECT_TRUE(drawn.texts.contains("Wavelength 50"));
    EXPECT_TRUE(drawn.texts.contains("..."));
    for (const QRectF &box : drawn.boxes) EXPECT_TRUE(QRectF(0, 0, 520, 440).contains(box));
    EXPECT_GT(g.height, 140);
}

TEST_F(DrawGraph, WithoutColoursTheLegendTellsLinesByTheirDashes) {
    using enum TStrokeDash;
    g.axes = g.legend = true;
    g.colors = false;
    addlegend(g, black, "A");
    addlegend(g, red, "B");
    addline(g, Layer::Data, black, 0, 0, 1, 0.4);
    for (int i = 0; i < 100; ++i) addline(g, Layer::Data, red, i / 100.0, 0.5, (i + 1) / 100.0, 0.5);
    addline(g, Layer::Data, red, 0.5, 0.48, 0.5, 0.52, Custom); // a mark
    addline(g, Layer::Data, blue, 0, 0, 1, 1);                  // not in the legend

    const Recorder drawn = draw();
    ASSERT_EQ(drawn.curves.size(), 1);
    EXPECT_EQ(drawn.curves[0].size(), 101); // the dashes go on from one value to the next
    EXPECT_NE(dashpattern(drawn.dashes[0]), QList<double>());
    ASSERT_EQ(drawn.lines.size(), 5); // the last two in the legend
    EXPECT_EQ(drawn.lines[0].style, Solid);
    EXPECT_EQ(dashpattern(drawn.lines[1].style), QList<double>());
    EXPECT_EQ(drawn.lines[2].style, Solid);
    EXPECT_EQ(drawn.lines[3].style, Solid);
    EXPECT_EQ(drawn.lines[4].style, drawn.dashes[0]);
    EXPECT_EQ(drawn.lines[4].color, black);

    g.colors = true;
    EXPECT_EQ(draw().curves.size(), 0);
}

TEST_F(DrawGraph, WithoutColoursLimitsLookLikeNoneOfFiveLines) {
    g.axes = g.legend = true;
    g.colors = false;
    for (const TStrokeDash limits : {TStrokeDash::Dash, TStrokeDash::Custom}) {
        cleargraph(g);
        for (int i = 0; i < 5; ++i) {
            addlegend(g, defaultcolor(i), "A");
            addpolyline(g, Layer::Data, defaultcolor(i), {0.0, 1.0}, {0.1 * i, 0.1 * i});
        }
        addpolyline(g, Layer::Data, blue, {0.0, 1.0}, {0.9, 0.9}, limits);
        const Recorder drawn = draw();
        std::set<QList<double>> different;
        for (const TStrokeDash style : drawn.dashes) different.insert(dashpattern(style));
        EXPECT_EQ(different.size(), 6);
        EXPECT_EQ(dashpattern(drawn.dashes.back()), dashpattern(TStrokeDash::Dash));
    }
}

TEST_F(DrawGraph, NarrowBarsShowTheirColour) {
    addrect(g, red, 0, 0, 0.01, 1);  // 4 pixels wide
    addrect(g, red, 0.5, 0, 0.6, 1); // 40
    addrect(g, red, 0.7, 0.5, 0.7, 1);
    const Recorder drawn = draw();
    EXPECT_NEAR(drawn.rectangles.at(0).width, 0.8, 1e-9);
    EXPECT_EQ(drawn.rectangles.at(1).width, 1);
    EXPECT_EQ(drawn.rectangles.at(2).width, 1); // a mere line
}

TEST_F(DrawGraph, TheNarrowestBarsAreAPixelWideAndHaveNoOutline) {
    for (const bool flip : {false, true}) {
        cleargraph(g);
        g.flipaxes = flip;
        addrect(g, red, 0.5, 0, 0.5005, 1);
        addrect(g, red, 0.6, 0, 0.605, 1);
        const Recorder drawn = draw();
        for (const auto &[bar, width] : {std::pair{0, 1.0}, {1, 0.005 * (flip ? 300 : 400)}}) {
            const PolygonMark &mark = drawn.polygons.at(std::size_t(bar));
            const QRectF box = QPolygonF(QList(mark.points.begin(), mark.points.end())).boundingRect();
            EXPECT_NEAR(flip ? box.height() : box.width(), width, 1e-9);
            EXPECT_FALSE(mark.outlined);
            EXPECT_EQ(mark.fill.color, red);
        }
    }
}

TEST_F(DrawGraph, NarrowBarsHideNoOthers) {
    for (const bool flip : {false, true})
        for (const int groups : {150, 500}) { // of four series: wider than a pixel together, and narrower
            cleargraph(g);
            g.flipaxes = flip;
            const double width = 0.5 / groups / 4;
            for (int series = 0; series < 4; ++series)
                for (int i = 0; i < groups; ++i) {
                    const double x = 1.0 * i / groups + series * width;
                    addrect(g, red, x, 0, x + width, 1);
                }
            const Recorder drawn = draw();
            std::vector<std::pair<double, double>> bars;
            for (const PolygonMark &mark : drawn.polygons) {
                const QRectF box = QPolygonF(QList(mark.points.begin(), mark.points.end())).boundingRect();
                bars.emplace_back(flip ? box.top() : box.left(), flip ? box.bottom() : box.right());
            }
            std::ranges::sort(bars);
            ASSERT_EQ(bars.size(), 4u * groups);
            for (std::size_t i = 1; i < bars.size(); ++i) {
                EXPECT_GE(bars[i].first, bars[i - 1].second - 1e-6);
                EXPECT_GE(bars[i].second - bars[i].first, width * (flip ? 300 : 400) - 1e-6);
            }
        }
}

TEST_F(DrawGraph, ANetWithoutAxesHasItsColourScale) {
    g.colorscale = true;
    addmatrix(g, 0, 0, 1, 1, num::TarrayDD(2, 2), true);
    EXPECT_FALSE(draw().calls.contains("colorBar")); // the scale of a map goes with its axes
    addmatrix(g, 0, 0, 1, 1, num::TarrayDD(2, 2), true, MatrixMask::Disc);
    EXPECT_TRUE(draw().calls.contains("colorBar"));
}

TEST_F(DrawGraph, TheScaleOfADeformedGridIsGreyWithIt) {
    g.colorscale = true;
    g.colorscalemax = 1;
    addpolygon(g, Layer::Data, blue, {0.0, 1.0, 1.0}, {0.0, 0.0, 1.0}, TStrokeDash::Solid,
               {.fillColor = grey, .colormapped = true});
    EXPECT_EQ(draw().scale.front(), blue);
    g.colors = false;
    EXPECT_EQ(draw().scale.front(), graycolor(blue));
}

TEST_F(DrawGraph, WithoutColoursTheLegendIsGreyLikeTheBars) {
    g.axes = g.legend = true;
    g.colors = false;
    addrect(g, red, 0, 0, 1, 1);
    addlegend(g, red, "A");
    const Recorder drawn = draw();
    EXPECT_EQ(drawn.lines.at(0).color, 0xFF555555);
    EXPECT_EQ(drawn.rectangles.at(0).fill.color, 0xFF555555);
}

TEST_F(DrawGraph, SideTextsKeepTheirSideAndGetRoom) {
    const QString name = "Neogloboquadrina dutertrei";
    g.frame = false;
    g.bitmapsize = {500, 520};
    addsidetext(g, Layer::Data, black, {0.1, 0.5}, Side::Left, name);
    addsidetext(g, Layer::Data, black, {0.9, 0.5}, Side::Right, name);
    addsidetext(g, Layer::Data, black, {0.5, 0.5}, Side::BelowLeft, "95");
    const Recorder drawn = draw();
    EXPECT_EQ(drawn.texts, QStringList({name, name, "95"}));
    EXPECT_EQ(g.width, g.height);
    for (const QRectF &box : drawn.boxes) EXPECT_TRUE(box.left() >= 0 && box.right() <= 500);
    EXPECT_LT(drawn.boxes[0].right(), toscreen(g, 0.1, 0).x());
    EXPECT_GT(drawn.boxes[1].left(), toscreen(g, 0.9, 0).x());
    EXPECT_LT(drawn.boxes[2].right(), 250);
    EXPECT_GT(drawn.boxes[2].top(), 260);

    g.fontsize = 40;
    EXPECT_TRUE(draw().texts[0].contains(u'…'));

    g.fontsize = 11;
    g.frame = true; // as in the basket
    EXPECT_TRUE(draw().texts[0].contains(u'…') && draw().texts[1].contains(u'…'));
}

TEST_F(DrawGraph, ALabelAtTheRightEdgeGoesLeftOfItsPoint) {
    for (const int others : {0, 300}) { // so many are not placed
        g.grobjects.clear();
        addpoint(g, Layer::Data, black, 0.95, 0.5);
        addtext(g, Layer::Over, black, 0.95, 0.5, "Poulsenia armata");
        for (int i = 0; i < others; ++i) addtext(g, Layer::Over, black, 0.1, 0.1, "x");
        EXPECT_LE(draw().boxes[0].right(), 440) << others;
    }
}

TEST_F(DrawGraph, SpikyAreasKeepTheirPeaks) {
    std::vector<double> x{0}, y{0};
    for (int i = 0; i <= 50'000; ++i) {
        x.push_back(i / 50'000.0);
        y.push_back(i == 25'001 ? 0.9 : i % 2 ? 0.5 : 0.2);
    }
    x.push_back(1);
    y.push_back(0);
    addpolygon(g, Layer::Data, red, x, y, TStrokeDash::Solid, {red});
    for (g.penwidth = 1; g.penwidth <= 2; ++g.penwidth) {
        const QImage picture = drawpicture(g);
        const auto greenAt = [&](double u, double v) {
            return qGreen(picture.pixel(toscreen(g, u, v).toPoint()));
        };
        EXPECT_LT(greenAt(0.5, 0.85), 60);
        EXPECT_LT(greenAt(0.3, 0.48), 60);
        EXPECT_EQ(greenAt(0.3, 0.1), 0);
        EXPECT_EQ(greenAt(0.3, 0.52), 255);
    }
}
