// Expected values: R with vegan.
#include "../plots/items.h"
#include "harness/darv.h"
#include "harness/logcurve.h"

#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

const QString orientation =
    "Each column is a sample. If yours are rows: Edit > Rearrange > Transpose, then select only the taxa";

class DiversityMenu : public testing::Test {
protected:
    OpenWindow open(const char *command, const QString &sheet) {
        darv.type(sheet);
        darv.selectAll();
        return darv.choose("Diversity", command);
    }
    OpenWindow openOnPlots(const char *command, const QStringList &plots = {}) {
        darv.load("bci.txt");
        plots.isEmpty() ? darv.selectAll() : darv.selectColumns(plots);
        return darv.choose("Diversity", command);
    }

    Darv darv;
};

TEST_F(DiversityMenu, RefusesWhatItCannotUse) {
    const char *const empty = "A column contains all zero or negative values";
    const char *const cases[][3] = {
        {"Diversity indices", "a\tb\n1\t0\n2\t-3", empty},
        {"Diversity indices", "a\n1\n1e17", "Too many individuals in a column"},
        {"Diversity permutation test", "a\n1\n2", "Two columns not selected; selected: 1 column of numbers"},
        {"Diversity permutation test", "a\tb\n1\t0.5\n2\t0.9", empty},
        {"Diversity t test", "a\tb\n1\t1\n2\t?\n3\t3", "At least three values must be given"},
        {"Diversity t test", "a\tb\n1\t0\n2\t0\n3\t0", empty},
        {"Diversity profiles", "a\tb\n1\t2", "At least two rows must be selected"},
        {"Diversity profiles", "a\tb\n1\t?\n2\t0", empty},
        {"Individual rarefaction", "a\n1\n2", "More than two rows must be given"},
        {"Sample rarefaction (Mao's tau)", "a\n1\n2",
         "Need at least two rows (taxa) and two columns (samples); selected: 1 column of numbers"},
        {"Quadrat richness", "a\n1\n2",
         "At least two columns (samples) required; selected: 1 column of numbers"},
        {"Beta diversity", "a\n1\n2", "Need at least two columns (samples); selected: 1 column of numbers"},
        {"Taxonomic distinctness", "a\n1\n2",
         "At least one Group column must be included; selected: 1 column of numbers"},
        {"Taxonomic distinctness", "g:Group\ta\nx\t1\ny\t2e9", "Too many individuals for the random draws"},
        {"SHE analysis", "a\n1", "At least two columns must be selected; selected: 1 column of numbers"},
        {"SHE analysis", "a\tb\n0\t1\n0\t?", "First column contains all zero counts"},
        {"SHE analysis", "a\tb\n0\t1\n?\t2", "Missing values not supported in SHE analysis"},
    };
    for (const auto &[command, sheet, message] : cases) {
        EXPECT_FALSE(open(command, sheet).isShown()) << command;
        EXPECT_EQ(darv.messages(), QStringList{message}) << command;
    }
}

TEST_F(DiversityMenu, SaysWhatItsResultsRestOn) {
    const QString unequal = "Few\tMany" + QString("\n4\t5").repeated(5) + QString("\n0\t5").repeated(16),
                  rare = "a" + QString("\n1").repeated(30) + QString("\n2").repeated(10),
                  even = "a\n50\n50\n50", gaps = "a\tb\n300\t400\n?\t500\n500\t\n-2\t600",
                  fractions = "Site:Group\ta\tb\tc\nN\t2.5\t0.5\t1\nN\t3\t0.7\t1\nS\t1\t4\t1",
                  percentages = "a\tb\n40.5\t30\n30\t40\n29.5\t30",
                  wholePercentages = "a\tb\n41\t30\n30\t40\n30\t30",
                  withTotals = "a\tb\tall\n30\t42\t72\n20\t11\t31\n70\t35\t105",
                  withSum = "a\n30\n21\n69\n120",
                  unequalAndMany =
                      "Few\tMany" + QString("\n4\t5000").repeated(5) + QString("\n0\t5000").repeated(16),
                  reversed = "Family:Group\tGenus:Group\ta\nF\tp\t2\nF\tq\t2\nG\tr\t1\nG\tr\t1",
                  named = "Species:Group\tGenus:Group\ta\np\tG\t2\nq\tG\t2\n?\tH\t1",
                  unknownGenera = "Genus:Group\tFamily:Group\ta\n?\tF\t2\n?\tG\t2\nr\tG\t1",
                  spacer = "s1\tgap\ts2\tnone\n1\t\t2\t0\n3\t\t0\t0";
    const QString cutOff = "Fractions are cut off, which turns 2 values below 1 in b into absent taxa",
                  invalid = "Noninteger species counts - bootstrapping invalidated",
                  empty = "Columns without a value count as samples: gap",
                  tooLow = "The limits lie too low, as resampling loses rare taxa",
                  total =
                      "The last %1 is the sum of the others, but counts as data: select the table without it",
                  mayBePercentages = "Every column sums to about 100: if these are percentages, limits and p "
                                     "values mean nothing";
    const QStringList absent{"2 unknown values in a and b: counted as 0",
                             "1 negative value counts as absent"};
    const struct {
        const char *command;
        QString sheet;
        QStringList notes;
    } cases[] = {
        {"Diversity t test",
         unequal,
         {"H is about 0.5 too low for Few and 0.095 for Many, which its t test takes for a difference: "
          "the permutation test with \"Unbiased\" suits these samples"}},
        {"Diversity t test",
         unequalAndMany,
         {"H is about 0.5 too low for Few and 0.000095 for Many, which its t test takes for a difference"}},
        {"Diversity t test", percentages, {"Noninteger species counts - t tests invalidated"}},
        {"Quadrat richness", withTotals, {total.arg("column")}},
        {"Diversity indices", withSum, {total.arg("row")}},
        {"Diversity t test", wholePercentages, {mayBePercentages}},
        {"Diversity permutation test", wholePercentages, {mayBePercentages}},
        {"Individual rarefaction", wholePercentages, {mayBePercentages}},
        {"Diversity indices", wholePercentages, {mayBePercentages, "The limits lie too low"}},
        {"Diversity profiles", wholePercentages, {}},
        {"Diversity permutation test", "a\tb\n2\t0.5\n3\t0.7\n1\t4", {cutOff}},
        {"Diversity permutation test", "a\tb\n2.5\t5\n3\t7", {"Fractions are cut off"}},
        {"Individual rarefaction", fractions, {cutOff}},
        {"Taxonomic distinctness", fractions, {invalid}},
        {"Taxonomic distinctness",
         reversed,
         {"Genus has more groups than Family before it: the lowest level must come first"}},
        {"Taxonomic distinctness", unknownGenera, {}},
        {"Taxonomic distinctness",
         named,
         {"If Species holds the taxa's own names, it is no level: give it the type String (Column attributes)"}},
        {"Sample rarefaction (Mao's tau)", spacer, {empty}},
        {"Quadrat richness", spacer, {empty}},
        {"Beta diversity", spacer, {empty}},
        {"Diversity indices", gaps, absent},
        {"Diversity profiles", gaps, absent},
        {"Diversity indices", rare, {tooLow}},
        {"Diversity indices", even, {"The limits lie too low"}},
    };
    const auto notesOf = [](const OpenWindow &window) {
        QStringList notes = window.notes();
        EXPECT_TRUE(notes.removeOne(orientation));
        return notes;
    };
    for (const auto &[command, sheet, notes] : cases)
        EXPECT_EQ(notesOf(open(command, sheet)), notes) << command;

    OpenWindow indices = open("Diversity indices", rare);
    indices.set("Bootstrap type:", "Centered");
    indices.press("Recompute");
    EXPECT_EQ(notesOf(indices), QStringList());

    OpenWindow profiles = open("Diversity profiles", fractions);
    EXPECT_EQ(notesOf(profiles), QStringList());
    profiles.set("95% confidence", true);
    EXPECT_EQ(notesOf(profiles), (QStringList{invalid, tooLow}));
}

TEST_F(DiversityMenu, NamesWhatTheColumnsWereTakenFor) {
    const char *const cases[][2] = {
        {"Taxonomic distinctness", "lowest level: Genus, higher levels: Family and Order, samples: s1 to s3"},
        {"SHE analysis", "samples: s1 to s3; taken in their order"},
        {"Beta diversity", "samples: s1 to s3; taken in their order"},
        {"Quadrat richness", "data: s1 to s3"},
    };
    for (const auto &[command, roles] : cases)
        EXPECT_EQ(open(command, "Genus:Group\tFamily:Group\tOrder:Group\ts1\ts2\ts3\n"
                                "a\tF\tO\t3\t1\t2\nb\tF\tO\t2\t5\t1\nc\tG\tO\t1\t2\t7\n")
                      .roles(),
                  roles)
            << command;
    EXPECT_EQ(open("Quadrat richness", "s1\ts2\tnone\n1\t2\t\n3\t0\t\n").roles(), "data: s1 to none");
}

TEST_F(DiversityMenu, IndicesInTableAndPlot) {
    OpenWindow window = open("Diversity indices", "Rich\tOne\tSingles\n47\t123456\t1\n35.5\t\t1\n7\t\t1");
    EXPECT_EQ(window.cell("Individuals", "One"), "123456");
    EXPECT_EQ(window.cell("Equitability_J", "One"), "");
    EXPECT_EQ(window.cell("Fisher_alpha", "Singles"), "NA");
    EXPECT_EQ(window.cell("Shannon_H", "Singles"), "1.099");
    window.set("Unbiased", true);
    window.press("Recompute");
    EXPECT_EQ(window.cell("Shannon_H", "Singles"), "1.432");
    EXPECT_EQ(darv.messages(), QStringList());

    window.set("Index", "Fisher's alpha");
    EXPECT_EQ(count(window.graph(), otype::Dot), 2);
    window.set("Index", "Berger-Parker");
    window.set("Flip axes", true);
    EXPECT_EQ(pointsOf(window.graph(), otype::Dot), Points({{47 / 89.5, 1}, {1, 2}, {1 / 3.0, 3}}));
    EXPECT_EQ(count(window.graph(), otype::Horibarline), 2);
    EXPECT_EQ(window.graph().xlabeltext + window.graph().ylabeltext, "Berger");
}

TEST_F(DiversityMenu, PermutationTestShowsOnlyThePValuesThereAre) {
    OpenWindow window = open("Diversity permutation test", "a\tb\n5.9\t\n0\t5");
    EXPECT_EQ(window.cell("Dominance", "a"), "1");
    EXPECT_EQ(window.cell("Fisher alpha", "Perm p(eq)"), "1");
    EXPECT_EQ(window.cell("Equitability J", "a") + window.cell("Equitability J", "Perm p(eq)"), "");

    window = open("Diversity permutation test", "a\tb\n20000\t5000\n1\t5000");
    EXPECT_EQ(window.notes(), (QStringList{orientation, "Error in permutation, N>30000"}));
    EXPECT_EQ(window.cell("Shannon H", "b"), "0.6931");
    EXPECT_EQ(window.cell("Shannon H", "Perm p(eq)"), "");
}

TEST_F(DiversityMenu, TTestReport) {
    OpenWindow window = open("Diversity t test", "a<b>\tc\n47\t48\n35\t23\n7\t11\n5\t13\n3\t8\n2\t2");
    EXPECT_EQ(
        window.text().simplified(),
        "Shannon index a<b> c H: 1.2442 H: 1.457 Variance: 0.0075507 Variance: 0.0053653 t: -1.8731 df: 196.25 "
        "p(same): 0.062543 Simpson index D: 0.35925 D: 0.28943 Variance: 0.00095314 Variance: 0.0010099 "
        "t: 1.5758 df: 204 p(same): 0.11663");
    EXPECT_EQ(
        open("Diversity t test", "a\tb\n7\t0\n0\t9\n0\t0").text().count("t test failed due to zero variance"),
        2);
    EXPECT_TRUE(open("Diversity t test", "a\tb\n1\t3\n0\t9\n0\t0")
                    .text()
                    .simplified()
                    .endsWith("t: NA df: NA p(same): NA"));
}

TEST_F(DiversityMenu, ProfilesKeepTheirLimitsInTheTable) {
    OpenWindow window = open("Diversity profiles", "Long\tShort\n4\t30\n4\t30\n4\t");
    window.set("95% confidence", true);
    EXPECT_EQ(count(window.graph(), otype::Polyline), 6);
    window.set("95% confidence", false);
    EXPECT_EQ(count(window.graph(), otype::Polyline), 2);
    window.tab("Numbers");
    EXPECT_EQ(window.cell("0", "Short"), "2");
    EXPECT_EQ(window.cell("3.96", "Long"), "3");
    EXPECT_EQ(window.cell("0", "Boot hi"), "3");
}

TEST_F(DiversityMenu, IndividualRarefaction) {
    OpenWindow window = openOnPlots("Individual rarefaction", {"P1", "P2"});
    EXPECT_EQ(textsOf(window.graph()), QStringList({"P1", "P2"}));
    window.set("Sample", "P2");
    window.set("95% confidence", "None");
    EXPECT_EQ(window.graph().title, "P2");
    EXPECT_EQ(count(window.graph(), otype::Polyline), 1);
    window.set("Errors", "Two-sigma");
    EXPECT_EQ(window.cell("101", "P1"), "48.5114");
    EXPECT_EQ(window.cell("101", "Std.err 2s"), "6.59519");
    EXPECT_EQ(window.cell("448", "P2"), "");

    window = open("Individual rarefaction", "a\tEmpty\n2\t0\n\t0\n1\t0");
    window.set("Errors", "None");
    EXPECT_EQ(window.copy(), "Samp size\ta\tEmpty\r\n1\t1\t\r\n2\t1.66667\t\r\n3\t2\t\r\n");
}

TEST_F(DiversityMenu, RarefactionCurvesCanBeToldApart) {
    OpenWindow window = open("Individual rarefaction", "a\tb\tc\n9\t9\t9\n5\t5\t5\n1\t1\t1");
    const grcontext &g = window.graph();
    ASSERT_EQ(g.grobjects.size(), 12u); // a curve, two limits and a name each
    for (std::size_t curve : {0, 4, 8}) {
        const grobject &name = g.grobjects[curve + 3];
        EXPECT_EQ(g.grobjects[curve].style, TStrokeDash::Solid);
        EXPECT_EQ(g.grobjects[curve + 1].style, TStrokeDash::Dash);
        EXPECT_EQ(name.Color, g.grobjects[curve].Color);
        EXPECT_GT((g.xscaleend - name.x2) * g.scalex, g.fontsize);
        EXPECT_TRUE(curve == 0 || (g.grobjects[curve - 1].y2 - name.y2) * g.scaley > g.fontsize);
    }

    window = openOnPlots("Individual rarefaction");
    EXPECT_TRUE(g.legend);
    EXPECT_EQ(g.legendstringlist.size(), 50);
}

// A sample of 2000 individuals, whose sizes go in steps of 10.
TEST_F(DiversityMenu, RarefactionHasSmallSizesOnceAnAxisIsLogarithmic) {
    OpenWindow window = open("Individual rarefaction", "a\n1000\n600\n300\n60\n30\n10");
    const auto hasSmallSizes = [&] {
        const std::vector<QPointF> &curve = window.graph().grobjects.at(0).detail().logvertices;
        return std::ranges::find(curve, 2, &QPointF::x) != curve.end();
    };
    window.set("Sample", "a");
    EXPECT_FALSE(hasSmallSizes());
    window.press("Graph settings");
    window.set("Y label:", "Species");
    window.set("Log x", true);
    EXPECT_TRUE(hasSmallSizes());
    EXPECT_EQ(window.value("Sample"), "a");
    EXPECT_EQ(window.graph().ylabeltext, "Species");
    EXPECT_NEAR(heightOnLogAxes(window.graph(), 5), 2.596912, 1e-6);
    window.set("95% confidence", "Unconditional");
    EXPECT_TRUE(hasSmallSizes());
}

TEST_F(DiversityMenu, WindowsOfPresences) {
    OpenWindow window = openOnPlots("Sample rarefaction (Mao's tau)");
    EXPECT_EQ(count(window.graph(), otype::Polyline), 3);
    window.tab("Numbers");
    EXPECT_EQ(window.cell("2", "Taxa"), "121.61");
    EXPECT_EQ(window.cell("2", "Std.err 1s"), "5.557");

    EXPECT_TRUE(
        darv.choose("Diversity", "Quadrat richness")
            .text()
            .simplified()
            .contains(
                "Observed S: 225 Chao 2: 235.29 6.04226 Jackknife 1: 245.58 4.86789 Jackknife 2: 247.872 NA Bootstrap: 235.686 NA"));

    window = darv.choose("Diversity", "Beta diversity");
    EXPECT_TRUE(window.text().contains("Whittaker:\t1.4785"));
    window.set("Index", "Cody");
    EXPECT_EQ(window.cell("P2", "P1"), "24.5");

    window = open("Beta diversity", "a\tb\n0\t\n-1\t0");
    EXPECT_EQ(window.copy(), "\ta\tb\r\na\t0\tNA\r\nb\tNA\t0\r\n");
}

TEST_F(DiversityMenu, DistinctnessSharesNoUnknownLevel) {
    // The distances of the three pairs are 2, 3 and 3.
    OpenWindow window = open("Taxonomic distinctness",
                             "Genus:Group\tFamily:Group\tAll\tOne\n?\tA\t1\t4\n?\tA\t2\t\nc\tB\t3\t0");
    EXPECT_EQ(window.cell("Diversity", "All"), "2.067");    // 31/15
    EXPECT_EQ(window.cell("Distinctness", "All"), "2.818"); // 31/11
    EXPECT_EQ(window.cell("Diversity", "One"), "");
}

TEST_F(DiversityMenu, SheAnalysisPoolsTheSamples) {
    OpenWindow window = openOnPlots("SHE analysis", {"P1", "P2"});
    window.set("Flip axes", true);
    EXPECT_EQ(pointsOf(window.graph(), otype::Dot).at(0), std::pair(std::log(93.0), 448.0));
    window.tab("Numbers");
    EXPECT_TRUE(window.copy().contains("2\t883\t6.7833\t4.7274\t4.0252\t-0.702"));
    EXPECT_EQ(open("SHE analysis", "a\tb\n1.9\t0\n1.9\t0\n1.9\t0").cell("1", "H"), "1.0986");
}

TEST_F(DiversityMenu, IndicesDoNotWaitForTheirLimits) {
    OpenWindow window = open("Diversity indices", "a\n5\n3\n");
    window.set("Bootstrap N:", "99999");
    darv.load("bci.txt");
    darv.selectAll();
    darv.command({"Diversity", "Diversity indices"})->trigger();
    ASSERT_TRUE(QTest::qWaitFor([&] { return window.cell("Taxa_S", "Lower").isEmpty(); }, 30'000));
    EXPECT_EQ(window.cell("Taxa_S", "P1"), "93");
    EXPECT_FALSE(window.isEnabled("Close"));
}

} // namespace
