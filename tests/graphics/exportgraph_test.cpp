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
    g.bitmapsize = {520, 440};
    g.xscaleend = 20;
    g.yscaleend = 15;
    g.colorscalemax = 20;
    g.grid = g.colorscale = g.filledpoly = true;
    g.title = QStringLiteral(u"Höhe & Breite (<5 m)");
    g.xlabeltext = QStringLiteral(u"δ18O");
    g.ylabeltext = QStringLiteral(u"Größe");
    setscale(g);

    num::TarrayDD cells(2, 2);
    cells[1][2] = 10;
    cells[2][1] = 20;
    cells[2][2] = 30; // beyond the colour scale
    addmatrix(g, cells, 0, 15, 9, 19, 13, 0, false);
    for (int i = 0; i < 16; ++i) addpoint(g, symbolkind(i), 1, black, i + 1, 0.5);
    addhoribarline(g, 1, black, 1, 4, 3);
    addvertbarline(g, 1, black, 3.2, 4.4, 2);
    addpolyline(g, 1, 0xFF008000, {5, 6, 7, 8}, {3, 4, 3, 4});
    addpolygon(g, 1, black, {12, 14, 13}, {3, 3, 4.5}, TStrokeDash::Solid, {0xFFFFFF00});
    addrect(g, 1, 0xFFFF0000, 16, 4.5, 15, 3, false); // corners in either order
    addsector(g, 1, 0xFFFFA500, 30, 300, 1.5, 3, 7, TStrokeDash::Solid, false, false);
    addsector(g, 1, 0xFF87CEEB, 0, 360, 1.5, 7, 7, TStrokeDash::Solid, false, false);
    addellipse(g, 1, 0xFF0000FF, 15, 7, 1, 1.5, std::numbers::pi / 2, TStrokeDash::Dash, 0, false);
    addbubble(g, black, 0xFFFF00FF, 3, 10, 1, false, 0);
    addbubble(g, black, 0xFFFF00FF, 6, 10, 15, true, 20);
    addcolcircle(g, 1, false, 9, 10, 1, 0);
    addarc(g, 1, black, 0, 2 * std::numbers::pi, 13);
    addtext(g, 2, black, 11, 10, QStringLiteral("left"));
    addtextright(g, 2, black, 11, 11, QStringLiteral("right"));
    addtextcenter(g, 2, black, 11, 12, QStringLiteral("centre"));
    addtextrot(g, 2, black, 13, 10, QStringLiteral("rotated"));
    addtoplabel(g, 10, black, 1, 3, QStringLiteral("above"));
    addline(g, 3, 0xFFFF0000, 1, 2, 16, 2, TStrokeDash::Dash);
    return g;
}

void run(const QString &program, const QStringList &arguments) {
    QProcess process;
    process.setProcessChannelMode(QProcess::MergedChannels);
    process.start(program, arguments);
    ASSERT_TRUE(process.waitForFinished()) << program.toStdString() << " is not installed";
    EXPECT_EQ(process.exitCode(), 0) << process.readAll().toStdString();
}

TEST(ExportGraph, FilesLookLikeTheScreen) {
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
    run("pdftoppm", {"-r", "72", "-png", "-singlefile", path + ".pdf", path + "-pdf"});
    const QImage pictures[] = {screen, QImage(path + "-svg.png"), QImage(path + "-pdf.png")};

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

TEST(ExportGraph, Pictures) {
    const QTemporaryDir folder;
    grcontext g = everything();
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
        double difference = 0;
        for (int y = 0; y < saved.height(); ++y)
            for (int x = 0; x < saved.width(); ++x)
                difference += std::abs(qGray(saved.pixel(x, y)) - qGray(screen.pixel(x, y)));
        EXPECT_LT(difference / saved.width() / saved.height(), 0.5) << extension;
    }
}

TEST(ExportGraph, KeepsTheWholeNameOfANumberedFigure) {
    EXPECT_EQ(exportpath("Fig. 2.1", GraphFormat::SVG), "Fig. 2.1.svg");
    EXPECT_EQ(exportpath("Fig. 2.1.svg", GraphFormat::PDF), "Fig. 2.1.pdf");
}

TEST(ExportGraph, AFailureLeavesTheOldFile) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("good.svg");
    grcontext g = everything();
    ASSERT_EQ(exportgraph(g, {}, path, GraphFormat::SVG), QString());
    const qint64 size = QFile(path).size();

    g.xscaleend = g.xscalestart;
    for (const GraphFormat format : {GraphFormat::SVG, GraphFormat::PDF, GraphFormat::PNG})
        EXPECT_NE(exportgraph(g, drawpicture(g), path, format), QString());
    EXPECT_EQ(QFile(path).size(), size);

    grcontext drawn = everything();
    EXPECT_NE(exportgraph(drawn, {}, folder.filePath("missing/graph.svg"), GraphFormat::SVG), QString());
}

} // namespace
