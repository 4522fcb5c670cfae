/*
 * Tests the routines that scripts call for statistics, matrices, random numbers, sheet access,
 * dialogs and drawing. A test fills the sheet where it needs one and runs a script through the
 * fixture. expectNumbers() sends a result through the text output and parses it back, so printing
 * is tested along with the arithmetic; draw() returns the graph that a script leaves behind.
 * Answers to dialogs are queued before the run, and the document, messages and saved files are
 * checked after it.
 */
#include "scripting.h"

#include "numerics/resampling/random.h"

#include <QImageReader>
#include <QRegularExpression>
#include <QTemporaryDir>

namespace {

class ScriptRoutines : public Scripting {
protected:
    // A matrix row by row.
    void expectNumbers(const QString &expression, const QList<double> &expected) {
        // Rows of a matrix end in a tab, so joining them with tabs leaves empty parts, which are
        // skipped. An expected empty list therefore means that nothing was printed.
        const QStringList numbers =
            run("textout(" + expression + ")").join(u'\t').split(u'\t', Qt::SkipEmptyParts);
        // Leaves on a wrong count, since the loop below would read past the end of numbers.
        ASSERT_EQ(numbers.size(), expected.size())
            << expression.toStdString() << darv.messages().join(u' ').toStdString();
        // The tolerance is a millionth of the expected value; the added 1e-12 matters where that
        // value is 0.
        for (int i = 0; i < expected.size(); ++i)
            EXPECT_NEAR(numbers[i].toDouble(), expected[i], 1e-6 * std::abs(expected[i]) + 1e-12)
                << expression.toStdString();
    }

    const grcontext &draw(const QString &source) {
        // The third point has no x, so four of the five can be drawn.
        run("cleargraphic; NA := 2147483647; x := [1, 2, NA, 4, 5]; y := [1, 4, 2, 3, 1]; " + source);
        output().tab("Graphic");
        return output().graph();
    }
};

// Scripts print a missing value as 2147483647, which has to read back as this number.
constexpr double NA = num::missing;

} // namespace

// The numbers are R's.
TEST_F(ScriptRoutines, ComputeStatistics) {
    darv.type(testFile("mtcars.txt").replace(u' ', u'\t'));
    const QString mpg = "spreadsheet_column(1)";
    const QString moments = QString("[mean(%1), skew(%1), kurtosis(%1)]").arg(mpg);
    expectNumbers(moments, {20.090625, 0.6723771, -0.02200629});
    expectNumbers("linfit(spreadsheet_column(2), " + mpg + ")", {-5.344472, 37.285126, 0.559101, 1.877627});
    // Emptying the first cell removes 21 from 32 values: the mean goes from 642.9 / 32 to 621.9 /
    // 31.
    run("spreadsheet_set(1, 1, '')");
    expectNumbers(moments, {20.06129032, 0.6788677, -0.09929345});

    expectNumbers("[mean([2147483647]), skew([]), kurtosis([])]", {NA, NA, NA});
    // Slope, intercept and their standard errors. Two points fit 2x + 1 exactly and leave nothing
    // to estimate the errors from.
    expectNumbers("linfit([1, 2], [3, 5])", {2, 1, NA, NA});
    // invchi2 takes the probability of the upper tail, invnorm that of the lower one.
    expectNumbers("[invchi2(0.05, 3), invchi2(1e-6, 100), invnorm(0.975)]",
                  {7.814728, 182.1267771, 1.959964});
    expectNumbers("fresnel(1)", {0.7798934, 0.4382591});
    expectNumbers("arrsqrt([4, 2147483647])", {2, NA});
    expectNumbers("[arrabs(-2), arrcos(1), arrsin(1), arrtan(1), arrln(2), arrexp(1)]",
                  {2, 0.5403023, 0.841471, 1.557408, 0.6931472, 2.718282});
}

TEST_F(ScriptRoutines, ComputeWithMatrices) {
    darv.load("iris.txt", {"Species"});
    expectNumbers("column(eig(cov(spreadsheet_array)), 5)", {4.228242, 0.2426707, 0.0782095, 0.02383509});
    // An eigenvector is determined only up to its sign, so absolute values are compared.
    expectNumbers("arrabs(column(eig(cov(spreadsheet_array)), 1))",
                  {0.3613866, 0.08452251, 0.8566706, 0.3582892});

    darv.type("a\tb\tc\n4\t1\t2\n3\t5\t-1\n0\t2\t7\n");
    // The determinant is 4 * 37 - 1 * 21 + 2 * 6 = 139.
    expectNumbers("row(inv(spreadsheet_array), 1)", {37 / 139.0, -3 / 139.0, -11 / 139.0});
    expectNumbers("arrmult(spreadsheet_array, inv(spreadsheet_array))", {1, 0, 0, 0, 1, 0, 0, 0, 1});

    darv.type("a\tb\tc\n1\t2\t3\n4\t5\t6\n");
    // Two rows allow at most two singular values above 0, so the third is 0.
    expectNumbers("column(svd(spreadsheet_array), 4)", {9.508032, 0.7728696, 0});
    expectNumbers("arrabs(column(svd(spreadsheet_array), 1))", {0.4286671, 0.5663069, 0.7039467});
    expectNumbers("row(spreadsheet_array, 5)", {0, 0, 0});
    expectNumbers("inv(3)", {});
}

TEST_F(ScriptRoutines, RefuseWhatHasNoResult) {
    // New arrays hold zeros: array(2, 2) is singular, and setting a[1, 2] alone makes it
    // asymmetric. The 1000001 bars and the width of 50000001 lie one above their limits.
    const std::pair<QString, QString> cases[] = {
        {"inv(array(2, 2))", "Error in Gauss - ill conditioned matrix"},
        {"a := array(2, 2); a[1, 2] := 1; eig(a)", "The matrix is not symmetric"},
        {"a := array(2, 2); a[1, 2] := 2147483647; svd(a)", "The matrix has missing values"},
        {"a := array(1, 2); a[1, 1] := 2; inv(a)", "The matrix is not square"},
        {"arrmult(array(2, 3), array(2, 3))", "The first matrix has 3 columns, but the second 2 rows"},
        {"arrmult(array(2, 2), array(3, 2))", "The first matrix has 2 columns, but the second 3 rows"},
        {"mean(array(2, 2))", "Expected a vector but found a matrix"},
        {"linfit([1, 1], [1, 2])", "A line needs two known points with different x"},
        {"invnorm(1.5)", "A probability lies between 0 and 1"},
        {"spreadsheet_column(0)", "The sheet's columns are counted from 1"},
        {"spreadsheet_set(-1, 1, 'x')", "The sheet has no cell -1, 1"},
        {"spreadsheet_set(100000, 1000, 'x')", Sheet::tooLarge},
        {"drawpoints([1, 2], [1], red)", "Index 2 is outside the bounds 1..1"},
        {"drawbars(vector(1000001), red)", "The graph holds at most a million objects"},
        {"drawrose([1], 2000000000, false, false)", "The number of bins must be from 1 to a million"},
        {"drawhistogram([-1e308, 1e308], 5, red, true)", "A number is too large to be drawn"},
        {"tableout(1000, 1000, 'x')", "The table holds at most a million cells"},
        {"tablesize(-1, 1)", "The size of the table cannot be negative"},
        {"write('':50000001)", "The text output holds at most 50 million characters"},
        {"b := TButton", "\"TButton\" can only be named as a type"},
    };
    for (const auto &[source, message] : cases) EXPECT_EQ(errorOf(source), message + "; Line 1");
    EXPECT_FALSE(darv.document().isChanged());
}

TEST_F(ScriptRoutines, ContinueTheProgramsRandomSequences) {
    // A second generator that starts like the program's own. It must be asked in the same order as
    // the script asks: first, second, then gamdev(3).
    num::Random random;
    const double first = random.gasdev(), second = random.gasdev();
    expectNumbers("normal(10, 2)", {10 + 2 * first});
    expectNumbers("[normal(0, 1), gamma(3), gamma(0)]", {second, random.gamdev(3), 0});

    darv.seedClock(5); // times 134775813, plus 1, twice: 673879066 and 771902595 of 2^32
    // 771902595 * 1000 / 2^32 is 179.7, cut to 179.
    expectNumbers("[random, random(1000)]", {673879066 / 0x1p32, 179});
}

TEST_F(ScriptRoutines, ReadTheSelectionOnceInARun) {
    darv.type("@\tSite:Group\tAbra\tDonax\nfirst\tN\t1\t2,5\nsecond\t?\t?\t4\nthird\tS\t5\t\n");
    darv.document().editCell(firstDataRow, symbolColumn, "Star");
    darv.document().editCell(firstDataRow + 1, symbolColumn, "Image 2");
    EXPECT_EQ(run("textout(spreadsheet_rowlabels); textout(spreadsheet_columnlabels)").join(u' '),
              "first second third Abra Donax");
    // The row without a group keeps its place as missing. Below, a group or column that the sheet
    // lacks gives 0, not an error.
    expectNumbers("spreadsheet_groups(1)", {1, NA, 2});
    expectNumbers("[spreadsheet_groups(2), spreadsheet_groups(0), spreadsheet_column(1000000)]", {0, 0, 0});
    expectNumbers("spreadsheet_symbols", {10, 0, 0});
    // The empty last cell is dropped, and the comma in 2,5 is read as a decimal point.
    expectNumbers("spreadsheet_column(3)", {2.5, 4});

    // The array is read once, after the cell became 7, and still shows 7 when the cell is 8.
    // spreadsheet_column goes to the sheet again and gives 8.
    EXPECT_EQ(run("spreadsheet_set(1, 2, 7); a := spreadsheet_array; spreadsheet_set(1, 2, 8);"
                  "textout(spreadsheet_array); textout(spreadsheet_column(2)[1])"),
              (QStringList{"7\t2.5\t", "2147483647\t4\t", "5\t2147483647\t", "8"}));
}

TEST_F(ScriptRoutines, WriteBackToTheRowsOfTheSelection) {
    darv.type("Note:String\tx\nfirst\t\nsecond\t2\nthird\t3\n");
    // The text column is not part of the array, so a[i, 1] is x. The first row has no x but must
    // still count, or 2 and 3 would land one row too high.
    run("a := spreadsheet_array; for i := 1 to nrows(a) do spreadsheet_set(i, 3, a[i, 1])");
    const QStringList &written = darv.document().sheet().column(firstDataColumn + 2);
    EXPECT_EQ(written.mid(firstDataRow - 1), QStringList({"2147483647", "2", "3"}));
}

TEST_F(ScriptRoutines, TheManualTurnsOutlinesTheSameWayRound) {
    QFile page(":/help/morphometrics.html");
    ASSERT_TRUE(page.open(QIODevice::ReadOnly));
    const QString script = QString::fromUtf8(page.readAll()).section("<pre>", 1).section("</pre>", 0, 0);
    const QString squares = "x1\ty1\tx2\ty2\tx3\ty3\tx4\ty4\tx5\ty5\n"
                            "0\t0\t2\t0\t2\t2\t1\t3\t0\t2\n"
                            "%1\n"
                            "5\t5\t7\t5\t7\t7\t5\t7\t\t\n"
                            "%2\n";
    // Here %1 and %2 run the other way round. Turning keeps the first point and reverses the rest:
    // 0,0 0,2 1,3 2,2 2,0 becomes 0,0 2,0 2,2 1,3 0,2. The shorter outline must keep its blanks at
    // the end.
    darv.type(squares.arg("0\t0\t0\t2\t1\t3\t2\t2\t2\t0", "5\t5\t5\t7\t7\t7\t7\t5\t\t"));
    darv.selectAll();
    run(script.trimmed().replace("&lt;", "<"));
    // A copy, because typing the expected sheet replaces the present one.
    const Sheet turned = darv.document().sheet();
    darv.type(squares.arg("0\t0\t2\t0\t2\t2\t1\t3\t0\t2", "5\t5\t7\t5\t7\t7\t5\t7\t\t"));
    EXPECT_EQ(turned, darv.document().sheet());
}

TEST_F(ScriptRoutines, GoOnWithoutASelection) {
    // Three reads print 0 each, but the message comes once.
    EXPECT_EQ(run("for i := 1 to 3 do write(spreadsheet_array)"), QStringList{"000"});
    EXPECT_EQ(darv.messages(), QStringList{"No data selected"});
}

TEST_F(ScriptRoutines, WriteTheSheetInOneStepEvenWhenTheScriptFails) {
    const Sheet before = darv.document().sheet();
    // Row 0 addresses the column names and column 0 the row names. Column 28 is the second after
    // Z, hence AB, and row 199 holds 199 / 2 = 99.5.
    EXPECT_EQ(errorOf("for i := 1 to 200 do spreadsheet_set(i, 28, i / 2);"
                      "spreadsheet_set(0, 1, 'Abra'); spreadsheet_set(2, 0, 'Plot'); x := 1 / 0"),
              "Division by zero; Line 1");
    const Sheet &sheet = darv.document().sheet();
    EXPECT_EQ(sheet.rowCount(), firstDataRow + 200);
    EXPECT_EQ(sheet.columnName(firstDataColumn + 27), "AB");
    EXPECT_EQ(sheet.cell(firstDataRow + 198, firstDataColumn + 27), "99.5");
    EXPECT_EQ(sheet.rowName(firstDataRow + 198), "199");
    EXPECT_EQ(sheet.columnName(firstDataColumn), "Abra");
    EXPECT_EQ(sheet.rowName(firstDataRow + 1), "Plot");
    EXPECT_TRUE(darv.document().isChanged());
    // One undo has to take back 200 cells and two names.
    darv.document().undo();
    EXPECT_TRUE(darv.document().sheet() == before);
}

TEST_F(ScriptRoutines, AskTheUser) {
    // Used in order, one per dialog. None is left for the second InputQuery, which returns False
    // and leaves n at 12.
    darv.dialogs.answers = {"12", "No", "OK"};
    EXPECT_EQ(run("if InputQuery('Title', 'Size:', n) then textout(n * 2);"
                  "textout(MessageDlg('Log?', mtConfirmation, [mbYes, mbNo, mbCancel], 0) = mrNo);"
                  "textout(MessageDlg('Sure?', mtWarning, [mbOK, mbCancel], 0));"
                  "textout(InputQuery('Title', 'Again:', n)); textout(n)"),
              (QStringList{"24", "True", "1", "False", "12"}));

    // Reading the messages empties the list, so the count below holds only those of the loop.
    darv.messages();
    darv.answer("OK");
    run("while true do ShowMessage('Again')");
    EXPECT_EQ(darv.messages().size(), 101);
}

TEST_F(ScriptRoutines, DrawOnlyWhatIsKnown) {
    // The gap at the third point splits the polyline into 1-2 and 4-5, two lines; a single point
    // gives none. Two points make no hull. Symbols 16 and -1 draw nothing.
    const struct {
        QString source;
        otype kind;
        std::size_t count;
    } cases[] = {
        {"drawpoints(x, y, red); drawpoints(3, 4, red); drawpoints(NA, 4, red)", otype::Dot, 5},
        {"drawsymbols(x, y, red, 10); drawsymbols(x, y, red, 16); drawsymbols(x, y, red, -1)", otype::Star,
         4},
        {"drawpolyline(x, y, red); drawpolyline([1], [1], red); drawline(0, 0, 1, NA, red)", otype::Line, 2},
        {"drawconvexhull(x, y, red); drawconvexhull([1, 2], [1, 2], red)", otype::Polygon, 1},
        {"drawtext(1, 1, 'a', red); drawtext(NA, 1, 'b', red)", otype::Txt, 1},
        {"drawellipse(0, 0, 2, 1, 0.5, red); drawellipse(0, 0, NA, 1, 0, red)", otype::Ellipse, 1},
        {"drawrectangle(0, 0, 1, 1, red); drawrectangle(0, 0, NA, 1, red)", otype::Rec, 1},
        {"drawbars(x, red)", otype::Rec, 4},
        {"drawhistogram(x, 3, red, false)", otype::Rec, 3},
    };
    for (const auto &[source, kind, count] : cases) {
        SCOPED_TRACE(source.toStdString());
        const grcontext &g = draw(source);
        EXPECT_EQ(g.grobjects.size(), count);
        for (const grobject &item : g.grobjects) EXPECT_TRUE(item.otyp == kind && item.Color == red);
        // A missing value taken as a coordinate would stretch the axis to 2147483647.
        EXPECT_LT(g.xscaleend, 10);
    }
    EXPECT_LT(draw("drawboxplot(x, 1, true); drawboxplot([NA], 2, true)").yscaleend, 10);
    const grcontext &rose = draw("drawrose(x, 1, false, false)");
    // One bin holds the four known values, and the radius is their count.
    EXPECT_EQ(rose.grobjects.at(0).detail().r, 4);
    EXPECT_DOUBLE_EQ(rose.scalex, rose.scaley);
    EXPECT_EQ(draw("drawpoints(1, 1, 8)").grobjects.at(0).Color, black);
    EXPECT_EQ(errorOf("drawhistogram([2, 2], 3, red, true)"), "No spread in data");

    const grcontext &g =
        draw("a := array(1, 3); a[1, 1] := 2e6; a[1, 2] := NA; a[1, 3] := 3e6; drawmatrix(a, false)");
    EXPECT_EQ(std::pair(g.colorscalemin, g.colorscalemax), std::pair(2e6, 3e6));
    EXPECT_TRUE(g.colorscale && g.absolutey);
    draw("drawpoints(x, y, red)");
    // g still refers to the window's graph, so this sees the state after the second drawing.
    EXPECT_FALSE(g.colorscale || g.absolutey);
}

TEST_F(ScriptRoutines, SaveTheGraphWithItsPresentAxes) {
    const QTemporaryDir folder;
    const auto saving = [&](const QString &name) { return "savegraphic('" + folder.filePath(name) + "'); "; };
    // The files take the axes as they are at that moment: the svg has a label 600, while the graph
    // ends below 10 again after the run.
    const grcontext &g = draw("drawpoints(x, y, red); setaxes(0, 700, 0, 5);" + saving("a.svg")
                              + saving("a.PNG") + saving("a.pdf"));
    EXPECT_LT(g.xscaleend, 10);
    QFile svg(folder.filePath("a.svg"));
    ASSERT_TRUE(svg.open(QFile::ReadOnly));
    EXPECT_TRUE(svg.readAll().contains(">600<"));
    EXPECT_EQ(QImageReader::imageFormat(folder.filePath("a.PNG")), "png");
    EXPECT_TRUE(QFile::exists(folder.filePath("a.pdf")));

    // A failed svg gives a message and the script goes on; a failed png ends it with an error.
    EXPECT_EQ(run(saving("no/a.svg") + "textout('on')"), QStringList{"on"});
    EXPECT_EQ(darv.messages().size(), 1);
    EXPECT_TRUE(errorOf(saving("no/a.png")).endsWith("; Line 1"));
    EXPECT_TRUE(errorOf(saving("a.SVG")).endsWith("; Line 1"));
}
