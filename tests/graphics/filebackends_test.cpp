#include "graphics/render/drawgraph.h"
#include "graphics/render/longpaths.h"
#include "graphics/render/pdfbackend.h"
#include "graphics/render/picture.h"
#include "graphics/render/svgbackend.h"
#include "numerics/resampling/random.h"

#include <gtest/gtest.h>

namespace {

// The plot area is 280 by 160 pixels; (0, 0) lies at column 60, row 230 and PDF ordinate 70.
grcontext plain() {
    grcontext g;
    g.bitmapsize = {400, 300};
    g.axes = g.frame = false;
    setscale(g);
    return g;
}

std::string between(const QByteArray &text, const QByteArray &start, const QByteArray &end) {
    const qsizetype from = text.indexOf(start) + start.size();
    return text.mid(from, text.lastIndexOf(end) - from).toStdString();
}

// What the items alone write.
std::string svg(grcontext g) {
    SvgBackend backend;
    EXPECT_TRUE(drawgraph(g, backend));
    return between(backend.finished(), "url(#clip1)\">\r\n", "</g>");
}
std::string pdf(grcontext g) {
    PdfBackend backend;
    EXPECT_TRUE(drawgraph(g, backend));
    return between(backend.finished(), "re W n \r\n", "Q \r\n");
}

TEST(FileBackends, PointSymbols) {
    const struct {
        const char *name, *svg, *pdf;
    } cases[] = {
        {"Dot", R"(<circle cx="60" cy="230" r="3" fill="C" stroke="none"/>)",
         "q C rg 57 70 m 57 71.655352 58.344648 73 60 73 c 61.655352 73 63 71.655352 63 70 c "
         "63 68.344648 61.655352 67 60 67 c 58.344648 67 57 68.344648 57 70 c f* Q "},
        {"Plus", R"(<path d="M 57 230 L 63 230 M 60 227 L 60 233" stroke-width="1" stroke="C"/>)",
         "q C RG 1 w 57 70 m 63 70 l 60 73 m 60 67 l S Q "},
        {"Square", R"(<rect width="6" height="6" x="57" y="227" stroke="C" fill="none"/>)",
         "q C RG 1 w 57 67 6 6 re S Q "},
        {"X", R"(<path d="M 57 227 L 63 233 M 57 233 L 63 227" stroke-width="1" stroke="C"/>)",
         "q C RG 1 w 57 73 m 63 67 l 57 67 m 63 73 l S Q "},
        {"Triangle", R"(<path d="M 60 227.402 L 57 232.598 63 232.598 60 227.402" stroke="C" fill="none"/>)",
         "q C RG 1 w 60 72.598 m 57 67.402 l 63 67.402 l h S Q "},
        {"O", R"(<circle cx="60" cy="230" r="3" stroke="C" fill="none"/>)",
         "q C RG 1 w 57 70 m 57 71.655352 58.344648 73 60 73 c 61.655352 73 63 71.655352 63 70 c "
         "63 68.344648 61.655352 67 60 67 c 58.344648 67 57 68.344648 57 70 c S Q "},
        {"Diamond", R"(<path d="M 60 227 L 57 230 60 233 63 230 60 227" stroke="C" fill="none"/>)",
         "q C RG 1 w 60 73 m 57 70 l 60 67 l 63 70 l h S Q "},
        {"Dash", R"(<rect width="6" height="3" x="57" y="228.5" fill="C" stroke="none"/>)",
         "q C rg 57 68.5 6 3 re f* Q "},
        {"Bar", R"(<rect width="3" height="6" x="58.5" y="227" fill="C" stroke="none"/>)",
         "q C rg 58.5 67 3 6 re f* Q "},
        {"Fill square", R"(<rect width="6" height="6" x="57" y="227" fill="C" stroke="none"/>)",
         "q C rg 57 67 6 6 re f* Q "},
        {"Star",
         R"(<path d="M 57.879 227.879 L 62.121 232.121 M 57.879 232.121 L 62.121 227.879 )"
         R"(M 60 227 L 60 233 M 57 230 L 63 230" stroke-width="1" stroke="C"/>)",
         "q C RG 1 w 57.879 72.121 m 62.121 67.879 l 57.879 67.879 m 62.121 72.121 l 60 73 m 60 67 l "
         "57 70 m 63 70 l S Q "},
        {"Oval", R"(<ellipse cx="60" cy="230" rx="3" ry="1.5" stroke="C" fill="none"/>)",
         "q C RG 1 w 57 70 m 57 70.827676 58.344648 71.5 60 71.5 c 61.655352 71.5 63 70.827676 63 70 c "
         "63 69.172324 61.655352 68.5 60 68.5 c 58.344648 68.5 57 69.172324 57 70 c S Q "},
        {"Fill triang", R"(<path d="M 60 227.402 L 57 232.598 63 232.598" fill="C" stroke="none"/>)",
         "q C rg 60 72.598 m 57 67.402 l 63 67.402 l h f* Q "},
        {"Inv. triang",
         R"(<path d="M 60 232.598 L 57 227.402 63 227.402 60 232.598" stroke="C" fill="none"/>)",
         "q C RG 1 w 60 67.402 m 57 72.598 l 63 72.598 l h S Q "},
        {"Fill inv. tri", R"(<path d="M 60 232.598 L 57 227.402 63 227.402" fill="C" stroke="none"/>)",
         "q C rg 60 67.402 m 57 72.598 l 63 72.598 l h f* Q "},
        {"Fill diamond", R"(<path d="M 60 227 L 57 230 60 233 63 230" fill="C" stroke="none"/>)",
         "q C rg 60 73 m 57 70 l 60 67 l 63 70 l h f* Q "},
    };
    for (const auto &c : cases) {
        grcontext g = plain();
        addpoint(g, Layer::Data, 0xFF0000FF, 0, 0, symbolkind(symbolindex(QString(c.name))));
        EXPECT_EQ(svg(g), QByteArray(c.svg).replace("C", "rgb(0,0,255)").toStdString() + "\r\n");
        EXPECT_EQ(pdf(g), QByteArray(c.pdf).replace("C", "0 0 1").toStdString() + "\r\n");
    }
}

TEST(FileBackends, DashesGrowWithThePenAndEndWithTheirLine) {
    grcontext g = plain();
    g.penwidth = 2;
    addline(g, Layer::Data, black, 0, 0, 1, 0, TStrokeDash::DashDot);
    addpoint(g, Layer::Data, black, 0, 0, otype::Square);
    EXPECT_EQ(pdf(g), "q 0 0 0 RG 2 w [8 4 2 4] 0 d 60 70 m 340 70 l S Q \r\n"
                      "q 0 0 0 RG 1 w 57 67 6 6 re S Q \r\n");
    g.grobjects.resize(1);
    EXPECT_EQ(svg(g), "<line x1=\"60\" y1=\"230\" x2=\"340\" y2=\"230\" stroke=\"rgb(0,0,0)\" "
                      "stroke-width=\"2\" stroke-dasharray=\"8,4,2,4\"/>\r\n");
}

TEST(FileBackends, LongPolylinesAreSplit) {
    grcontext g = plain();
    num::Random random;
    std::vector<double> x(40'000), y(40'000);
    for (std::size_t i = 0; i < x.size(); ++i) {
        x[i] = random.ran1();
        y[i] = random.ran1();
    }
    addpolyline(g, Layer::Data, black, x, y);
    EXPECT_EQ(QByteArray::fromStdString(svg(g)).count("<path"), 2);
    EXPECT_EQ(QByteArray::fromStdString(pdf(g)).count(" S Q "), 2);
}

TEST(FileBackends, LongPathsLoseOnlyPointsThatNobodyMisses) {
    const QRectF seen(0, 0, 500, 300);
    std::vector<QPointF> wave;
    for (int i = 0; i <= 5000; ++i) wave.emplace_back(i * 0.1, 150 + 100 * std::sin(i * 0.003));
    wave.emplace_back(450, 20); // and back
    const std::vector<QPointF> kept = filepath(wave, seen);
    EXPECT_LT(kept.size(), 200);
    for (const QPointF p : wave) {
        double nearest = 1e9;
        for (std::size_t i = 1; i < kept.size(); ++i) {
            const QPointF line = kept[i] - kept[i - 1], way = p - kept[i - 1];
            const double along =
                std::clamp(QPointF::dotProduct(line, way) / QPointF::dotProduct(line, line), 0.0, 1.0);
            const QPointF off = way - along * line;
            nearest = std::min(nearest, std::hypot(off.x(), off.y()));
        }
        ASSERT_LT(nearest, 0.1) << p.x();
    }
    EXPECT_EQ(filepath({wave.begin(), wave.begin() + 900}, seen).size(), 900);
}

TEST(FileBackends, NamesHaveTheEdgesOfTheScreen) {
    grcontext g = plain();
    addline(g, Layer::Ground, 0xFF000080, 0, 0.8, 1, 0.8);
    addtext(g, Layer::Data, black, 0.5, 0.8, "on a line");
    addrect(g, 0xFFFFFF00, 0, 0, 1, 0.5);
    addtext(g, Layer::Data, black, 0.5, 0.25, "on a bar");
    SvgBackend svg(textedges(g));
    PdfBackend pdf(textedges(g));
    drawgraph(g, svg);
    drawgraph(g, pdf);
    const QByteArray svgText = svg.finished();
    EXPECT_EQ(svgText.count("stroke-opacity"), 1);
    EXPECT_LT(svgText.indexOf("stroke-opacity"), svgText.indexOf("on a line"));
    EXPECT_EQ(pdf.finished().count("/GS3 gs"), 1);
}

TEST(FileBackends, EllipsesKeepAnEvenOutline) {
    grcontext uneven = plain();
    uneven.xscaleend = 1000;
    setscale(uneven);
    addellipse(uneven, Layer::Data, black, 500, 0.5, 100, 0.1, 0);
    EXPECT_TRUE(svg(uneven).starts_with("<path d=\"M 172 150 C "));
    EXPECT_NE(svg(uneven).find("stroke-width=\"1\""), std::string::npos);
    EXPECT_TRUE(pdf(uneven).starts_with("q 0 0 0 RG 1 w 172 150 m "));
}

TEST(FileBackends, ThePageHoldsLongNames) {
    grcontext g = plain();
    const auto pages = [&] {
        SvgBackend svg;
        PdfBackend pdf;
        drawgraph(g, svg);
        drawgraph(g, pdf);
        return std::pair(between(svg.finished().left(200), "viewBox=\"", "\" width"),
                         between(pdf.finished().left(300), "MediaBox [", "]"));
    };
    g.frame = true;
    addtext(g, Layer::Data, black, 1, 1, QString(200, 'x')); // cut to the plot area
    EXPECT_EQ(pages(), std::pair(std::string("0 0 400 300"), std::string("0 0 400 300")));

    g.axes = g.xlabels = true;
    g.M = 1;
    g.xlabelstringlist = {"Globigerinoides rubescens"};
    EXPECT_EQ(pages(), std::pair(std::string("0 0 400 300"), std::string("0 0 400 300")));
    EXPECT_EQ(g.margins.bottom(), 100); // a third of the picture

    g.centerAx = true; // with the origin far from the view
    g.xlabels = false;
    g.xscalestart = g.yscalestart = 5;
    g.xscaleend = g.yscaleend = 5.5;
    EXPECT_EQ(pages(), std::pair(std::string("0 0 400 300"), std::string("0 0 400 300")));

    g.xlabels = true;
    g.M = 20;
    g.xlabelstringlist = QStringList(20, "1995");
    EXPECT_EQ(pages(), std::pair(std::string("0 0 400 300"), std::string("0 0 400 300")));
}

} // namespace
