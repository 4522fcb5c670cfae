// The texts and tables of the windows. Expected numbers from R, on its own data sets where they are named.
#include "harness/darv.h"
#include "harness/logcurve.h"

#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

// The submenu that holds the commands for several samples. It is the first step of a menu path;
// the tables further down join it to the command with "/" or " > " and split the two again before
// choosing.
const char *const several = "ANOVA etc. (several samples)";

// Ten pairs of values. The fifth pair, -0.1 and -0.1, has no difference, so tests on signs or
// ranks of differences have nine pairs to work with. The angle brackets in the first name must
// come out as typed where a window shows the column name.
const char *const sleepHours = "Drug <1>\tDrug 2\n0.7\t1.9\n-1.6\t0.8\n-0.2\t1.1\n-1.2\t0.1\n-0.1\t-0.1\n"
                               "3.4\t4.4\n3.7\t5.5\n0.8\t1.6\n0\t4.6\n2\t3.4\n";
// Three groups of ten, 30 values in all; the residual histogram is checked against that total.
const char *const plantGrowth = "ctrl\ttrt1\ttrt2\n4.17\t4.81\t6.31\n5.58\t4.17\t5.12\n5.18\t4.41\t5.54\n"
                                "6.11\t3.59\t5.5\n4.5\t5.87\t5.37\n4.61\t3.83\t5.29\n5.17\t6.03\t4.92\n"
                                "4.53\t4.89\t6.15\n5.33\t4.32\t5.8\n5.14\t4.69\t5.26\n";
// Five rows by four columns without gaps, as tests that take each row for a subject need it. The
// same table goes through repeated measures ANOVA and two-way ANOVA without replication, which
// must agree on the sum of squares of the rows.
const char *const deathRates = "RM\tRF\tUM\tUF\n11.7\t8.7\t15.4\t8.4\n18.1\t11.7\t24.3\t13.6\n"
                               "26.9\t20.3\t37\t19.3\n41\t30.9\t54.6\t35.1\n66\t54.3\t71.1\t50\n";

// A text with "|" for each TAB and plain line breaks.
QString plain(QString text) { return text.remove(u'\r').replace(u'\t', u'|'); }

// Looks for each piece on its own, so neither their order nor the text between them is checked.
// The text is converted but the pieces are not: they must be written with "|" and "\n". A piece
// that ends in "\n" also fixes the end of a number, so "29\n" does not match 290. The first piece
// not found ends the search and is reported with the whole text.
testing::AssertionResult holds(const QString &text, const QStringList &pieces) {
    for (const QString &piece : pieces)
        if (!plain(text).contains(piece))
            return testing::AssertionFailure() << piece.toStdString() << " is not in\n"
                                               << plain(text).toStdString();
    return testing::AssertionSuccess();
}

// Returns copies in the order of the graph's own list; tests rely on that order when they take an
// item by index. With no item of the kind the result is empty, and at() then throws instead of
// reading past the end.
std::vector<grobject> itemsOf(const OpenWindow &window, otype kind) {
    std::vector<grobject> items;
    std::ranges::copy_if(window.graph().grobjects, std::back_inserter(items),
                         [&](const grobject &item) { return item.otyp == kind; });
    return items;
}

// Each test gets a new Darv, fills its sheet and chooses a command from the Univariate menu.
// Reading darv.messages() also empties it: the loop in Refusals expects one message in each round,
// and TearDown expects none. A test that provokes a message must therefore read it, or it fails at
// its end.
class Univariate : public testing::Test {
protected:
    // Replaces the sheet's text and chooses the command in one step. The path takes one step for a
    // direct entry and two for an entry of a submenu. A test that selects columns or cells first
    // has to call darv.type and darv.choose itself, since the selection belongs between them.
    template <class... Path> OpenWindow open(const QString &sheet, Path... path) {
        darv.type(sheet);
        return darv.choose("Univariate", path...);
    }
    // Catches messages that a test did not expect, even when its other checks pass.
    void TearDown() override { EXPECT_EQ(darv.messages(), QStringList{}); }

    Darv darv;
};

// Input that a command must turn down. The messages tell what was selected and often which command
// would help, so they are compared in full. Several cases differ in a detail that changes the
// advice: the paired test suggests stacking when the Group column has repeated groups, but not
// when each row has a group of its own, as with Ann and Bob.
TEST_F(Univariate, Refusals) {
    // The command is the menu path below Univariate, with one or two steps. In the sheets TAB
    // parts cells, ":Group" makes a group column, and "?" or an empty cell is an unknown value.
    const struct {
        QStringList command;
        const char *sheet, *message;
    } cases[] = {
        {{"One-sample tests (t, Wilcoxon, single-case)"},
         "a\tb\n1\t2\n3\t4\n",
         "One column must be selected; selected: 2 columns of numbers"},
        {{"Two-sample tests (F, t, Mann-Wh, Kolm-Sm etc.)"},
         "Site:Group\ta\nN\t1\nN\t2\n\t4\nS\t3\nS\t5\n",
         "Two columns or groups not selected; selected: 3 groups. Empty cells in column Site form a group "
         "without a name. "
         "\"?\" marks a row without a group"},
        {{"Two-sample paired tests"}, "a\tb\n1\t1\n2\t2\n", "Samples are equal"},
        {{"Two-sample paired tests"},
         "drug:Group\thours\na\t1\na\t2\nb\t2\nb\t4\n",
         "Two columns not selected; selected: 1 column of numbers, 1 Group column. \"Stack grouped rows into "
         "columns\" (Edit > Rearrange) gives each group a column; "
         "all groups must list the same pairs in the same order"},
        {{"Two-sample paired tests"},
         "Subject:Group\thours\nAnn\t1\nBob\t2\n",
         "Two columns not selected; selected: 1 column of numbers, 1 Group column"},
        {{"Two-sample paired tests"}, "a\tb\n1\t\n2\t5\n\t7\n", "More than one value pair must be given"},
        {{several, "Several-sample tests (ANOVA, Kruskal-Wallis)"},
         "a\n1\n2\n",
         "Need at least two columns or groups for ANOVA; selected: 1 column of numbers"},
        {{several, "Two-way ANOVA"},
         "A:Group\tB:Group\ty\na\tc\t1\na\td\t2\nb\tc\t4\nb\td\t3\n?\td\t3\n",
         "Need more than one value for each level combination. Crossed factors: \"Stack grouped rows into columns\" "
         "(Edit > Rearrange), then 2-way ANOVA without replication. Nested factors: one-way ANOVA of the larger "
         "units"},
        {{several, "Two-way ANOVA without replication"},
         "a\tb\n0.1\t0.4\n0.7\t1\n2.3\t2.6\n",
         "Zero error sum-of-squares, can not continue"},
        {{several, "Two-way repeated measures ANOVA"},
         "A:Group\tB:Group\tS:Group\ty\na\tc\ts\t1\na\td\ts\t2\nb\tc\ts\t4\nb\td\tt\t3\n",
         "Each subject must have exactly one entry for each combination of levels"},
        {{several, "Two-way repeated measures ANOVA"},
         "A:Group\tB:Group\tS:Group\ty\na\tc\ts\t1\na\td\ts\t2\nb\tc\ts\t4\nb\td\ts\t3\n"
         "a\tc\tt\t1\na\td\tt\t2\nb\tc\tt\t4\nb\t?\tt\t3\n",
         "Each subject must have exactly one entry for each combination of levels. 1 row of the group \"?\" left "
         "out"},
        {{"One-way ANCOVA"},
         "Site:Group\tx\ty\nN\t1\t2\nN\t2\t3\nS\t3\t3\nS\t4\t5\n",
         "At least four columns required; selected: 2 columns of numbers, 1 Group column. The groups in Site are "
         "not compared. Edit > Rearrange > Stack grouped rows into columns separates them"},
        {{"One-way ANCOVA"},
         "Site:Group\tx\nN\t1\nN\t2\nN\t4\nS\t3\nS\t4\nS\t9\n",
         "At least four columns required; selected: 1 column of numbers, 1 Group column"},
        {{"One-way ANCOVA"},
         "x\ty\tu\tv\n1\t1\t2\t1\n2\t3\t2\t2\n3\t2\t2\t4\n",
         "Group contains all equal x values"},
        {{"Intraclass correlation"}, "a\tb\n1\t?\n3\t4\n", "Missing values not supported"},
        {{"Contingency table (chi^2 etc.)"}, "a\tb\n1\t-2\n3\t4\n", "Negative values not allowed"},
        {{"Contingency table (chi^2 etc.)"},
         "a\tb\n0.4\t0.2\n0.1\t0.3\n",
         "No count reaches 1, and fractions are cut off"},
        {{"Contingency table (chi^2 etc.)"},
         "Sex:Group\tSmokes:Group\nf\tyes\nm\tno\n",
         "No valid data in array; selected: 2 Group columns. \"Value pairs to matrix\" (Edit > Rearrange) "
         "counts pairs of texts"},
        {{"Mantel-Cochran-Haenszel test"}, "a\tb\n1\t?\n3\t4\n", "Missing values not supported"},
        {{"Risk/odds"}, "a\tb\n1\t0\n3\t0\n", "All-zero columns not allowed"},
        {{"Multiple proportion CIs"}, "p\tn\n101\t5\n", "Illegal proportion (percentage) value"},
        {{"Survival analysis"}, "t\tc\tu\td\n1\t1\t-1\t1\n2\t0\t2\t1\n", "Error in input data for group 2"},
        {{"Combine errors"}, "x\ts\n1\t0\n2\t1\n", "Standard deviations must be positive"},
    };
    for (const auto &[command, sheet, message] : cases) {
        darv.type(sheet);
        // The message serves as label, because it tells the cases apart better than the command,
        // which occurs several times.
        EXPECT_FALSE(darv.choose(QStringList{"Univariate"} + command).isShown()) << message;
        // Exactly one message is allowed, so a second one about the same input fails the case.
        // Reading it also clears the list for the next round.
        EXPECT_EQ(darv.messages(), QStringList{message});
    }
}

// One column of ten values with mean 0.75 and variance 3.2005556. The standard error is 0.56573,
// so t against 0 is 0.75 / 0.56573 = 1.3257.
TEST_F(Univariate, OneSample) {
    darv.type(sleepHours);
    darv.selectColumns({"Drug <1>"});
    // Chooses the command again on the same sheet and selection, without typing anything. The test
    // needs this twice: to open the window, and later to see that a repeated command starts
    // without results.
    const auto choose = [&] {
        return darv.choose("Univariate", "One-sample tests (t, Wilcoxon, single-case)");
    };
    OpenWindow window = choose();
    // Changes one field, computes and returns the text. It holds the window by reference, so it
    // also works on the window assigned further down for the second sheet.
    const auto test = [&](const QString &label, const char *value) {
        window.set(label, value);
        window.press("Compute");
        return window.copy();
    };
    EXPECT_TRUE(holds(test("Given mean:", "0"),
                      {"(-0.52978 2.0298)", "t :|1.3257\np (same mean):|0.2176\n\nMeans are not"}));
    // Less 0.4, the values have the absolute ranks 1 to 10 with ties at 0.4 and 1.6. The positive
    // differences get 1 + 9 + 10 + 2.5 + 6.5 = 29 and the negative ones 26; W is the larger sum.
    EXPECT_TRUE(holds(test("Given median:", "0.4"), {"W :|29\n", "p (exact):|0.90039\n"}));
    // Z is (5 - 0.75) / 1.789 = 2.3756. The t value also allows for the uncertainty of the mean:
    // 2.3756 / sqrt(1 + 1/10) = 2.2651.
    EXPECT_TRUE(holds(test("Single case:", "5"),
                      {"Z:|2.3756\n", "t:|2.2651\np(two tailed):|0.049763\n\nSingle case is sig"}));
    // The refusal stands in the window's text. It is no message, or TearDown would fail.
    EXPECT_TRUE(holds(test("Proportion:", "1"), {"Invalid value for proportion"}));
    // Every value except 0 counts as a success, negative ones too: nine of ten, so 0.9. The
    // interval is the exact binomial one, while p comes from the normal approximation, z = 0.4 /
    // sqrt(0.25 / 10) = 2.53.
    EXPECT_TRUE(
        holds(test("Proportion:", "0.5"), {"Sample proportion:|0.9\n", "(0.555 0.9975)", "|0.011412\n"}));
    window.tab("Wilcoxon test");
    window.set("Given median:", "1");
    // The median is now 1, but Compute was not pressed, so the results still belong to 0.4 and the
    // window must say so.
    EXPECT_EQ(window.notes(), QStringList("These results were made with Given median 0.4"));
    window.tab("t test");
    // The note concerns the Wilcoxon results alone and must go when another tab is shown.
    EXPECT_EQ(window.notes(), QStringList());
    EXPECT_EQ(choose().text(), "");
    window.press("Compute");
    window.set("Given median:", "2");
    EXPECT_EQ(window.notes(), QStringList()); // beside no results

    // Both values equal the given median, so no difference is left to rank. There is no z to
    // compute, and the exact p is 1. Two values are also below the six that the approximation asks
    // for.
    window = open("x\n2\n2\n", "One-sample tests (t, Wilcoxon, single-case)");
    EXPECT_TRUE(holds(test("Given median:", "2"),
                      {"inaccurate (N<6)\n", "z :|N/A\np (same median):|N/A\np (exact):|1\n"}));
}

// Uses the means and variances of the two sleep columns, typed in by hand. F is the larger
// variance over the smaller, 4.009 / 3.2005556 = 1.2526. With equal N both t values are -1.58 /
// 0.84909 = -1.8608, and just the degrees of freedom make their p values differ.
TEST_F(Univariate, Parameters) { // sleep
    OpenWindow window = darv.choose("Univariate", "F and t tests from parameters");
    const std::pair<const char *, const char *> fields[] = {
        {"Sample 1/Mean:", "0.75"}, {"Sample 1/Variance:", "3.2005556"}, {"Sample 1/N:", "10"},
        {"Sample 2/Mean:", "2.33"}, {"Sample 2/Variance:", "4.009"},     {"Sample 2/N:", "10"}};
    // Computes before each field is filled, so every incomplete state from no field to five fields
    // must be refused in the window. The result is read after the sixth.
    for (const auto &[label, value] : fields) {
        window.press("Compute");
        EXPECT_TRUE(window.text().startsWith("Invalid value for"));
        window.set(label, value);
        EXPECT_EQ(window.notes(), QStringList()); // there are no results yet
    }
    window.press("Compute");
    EXPECT_EQ(plain(window.text()), "F :|1.2526|p (same var.):|0.74272\nt :|-1.8608|p (same mean):|0.079187\n"
                                    "Uneq. var. t :|-1.8608|p (same mean):|0.079394\n");
}

// The mean difference is given as 1.58, while t is negative because it takes the first column
// minus the second. All nine pairs that differ do so in the same direction: W is 1 + 2 + ... + 9 =
// 45, the sign test counts 9, and each exact p is 2 / 2^9 = 0.003906.
TEST_F(Univariate, Paired) {
    EXPECT_TRUE(holds(open(sleepHours, "Two-sample paired tests").copy(),
                      {"Drug <1>||Drug 2\nN:|10\n",
                       "Mean difference:|1.58|95% conf.:|(0.70011 2.4599)\n"
                       "t :|-4.0621|p (same mean):|0.0028329\nExact:|p (same mean):|0.003906",
                       "r :|9|p (same median):|0.003906", "Wilcoxon test :\nW :|45\n",
                       "Exact:|p (same median):|0.003906"}));
}

TEST_F(Univariate, Normality) {
    darv.load("iris.txt");
    // Selects 150 rows of the second data column; both corners belong to the selection, hence 149.
    darv.selectCells(firstDataRow, firstDataColumn + 1, firstDataRow + 149, firstDataColumn + 1);
    OpenWindow window = darv.choose("Univariate", "Normality tests");
    EXPECT_TRUE(holds(window.copy(), {"Shapiro-Wilk W|0.9849\n  p(normal)|0.1012\n"
                                      "Anderson-Darling A|0.908\n  p(normal)|0.02023\n"}));
    // A column without spread and a column with two values both keep their place in the table,
    // with blank cells instead of numbers and without a message. The second has a third, empty
    // cell, which must not count as a value.
    EXPECT_TRUE(holds(open("same\ttwo\n1\t1\n1\t2\n1\t\n", "Normality tests").copy(),
                      {"|same|two\nN||\nShapiro-Wilk W||\n"}));
}

// First a sheet on which every test works, then one with a constant column, where some tabs must
// stay empty while the others still give results.
TEST_F(Univariate, SeveralSamples) {
    const char *const command = "Several-sample tests (ANOVA, Kruskal-Wallis)";
    OpenWindow window = open(plantGrowth, several, command);
    EXPECT_TRUE(holds(window.text(), {"Between groups:|3.76634|2|1.88317|4.846|0.01591\n",
                                      "medians|p (same):|0.3412\n", "F=5.181, df=17.13, p=0.01739"}));
    window.tab("Residuals");
    EXPECT_EQ(window.value("Shapiro-Wilk W:"), "0.9661");
    // The number of bins has a meaning for the histogram alone, so the field is locked while
    // another plot type is shown.
    EXPECT_FALSE(window.isEnabled("Bins:"));
    window.set("Plot type", "Histogram");
    // A bar's y2 is its count. The sum over the bars shows that each of the 30 residuals fell into
    // one bin, with none lost at the ends.
    double counted = 0;
    for (const grobject &bar : itemsOf(window, otype::Rec)) counted += bar.y2;
    EXPECT_EQ(counted, 30);
    window.tab("Tukey's pairwise");
    // The table holds two things: p above the diagonal and Q below it. For ctrl and trt2 these are
    // 0.198 and 2.506.
    EXPECT_EQ(plain(window.copy()),
              "|ctrl|trt1|trt2\nctrl||0.3909|0.198\ntrt1|1.882||0.01201\ntrt2|2.506|4.388|\n");
    window.tab("Kruskal-Wallis");
    EXPECT_TRUE(holds(window.text(), {"(tie corrected):|7.988\np (same):|0.01842\n\nThere is a sig"}));
    window.set("Dunn:", "z statistic");
    EXPECT_EQ(window.cell("trt1", "trt2"), "2.807");

    window = open("a\tb\n1\t2\n1\t3\n", several, command);
    // The constant column brings a message, but the window opens all the same, since the rank
    // tests do not need a variance in each column.
    EXPECT_EQ(darv.messages(), QStringList{"Column contains all equal values (no variance)"});
    window.set("Mann-Whitney:", "Mann-Whitney U");
    // Both values of the first column lie below both of the second, so U is 0, its smallest value.
    EXPECT_EQ(window.cell("a", "b"), "0");
    window.tab("Tukey's pairwise");
    EXPECT_EQ(window.copy(), "");
    window.tab("Residuals");
    EXPECT_TRUE(window.graph().grobjects.empty());
    EXPECT_EQ(window.value("p(normal)"), "N/A");
}

TEST_F(Univariate, RepeatedMeasures) {
    const char *const command = "Several-sample repeated measures tests";
    OpenWindow window = open(deathRates, several, command);
    // Four columns and five subjects give 3 degrees of freedom between groups, 3 * 4 = 12 for the
    // error and 4 between subjects.
    EXPECT_TRUE(holds(window.text(), {"Between groups:|797.316|3|265.772|22.88|",
                                      "Error:|139.379|12|11.6149\nBetween subjects:|6288.5|4|"}));
    window.tab("Friedman test");
    // The rank sums of the columns are 15, 8, 20 and 7. Friedman's value is 12 / (5 * 4 * 5) * 738
    // - 3 * 5 * 5 = 13.56.
    EXPECT_TRUE(holds(window.text(), {"chi2:|13.56|Degrees of freedom:|3\n", "exact:|0.000"}));
    window.set("Show:", "Bonferroni corrected p values");
    // RM is higher than RF in all five rows, so the exact p of the pair is 2 / 2^5 = 0.0625.
    // Bonferroni multiplies it by the six pairs of four columns: 0.375.
    EXPECT_EQ(window.cell("RM", "RF"), "0.375");

    window = open("a\tb\n1\t2\n1\t3\n1\t5\n", several, command);
    EXPECT_EQ(darv.messages(), QStringList{"Column contains all equal values (no variance)"});
    window.tab("Repeated-measures ANOVA");
    // The ANOVA cannot be made with the constant column, and its tab must be empty rather than
    // show numbers of the previous sheet.
    EXPECT_EQ(window.text(), "");

    // Rows is the same quantity as Between subjects above, 6288.5 with 4 degrees of freedom. Here
    // it gets a test of its own: 1572.12 / 11.6149 = 135.4.
    EXPECT_TRUE(holds(open(deathRates, several, "Two-way ANOVA without replication").text(),
                      {"Rows:|6288.5|4|1572.12|135.4|"}));
    EXPECT_TRUE(
        holds(open(testFile("windows/twowayrepmeasMenuItem.txt"), several, "Two-way repeated measures ANOVA")
                  .text(),
              {"Dose:|8.35583|2|4.17792|2.92|0.1301\n", "Side x Animal:|2.14125|3|0.71375\n"}));
}

// Three sheets follow each other: a balanced one, one with unequal cells, and ones with empty
// cells. Along the way the notes must appear and vanish with the choices that make them true.
TEST_F(Univariate, TwoWay) { // ToothGrowth
    OpenWindow window = open(testFile("windows/MenuItemTwoway.txt"), several, "Two-way ANOVA");
    EXPECT_TRUE(holds(window.text(), {"supp:|205.35|1|205.35|15.57|0.0002312\n",
                                      "Interaction:|108.319|2|54.1595|4.107|0.02186\n"}));
    // With random effects a factor is tested against the interaction, not against the variance
    // within cells: 205.35 / 54.1595 = 3.792 instead of 15.57. The variance of supp is (205.35 -
    // 54.1595) / 30 = 5.03968, with 30 values at each of its levels.
    window.set("Model:", "Random effects");
    EXPECT_TRUE(
        holds(window.text(), {"supp:|205.35|1|205.35|3.792|",
                              "Var(supp):|5.03968\nVar(dose):|57.9529\nVar(supp x dose):|4.09724\n"}));
    window.set("Compare:", "Factor A, p values");
    // The pairwise test still uses the variance within cells. With two levels its p is that of the
    // fixed effects ANOVA, 0.0002312, which does not fit the F now shown; the note explains that.
    EXPECT_EQ(window.cell("VC", "OJ"), "0.0002312");
    EXPECT_EQ(window.notes(),
              QStringList{"These tests take the variance within cells as their error, not the interaction as "
                          "the ANOVA does"});
    window.set("Compare:", "Interactions");
    // The note speaks of the comparison of one factor's means, so it must go when cells are
    // compared.
    EXPECT_EQ(window.notes(), QStringList());
    EXPECT_TRUE(holds(window.copy(), {"||Q|p\nVC-0.5|VC-1|7.654|"}));

    window.set("Factor B", true);
    window.set("Flip axes", true);
    // The names along the axis are the levels of the second factor, because Factor B was ticked
    // before.
    EXPECT_EQ(window.graph().xlabelstringlist, (QStringList{"0.5", "1", "2"}));
    EXPECT_EQ(window.graph().ylabeltext, "len"); // drawn at the other axis when flipped
    // On flipped axes the height of a mean becomes its x coordinate, so the mean 7.98 is found in
    // x1.
    EXPECT_NEAR(itemsOf(window, otype::Dot).at(0).x1, 7.98, 1e-12);

    window =
        open("A:Group\tB:Group\ty\na\tc\t1\na\tc\t2\na\td\t4\nb\tc\t3\nb\td\t7\n", several, "Two-way ANOVA");
    window.set("Model:", "Fixed effects");
    window.set("Compare:", "Factor A, p values");
    // One cell holds two values and the others one each. A mean over a level then gives more
    // weight to some levels of the other factor, which the note warns of.
    EXPECT_EQ(window.notes(),
              QStringList{"The cells differ in size, so these means may differ by the other factor, too"});
    window.set("Compare:", "Interactions");
    EXPECT_EQ(window.notes(), QStringList());

    // Both choices would bring a note if there were a table. They are made before the next sheet,
    // where the post-hoc tab must have neither.
    window.set("Compare:", "Factor A, p values");
    window.set("Model:", "Random effects");
    window =
        open("A:Group\tB:Group\ty\na\tc\t1\na\tc\t2\na\td\t4\nb\te\t3\nb\te\t7\n", several, "Two-way ANOVA");
    // Each level of the second factor occurs under one level of the first, c and d under a, e
    // under b. That pattern looks nested, so the message suggests it instead of naming the empty
    // cells.
    EXPECT_EQ(darv.messages(), QStringList{"One or more groups is empty, perhaps try nested ANOVA"});
    window.tab("Tukey's post-hoc");
    EXPECT_EQ(window.copy(), "");
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Model:", "Nested");
    window.tab("Two-way ANOVA");
    // Within a, the units c and d have the means 1.5 and 4, and their sum of squares is 4.16667.
    // Within the units it is 0.5 for c and 8 for e, together 8.5, with 5 - 3 = 2 degrees of
    // freedom.
    EXPECT_TRUE(holds(window.text(), {"B(A):|4.16667|1|", "Within:|8.5|2|4.25\n"}));
    window.close();

    // Crossed factors.
    open("A:Group\tB:Group\ty\na\tc\t1\na\td\t4\na\te\t3\nb\tc\t7\nb\te\t7\n", several, "Two-way ANOVA");
    // Here c and e occur under both levels of the first factor, so the design is crossed and the
    // one gap is named: five of the six combinations are filled.
    EXPECT_EQ(darv.messages(), QStringList{"One or more groups is empty: b-d"});
    // Three by three levels make nine combinations, four of which are filled. Of the five gaps the
    // first is named and the rest are counted.
    open("A:Group\tB:Group\ty\na\tc\t1\na\td\t4\nb\tc\t3\nc\te\t7\n", several, "Two-way ANOVA");
    EXPECT_EQ(darv.messages(), QStringList{"One or more groups is empty: a-e and 4 more"});
}

// A model that cannot be computed clears the graph of means. This checks that the graph comes back
// with a model that allows it, although the sheet still has empty combinations such as a-e, so no
// stale failure may stick to the window.
TEST_F(Univariate, GraphOfMeansReturnsAfterAModelThatFailed) {
    OpenWindow window =
        open("A:Group\tB:Group\ty\na\tc\t1\na\td\t4\nb\te\t3\nb\tf\t7\n", several, "Two-way ANOVA");
    // Each of the four combinations present has a single value.
    window.set("Model:", "Nested"); // needs replicates
    window.tab("Graph of means");
    EXPECT_TRUE(window.graph().grobjects.empty());
    window.set("Model:", "Fixed effects");
    window.tab("Graph of means");
    EXPECT_FALSE(window.graph().grobjects.empty());
    // Counts the messages of the whole test and clears them for TearDown.
    EXPECT_EQ(darv.messages().size(), 3);
}

// The second group has gaps in different rows: 9 without a partner in r1, 8 without one in r5. If
// each column were closed up on its own, 9 would be paired with 5. Paired by row, the group is (1,
// 5), (2, 7), (3, 9).
TEST_F(Univariate, AncovaPairsByRow) {
    OpenWindow window =
        open("@\tx\ty\tu\tv\nr1\t1\t2\t9\t\nr2\t2\t3\t1\t5\nr3\t3\t7\t2\t7\nr4\t\t\t3\t9\nr5\t\t\t\t8\n",
             "One-way ANCOVA");
    EXPECT_TRUE(holds(window.text(), {"Adj. mean:|13.5|1|13.5|23.14|0.0171\nAdj. error:|1.75|3|"}));
    window.tab("Groups");
    // The slope is exactly 2 for the three complete pairs; a shifted pairing would change it.
    EXPECT_EQ(window.cell("v", "Slope"), "2");
    window.set("Row labels", true);
    // The labels of the first group, r1 to r3, come first. The fourth text is therefore the first
    // point of the second group, which lies in row r2, not r1.
    EXPECT_EQ(itemsOf(window, otype::Txt).at(3).detail().text, "r2");
    EXPECT_TRUE(window.graph().legend);
    // A group has no name of its own, so the legend uses the name of its y column.
    EXPECT_EQ(window.graph().legendstringlist.at(1), "v");
    // The two x columns are called x and u, so neither name fits both groups and the axis gets a
    // general word.
    EXPECT_EQ(window.graph().xlabeltext, "Covariate");

    // Both x columns share the part before the brackets. That common part is then used as the axis
    // title.
    window = open("x (a)\ty (a)\tx (b)\ty (b)\n1\t2\t9\t1\n2\t3\t1\t5\n3\t7\t2\t7\n", "One-way ANCOVA");
    window.tab("Plot");
    EXPECT_EQ(window.graph().xlabeltext, "x");
}

// One death among four leaves survival at 0.75. The linear axis must nevertheless run from 0 to a
// little above 1, so that the height of the curve is not exaggerated.
TEST_F(Univariate, SurvivalAxisHasAllProbabilities) {
    darv.type("t\tdied\n2\t1\n12\t0\n12\t0\n12\t0\n");
    const OpenWindow window = darv.choose("Univariate", "Survival analysis");
    EXPECT_EQ(window.graph().yscalestart, 0);
    EXPECT_EQ(window.graph().yscaleend, 1.05);

    // Changes a copy, as the window's own graph is const here.
    grcontext g = window.graph();
    g.logy = true;
    autoscale(g, Rounded::X);
    // Zero has no logarithm, so the linear start cannot be kept. The axis begins at half of the
    // lowest probability, 0.75 / 2 = 0.375, and is given as a power of ten.
    EXPECT_DOUBLE_EQ(g.yscalestart, std::log10(0.375)); // below the last step, at 0.75
}

// The first group follows y = 2x + 3 exactly, so the line must pass 7 at x = 2. On log axes that
// line is curved: a straight stroke from its first point to its last would pass near 26 there. The
// tolerance allows for a curve drawn in short pieces.
TEST_F(Univariate, AncovaLinesAreTrueOnLogAxes) {
    OpenWindow window =
        open("x\ty\tu\tv\n0.1\t3.2\t1\t2\n1\t5\t2\t3\n10\t23\t3\t5\n1000\t2003\t4\t5\n", "One-way ANCOVA");
    window.tab("Plot");
    EXPECT_NEAR(heightOnLogAxes(window.graph(), 2), 7, 0.05);
}

// Six cases rated by four raters. Within cases there are 6 * (4 - 1) = 18 degrees of freedom.
TEST_F(Univariate, Intraclass) { // Shrout and Fleiss 1979
    const char *const ratings =
        "a\tb\tc\td\n9\t2\t5\t8\n6\t1\t3\t2\n8\t4\t6\t8\n7\t1\t2\t6\n10\t5\t6\t9\n6\t2\t4\t7\n";
    EXPECT_TRUE(holds(
        open(ratings, "Intraclass correlation").text(),
        {"Within cases:|112.75|18|6.26389\n", "Model 2|Individual|ICC(2,1)|0.2898|[0.01879, 0.7611]\n"}));
}

TEST_F(Univariate, Correlation) { // the example of cor.test
    OpenWindow window =
        open("x\ty\tsame\n44.4\t2.6\t1\n45.9\t3.1\t1\n41.9\t2.5\t1\n53.3\t5\t1\n44.7\t3.6\t1\n"
             "44.1\t4\t1\n50.7\t5.2\t1\n45.2\t2.8\t1\n60.1\t3.8\t1\n",
             "Correlation");
    // The statistic is below the diagonal and p above it. The constant column has no correlation
    // with anything and shows NA, but does not spoil the other pair.
    EXPECT_EQ(plain(window.copy()), "|x|y|same\nx||0.10817|NA\ny|0.57118||NA\nsame|NA|NA|\n");
    window.set("Spearman's rs", true);
    window.set("Bonferroni correction", true);
    // The correction counts all three pairs of the three columns, including those that give NA:
    // 0.0968 * 3 = 0.290.
    EXPECT_EQ(plain(window.copy()), "|x|y|same\nx||0.29039|NA\ny|0.6||NA\nsame|NA|NA|\n");
    window.set("Permutation p", true);
    // Permutations are drawn at random, so p varies between runs and needs a wide tolerance. The
    // Bonferroni correction is still on, hence a value near 0.29 and not 0.097.
    EXPECT_NEAR(window.cell("x", "y").toDouble(), 0.29, 0.03);

    // Without the diagonal and the lower half, three cells remain, and two of them are NA. That
    // leaves one circle.
    window.set("Spearman's D", true);
    window.set("Main diagonal", false);
    window.set("Lower triangle", false);
    const auto circles = itemsOf(window, otype::Colcircle);
    ASSERT_EQ(circles.size(), 1);
    // The radius follows the size of the coefficient, 0.6, with 0.45 for a perfect one. It must
    // not follow the statistic D, which has no such limit.
    EXPECT_NEAR(circles[0].detail().r, 0.45 * 0.6, 1e-12);

    // The method needs exactly one measured column and one of classes. With three columns it is
    // refused after the window is open, so the old numbers and circles must go and the columns
    // keep their general description.
    window.set("Polyserial rho", true);
    EXPECT_EQ(darv.messages(), QStringList{"Polyserial correlation supported for two columns only"});
    EXPECT_EQ(window.roles(), "data: x to same");
    EXPECT_EQ(window.cell("x", "y"), "");
    window.tab("Plot");
    EXPECT_TRUE(itemsOf(window, otype::Colcircle).empty());
}

TEST_F(Univariate, PartialCorrelationLeavesOutIncompleteRows) { // R: the inverse of cor(na.omit(airquality))
    darv.load("airquality.txt");
    darv.selectColumns({"Ozone", "Solar.R", "Wind", "Temp"});
    OpenWindow window = darv.choose("Univariate", "Correlation");
    // Ordinary correlations use for each pair the rows that are complete in its two columns, so
    // different cells may rest on different rows.
    EXPECT_EQ(window.notes(),
              QStringList{"44 unknown values in Ozone and Solar.R: left out of each pair of columns"});
    window.set("Partial linear", true);
    EXPECT_EQ(window.cell("Temp", "Ozone"), "0.53301");
    EXPECT_EQ(window.cell("Ozone", "Temp"), "2.4235E-9");
    // Partial correlation needs the same rows for all columns. Two rows lack both values, so 44
    // unknown values cost 42 rows.
    EXPECT_EQ(window.notes(), QStringList{"44 unknown values in Ozone and Solar.R: 42 rows left out"});

    window.set("p(uncorr)", true); // whatever the format, the table outlives a refused selection
    window = open("a\tb\tc\n1\t2\t?\n2\t6\t5\n4\t1\t?\n5\t3\t3\n6\t4\t4\n", "Correlation");
    // Three of the five rows are complete, which is not more than the three columns. The message
    // includes the unknown values, because they are the reason that so few rows are left.
    EXPECT_EQ(darv.messages(),
              QStringList{"Partial correlation needs more rows than columns. 2 unknown values in "
                          "c: 2 rows left out"});
    // The refused command leaves the earlier table in place. The cell below the diagonal now holds
    // p because of the format chosen above.
    EXPECT_EQ(window.cell("Temp", "Ozone"), "2.4235E-9");
}

// With 502 columns, a circle for each pair would make hundreds of thousands of items. From such a
// size on the plot must be a single matrix item, and the choice of triangles has to work there,
// too.
TEST_F(Univariate, ManyCorrelationsAreOneImage) {
    QString sheet;
    // Each row repeats its pair 251 times. Odd columns then hold 1, 2, 3 and even ones 3, 2, 1, so
    // every correlation is 1 or -1.
    for (const char *pair : {"a\tb", "1\t3", "2\t2", "3\t1"})
        sheet += QStringList(251, pair).join(u'\t') + u'\n';
    OpenWindow window = open(sheet, "Correlation");
    window.set("Lower triangle", false);
    EXPECT_TRUE(itemsOf(window, otype::Colcircle).empty());
    // The indices start at 1. Columns 1 and 501 are equal, 1 and 502 are opposed, and the cell
    // below the diagonal is unknown because that triangle is switched off.
    const num::TarrayDD cells = itemsOf(window, otype::Matrix).at(0).detail().matrix;
    EXPECT_EQ((std::vector{cells[1][501], cells[1][502], cells[502][1]}),
              (std::vector{1.0, -1.0, num::missing}));
}

TEST_F(Univariate, Contingency) {
    const char *const command = "Contingency table (chi^2 etc.)";
    OpenWindow window = open("@\ta\tb\nr\t3.9\t1\ns\t1\t3\n", command);
    // Counts are cut to whole numbers, so 3.9 becomes 3. The table 3, 1, 1, 3 gives 8 * (9 - 1)^2
    // / 4^4 = 2 for chi2, and V is sqrt(2 / 8) = 0.5.
    EXPECT_TRUE(holds(window.text(), {"Chi2:|2|p (no assoc.):|0.1573\n", "p (no assoc.):|0.48571",
                                      "V :|0.5|Contingency C :|0.44721"}));
    window.set("Show:", "Adjusted residuals");
    // The expected count is 2, so the residual is (1 - 2) / sqrt(2 * 0.5 * 0.5) = -1.4142.
    EXPECT_EQ(window.cell("r", "b"), "-1.4142");
    window.set("Sample vs. expected", true);
    // Against expected values the fractions are kept: (3.9 - 1)^2 / 1 + (1 - 3)^2 / 3 = 9.7433.
    // With 3 instead of 3.9 it would be 5.3333.
    EXPECT_TRUE(holds(window.text(), {"Chi2:|9.7433|"}));
    window.set("Sample vs. expected", false);

    window = open("a\tb\tc\n762\t327\t468\n484\t239\t477\n", command);
    window.press("Recompute");
    window.set("Sample vs. expected", true);
    // The comparison needs two columns and this sheet has three. The option is refused, and the
    // window goes on to show the ordinary test of the table.
    EXPECT_EQ(darv.messages(), QStringList{"Two columns required (sample and expected values)"});
    EXPECT_TRUE(
        holds(window.text(), {"Chi2:|30.07|", "Not available\nTable too large for Fisher´s exact test"}));
}

// The exact test of this table of five by six takes long. The quick results must be readable
// before it ends.
TEST_F(Univariate, ContingencyDoesNotWaitForTheExactTest) {
    darv.type("a\tb\tc\td\te\tf\n1\t4\t4\t4\t4\t7\n7\t1\t4\t4\t4\t4\n4\t7\t1\t4\t4\t4\n4\t4\t7\t1\t4\t4\n"
              "4\t4\t4\t7\t4\t1\n");
    // Triggers the menu entry directly instead of going through darv.choose, so that the test
    // looks at the window while the exact test is still running.
    darv.command({"Univariate", "Contingency table (chi^2 etc.)"})->trigger();
    const OpenWindow window(Window::all().last());
    // Keeps the event loop running while it waits, without which the window could not fill in its
    // text. It ends as soon as chi2 appears, at the latest after 30 seconds, and ASSERT stops the
    // test if it did not.
    ASSERT_TRUE(QTest::qWaitFor([&] { return window.text().contains("Chi2"); }, 30'000));
    EXPECT_TRUE(holds(window.text(), {"Chi2:|22.5|", "Processing ..."}));
}

TEST_F(Univariate, FourfoldTables) {
    // Each row is a group, with events first and non-events second: 20 of 100 against 10 of 100.
    // The difference is 0.1, the ratio of risks 2, and the odds ratio 20 * 90 / (80 * 10) = 2.25.
    // Pooling the risks to 0.15 gives z = 0.1 / 0.0505 = 1.9803; without pooling it is 0.1 / 0.05
    // = 2.
    EXPECT_TRUE(holds(
        open("a\tb\n20\t80\n10\t90\n", "Risk/odds").text(),
        {"Risk difference:|0.1\n95% confidence:|[0.002 .. 0.198]\nz pooled:|1.9803\np (same):|0.04767\nz unpooled:|2\n",
         "Risk ratio:|2\n95% confidence:|[0.9866 .. 4.055]\nz:|1.9224\n",
         "Odds ratio:|2.25\n95% confidence:|[0.9943 .. 5.092]\nz:|1.9462\n"}));
    // The odds ratio is 10 * 12 / (5 * 3) = 8. The first cell expects 6.5, and chi2 has the
    // continuity correction: (3.5 - 0.5)^2 / 1.90517 = 4.724.
    EXPECT_TRUE(holds(open("a\tb\n10\t5\n3\t12\n", "Mantel-Cochran-Haenszel test").text(),
                      {"chi2MH:|4.724\n", "Common odds ratio:|8\n"}));
}

TEST_F(Univariate, Proportions) {
    OpenWindow window = open("@\tp\tn\nA\t73.73\t925.9\nB\t?\t12\nC\t50\t5\n", "Multiple proportion CIs");
    // The row with an unknown percentage gets no bar, but it keeps its place in the table of
    // numbers.
    EXPECT_EQ(itemsOf(window, otype::Vertbarline).size(), 2);
    EXPECT_NEAR(itemsOf(window, otype::Vertbarline)[0].y1, 70.7668, 1e-4);
    window.tab("Numbers");
    // N is cut to a whole number, 925.9 to 925. The limits are fractions here, though the plot has
    // them in percent. Half of 5 is no whole number; the interval of the last row is that of 2 out
    // of 5.
    EXPECT_EQ(plain(window.copy()),
              "Name|Percent|95% CI, lower|95% CI, upper|N\nA|73.73|0.707668|0.765407|925\n"
              "B|?|?|?|12\nC|50|0.052745|0.853367|5\n");
}

TEST_F(Univariate, Survival) { // aml
    OpenWindow window = open(testFile("windows/MenuItemSurvival.txt"), "Survival analysis");
    EXPECT_EQ(window.notes(), QStringList()); // a shorter group lacks nothing
    window.set("Censoring marks", true);
    // One mark for each censored subject: four in the first group and one in the second.
    EXPECT_EQ(itemsOf(window, otype::Line).size(), 5);
    window.tab("Kaplan-Meier table");
    // The first steps are 10/11 = 0.9091 and 10/12 = 0.8333. The groups have separate columns for
    // time and survival, so where one has run out of steps its cells stay blank beside those of
    // the other.
    EXPECT_TRUE(holds(window.copy(), {"t|S|t|S\n0|1|0|1\n9|0.9091|5|0.8333\n", "\n||45|0\n"}));
    window.tab("Tests");
    EXPECT_TRUE(holds(window.text(), {"Log rank test\nchi2:|3.3964|p (same):|0.065339\n"}));
    // The copied text has Windows line ends, which the other checks do not see because plain()
    // removes them.
    EXPECT_TRUE(window.copy().startsWith("Maintained\r\n"));
}

// Sheets that can be computed but may be misread, each with the note expected below the results.
// Cases with an empty note are near misses that must stay silent, for instance 22 different values
// among 100 bring a note and 23 do not. Another pair: a last row of 24.5 and 26 equals the sums
// above it, but with one of the two cells empty there is no note.
TEST_F(Univariate, SaysWhatMisleads) {
    // The observed counts add up to 56. The second placeholder is used twice, so ratios of 9, 3, 3
    // and 1 add up to 16 and are reported, while 31.6, 10.6, 10.6 and 3.6 add up to 56.4, which
    // passes as rounding.
    const QString counts = "a\tb\n32\t%1\n11\t%2\n10\t%2\n3\t%3\n";
    // Writes n whole numbers that repeat in a cycle, so exactly the given number of different
    // values occurs as long as n is not smaller.
    const auto numbers = [](int n, int different) {
        QString sheet = "a\n";
        for (int i = 0; i < n; ++i) sheet += QString::number(i % different) + u'\n';
        return sheet;
    };
    // As 7 and 60 have no common divisor, each number from 0 to 59 occurs once, in mixed order.
    // The letters alternate, 30 rows each. This gives enough spread and size that no other note
    // joins the expected one.
    const auto sixty = [](const QString &row) {
        QString rows;
        for (int i = 0; i < 60; ++i) rows += row.arg(i * 7 % 60).arg(i % 2 ? "x" : "y");
        return rows;
    };
    const QString measured = "Length\tSex:Group\tWidth\n" + sixty("%1\t%2\t%1\n");
    // The advice ends in "them", which one case cuts off with chopped(4) to name a single group
    // column instead.
    const QString stack = ". Edit > Rearrange > Stack grouped rows into columns separates them";
    const QString oneColumn = ". To compare groups, select Sex and one column of numbers";
    // The option is a box to tick once the window is open, or empty. The command is a path parted
    // by "/", which works here because no command in this table has a slash in its own name.
    const struct {
        QString command, option, sheet, note;
    } cases[] = {
        {"Normality tests",
         {},
         numbers(100, 22),
         "Few different values: rounding alone can make p too small"},
        {"Normality tests", {}, numbers(100, 23), {}},
        {"Survival analysis",
         {},
         "t\tstatus\n2\t1\n12\t2\n14\t2\n",
         "Codes in status: 1 is an event, 0 censored, and all others count as censored"},
        {"Survival analysis",
         {},
         "t\tp\tu\tq\tv\tr\n2\t1\t3\t1\t4\t1\n12\t0\t8\t1\t9\t0\n",
         "Only the first two groups are tested"},
        {"Two-sample tests (F, t, Mann-Wh, Kolm-Sm etc.)",
         {},
         measured,
         "Length and Width are compared, not the groups in Sex" + oneColumn},
        {QString(several) + "/Several-sample tests (ANOVA, Kruskal-Wallis)",
         {},
         measured,
         "Length and Width are compared, not the groups in Sex" + oneColumn},
        {"Summary statistics",
         {},
         measured,
         "Length and Width are compared, not the groups in Sex" + oneColumn},
        {"Two-sample paired tests",
         {},
         "pre\tpost\tDrug:Group\n1.5\t2\tA\n2\t3\tA\n4\t4.5\tB\n",
         "pre and post are compared, not the groups in Drug"},
        {"Survival analysis",
         {},
         "t\tstatus\ttreat:Group\n2\t1\tA\n12\t0\tB\n14\t1\tB\n",
         "The groups in treat are not compared" + stack},
        {"One-way ANCOVA",
         {},
         "Sex:Group\tx\ty\tu\tv\nf\t1\t2\t1\t5\nm\t2\t3\t2\t4\nf\t3\t5\t4\t1\nm\t4\t4\t5\t1\n",
         "The groups in Sex are not compared"},
        {"One-sample tests (t, Wilcoxon, single-case)",
         {},
         "extra\tdrug:Group\n0.7\tA\n-1.6\tA\n1.9\tB\n0.8\tB\n",
         "The groups in drug are not compared" + stack},
        {"Two-sample tests (F, t, Mann-Wh, Kolm-Sm etc.)",
         {},
         "extra\tgroup\n0.7\t1\n-1.6\t1\n1.9\t2\n0.8\t2\n",
         "If the numbers in group are groups, give it the type Group (Column attributes)"},
        {"Summary statistics",
         {},
         "Treatment\tLength\nC\t5.1\nC\t4.9\nT\t6.2\nT\t5.9\n",
         "Letters in Treatment are read as numbers: make it a Group column"},
        {"Multiple proportion CIs",
         {},
         "Share\tN\n0.45\t100\n0.2\t50\n",
         "Share is read as percent: 0.45 means 0.45%"},
        {"Multiple proportion CIs", {}, "Share\tN\n0.4\t1000\n20\t50\n33.3\t3\n", {}},
        {"Multiple proportion CIs", {}, "Share\tN\n8.33\t12\n0.833\t120\n41.7\t12\n", {}}, // three digits
        {"Multiple proportion CIs",
         {},
         "Dead\tN\n?\t20\n7\t20\n",
         "Dead is read as percent, but 7% of 20 is no whole number"},
        {"Contingency table (chi^2 etc.)",
         {},
         "Yes\tNo\tTotal\n32\t53\t85\n11\t50\t61\n",
         "The last column is the sum of the others, but counts as data: select the table without it"},
        {"ANOVA etc. (several samples)/Two-way ANOVA without replication",
         {},
         "@\ta\tb\tc\n1\t11.7\t8.7\t15.4\n2\t18.1\t11.7\t24.3\nMean\t14.9\t10.2\t19.85\n",
         "The last row is the mean of the others, but counts as data: select the table without it"},
        {QString(several) + "/Two-way ANOVA without replication",
         {},
         "Sex:Group\ta\tb\nf\t1\t2\nf\t2\t4\nm\t5\t3\nm\t4\t4\n",
         "The groups in Sex are not compared"},
        {QString(several) + "/Several-sample repeated measures tests",
         {},
         "Sex:Group\ta\tb\nf\t1\t2\nf\t2\t4\nm\t5\t3\nm\t4\t4\n",
         "a and b are compared, not the groups in Sex"},
        {QString(several) + "/Several-sample tests (ANOVA, Kruskal-Wallis)",
         {},
         "Site:Group\tMites\nN\t3\nN\t\nN\t1\nS\t4\nS\t6\nS\t\n",
         "2 unknown values in Mites: left out. An empty cell is unknown, not 0"},
        {"Two-sample tests (F, t, Mann-Wh, Kolm-Sm etc.)",
         {},
         "a\tb\n5.1\t4.7\n4.9\t6\n6.2\t5.3\n3.3\t4.1\n5\t5.9\n24.5\t26\n",
         "The last row is the sum of the others, but counts as data: select the table without it"},
        {"Two-sample tests (F, t, Mann-Wh, Kolm-Sm etc.)",
         {},
         "a\tb\n5.1\t4.7\n4.9\t6\n6.2\t5.3\n3.3\t4.1\n5\t5.9\n24.5\t\n",
         {}},
        {"Correlation",
         {},
         "a\tb\n5.1\t4.7\n4.9\t6\n6.2\t5.3\n3.3\t4.1\n5\t5.9\n24.5\t26\n",
         "The last row is the sum of the others, but counts as data: select the table without it"},
        {"Correlation", {}, "x\ty\n-1.5\t-3\n-1\t-2\n1.2\t2.4\n-1.3\t-2.6\n", {}}, // a line through 0
        {"Summary statistics", {}, "a\tb\n3\t4\n?\t1\n1\t\n4\t\n", {}},
        {"Summary statistics", {}, "a\tb\n3\t4\n\t1\n0\t7\n", {}},
        {"Summary statistics", {}, "stage\n1\n1\n2\n\n3\n", {}},
        {"Summary statistics", {}, "a\tb\n3\t4\n\t1\n1.5\t7\n", {}},
        {"Contingency table (chi^2 etc.)",
         {},
         "Hair:Group\tEye:Group\tFreq\nB\tg\t5\nB\tb\t9\nR\tg\t4\nR\tb\t1\n",
         "The groups in Hair and Eye are not compared" + stack.chopped(4) + "those in Hair"},
        {"Contingency table (chi^2 etc.)",
         {},
         "Hair:Group\tEye:Group\tFreq\nB\tg\t5\nB\tg\t9\nR\tg\t4\nR\tb\t1\n", // replicates
         "The groups in Hair and Eye are not compared"},
        {"Contingency table (chi^2 etc.)",
         {},
         "Observed\tExpected\n9\t5\n3\t7\n",
         "To test against Expected, tick \"Sample vs. expected\""},
        {"Contingency table (chi^2 etc.)",
         {},
         "low\tsmoke\n" + QString("0\t1\n1\t1\n1\t0\n").repeated(4),
         "Each number is taken for a count. If yours are codes of individuals: Edit > Rearrange > Observations "
         "to contingency table"},
        {"Contingency table (chi^2 etc.)",
         {},
         "race\tsmoke\n" + QString("1\t1\n3\t0\n1\t0\n2\t0\n").repeated(10),
         "Each number is taken for a count. If yours are codes of individuals: Edit > Rearrange > Observations "
         "to contingency table"},
        {"Contingency table (chi^2 etc.)",
         {},
         "hatched\tdead\n" + QString("3\t0\n2\t1\n4\t0\n1\t2\n3\t1\n").repeated(10),
         {}},
        {"Contingency table (chi^2 etc.)", {}, counts.arg("9.5", "3", "1"), "Fractions are cut off"},
        {"Contingency table (chi^2 etc.)", "Sample vs. expected", counts.arg("9", "3", "1"),
         "The expected counts add up to 16, the observed ones to 56: the test needs expected counts, not ratios"},
        {"Contingency table (chi^2 etc.)", "Sample vs. expected", counts.arg("31.6", "10.6", "3.6"), {}},
        {"Contingency table (chi^2 etc.)", "Sample vs. expected", "Observed\tExpected\n9\t5\n3\t7\n", {}},
        {"Two-sample tests (F, t, Mann-Wh, Kolm-Sm etc.)",
         {},
         "a\tg:Group\n1\tx\n5\tx\n3\tx\n9\t?\n" + sixty("%1\t%2\n"),
         "1 row of the group \"?\" left out"},
    };
    for (const auto &[command, option, sheet, note] : cases) {
        darv.type(sheet);
        OpenWindow window = darv.choose(QStringList{"Univariate"} + command.split(u'/'));
        if (!option.isEmpty()) window.set(option, true);
        // Joining the notes makes a second, unexpected note fail the case as well. A case without
        // a note has a null string, which Qt treats as equal to the empty one.
        EXPECT_EQ(window.notes().join(u'\n'), note) << command.toStdString();
    }
}

// The window tells which column it took for what, since most commands go by the position of the
// columns. The wording depends on the option, too: the same two columns are "data" for a
// contingency table, but "observed" and "expected" once that comparison is ticked.
TEST_F(Univariate, NamesWhatTheColumnsWereTakenFor) {
    // The path is parted by " > " here, because "Risk/odds" contains a slash and would be split in
    // two.
    const struct {
        QString command, option, sheet, roles;
    } cases[] = {
        {"Two-sample paired tests", {}, "pre\tpost\n1\t2\n3\t5\n", "first: pre, second: post"},
        {QString(several) + " > Several-sample repeated measures tests",
         {},
         "a\tb\n1\t2\n2\t4\n5\t3\n",
         "data: a and b; each row is a subject"},
        {QString(several) + " > Two-way ANOVA",
         {},
         "leaf:Group\ttree:Group\ty\na\tc\t1\na\tc\t2\nb\tc\t4\nb\tc\t7\n",
         "data: y, factor A: leaf, factor B: tree"},
        {QString(several) + " > Two-way ANOVA", "Model:Nested",
         "leaf:Group\ttree:Group\ty\na\tc\t1\na\tc\t2\nb\tc\t4\nb\tc\t7\n",
         "data: y, larger units: leaf, smaller units within them: tree"},
        {QString(several) + " > Two-way repeated measures ANOVA",
         {},
         testFile("windows/twowayrepmeasMenuItem.txt"),
         "data: Response, factor A: Side, factor B: Dose, subjects: Animal"},
        {"One-way ANCOVA", {}, "x\ty\tx\tv\n1\t2\t1\t5\n2\t3\t2\t4\n3\t5\t4\t1\n", "x: x, y: y and v"},
        {"Survival analysis", {}, "t\tdied\n2\t1\n12\t0\n", "times: t, events: died"},
        {"Correlation", {}, "Length\tClass\n1.5\t1\n2\t1\n4\t2\n3\t2\n", "data: Length and Class"},
        {"Correlation", "Polyserial rho", "Length\tClass\n1.5\t1\n2\t1\n4\t2\n3\t2\n",
         "measurements: Length, ordered classes: Class"},
        {"Contingency table (chi^2 etc.)", {}, "a\tb\n20\t18\n10\t12\n", "data: a and b"},
        {"Contingency table (chi^2 etc.)", "Sample vs. expected", "a\tb\n20\t18\n10\t12\n",
         "observed: a, expected: b"},
        {"Mantel-Cochran-Haenszel test",
         {},
         "quit\ttotal\n20\t80\n10\t90\n",
         "event: quit, no event: total; every two rows are the groups of one table"},
        {"Risk/odds",
         {},
         "@\tquit\ttotal\nDrug\t20\t80\nPlacebo\t10\t90\n",
         "event: quit, no event: total, groups: Drug and Placebo"},
        {"Multiple proportion CIs", {}, "Share\tn\n40\t100\n20\t50\n", "percent: Share, N: n"},
        {"Combine errors", {}, "Age\tError\n10\t1\n12\t1\n", "values: Age, standard deviations: Error"},
    };
    for (const auto &[command, option, sheet, roles] : cases) {
        darv.type(sheet);
        OpenWindow window = darv.choose(QStringList{"Univariate"} + command.split(" > "));
        // An option with a colon is a list and its choice, as "Model:Nested": the label keeps its
        // colon, "Model:", and the rest is the value. Without a colon it is a box to tick, and an
        // empty option changes nothing.
        if (const qsizetype colon = option.indexOf(u':'); colon > 0)
            window.set(option.first(colon + 1), option.mid(colon + 1));
        else if (!option.isEmpty())
            window.set(option, true);
        EXPECT_EQ(window.roles(), roles) << command.toStdString();
    }
}

// The values differ by 0.039 around 252, so rounded limits would swallow the spread. The value 300
// has no error and must be left out entirely; otherwise it would also stretch the plot.
TEST_F(Univariate, CombinedErrorsKeepANarrowRange) {
    OpenWindow window = open("Age\tError\n251.902\t0.01\n251.941\t0.02\n300\t\n", "Combine errors");
    // The weights are 1 / error^2, 10000 and 2500. The mean is 251.902 + 0.039 * 0.2 = 251.9098,
    // and its error is 1 / sqrt(12500) = 0.0089443.
    EXPECT_EQ(window.copy(), "Weighted mean: 251.9098\tStandard error: 0.0089443");
    window.set("Bins:", "1");
    const grobject bar = itemsOf(window, otype::Rec).at(0);
    // A single bin must reach exactly from the smallest value to the largest and hold both.
    EXPECT_EQ((std::vector{bar.x1, bar.x2, bar.y2}), (std::vector{251.902, 251.941, 2.0}));
    // Chi-square is 0.039^2 / (0.01^2 + 0.02^2) = 3.04 with one degree of freedom, p about 0.08,
    // so the scatter is no reason for a note.
    EXPECT_EQ(window.notes().filter("scatter"), QStringList{});
    // A start above all values leaves nothing to show, which has to end in a message.
    window.set("Start:", "260");
    EXPECT_EQ(darv.messages(), QStringList{"No spread in data"});

    // R: max(sapply(x, function(x) mean(dnorm(x, Age, Error)))), at 251.903.
    window =
        open("Age\tError\n251.88\t0.03\n251.902\t0.024\n251.941\t0.037\n251.95\t0.05\n252\t0.03\n1100\t8\n",
             "Combine errors");
    // The curve is drawn at the scale of the histogram; the factor of the graph turns its highest
    // point back into a density.
    const auto highest = [&] { // as a density
        return std::ranges::max(itemsOf(window, otype::Polyline).at(0).detail().pointlisty)
             * window.graph().doublescalefact;
    };
    // The value 1100 makes the range about 850 wide, while the peaks near 252 are a few hundredths
    // wide. Points at equal steps over that range would miss the peak.
    EXPECT_NEAR(highest(), 6.3473, 0.03);
    window.set("End:", "253");
    // A narrow range must give the same height, so the result does not depend on the limits of the
    // plot.
    EXPECT_NEAR(highest(), 6.3473, 0.03);

    window = open("Age\tError\n10\t1\n12\t1\n17\t2\n", "Combine errors");
    // The weights 1, 1 and 0.25 give the mean 11.6667. Chi-square is 2.7778 + 0.1111 + 7.1111 = 10
    // with two degrees of freedom, so p = exp(-5) = 0.0067.
    EXPECT_EQ(window.notes(), QStringList{"The values scatter more than their errors allow (chi-square test, "
                                          "p = 0.0067): the standard error is too small"});
}

} // namespace
