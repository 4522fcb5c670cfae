// The numbers for the vertebrae are from the published formulas, written out in R.
#include "fixtures.h"

#include "morphometrics/outlines/allometry.h"
#include "morphometrics/outlines/ellipticfourier.h"
#include "morphometrics/outlines/hangle.h"
#include "numerics/resampling/random.h"

#include <numbers>

using namespace morphometrics;

namespace {

Outline ellipse(int points, double a = 2) {
    Outline outline;
    for (int i = 0; i < points; ++i) {
        const double t = 2 * std::numbers::pi * i / points;
        outline.push_back({a * std::cos(t), std::sin(t)});
    }
    return outline;
}

QString sheetOf(const std::vector<Outline> &outlines) {
    QStringList rows{QStringList(2 * std::ssize(outlines[0]), "v").join('\t')};
    for (const Outline &outline : outlines) {
        QStringList cells;
        for (const auto &[x, y] : outline)
            cells << QString::number(x, 'g', 15) << QString::number(y, 'g', 15);
        rows.append(cells.join('\t').replace("2147483647", "?"));
    }
    return rows.join('\n');
}

class Outlines : public testing::Test {
protected:
    Outlines() { darv.load("vertebrae.txt", {"Line"}); }

    OpenWindow efa(const char *command) {
        return darv.choose("Geometry", "Elliptic Fourier (2D outlines)", command);
    }
    OpenWindow hangleWindow() {
        return darv.choose("Geometry", "Hangle Fourier (2D outlines)", "Hangle coefficients");
    }

    Darv darv;
};

// ---- Elliptic Fourier ----

TEST_F(Outlines, EllipticCoefficients) {
    OpenWindow window = efa("EFA coefficients");
    EXPECT_EQ(window.cell("1", "Size"), "79.3377");
    EXPECT_EQ(window.cell("1", "sinx 1"), "0.0252401");
    EXPECT_EQ(window.cell("1", "cosy 20"), "-0.0000408242");
    window.set("Invariant to rotation+start", true);
    EXPECT_CELL(window, "1", "Size", 79.33766);
    for (int row = 1; row <= 15; ++row) {
        EXPECT_EQ(window.cell(QString::number(row), "cosx 1"), "1");
        for (const char *column : {"sinx 1", "cosy 1"})
            EXPECT_EQ(window.cell(QString::number(row), column), "0");
    }

    darv.type(sheetOf({ellipse(200)}));
    window = efa("EFA coefficients");
    EXPECT_CELL(window, "1", "siny 3", 0.04882);
    window.set("Modes:", "30");
    const grdetail drawn = window.graph().grobjects.at(0).detail();
    EXPECT_NEAR(drawn.pointlistx.at(0), 2 / 1.8283, 1e-3);
    EXPECT_NEAR(drawn.pointlisty.at(25), 1 / 1.8283, 1e-3);
}

// An outline with one blunt end, the other one where `bluntness` is negative.
Outline egg(double bluntness, int start, double length = 2) {
    Outline outline;
    for (const auto &[x, y] : ellipse(60, length)) outline.push_back({x, y * (1 + bluntness * x)});
    std::ranges::rotate(outline, outline.begin() + start);
    return outline;
}

num::TarrayDD coefficientsOf(const std::vector<Outline> &outlines) {
    num::TarrayDD rows(static_cast<int>(outlines.size()), 2 * static_cast<int>(outlines[0].size()));
    for (int i = 1; i <= rows.rows(); ++i)
        for (int j = 0; j < rows.columns(); ++j) {
            const auto &[x, y] = outlines[i - 1][j / 2];
            rows[i][j + 1] = j % 2 == 0 ? x : y;
        }
    num::Context context;
    return computefourier(rows, 10, true, context).efacoeffs;
}

TEST(EllipticFourier, OutlinesAreTurnedToLikeEndsUnlessTheyMayDiffer) {
    constexpr int sine2 = 8; // of y
    num::Random random;
    std::vector<Outline> alike, growing, varied, round;
    for (int i = 0; i < 40; ++i) {
        const int start = static_cast<int>(60 * random.ran1());
        alike.push_back(egg(0.1 + 0.04 * random.ran1(), start));
        growing.push_back(egg(0.02 + 0.004 * i, start));
        varied.push_back(egg(0.3 * random.ran1() - 0.15, 3));
        round.push_back(egg(0.02 + 0.004 * i, start, 1.1));
    }
    for (const std::vector<Outline> &outlines : {alike, growing}) {
        const num::TarrayD turned = coefficientsOf(outlines).column(sine2);
        EXPECT_GT(std::ranges::min(turned) * std::ranges::max(turned), 0);
    }
    for (const std::vector<Outline> &outlines : {varied, round}) {
        const num::TarrayD kept = coefficientsOf(outlines).column(sine2);
        for (int i = 1; i <= kept.size(); ++i)
            EXPECT_EQ(kept[i], coefficientsOf({outlines[i - 1]})[1][sine2]);
    }
}

TEST_F(Outlines, EllipticWindowsRefuse) {
    Outline gap = ellipse(10), closed = ellipse(10);
    gap[3].y = num::missing;
    closed.back() = closed.front();
    const std::pair<std::vector<Outline>, QStringList> cases[] = {
        {{ellipse(9), ellipse(9)},
         {"At least 20 columns required (10 x,y pairs); selected: 18 columns of numbers"}},
        {{ellipse(10)}, {"At least 2 rows required"}},
        {{ellipse(10), gap}, {"Missing coordinate in row 2. All outlines need equally many points"}},
        {{ellipse(10), closed}, {"Consecutive points identical - can not compute", "Error in EFA"}},
    };
    for (const char *command : {"EFA PCA", "EFA Common Allom. Component"})
        for (const auto &[outlines, messages] : cases) {
            darv.type(sheetOf(outlines));
            if (OpenWindow window = efa(command); window.isShown()) {
                window.press("Compute");
                window.close();
            }
            EXPECT_EQ(darv.messages(), messages);
        }
}

TEST_F(Outlines, ComponentsWaitForCompute) {
    OpenWindow window = efa("EFA PCA");
    EXPECT_EQ(window.copy(), "");
    window.press("Compute");
    EXPECT_CELL(window, "1", "Eigenvalue", 1.8021678);
    EXPECT_CELL(window, "3", "Eigenvalue", 0.00764333);
    window.set("Groups", "Between-group");
    window.press("Compute");
    EXPECT_CELL(window, "2", "Eigenvalue", 0.02631653);

    window = efa("EFA PCA");
    EXPECT_EQ(window.copy(), "");
    EXPECT_EQ(window.value("X axis:"), "");
}

TEST_F(Outlines, ComponentsTellWhenTheyAreMostlyStartingPoints) {
    const QString line =
        "The outlines differ in rotation or starting point, not only in shape. \"Invariant to "
        "rotation+start\" leaves only the shape";
    for (const auto &[start, lines] : {std::pair(3, QStringList()), std::pair(13, QStringList(line))}) {
        darv.type(sheetOf({egg(0.05, 3), egg(0.1, 3), egg(0.2, start), egg(0.25, start)}));
        OpenWindow window = efa("EFA PCA");
        window.press("Compute");
        EXPECT_EQ(window.notes(), lines);
        window.set("Invariant to rotation+start", true);
        window.press("Compute");
        EXPECT_EQ(window.notes(), QStringList());
        window.close();
    }
}

TEST_F(Outlines, SayWhichRunTheOtherWayRound) {
    const auto eight = [](double lobe) { // of two lobes that run either way
        Outline outline;
        for (const auto &[x, y] : ellipse(60)) outline.push_back({x, x * y + lobe * y});
        return outline;
    };
    Outline reversed = egg(0.2, 3);
    std::reverse(reversed.begin() + 1, reversed.end());
    const std::pair<std::vector<Outline>, QStringList> cases[] = {
        {{egg(0.1, 3), reversed, egg(0.2, 3)},
         {"In 1 of 3 outlines the points run the other way round: 2. Reverse them with the script in Help, or "
          "flip mirror images"}},
        {{reversed, reversed}, {}},
        {{eight(0.1), eight(-0.1)}, {}}};
    for (const auto &[outlines, lines] : cases) {
        darv.type(sheetOf(outlines));
        for (const char *command : {"EFA coefficients", "EFA PCA", "EFA Common Allom. Component"})
            EXPECT_EQ(efa(command).notes().filter("way round"), lines);
        EXPECT_EQ(hangleWindow().notes().filter("way round"), lines);
    }
}

// Mice are nearly round.
TEST_F(Outlines, ComponentsAdviseProcrustesWhereTheLongestAxisIsUncertain) {
    const QString advice =
        "Transform > Landmarks > Procrustes (2D+3D) with \"Keep size\" turns them alike if all start at the same place";
    const QStringList plain{"The outlines differ in rotation or starting point, not only in shape. "
                            + advice};
    const QStringList invariant{
        "The longest axis, by which \"Invariant to rotation+start\" turns the outlines, "
        "is uncertain. Without this option, "
        + advice};
    const auto notes = [&](const char *command, bool rotinv) {
        OpenWindow window = efa(command);
        window.set("Invariant to rotation+start", rotinv);
        if (QString(command) != "EFA coefficients") window.press("Compute");
        const QStringList shown = window.notes();
        window.close();
        return shown;
    };
    darv.selectCells(firstDataRow, firstDataColumn + 1, firstDataRow + 14,
                     firstDataColumn + 120); // no groups
    for (const char *command : {"EFA PCA", "EFA Common Allom. Component"}) {
        EXPECT_EQ(notes(command, false), plain);
        EXPECT_EQ(notes(command, true), invariant);
    }
    EXPECT_EQ(notes("EFA coefficients", true), invariant);

    fitProcrustes(darv, {"Keep size (only translate+rotate)"});
    EXPECT_EQ(notes("EFA PCA", false), QStringList());
}

// The row of log size in coef(lm(coefficients ~ log(size) + group)), and prcomp of what is left.
TEST_F(Outlines, CommonAllometricComponent) {
    OpenWindow window = efa("EFA Common Allom. Component");
    window.press("Compute");
    EXPECT_CELL(window, "1", "Eigenvalue", 0.00984790);
    EXPECT_CELL(window, "1", "% variance", 45.98608);
    window.set("Scatter plot/Eigenvalue scale", true);
    EXPECT_EQ(window.graph().ylabeltext, "Residual Shape Component 1");
    window.tab("Scores");
    EXPECT_CELL(window, "1", "CAC", 0.456813);
    EXPECT_EQ(window.cell("1", "RSC 13"), "0"); // the three groups leave 12 dimensions
    window.tab("Loadings");
    EXPECT_CELL(window, "cosx 1", "CAC", 0.233648);

    Sheet sheet = darv.document().sheet();
    sheet.setCell(firstDataRow, firstDataColumn, "?");
    darv.document().commit(sheet);
    window = efa("EFA Common Allom. Component");
    window.press("Compute");
    EXPECT_CELL(window, "2", "Eigenvalue", 0.00388119);
    window.tab("Scores");
    EXPECT_CELL(window, "1", "CAC", 0.904054);
}

TEST(Allometry, MakesNothingOfRounding) {
    const auto failure = [](const num::TarrayDD &shapes, const num::TarrayD &sizes) {
        num::Context context;
        commonAllometry(shapes, sizes, num::TarrayI{1, 1, 2, 2}, 2, context);
        return context.message();
    };
    EXPECT_EQ(failure({{1, 2}, {2, 1}, {4, 4}, {3, 7}}, {2, 2 + 1e-12, 3, 3}),
              "No variation of shape with size");
    EXPECT_EQ(failure({{1, 2}, {1, 2 + 1e-12}, {4, 4}, {4, 4}}, {1, 2, 3, 4}),
              "No variation of shape with size");
    EXPECT_EQ(failure({{0.1, 0.3}, {0.2, 0.6}, {4, 4}, {4.3, 4.9}}, {1, 2, 3, 4}), "Total variance is zero");
}

// ---- Hangle ----

TEST_F(Outlines, HangleStartingPoints) {
    OpenWindow window = hangleWindow();
    const struct {
        const char *start, *row, *column;
        double expected;
    } cases[] = {
        {"None", "1", "cos 2", -0.00654762},
        {"None", "1", "sin 24", -0.00583336},
        {"3rd harmonic", "1", "cos 2", -0.0705375},
        {"3rd harmonic", "1", "cos 3", 0},
        {"Match all (Hmatch)", "1", "cos 2", -0.000567526},
        {"Match all (Hmatch)", "15", "cos 2", -0.000291970},
        {"Match all (Htree)", "1", "cos 2", 0.007256847},
        {"Match all (Htree)", "15", "cos 2", 0.001071907},
    };
    for (const auto &c : cases) {
        window.set("Starting point normal.:", c.start);
        EXPECT_CELL(window, c.row, c.column, c.expected) << c.start;
    }
    window.set("Starting point normal.:", "None");
    window.set("Smooth at least N times:", "0");
    EXPECT_CELL(window, "1", "cos 2", 0.369533);
}

TEST_F(Outlines, HangleSkipsWholePointsOnly) {
    Outline shorter = ellipse(12), shifted = ellipse(12);
    shorter[4] = {num::missing, num::missing};
    darv.type(sheetOf({ellipse(12), shorter}));
    EXPECT_TRUE(hangleWindow().isShown());
    darv.messages();

    shifted[2].x = shifted[7].y = num::missing;
    darv.type(sheetOf({ellipse(12), shifted}));
    hangleWindow();
    EXPECT_EQ(darv.messages(), QStringList{"Even number of columns required (x/y pairs), row2"});
}

TEST(Hangle, EllipseThereAndBackInEitherSense) {
    Outline clockwise = ellipse(200);
    std::reverse(clockwise.begin() + 1, clockwise.end());
    num::Context context;
    for (const auto &spectrum :
         analyse({{"a", ellipse(200)}, {"b", clockwise}}, 0, Start::AsGiven, context)) {
        EXPECT_NEAR(std::abs(spectrum[2] - Complex(0, -0.23540)), 0, 1e-5);
        EXPECT_NEAR(std::abs(spectrum[3]), 0, 1e-9);
        EXPECT_NEAR(spectrum[6].imag(), -0.02331, 1e-5);

        const Outline drawn = reconstruct(spectrum, 23);
        const double scale = 2 * std::numbers::pi / 9.688448; // the perimeter
        EXPECT_NEAR(std::hypot(drawn.at(0).x, drawn.at(0).y), 2 * scale, 1e-4);
        EXPECT_NEAR(std::hypot(drawn.at(256).x, drawn.at(256).y), scale, 1e-4);
    }
    EXPECT_TRUE(context.notices().empty());
}

TEST(Hangle, TakesNoStartFromAHarmonicThatSymmetryCancels) {
    num::Context context;
    const auto spectra = analyse({{"a", ellipse(200)}}, 0, Start::Harmonic3, context);
    EXPECT_NEAR(spectra.at(0)[2].imag(), -0.23540, 1e-5);
    EXPECT_EQ(context.notices().size(), 1);
}

TEST(Hangle, ClosesAnUnsymmetricOutline) {
    Spectrum spectrum{};
    spectrum[2] = {0.2, -0.1};
    spectrum[3] = {0.1, 0.3};
    const Outline drawn = reconstruct(spectrum, 2);
    ASSERT_EQ(drawn.size(), 1025);
    EXPECT_NEAR(std::hypot(drawn[1023].x - drawn[0].x, drawn[1023].y - drawn[0].y), sampleStep, 1e-6);
}

TEST(Hangle, SaysEachThingOnce) {
    const Outline eight{{0, 0}, {1, 1}, {1, 0}, {0, 1}, {0, 0}};
    num::Context doubtful, flat, shrunk;
    EXPECT_EQ(analyse({{"a", ellipse(20)}, {"b", eight}, {"c", eight}}, 0, Start::Htree, doubtful).size(), 3);
    EXPECT_EQ(doubtful.notices(),
              (std::vector<std::string>{
                  "Warning: Have discarded duplicate of point",
                  "Warning: Angle between segments exceed 90 degrees, row b",
                  "Error: Approach will fail as this is not a simple loop",
                  "Warning: Have kept initital starting point because coefficient to be used iz zero"}));
    analyse({{"a", {{0, 0}, {1, 1}, {0, 0}, {1, 1}}}}, 0, Start::AsGiven, flat);
    EXPECT_EQ(flat.message(), "Fewer than 3 distinct points in row a");
    analyse({{"a", {{5, 5}, {6, 5}, {5, 7}}}}, 30, Start::AsGiven, shrunk);
    EXPECT_EQ(shrunk.message(), "Consecutive points identical after smoothing in row a");
}

} // namespace
