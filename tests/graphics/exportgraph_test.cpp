/*
 * Checks exported graphs against the picture drawn for the screen. A grcontext is filled with
 * items, drawpicture renders it to a QImage, and exportgraph writes it to a file in a temporary
 * folder that is deleted when the test ends. SVG and PDF files are turned back into images by
 * command-line tools started through run(), so xmllint, qpdf, rsvg-convert and pdftoppm must be
 * installed; raster files are read back by QImage. An empty string from exportgraph means success,
 * and other text means failure.
 */
#include "graphics/render/exportgraph.h"

#include "graphics/render/picture.h"
#include "graphics/viewport.h"

#include <QFile>
#include <QLocale>
#include <QProcess>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <cstdlib>
#include <numbers>

namespace {

// Every kind of item that is an area of its own colour, with what stands around them.
grcontext everything() {
    grcontext g;
    // FilesLookLikeTheScreen shrinks this size to 26 by 22 cells of 20 by 20 pixels, so a new size
    // needs new numbers there.
    g.bitmapsize = {520, 440};
    g.xscaleend = 20;
    g.yscaleend = 15;
    g.colorscalemax = 20;
    g.grid = g.colorscale = g.filledpoly = true;
    // The ampersand and the less-than sign must be escaped in the SVG, or xmllint rejects it; the
    // umlauts and the delta below test text outside ASCII.
    g.title = QStringLiteral(u"Höhe & Breite (<5 m)");
    g.xlabeltext = QStringLiteral(u"δ18O");
    g.ylabeltext = QStringLiteral(u"Größe");
    setscale(g);

    // Indices start at 1, with the row first. The probes in FilesLookLikeTheScreen expect row 1 at
    // the higher y: 10 is seen at (17.2, 12.4) and 20 at (16, 10.8). cells[1][1] is not set here
    // and is expected in the blue of 0.
    num::TarrayDD cells(2, 2);
    cells[1][2] = 10;
    cells[2][1] = 20;
    cells[2][2] = 30; // beyond the colour scale
    addmatrix(g, 15, 9, 19, 13, cells, false);
    for (int i = 0; i < 16; ++i) addpoint(g, Layer::Data, black, i + 1, 0.5, symbolkind(i));
    addhoribarline(g, black, 1, 4, 3);
    addvertbarline(g, black, 2, 3.2, 4.4);
    addpolyline(g, Layer::Data, 0xFF008000, {5, 6, 7, 8}, {3, 4, 3, 4});
    addpolygon(g, Layer::Data, black, {12, 14, 13}, {3, 3, 4.5}, TStrokeDash::Solid, {0xFFFFFF00});
    addrect(g, 0xFFFF0000, 16, 4.5, 15, 3); // corners in either order
    addsector(g, 0xFFFFA500, 30, 300, 1.5, 3, 7);
    addsector(g, 0xFF87CEEB, 0, 360, 1.5, 7, 7);
    addellipse(g, Layer::Data, 0xFF0000FF, 15, 7, 1, 1.5, std::numbers::pi / 2, Opacity::Full,
               TStrokeDash::Dash);
    addbubble(g, black, 3, 10, 1, {.fillColor = 0xFFFF00FF});
    // With colormapped set, the colour comes from fillValue and not from fillColor: 20 is the top
    // of the colour scale, so the probe at (6, 10.3) expects red, while the plain bubble before it
    // stays magenta.
    addbubble(g, black, 6, 10, 15, {.fillColor = 0xFFFF00FF, .colormapped = true, .fillValue = 20});
    addcolcircle(g, 9, 10, 1, 0);
    addarc(g, black, 0, 2 * std::numbers::pi, 13);
    addtext(g, Layer::Over, black, 11, 10, QStringLiteral("left"));
    addtextright(g, Layer::Over, black, 11, 11, QStringLiteral("right"));
    addtextcenter(g, Layer::Over, black, 11, 12, QStringLiteral("centre"));
    addtextrot(g, Layer::Over, black, 13, 10, QStringLiteral("rotated"));
    addtoplabel(g, black, 5, 3, QStringLiteral("above"));
    addline(g, Layer::Top, 0xFFFF0000, 1, 2, 16, 2, TStrokeDash::Dash);
    return g;
}

// Runs a tool to its end and expects exit code 0. ASSERT_TRUE needs a void function and leaves
// only this one, so the calling test goes on after a failure and then meets the lacking output
// file.
void run(const QString &program, const QStringList &arguments) {
    QProcess process;
    // Error output joins the normal output, so that readAll() below can show it when the tool
    // fails.
    process.setProcessChannelMode(QProcess::MergedChannels);
    process.start(program, arguments);
    ASSERT_TRUE(process.waitForFinished()) << program.toStdString() << " is not installed";
    EXPECT_EQ(process.exitCode(), 0) << process.readAll().toStdString();
}

TEST(ExportGraph, FilesLookLikeTheScreen) {
    // German writes decimals with a comma, which would spoil the coordinates in both formats if
    // the export followed the default locale. The setting holds for the whole process, so it is
    // put back after the exports.
    QLocale::setDefault(QLocale(QLocale::German));
    const QTemporaryDir folder;
    const QString path = folder.filePath("graph");
    grcontext g = everything();
    const QImage screen = drawpicture(g);
    EXPECT_EQ(exportgraph(g, screen, path + ".svg", GraphFormat::SVG), QString());
    EXPECT_EQ(exportgraph(g, screen, path + ".pdf", GraphFormat::PDF), QString());
    QLocale::setDefault(QLocale::c());

    run("xmllint", {"--noout", path + ".svg"});
    run("qpdf", {"--check", path + ".pdf"});
    run("rsvg-convert", {"-b", "white", path + ".svg", "-o", path + "-svg.png"});
    // At 72 dots per inch one PDF point becomes one pixel, which lets the size check below compare
    // with bitmapsize directly.
    run("pdftoppm", {"-r", "72", "-png", "-singlefile", path + ".pdf", path + "-pdf"});
    const QImage pictures[] = {screen, QImage(path + "-svg.png"), QImage(path + "-pdf.png")};

    // Probes in graph units, tied to the positions and colours in everything(): move an item there
    // and its probe must follow. White is expected at (18, 10.8), where the cell is beyond the
    // colour scale, and at (19.5, 5.5), where no item lies.
    const struct {
        double x, y;
        Argb color;
    } areas[] = {
        {16.8, 11.2, 0xFF0000FF}, {17.2, 12.4, 0xFF7FFF7F}, {16, 10.8, 0xFFFF0000}, {18, 10.8, 0xFFFFFFFF},
        {13, 3.5, 0xFFFFFF00},    {15.5, 3.5, 0xFFFF0000},  {2, 7.5, 0xFFFFA500},   {7, 8, 0xFF87CEEB},
        {7, 6.2, 0xFF87CEEB},     {15, 7.5, 0xFF0000FF},    {3, 10.3, 0xFFFF00FF},  {6, 10.3, 0xFFFF0000},
        {9, 10.3, 0xFF0000FF},    {19.5, 5.5, 0xFFFFFFFF},
    };
    for (const QImage &picture : pictures) {
        ASSERT_EQ(picture.size(), g.bitmapsize);
        for (const auto &area : areas) {
            const QRgb seen = picture.pixel(toscreen(g, area.x, area.y).toPoint());
            // The three channel differences are added up, so a mid-scale green of 80FF80 instead
            // of 7FFF7F counts as 2 and passes.
            const int difference = std::abs(qRed(seen) - qRed(area.color))
                                 + std::abs(qGreen(seen) - qGreen(area.color))
                                 + std::abs(qBlue(seen) - qBlue(area.color));
            EXPECT_LE(difference, 9) << "picture " << &picture - pictures << " at " << area.x << ", "
                                     << area.y;
        }
    }

    // Texts and lines fall on the same places: no part is much darker in one picture than in another.
    const auto coarse = [](const QImage &picture) {
        return picture.convertToFormat(QImage::Format_Grayscale8)
            .scaled(26, 22, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    };
    const QImage expected = coarse(screen);
    for (const QImage &picture : pictures) {
        const QImage seen = coarse(picture);
        for (int y = 0; y < 22; ++y)
            for (int x = 0; x < 26; ++x)
                EXPECT_NEAR(qGray(seen.pixel(x, y)), qGray(expected.pixel(x, y)), 40)
                    << "picture " << &picture - pictures << " at " << 20 * x << ", " << 20 * y;
    }
}

// In the mean grey of any square of 4 by 4 pixels.
int greatestDifference(const QImage &a, const QImage &b) {
    constexpr int side = 4;
    const QImage first = a.convertToFormat(QImage::Format_Grayscale8),
                 second = b.convertToFormat(QImage::Format_Grayscale8);
    // The sum keeps its sign within a square, so a line that moves slightly inside it cancels out.
    // Squares overlap by half, to catch differences on their borders. Four pixels black in one
    // image and white in the other give 4 * 255 / 16 = 63. Only the size of a bounds the loops, so
    // b must be at least as large.
    int most = 0;
    for (int top = 0; top + side <= a.height(); top += 2)
        for (int left = 0; left + side <= a.width(); left += 2) {
            int sum = 0;
            for (int y = top; y < top + side; ++y)
                for (int x = left; x < left + side; ++x)
                    sum += first.constScanLine(y)[x] - second.constScanLine(y)[x];
            most = std::max(most, std::abs(sum) / (side * side));
        }
    return most;
}

TEST(ExportGraph, EachKindOfItemIsTheSameInAllThree) {
    using enum TStrokeDash;
    using Graph = grcontext &;
    // Each function adds its items to a fresh context. The huge shapes put a far centre against a
    // visible edge: radius 1000 at 45 degrees reaches 707.1, and 707.1 - 706.6 is about 0.5; the
    // ellipse begins at 1000.5 - 1000 = 0.5.
    const std::pair<const char *, void (*)(Graph)> cases[] = {
        {"line", [](Graph g) { addline(g, Layer::Data, black, 0.1, 0.5, 0.9, 0.5, DashDotDot); }},
        {"polyline",
         [](Graph g) {
             addpolyline(g, Layer::Data, black, {0.1, 0.9, 0.2}, {0.5, 0.5, 0.8}, Dot);
         }},
        {"spike",
         [](Graph g) {
             addpolyline(g, Layer::Data, black, {0.4, 0.5, 0.6}, {0.1, 0.7, 0.1});
         }},
        {"error bar", [](Graph g) { addhoribarline(g, black, 0, 1, 0.5, Dash); }},
        {"polygon",
         [](Graph g) {
             addpolygon(g, Layer::Data, black, {0.1, 0.9, 0.9}, {0.1, 0.1, 0.9}, DashDot);
         }},
        {"pentagram",
         [](Graph g) {
             // The outline crosses itself, so whether the middle is filled depends on the fill
             // rule, which must be the same in all three outputs.
             addpolygon(g, Layer::Data, black, {0.5, 0.8, 0.1, 0.9, 0.2}, {0.9, 0.1, 0.6, 0.6, 0.1}, Solid,
                        {blue});
         }},
        {"translucent bar", [](Graph g) { addrect(g, black, 0.2, 0.2, 0.8, 0.8, Opacity::Partial); }},
        {"flat bar", [](Graph g) { addrect(g, red, 0.2, 0.5, 0.8, 0.5); }},
        {"arc", [](Graph g) { addarc(g, black, 0.2, 0.6, 0.7, Dot); }},
        {"sector", [](Graph g) { addsector(g, blue, 20, 250, 0.4, 0.5, 0.5); }},
        {"huge sector", [](Graph g) { addsector(g, blue, 20, 60, 1000, -706.6, -706.6); }},
        {"huge ellipse", [](Graph g) { addellipse(g, Layer::Data, black, 1000.5, 0.5, 1000, 900, 0); }},
        {"ellipse",
         [](Graph g) { addellipse(g, Layer::Data, black, 0.5, 0.5, 0.2, 0.1, 1, Opacity::Full, Dot); }},
        {"bubble",
         [](Graph g) { addbubble(g, black, 0.5, 0.5, 0, {.fillColor = black, .colormapped = true}); }},
        {"image", [](Graph g) { addimage(g, Layer::Data, black, 0.5, 0.5, 1); }},
        {"symbols",
         [](Graph g) {
             for (int i = 0; i < 16; ++i) addpoint(g, Layer::Data, black, i / 15.0, i % 2, symbolkind(i));
         }},
        {"matrices",
         [](Graph g) {
             g.colorscalemax = 1;
             addmatrix(g, 0, 0, 1, 1, {{0, 1}}, false);
             addmatrix(g, 0.5, 0, 1, 1, {{1}, {0}}, false);
         }},
        {"beyond a frame",
         [](Graph g) {
             addpolyline(g, Layer::Data, black, {0.5, 1.3}, {0.5, 0.5});
         }},
        {"without a frame",
         [](Graph g) {
             g.frame = false;
             addpolyline(g, Layer::Data, black, {0, 1.3}, {0, 0});
             addtextrot(g, Layer::Data, black, 0, 0.3, "Ill");
         }},
        {"texts",
         [](Graph g) {
             addtext(g, Layer::Data, black, 0.1, 0.9, "EH");
             addtextright(g, Layer::Data, black, 0.9, 0.5, "EH");
             addtextcenter(g, Layer::Data, black, 0.5, 0.2, "EH");
             addtoplabel(g, black, 1, 1, "EH");
         }},
        {"axes",
         [](Graph g) {
             g.axes = g.legend = g.grid = true;
             g.mintick = g.mintick2 = 2;
             g.xlabeltext = g.ylabeltext = "EH";
             addlegend(g, black, "EH");
         }},
    };
    // Readers move letters and images to whole pixels.
    const QStringList snapped{"matrices", "without a frame", "texts", "axes"};
    const QTemporaryDir folder;
    const QString path = folder.filePath("graph");
    for (const auto &[name, fill] : cases) {
        grcontext g;
        g.bitmapsize = {280, 260};
        g.axes = false;
        g.fontsize = 20;
        g.penwidth = 3;
        g.symbolsize = 2;
        // Drawn before the items are added, to prove that each case leaves a visible mark;
        // otherwise blank pictures would agree with each other and pass.
        const QImage empty = drawpicture(g, 2);
        fill(g);
        // The screen's origin lies in the middle of its first pixel.
        const QImage screen = drawpicture(g, 2), shifted = screen.copy(1, 1, 559, 519);
        EXPECT_NE(screen, empty) << name;
        // The image passed is empty, so what these files show can come only from g.
        exportgraph(g, {}, path + ".svg", GraphFormat::SVG);
        exportgraph(g, {}, path + ".pdf", GraphFormat::PDF);
        // Zoom 2 here and 144 dots per inch below, twice 72, match the scale of 2 given to
        // drawpicture.
        run("rsvg-convert", {"-z", "2", "-b", "white", path + ".svg", "-o", path + "-svg.png"});
        run("pdftoppm", {"-r", "144", "-png", "-singlefile", path + ".pdf", path + "-pdf"});
        for (const char *file : {"-svg.png", "-pdf.png"}) {
            const QImage picture(path + file);
            ASSERT_EQ(picture.size(), screen.size()) << name;
            EXPECT_LT(greatestDifference(shifted, picture), snapped.contains(name) ? 130 : 50)
                << name << file;
        }
    }
}

TEST(ExportGraph, APointOnTheFrameIsWhole) {
    grcontext g;
    addpoint(g, Layer::Data, red, 0, 0.5);
    addvertbarline(g, red, 1, 0.25, 0.5);
    g.axes = false;
    const QImage picture = drawpicture(g);
    // Two pixels outwards from the frame must still be pure red, on the left for the symbol and on
    // the right for the bar, so marks on the edge may not be clipped there.
    EXPECT_EQ(picture.pixel(toscreen(g, 0, 0.5).toPoint() - QPoint(2, 0)), red);
    EXPECT_EQ(picture.pixel(toscreen(g, 1, 0.5).toPoint() + QPoint(2, 0)), red);
}

TEST(ExportGraph, Pictures) {
    const QTemporaryDir folder;
    grcontext g = everything();
    // At scale 2 this is 1040 by 880 pixels. The size check below therefore shows that raster
    // formats save the image they are given, not one of bitmapsize.
    const QImage screen = drawpicture(g, 2);
    const std::pair<GraphFormat, const char *> formats[] = {{GraphFormat::JPG, "jpg"},
                                                            {GraphFormat::TIF, "tif"},
                                                            {GraphFormat::GIF, "gif"},
                                                            {GraphFormat::PNG, "png"},
                                                            {GraphFormat::BMP, "bmp"}};
    for (const auto &[format, extension] : formats) {
        const QString path = exportpath(folder.filePath("a.b.svg"), format);
        EXPECT_EQ(path, folder.filePath("a.b.") + extension);
        EXPECT_EQ(exportgraph(g, screen, path, format), QString());
        const QImage saved(path);
        ASSERT_EQ(saved.size(), screen.size()) << extension;
        // A mean over all pixels, because JPG loses detail and GIF has at most 256 colours: single
        // pixels may be off, but the average must stay under half a grey level.
        double difference = 0;
        for (int y = 0; y < saved.height(); ++y)
            for (int x = 0; x < saved.width(); ++x)
                difference += std::abs(qGray(saved.pixel(x, y)) - qGray(screen.pixel(x, y)));
        EXPECT_LT(difference / saved.width() / saved.height(), 0.5) << extension;
    }
}

TEST(ExportGraph, KeepsTheWholeNameOfANumberedFigure) {
    // The ending .1 is part of the name and stays, so .svg is appended; in the next line .svg is a
    // known ending and is replaced.
    EXPECT_EQ(exportpath("Fig. 2.1", GraphFormat::SVG), "Fig. 2.1.svg");
    EXPECT_EQ(exportpath("Fig. 2.1.svg", GraphFormat::PDF), "Fig. 2.1.pdf");
}

TEST(ExportGraph, AFailureLeavesTheOldFile) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("good.svg");
    grcontext g = everything();
    ASSERT_EQ(exportgraph(g, {}, path, GraphFormat::SVG), QString());
    const qint64 size = QFile(path).size();

    // An empty x range makes the graph impossible to export. All three formats aim at the same
    // existing file, whose size must not change.
    g.xscaleend = g.xscalestart;
    for (const GraphFormat format : {GraphFormat::SVG, GraphFormat::PDF, GraphFormat::PNG})
        EXPECT_NE(exportgraph(g, drawpicture(g), path, format), QString());
    EXPECT_EQ(QFile(path).size(), size);

    // A fresh context, since g now has an empty range; here the only obstacle is the folder that
    // does not exist.
    grcontext drawn = everything();
    EXPECT_NE(exportgraph(drawn, {}, folder.filePath("missing/graph.svg"), GraphFormat::SVG), QString());
}

} // namespace
