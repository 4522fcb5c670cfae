/*
 * Checks stratigraphic charts at two levels. The first tests build a chart in code from the typed
 * table, draw it as SVG and compare the numbers that regular expressions pick out of it. The later
 * ones work through the window and its document: they add panels, rename, move and remove columns,
 * undo, save and reopen, and often compare the SVG before and after. The stored setup refers to
 * columns of the sheet, so much of the work lies in finding these again after the table has
 * changed.
 */
#include "graphics/render/drawgraph.h"
#include "graphics/render/svgbackend.h"
#include "harness/darv.h"
#include "stratigraphy/chart/chartdrawing.h"
#include "stratigraphy/chart/spanel.h"
#include "windows/readcolumns.h"
#include "windows/selecteddata.h"

#include <QComboBox>
#include <QFile>
#include <QFormLayout>
#include <QProcess>
#include <QProxyStyle>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <gtest/gtest.h>

using namespace stratigraphy;

namespace {

// The values are the type numbers stored in a panel, so their order must not change.
enum Type { Line, Dots, LineDots, Silhouette, Bars, Stacked, Spindle, Zones };
// Positions of the columns in the table below, counted from 0.
enum Column { Level, Pine, Oak, Stage, Same };

// The rows are in no order, and "Oak" begins a row later than the others.
const char *const core = "Level\tPine\tOak\tStage:String\tSame\n"
                         "30\t2\t\tend\t7\n"
                         "0\t1\t3\tJurassic\t7\n"
                         "20\t5\t0\tA&B\t7\n"
                         "\t9\t9\tnone\t7\n"
                         "10\t3\t1\tEdiacaran\t7\n";

class Chart : public testing::Test {
protected:
    // Each test starts with this table in the sheet; those that need other data type over it.
    Chart() { darv.type(core); }

    // The plot area spans x = 50..150 and y = 340..40.
    StratChart chartOf(Type type, int first, int last, double bottom = 0, double top = 30) {
        // A height of 380 leaves 300 pixels for the levels, so with the default range one level is
        // 10 pixels.
        StratChart chart{.chartheight = 380, .bottomlevel = bottom, .toplevel = top, .panels = {}};
        chart.panels = {{"120", "", Level, first, last, type}};
        // Takes the columns as they are in the sheet now, so a test must type its data before it
        // calls this.
        chart.columns = std::make_shared<const Tcolumns>(getcolumns().value());
        return chart;
    }
    static QString svgOf(const StratChart &chart) {
        SvgBackend svg;
        redrawchart(chart, svg);
        return svg.finished();
    }
    // What the pattern captures in the chart's SVG: "," between the captures, "|" between the matches.
    static QString found(const StratChart &chart, const QString &pattern) {
        QStringList matches;
        for (const auto &match : QRegularExpression(pattern).globalMatch(svgOf(chart)))
            matches.append(match.capturedTexts().mid(1).join(u','));
        return matches.join(u'|');
    }
    static QString paths(const StratChart &chart) { return found(chart, R"re(d="M (.*?)")re"); }
    static QString boxes(const StratChart &chart) {
        return found(chart, R"re(<rect width="(.*?)" height="(.*?)" x="(.*?)" y="(.*?)")re");
    }
    static QString texts(const StratChart &chart) { return found(chart, ">(.*)</text>"); }

    OpenWindow open() { return darv.choose("Stratigraphy", "Stratigraphic chart"); }
    OpenWindow openTwoUnknownSpecies() { // in a stacked panel with "Pinus"
        darv.type("Depth\tsp.\tsp.\tPinus\tE\n0\t1\t5\t2\t\n10\t2\t4\t9\t\n20\t3\t6\t1\t\n");
        OpenWindow window = open();
        window.press("Add panel");
        window.set("Type:", "Stacked");
        window.set("Data start:", "sp.");
        window.set("Data end:", "Pinus");
        return window;
    }
    // A reference into the current document: it follows later changes.
    const StratChart &chart() { return darv.document().state().chart; }
    QString save() {
        const QString path = folder.filePath("core.dat");
        QFile::remove(path); // else there would be a question
        // Prepares the reply to the file dialog, so it must come before the command that opens it.
        darv.answer(path);
        darv.choose("File", "Save as ...");
        return path;
    }
    void openFile(const QString &path) {
        // An unsaved document would raise a question before the next one is opened.
        darv.document().setChanged(false);
        darv.answer(path);
        darv.choose("File", "Open ...");
    }
    // Each call overwrites the same file. It is closed, and so written out, when the function
    // returns.
    QString fileWith(const QByteArray &bytes) {
        QFile file(folder.filePath("other.dat"));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
        return file.fileName();
    }

    Darv darv;
    QTemporaryDir folder;
};

TEST_F(Chart, PlotsOfOneColumn) {
    // Samples are sorted by level, and both columns share the axis from 0 to 5, 20 pixels for each
    // unit: Pine 1, 3, 5, 2 gives x = 70, 110, 150, 90. Oak has no value at level 30 and ends one
    // point earlier; the text column is skipped.
    EXPECT_EQ(paths(chartOf(Line, Pine, Stage)), "70 340 L 110 240 150 140 90 40|110 340 L 70 240 50 140");
    // Fifteen levels on 300 pixels make 20 each, so levels 0 and 10 lie at y = 340 and 140, and
    // higher samples get no dot.
    EXPECT_EQ(found(chartOf(LineDots, Oak, Oak, 0, 15), R"re(cy="(.*?)" r="2")re"), "340|140");
    EXPECT_EQ(boxes(chartOf(Bars, Pine, Pine)), "20,4,50,338|60,4,50,238|100,4,50,138|40,4,50,38");
    EXPECT_EQ(paths(chartOf(Silhouette, Pine, Pine)), "50 340 L 70 340 110 240 150 140 90 40 50 40");
    EXPECT_EQ(paths(chartOf(Silhouette, Pine, Pine, 5, 25)), "50 340 L 80 340 110 265 150 115 100 40 50 40");
    // Equal values leave the axis without a width, and the line then runs down the middle, at x =
    // 100.
    EXPECT_EQ(paths(chartOf(Line, Same, Same)), "100 340 L 100 240 100 140 100 40");

    // With depths the level 0 lies at the top. Pine alone has an axis from 1 to 5, so its value 3
    // is at x = 100 and not at 110 as above.
    StratChart depths = chartOf(Line, Pine, Pine, 30, 0);
    depths.depthaxis = true;
    EXPECT_EQ(paths(depths), "50 40 L 100 140 150 240 75 340");

    StratChart textLevels = chartOf(Line, Pine, Pine);
    textLevels.panels[0].depth = Stage;
    // Nothing is drawn with text for levels, with a range whose end comes before its start, or
    // with equal bottom and top levels.
    for (const StratChart &empty : {textLevels, chartOf(Line, Oak, Pine), chartOf(Line, Pine, Pine, 10, 10)})
        EXPECT_EQ(paths(empty), "");
}

TEST_F(Chart, PlotsOfARange) {
    // Shares of the sum at each level: Pine has 1 of 4 at level 0, hence x = 75, and 3 of 4 at
    // level 10, hence 125. At level 30 the missing Oak counts as 0 and Pine fills the width. Each
    // area runs up its left edge and down its right.
    EXPECT_EQ(paths(chartOf(Stacked, Pine, Stage)),
              "50 340 L 50 240 50 140 50 40 150 40 150 140 125 240 75 340 50 340|"
              "75 340 L 125 240 150 140 150 40 150 40 150 140 150 240 150 340 75 340");
    // A box reaches from its own sample up to the next one, so the sample at level 0 still shows
    // in a chart that starts at 5. One unit is 10 pixels wide, and the boxes of a column share a
    // centre.
    EXPECT_EQ(boxes(chartOf(Spindle, Pine, Oak, 5, 15)),
              "10,150,73.75,190|30,150,63.75,40|30,150,113.75,190|10,150,123.75,40");
    EXPECT_EQ(boxes(chartOf(Spindle, Oak, Oak, 20, 30)), ""); // a count of 0
    // The last box adds ten levels, so 40 levels share the 300 pixels and each box is 75 high.
    EXPECT_EQ(boxes(chartOf(Spindle, Pine, Pine)),
              "20,75,90,265|60,75,70,190|100,75,50,115|40,75,80,40"); // the last as thick as the one before

    const StratChart zones = chartOf(Zones, Pine, Stage, 5, 25);
    EXPECT_EQ(boxes(zones), "100,75,50,265|100,150,50,115|100,75,50,40");
    // The two names from the geological time scale get their standard colours, and an unknown name
    // gets white.
    EXPECT_EQ(found(zones, R"re(<rect.*fill="rgb\((.*?)\))re"), "52,178,201|254,217,106|255,255,255");
    EXPECT_EQ(texts(zones), "Jurassic|Ediacaran|A&amp;B");
    // The last box comes before the first name in the file, so no box is painted over a name.
    EXPECT_LT(svgOf(zones).lastIndexOf("<rect"), svgOf(zones).indexOf("Jurassic"));

    darv.type("Level\ta\tb\tc\td\te\n0\t1\t1\t1\t1\t1\n30\t0.1\t0.2\t0.7\t0.3\t0.6\n");
    StratChart narrow = chartOf(Spindle, 1, 5);
    narrow.panels[0].width = "100";
    // A panel of 100 has 80 pixels for the plot. Four gaps take 32 of them, which leaves 48 / 5 =
    // 9.6 for each column.
    EXPECT_NEAR(boxes(narrow).section(u',', 0, 0).toDouble(), (80 - 4 * 8) / 5.0, 1e-9); // gaps of 8
    // Sums of such fractions are subject to rounding, yet the outer edge of the last area must
    // stand at exactly 150 at both levels.
    EXPECT_EQ(paths(chartOf(Stacked, 1, 5)).count(" 150 40 150 340 "), 1);
}

TEST_F(Chart, Ticks) {
    darv.type("Level\tx\n0\t0.12\n30\t0.57\n");
    StratChart c = chartOf(Line, 1, 1);
    c.panels[0].levels = true;
    EXPECT_EQ(texts(c), "0|5|10|15|20|25|30|0.15|0.30|0.45");
    c.panels[0].type = Zones;
    c.toplevel = 1.5;
    c.leveltick = 2;
    // Two marks leave just the ends of the range, written with the same number of decimals.
    EXPECT_EQ(texts(c), "0.0|1.5");
    c.leveltick = 1;
    EXPECT_EQ(texts(c), "");

    darv.type("Level\tx\n0\t0\n1\t-2\n");
    // The axis runs from -2 to 0 and bars start at its left end, so the value 0 gets the full
    // width and -2 gets no bar.
    EXPECT_EQ(boxes(chartOf(Bars, 1, 1, 0, 1)), "100,4,50,338");
    darv.type("Level\tx\n0\t0\n1\t0\n");
    EXPECT_EQ(boxes(chartOf(Bars, 1, 1, 0, 1)), "");

    darv.type("Level\tx\n0\t10000\n30\t50000\n");
    c = chartOf(Line, 1, 1);
    c.panels.append(c.panels[0]);
    // The second panel starts at 20000, as its 10000 has no room beside the 50000 that ends the
    // first.
    EXPECT_EQ(texts(c), "10000|30000|50000|20000|40000"); // all ten would overprint
}

TEST_F(Chart, LevelNumbersHaveRoom) {
    darv.type("Level\tx\n0\t1\n12500\t2\n");
    for (const double fontsize : {9.0, 24.0}) {
        // Each panel shows its level numbers on both sides, so the widest ones, 12000, stand back
        // to back between the panels.
        StratChart c = chartOf(Line, 1, 1, 0, 12500);
        c.fontsize = fontsize;
        c.panels[0].levels = c.panels[0].levelsr = true;
        c.panels.append(c.panels[0]);
        const QFontMetricsF font(graphfont(c.fontname, fontsize));
        double taken = 0;
        for (const QString &place :
             found(c, R"re(<text x="([^"]*)" [^>]*text-anchor="(start|end)"[^>]*>12000<)re").split(u'|')) {
            const double x = place.section(u',', 0, 0).toDouble(), width = font.horizontalAdvance("12000");
            // The x of a text anchored at its end is its right side, so it starts one width
            // earlier.
            const double start = place.endsWith("end") ? x - width : x;
            EXPECT_GE(start, taken) << fontsize;
            taken = start + width;
        }
        // Makes sure that the loop reached the last number and did not pass on too few matches.
        EXPECT_GT(taken, 250) << fontsize; // the second panel's right side
        EXPECT_LE(taken, chartsize(c)->width()) << fontsize;
    }
}

TEST_F(Chart, TitlesHaveRoom) {
    StratChart c = chartOf(Zones, Pine, Pine);
    const QFontMetricsF font(graphfont(c.fontname, c.fontsize));
    c.panels = QList<StratPanel>(3, c.panels[0]);
    c.panels[0].title = "Neogloboquadrina pachyderma";
    c.panels[1].title = "Globigerina bulloides";
    c.panels[2].title = "Pinus";
    const struct {
        const char *width, *lines;
        bool higher;
    } cases[] = {
        {"200", "Neogloboquadrina pachyderma|Globigerina bulloides|Pinus", false},
        {"100", "Neogloboquadrina|pachyderma|Globigerina bulloides|Pinus", false},
        {"40", "Neogloboquadrina pachyderma|Globigerina|bulloides|Pinus", true},
    };
    // As the panels get narrower, titles are first broken at their spaces and then put at
    // different heights, and the chart grows upwards to hold them.
    for (const auto &[width, lines, higher] : cases) {
        for (StratPanel &panel : c.panels) panel.width = width;
        EXPECT_EQ(texts(c), lines);
        EXPECT_EQ(chartsize(c)->height() > c.chartheight, higher) << width;
        // Holds the right end of the last title for each height. A new entry starts at 0, so a
        // title that begins left of the chart fails as well.
        QHash<QString, double> taken; // of each line
        for (const QString &place : found(c, R"re(<text x="(.*?)" y="(.*?)".*>(.*)<)re").split(u'|')) {
            const QStringList at = place.split(u',');
            const double half = font.horizontalAdvance(at[2]) / 2;
            EXPECT_GE(at[0].toDouble() - half, taken[at[1]]) << width;
            taken[at[1]] = at[0].toDouble() + half;
            EXPECT_LE(taken[at[1]], chartsize(c)->width()) << width;
        }
    }
}

TEST_F(Chart, TakesTheLevelsOfAColumnNamedDepthForDepths) {
    darv.type("Depth_cm\tPine\n0\t1\n10\t2\n");
    OpenWindow window = open();
    window.press("Add panel");
    EXPECT_EQ(window.value("Levels are depths"), "1");
    EXPECT_EQ(window.value("Top level:"), "0");
    window.set("Levels are depths", false);
    // Once the user has switched the setting off, a further panel must not switch it on again.
    window.press("Add panel");
    EXPECT_EQ(window.value("Levels are depths"), "0");

    window.press("Panel 2/Delete");
    // The name of the column is not enough: levels down to -290 are heights, while a single -5
    // among depths such as 290 does not count against them.
    for (const auto &[levels, depths] : {std::pair("0\t1\n?\t3\n-290\t2", "0"), {"-5\t1\n290\t2", "1"}}) {
        window.press("Panel 1/Delete");
        darv.type(QString("Depth\tPine\n") + levels + "\n");
        window = open();
        window.press("Add panel");
        EXPECT_EQ(window.value("Levels are depths"), depths);
    }
}

// As KDE's style has it.
class SmallFields : public QProxyStyle {
    // Fields then keep their preferred size instead of filling the form, so a list must itself ask
    // for enough width.
    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
                  QStyleHintReturn *data) const override {
        return hint == SH_FormLayoutFieldGrowthPolicy ? int(QFormLayout::FieldsStayAtSizeHint)
                                                      : QProxyStyle::styleHint(hint, option, widget, data);
    }
};

TEST_F(Chart, ListsShowWhatIsPlotted) {
    // The style must be declared before the panel and so outlive it, as a widget does not own the
    // style it is given.
    SmallFields style;
    Tspanel panel(0);
    panel.setStyle(&style);
    panel.showSettings({}, {"Depth", "Pine"});
    panel.show();
    for (const QComboBox *list : panel.findChildren<QComboBox *>())
        EXPECT_GT(list->width(), list->fontMetrics().horizontalAdvance("Silhouette"));
}

TEST_F(Chart, PanelsAndTheRangeOfLevels) {
    OpenWindow window = open();
    const auto levels = [&] { return window.value("Bottom level:") + ".." + window.value("Top level:"); };
    // An empty chart is 60 pixels wide, and each panel adds its own width to that.
    EXPECT_EQ(window.copyImage().size(), QSize(60, 375));
    window.set("Levels are depths", true);
    EXPECT_EQ(levels(), "0..0");
    window.press("Add panel");
    EXPECT_EQ(levels(), "30..0");
    window.set("Levels are depths", false);
    window.set("Level:", "Pine");
    // The range covers each value of the level column, even the 9 in the row that has no level.
    EXPECT_EQ(levels(), "1..9");
    window.set("Bottom level:", "-5");
    window.press("Add panel");
    // The bottom level typed by hand stays, while the top follows the wider range of the new
    // panel.
    EXPECT_EQ(levels(), "-5..30");

    window.set("Panel 2/Width:", "150");
    window.press("Panel 2/Move left");
    window.press("Zoom in");
    EXPECT_EQ(window.value("Panel 1/Width:"), "150");
    // 60 + 150 + 100 = 310: zooming changes the view and not the copied picture.
    EXPECT_EQ(window.copyImage().width(), 310);
    window.press("Panel 1/Delete");
    EXPECT_EQ(window.copyImage().width(), 160);
    EXPECT_EQ(levels(), "1..9");

    window.set("Width:", "20001");
    window.set("Width:", "20000");
    window.set("Chart height:", "20000");
    // An empty field brings back the default height without a message.
    window.set("Chart height:", "");
    EXPECT_EQ(darv.messages(), QStringList({"The width must be a whole number from 1 to 20000",
                                            "The chart is too large to draw"}));
    EXPECT_EQ(window.value("Chart height:"), "375");
}

TEST_F(Chart, MismatchComesOnceForEachSelection) {
    OpenWindow window = open();
    for (const char *end : {"Panel 1/Data end:", "Panel 2/Data end:"}) {
        window.press("Add panel");
        window.set(end, "Same");
    }
    // Both panels lose their level column, but one message is enough for the selection, and a
    // later change of the title must not repeat it.
    darv.selectColumns({"Oak", "Same"});
    open();
    window.set("Panel 1/Title:", "x");
    EXPECT_EQ(darv.messages(), QStringList{"Mismatch between data selection and chart setup"});
    EXPECT_EQ(window.value("Panel 1/Level:"), "");
    EXPECT_EQ(window.value("Panel 1/Data end:"), "Same");
    darv.selectAll();
    open();
    // The missing column was blank in the list but not forgotten, so selecting it again restores
    // the panel.
    EXPECT_EQ(window.value("Panel 1/Level:"), "Level");
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(Chart, PanelsFollowTheirColumns) {
    OpenWindow window = open();
    window.press("Add panel");
    window.set("Data start:", "Oak");
    window.set("Data end:", "Same");
    const auto reopened = [&] {
        // Removing a column leaves a narrower selection behind, so the whole sheet is selected
        // before the window is opened again.
        darv.selectAll();
        open();
        const StratPanel stored = storedChart(chart(), darv.document().sheet()).panels[0];
        return QString("%1 %2 %3").arg(window.value("Data start:")).arg(stored.data).arg(stored.data2);
    };
    const auto remove = [&](const char *name) {
        darv.selectColumns({name});
        darv.choose("Edit", "Remove");
    };
    remove("Pine");
    // Shows the name in the window and the stored positions, counted from 0: without Pine, Oak
    // moves to 1 and Same to 3.
    EXPECT_EQ(reopened(), "Oak 1 3");
    darv.document().editCell(nameRow, firstDataColumn + 1, "Quercus");
    EXPECT_EQ(reopened(), "Quercus 1 3");
    EXPECT_EQ(darv.messages(), QStringList());
    remove("Quercus");
    // A column that is gone is stored as -1, and the other end of the range is still followed.
    EXPECT_EQ(reopened(), " -1 2");
    EXPECT_EQ(darv.messages(), QStringList{"Mismatch between data selection and chart setup"});
    darv.choose("Edit", "Undo");
    EXPECT_EQ(reopened(), "Quercus 1 3");

    // Position 1 now bears the name of the other end. The panel must follow the name Same there
    // and not mistake that column for the lost start.
    Sheet other = darv.document().sheet(); // a table without "Quercus" is pasted over this one
    other.setCell(nameRow, firstDataColumn + 1, "Same");
    other.setCell(nameRow, firstDataColumn + 3, "Pinus");
    darv.document().commit(other);
    EXPECT_EQ(reopened(), " -1 1");
    EXPECT_EQ(darv.messages(), QStringList{"Mismatch between data selection and chart setup"});
    darv.choose("Edit", "Undo");
    EXPECT_EQ(reopened(), "Quercus 1 3");
}

TEST_F(Chart, BelongsToItsDocument) {
    OpenWindow window = open();
    window.press("Add panel");
    openFile(fileWith(":\t\t\t-\n\t\t\tPetal\nBlack\tDot\t1\t1\n"));
    QFile saved(save());
    ASSERT_TRUE(saved.open(QFile::ReadOnly));
    EXPECT_FALSE(saved.readAll().contains("<strat"));

    EXPECT_EQ(window.copyImage().size(), QSize(60, 375));
    window.press("Add panel"); // of the new data
    EXPECT_EQ(window.value("Level:"), "Petal");
    // One step back leads to the former document with its own chart: adding the panel was no step
    // of its own.
    darv.choose("Edit", "Undo");
    EXPECT_EQ(window.value("Level:"), "Level");
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(Chart, SaysWhichRowsItShowsAndThatTheyHaveChangedSince) {
    darv.selectCells(firstDataRow, firstDataColumn, firstDataRow + 1, firstDataColumn + 1);
    OpenWindow window = open();
    darv.document().editCell(firstDataRow, firstDataColumn, "7");
    // With nothing drawn, nothing can be out of date.
    EXPECT_EQ(window.notes(), QStringList()); // there is no panel yet
    window.press("Add panel");
    EXPECT_EQ(window.notes(), QStringList{sheetHasChanged});
    EXPECT_EQ(window.roles(), "only 2 rows, 1 to 2");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST_F(Chart, ReopensWithItsColumns) {
    // The first selected column becomes the level, so the panel starts with Oak as level and Same
    // as end.
    darv.selectColumns({"Oak", "Same"});
    OpenWindow window = open();
    window.press("Add panel");
    window.set("Data end:", "Same");
    window.set("Top level:", "12.5");
    Sheet sheet = darv.document().sheet();
    sheet.setCell(nameRow, firstDataColumn + Same, "Renamed");
    // Two rules meet here: a name that still exists is followed to its new place, and a column
    // whose name has vanished is found by its position.
    sheet.setCell(nameRow, firstDataColumn + Pine, "Oak"); // as if the two had changed places
    sheet.setCell(nameRow, firstDataColumn + Oak, "Pine");
    darv.document().commit(sheet);
    const QString path = save();

    // Set after saving, so it must be absent from the reopened file and come back with the former
    // document.
    window.set("Title:", "later");
    EXPECT_TRUE(darv.document().isChanged());
    window.close();
    openFile(path);
    // Opening a document that has a chart brings back the closed window, and doing so must not
    // count as a change.
    EXPECT_TRUE(window.isShown());
    EXPECT_FALSE(darv.document().isChanged());
    EXPECT_EQ(window.value("Level:"), "Oak");
    EXPECT_EQ(window.value("Data end:"), "Renamed");
    EXPECT_EQ(window.value("Top level:"), "12.5");
    EXPECT_EQ(window.value("Title:"), "");

    darv.choose("Edit", "Undo"); // to the former document
    EXPECT_EQ(window.value("Title:"), "later");
    darv.choose("Edit", "Undo"); // of the names
    // The undo of the names must leave the title alone, as the settings of the chart are not part
    // of that step.
    EXPECT_EQ(chart().panels[0].title, "later");
}

TEST_F(Chart, RenamedColumnsStayInTheirPanels) {
    // Names that move to another column, occur twice or arise anew, any of which would mislead a
    // search by name alone.
    const char *const cases[] = {
        "Depth sp. Betula Pinus E",   "Depth Betula sp. Pinus E",
        "Depth sp. Betula Pinus sp.", // the next unknown species
        "Age sp. Pinus Pinus E",      "Depth Pinus Alnus P.silvestris E", "Depth Pinus sp. sp. E",
    };
    for (const char *names : cases) {
        OpenWindow window = openTwoUnknownSpecies();
        const QString drawn = svgOf(chart());
        int column = firstDataColumn;
        // The names are edited one by one, so the chart also has to follow through the states in
        // between, where names are doubled for a while.
        for (const QString &name : QString(names).split(u' '))
            darv.document().editCell(nameRow, column++, name);
        darv.document().editCell(firstDataRow, firstDataColumn + 4, "7");
        darv.document().select(Selection::ofColumns(darv.document().sheet(), {firstDataColumn + 2}));
        // Removes a column from the middle of the panel and brings it back, which must restore the
        // range completely.
        darv.choose("Edit", "Remove");
        darv.choose("Edit", "Undo");
        openFile(save());
        // Saves the reopened document once more, to show that what was read is also written again.
        openFile(save());
        EXPECT_EQ(svgOf(chart()), drawn) << names;
        EXPECT_EQ(darv.messages(), QStringList());
        // The window outlives the round, so its panel has to go before the next one is added.
        window.press("Delete");
    }
}

TEST_F(Chart, PanelsFollowATableThatIsPastedWithOneMoreColumn) {
    OpenWindow window = openTwoUnknownSpecies();
    const QString drawn = svgOf(chart());
    Sheet sheet = darv.document().sheet();
    // Moves the columns one place to the right. It runs from the right, as otherwise a column
    // would be overwritten before it is copied; the empty last one is lost.
    for (int row = nameRow; row < sheet.rowCount(); ++row)
        for (int column = firstDataColumn + 4; column > firstDataColumn + 1; --column)
            sheet.setCell(row, column, sheet.cell(row, column - 1));
    sheet.setCell(nameRow, firstDataColumn + 1, "Alnus");
    darv.document().commit(sheet);
    darv.selectAll();
    open();
    EXPECT_EQ(svgOf(chart()), drawn);
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(Chart, ReopensWithThePanelsColumnsWhateverStandsBetween) {
    // Remarks, groups and a column without values stand between the plotted ones and must neither
    // join the panel nor raise a message.
    const char *const table = "Depth\tRemarks\tBetula\tPinus\tSite:Group\tCorylus\tUnknown\n"
                              "0\tASH LAYER\t1\t5\tx\t2\t?\n10\t\t2\t4\tx\t9\t?\n20\t\t3\t6\ty\t1\t?\n";
    const struct {
        QStringList selected;
        const char *start, *end;
        // 0 stands for no move, which works because the data columns do not start at 0.
        int moved = 0; // the column that then goes between Betula and Corylus
    } cases[] = {
        {{"Depth", "Betula", "Pinus", "Corylus"}, "Betula", "Betula"},
        {{"Depth", "Betula", "Corylus"}, "Betula", "Corylus"},
        {{"Depth", "Pinus", "Betula", "Corylus"}, "Depth", "Betula", firstDataColumn + 1},
        {{"Depth", "Betula", "Pinus"}, "Betula", "Pinus", firstDataColumn},
    };
    for (const auto &c : cases) {
        darv.type(table);
        darv.selectColumns(c.selected);
        OpenWindow window = open();
        window.press("Add panel");
        window.set("Type:", "Stacked");
        window.set("Data start:", c.start);
        window.set("Data end:", c.end);
        const QString drawn = svgOf(chart());
        Sheet sheet = darv.document().sheet();
        if (c.moved) sheet.moveColumn(c.moved, firstDataColumn + 2);
        darv.document().commit(sheet);
        openFile(save());
        EXPECT_EQ(darv.messages(), QStringList());
        EXPECT_EQ(svgOf(chart()), drawn) << c.end;
        // The opened file had to find the columns by itself; this takes the current selection and
        // must agree with it.
        open(); // on the columns that are selected now
        EXPECT_EQ(darv.messages(), QStringList());
        window.press("Delete");
    }
}

TEST_F(Chart, FilesThatDoNotSayWhichColumnsItShows) {
    // The panel names its columns by number alone: level 0, data 1 to 3, type 5, which is stacked.
    const QByteArray file = ":\t\t\t-\t-\t-\t-\n\t\t\tDepth\tBetula\tRemarks\tPinus\n"
                            "Black\tDot\t1\t0\t1\tASH LAYER\t3\nBlack\tDot\t2\t10\t1\t4\t1\n"
                            "<stratchart 375 0 10 0 \"Arial\" 9 11 >\n"
                            "<stratpanel 120 \"\" 0 1 3 5 0 0  >\n";
    openFile(fileWith(file));
    EXPECT_EQ(darv.messages(), QStringList());
    // The words in Remarks exclude that column, so two areas are left, with one separator between
    // them.
    EXPECT_EQ(paths(chart()).count(u'|'), 1);

    // Now Remarks holds numbers, but 3x in Pinus can't be read. Nothing is drawn until the cell is
    // corrected, and then the chart has three areas.
    openFile(fileWith(QByteArray(file).replace("ASH LAYER\t3\n", "2\t3x\n")));
    EXPECT_TRUE(darv.messages().value(0).startsWith("Invalid value \"3x\" in row 1 column Pinus"));
    EXPECT_EQ(paths(chart()), "");
    darv.document().editCell(firstDataRow, firstDataColumn + 3, "3");
    open();
    EXPECT_EQ(paths(chart()).count(u'|'), 2);
}

TEST_F(Chart, ReopensAsItWasDrawn) {
    // These levels need up to 17 digits. If the file kept fewer, the ends of the range would no
    // longer match the samples, and the drawing would differ.
    darv.type("Site:Group\tLevel\tPine\tOak\nx\t0.10000000000000019\t1\t3\nx\t0.2\t4\t1\n"
              "x\t0.30000000000000004\t2\t2\n");
    OpenWindow window = open();
    window.press("Add panel");
    window.press("Add panel");
    window.set("Levels are depths", true);
    window.set("Panel 1/Levels left", true);
    window.set("Panel 2/Levels right", true);
    // The quotes and the sign > could end a title or its tag too early in the file, and line
    // breaks could split the line it is stored on.
    const std::pair<const char *, const char *> settings[] = {
        {"Chart height:", "420"},
        {"Level tick marks", "4"},
        {"Font size", "10.5"},
        {"Panel 1/Title:", "\"Pinus\" > 2 µm"},
        {"Panel 1/Data start:", "Pine"},
        {"Panel 1/Data end:", "Oak"},
        {"Panel 1/Type:", "Stacked"},
        {"Panel 2/Width:", "150\r\n"}, // as pasted from a sheet
        {"Panel 2/Title:", "Oak\r\npollen\r\n"},
    };
    for (const auto &[label, text] : settings) window.set(label, text);
    const QString drawn = svgOf(chart());
    // The lines of the chart stand after the rows in the file and must not be read as further
    // data.
    const int rows = darv.document().sheet().used().row;

    const QString path = save();
    // Changes the setup first, so that the old state can come from the file alone.
    window.press("Panel 1/Delete");
    window.set("Levels are depths", false);
    openFile(path);
    EXPECT_EQ(darv.messages(), QStringList());
    EXPECT_EQ(svgOf(chart()), drawn);
    EXPECT_EQ(window.value("Panel 2/Title:"), "Oak pollen");
    EXPECT_EQ(darv.document().sheet().used().row, rows);
}

TEST_F(Chart, FilesThatCanNotBeUsedAsTheyAre) {
    // The height, font size, width and type are out of range or no numbers and give way to
    // defaults: one panel of 100 makes 160 by 375, drawn as a line. The unknown font name is kept.
    const QByteArray settings =
        "<stratchart 99999 0 5 0 \"No such font\" 1e9 0 >\n<stratpanel wide \"T\" 0 1 1 42 0 0  >\n";
    openFile(fileWith(":\t\t\t-\t-\n\t\t\tA\tB\nBlack\tDot\t1\t1\t2\n" + settings));
    // Opening the file has shown the window by itself, so it is taken from the list of windows.
    OpenWindow window(Window::all().last());
    EXPECT_EQ(window.copyImage().size(), QSize(160, 375));
    EXPECT_EQ(window.value("Font"), "No such font");
    EXPECT_EQ(window.value("Type:"), "Line");

    EXPECT_EQ(darv.messages(), QStringList());

    openFile(fileWith(":\t\t\t-\t-\n\t\t\tA\tB\nBlack\tDot\t1\twords\t2\n" + settings));
    EXPECT_EQ(darv.messages().size(), 1);
    EXPECT_EQ(window.value("Data start:"), "");
    QFile saved(save());
    ASSERT_TRUE(saved.open(QFile::ReadOnly));
    // Data that can't be read blank the lists, but the column numbers must survive saving, else
    // correcting the cell would not bring the chart back.
    EXPECT_TRUE(saved.readAll().contains("\"T\" 0 1 1 "));
}

TEST_F(Chart, Exports) {
    OpenWindow window = open();
    window.press("Add panel");
    window.set("Title:", "Pinus (<2 µm) & a title that reaches far beyond the page");
    window.set("Type:", "Silhouette");
    for (const char *format : {"SVG", "PDF", "PNG"}) {
        window.set("Format", format);
        // The name has no extension; the export adds the one of its format.
        darv.answer(folder.filePath("chart"));
        window.press("Save as...");
    }
    const QString path = folder.filePath("chart");
    // The programs called here must be installed, as one that can't be started does not return 0.
    EXPECT_EQ(QProcess::execute("xmllint", {"--noout", path + ".svg"}), 0);
    QProcess check;
    check.start("qpdf", {"--check", path + ".pdf"});
    EXPECT_TRUE(check.waitForFinished() && check.exitCode() == 0);
    // At 72 dots per inch a point is a pixel, so the page can be compared with the PNG at the same
    // places.
    EXPECT_EQ(
        QProcess::execute("pdftoppm", {"-r", "72", "-png", "-singlefile", path + ".pdf", path + "-pdf"}), 0);
    for (const QImage &picture : {QImage(path + ".png"), QImage(path + "-pdf.png")}) {
        ASSERT_EQ(picture.size(), QSize(160, 375));
        // The first pixel lies inside the filled silhouette, the second on the empty ground beside
        // it.
        EXPECT_NEAR(qRed(picture.pixel(60, 60)), 191, 1);
        EXPECT_EQ(qRed(picture.pixel(120, 300)), 255);
    }

    darv.answer(folder.filePath("no/such/folder"));
    window.press("Save as...");
    EXPECT_EQ(darv.messages().size(), 1);
}

} // namespace
