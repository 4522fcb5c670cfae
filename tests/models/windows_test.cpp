// The windows of the Model menu as their user sees them; the numbers are R's.
#include "harness/darv.h"
#include "harness/logcurve.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {

// The test framework builds this fixture anew for each test, so no sheet, message or open window
// passes from one test to the next.
class ModelWindows : public testing::Test {
protected:
    // A fixed seed makes results that start from clock-seeded random numbers repeatable, such as
    // those of the mixture analysis.
    ModelWindows() { darv.seedClock(1); }

    // The columns have to be selected before the menu entry is chosen, because the window takes
    // its data from the selection. Without columns, the selection stays as loading left it.
    OpenWindow open(const QString &file, const QStringList &path, const QStringList &columns = {}) {
        darv.load(file + ".txt");
        if (!columns.isEmpty()) darv.selectColumns(columns);
        return darv.choose(QStringList{"Model"} + path);
    }

    Darv darv;
};

// On failure this prints the whole text, where a bare contains() would report no more than
// "false".
testing::AssertionResult has(const QString &text, const QString &part) {
    if (text.contains(part)) return testing::AssertionSuccess();
    return testing::AssertionFailure() << part.toStdString() << " is not in\n" << text.toStdString();
}

// The window stays on this tab afterwards. Callers use that: a later copy() or notes() without a
// tab of its own refers to the tab named here.
QString textOf(OpenWindow &window, const QString &tab) {
    window.tab(tab);
    return window.copy();
}

// About where the label of a row stands in the graph.
QPoint placeOf(const grcontext &g, const QString &name) {
    // The first text item with this name counts. Its position is rounded to whole numbers, so a
    // label slightly off its point still compares equal; (-1, -1) means that there is no such
    // label.
    for (const grobject &item : g.grobjects)
        if (item.otyp == otype::Txt && item.detail().text == name) return QPointF(item.x1, item.y1).toPoint();
    return {-1, -1};
}

} // namespace

TEST_F(ModelWindows, LinearFitFollowsItsMethod) {
    OpenWindow window = open("models/cars", {"Linear", "Bivariate"});
    // Confidence is switched on first so that the change of method below has something to switch
    // off.
    window.set("95% confidence", true);
    EXPECT_EQ(window.value("Slope:"), "3.9324");
    EXPECT_TRUE(has(textOf(window, "Statistics"), "Slope a:\t3.9324\tStd. error a:\t0.41551"));
    EXPECT_TRUE(has(textOf(window, "Residuals"),
                    "speed\tdist\tRegress.\tResidual\r\n4\t2\t-1.849459854\t3.849459854"));
    window.set("Prais-Winsten", true);
    EXPECT_EQ(window.value("95% confidence"), "0");
    EXPECT_FALSE(window.isEnabled("95% confidence"));
    EXPECT_TRUE(has(textOf(window, "Statistics"), "rho:"));
    EXPECT_EQ(window.notes(), QStringList{"Errors and p are too small for so short a series"});
    EXPECT_EQ(textOf(window, "Compare regressions"), "Only one x-y pair given");
    // Notes belong to the tab being shown: the warning about errors and p goes away with the table
    // it is about.
    EXPECT_EQ(window.notes(), QStringList());
}

TEST_F(ModelWindows, TheWarningOfPraisWinstenIsThatOfThePair) {
    QString table = "a\tb\tc\td\n";
    // The rows after the ninth leave c and d empty, so a-b is a series of 60 points and c-d one of
    // 9. The y repeat with period 6: 2, 2, 1, 1, 3, 0.
    for (int i = 1; i <= 60; ++i)
        table += QString(i > 9 ? "%1\t%2\t\t\n" : "%1\t%2\t%1\t%2\n").arg(i).arg(i % 2 + i % 3);
    darv.type(table);
    OpenWindow window = darv.choose("Model", "Linear", "Bivariate");
    window.set("Prais-Winsten", true);
    window.tab("Statistics");
    EXPECT_EQ(window.notes(), QStringList());
    // The tab is not opened again here: choosing another pair must by itself bring the note, and
    // choosing the first one must take it away.
    window.set("x-y pair:", "c-d");
    EXPECT_EQ(window.notes(), QStringList{"Errors and p are too small for so short a series"});
    window.set("x-y pair:", "a-b");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST_F(ModelWindows, LinearFitTellsOfDependentResiduals) {
    const QStringList note{
        "Neighbouring residuals are alike: the relation is no line, or p is far too small for a series"};
    const std::tuple<QString, QStringList, QStringList> cases[] = {
        {"models/huron", {}, note}, // p = 4E-8, but 0.13 with the AR(1) errors of nlme::gls
        {"nile", {}, {}},           // Durbin-Watson 1.2
        {"models/mtcars", {"wt", "mpg"}, {}},
    };
    for (const auto &[file, columns, notes] : cases) {
        OpenWindow window = open(file, {"Linear", "Bivariate"}, columns);
        // Even for huron the window opens without the note, which comes with the Statistics tab.
        EXPECT_EQ(window.notes(), QStringList());
        window.tab("Statistics");
        EXPECT_EQ(window.notes(), notes) << file.toStdString();
    }
}

TEST_F(ModelWindows, GroupsNeedColumnsOfTheirOwnToBeCompared) {
    const QStringList note{
        "The groups in Sex are not compared. Edit > Rearrange > Stack grouped rows into columns "
        "separates them"};
    // The note is due where stacking would give the groups x-y pairs of their own, as for f and m
    // with three rows each. B1 to B4 have one row each, and Dose is not marked as a group.
    const struct {
        const char *sheet;
        QStringList notes;
    } cases[] = {
        {"Sex:Group\tx\ty\nf\t1\t2\nf\t2\t5\nf\t3\t6\nm\t1\t4\nm\t2\t4\nm\t3\t7\n", note},
        {"Bone:Group\tx\ty\nB1\t1\t2\nB2\t2\t5\nB3\t3\t6\nB4\t4\t4\n", {}}, // names
        {"Dose\tx\n1\t2\n1\t5\n2\t6\n2\t4\n", {}},
        {"Sex:Group\tx\nf\t1\nf\t4\nm\t2\nm\t6\n", {}}, // in columns they would be one pair
    };
    for (const auto &[sheet, notes] : cases) {
        darv.type(sheet);
        EXPECT_EQ(darv.choose("Model", "Linear", "Bivariate").notes(), notes) << sheet;
    }
}

TEST_F(ModelWindows, PairsThatFailShowNothingAndSaySoOnce) {
    // Two pairs cannot be logged, c-d for its 0 and e-f for its -1, yet one message is expected.
    // The < in a column name must come out as typed.
    darv.type("a\tb<c\tc\td\te\tf\n10\t100\t1\t0\t1\t-1\n100\t10\t2\t3\t2\t3\n1000\t100\t3\t4\t3\t7\n");
    OpenWindow window = darv.choose("Model", "Linear", "Bivariate");
    window.set("Log-log", true);
    EXPECT_EQ(window.notes(), QStringList{"Cannot logplot zero or negative values"});
    EXPECT_EQ(window.graph().xlabeltext + ", " + window.graph().ylabeltext, "log10 x, log10 y");
    EXPECT_TRUE(has(textOf(window, "Statistics"), "a-b<c, log-log"));
    window.set("x-y pair:", "c-d");
    EXPECT_TRUE(has(window.copy(), "Slope a:\tNA"));
    // The logs of a-b<c are x = 1, 2, 3 and y = 2, 1, 2. The slope is 0, so the fit is the mean
    // 5/3 and the first residual 1/3. Then c-d follows with log 1 = 0 and NA for what depends on
    // the failed fit.
    EXPECT_TRUE(has(textOf(window, "Residuals"), "\r\n1\t2\t1.666666667\t0.3333333333\t0\tNA\tNA\tNA"));
}

TEST_F(ModelWindows, SayWhatTheColumnsWereTakenFor) {
    // Roles go by the order of the columns in the sheet, not by that of selecting them: wt and mpg
    // are selected, but x is mpg. Two names are joined by "and", while three become a range such
    // as "wt to disp".
    const std::tuple<QStringList, QStringList, QString> cases[] = {
        {{"Linear", "Bivariate"}, {"wt", "mpg"}, "x: mpg, y: wt"},
        {{"Linear", "Bivariate"}, {"mpg"}, "x: position in the column, y: mpg"},
        {{"Linear", "Bivariate"}, {"mpg", "wt", "hp", "disp"}, "x: mpg, y: wt, x: hp, y: disp"},
        {{"Linear", "Multiple (1 dependent, n independent)"},
         {"mpg", "wt", "hp", "disp"},
         "dependent: mpg, independent: wt to disp"},
        {{"Linear", "Multivariate (1 independent, n dependent)"},
         {"mpg", "hp", "disp"},
         "independent: mpg, dependent: hp and disp"},
        {{"Polynomial"}, {"mpg", "wt"}, "x: mpg, y: wt"},
        {{"Smoothing spline"}, {"mpg", "hp", "disp"}, "x: mpg, y: hp, standard deviations: disp"},
        {{"LOESS smoothing"}, {"mpg", "wt"}, "x: mpg, y: wt"},
        {{"Species packing (Gaussian)"}, {"mpg", "hp", "disp"}, "gradient: mpg, taxa: hp and disp"},
        {{"Logarithmic spiral"}, {"mpg", "wt"}, "x: mpg, y: wt; rows are taken in their order"},
        {{"Mixture analysis"}, {"mpg"}, "data: mpg"},
    };
    for (const auto &[path, columns, roles] : cases)
        EXPECT_EQ(open("models/mtcars", path, columns).roles(), roles) << path.last().toStdString();
}

TEST_F(ModelWindows, OneColumnIsFittedAgainstItsPositions) {
    // The empty line before the first value takes no position, but the ? between values does, so 7
    // stands at position 3. The line through (1, 3), (3, 7) and (4, 10) gives 7.4286 there.
    darv.type("level\n\n3\n?\n7\n10\n");
    OpenWindow window = darv.choose("Model", "Linear", "Bivariate");
    EXPECT_TRUE(has(textOf(window, "Residuals"), "\r\n3\t7\t7.428571429"));
}

TEST_F(ModelWindows, PointsKeepTheirRowsWhenColumnsStartApart) {
    // A lacks y and F lacks x. If each column were packed without its empty cells, the third x, 3,
    // would meet the third y, 8, instead of the 9 of row C.
    darv.type("@\tx\ty\nA\t1\t\nB\t2\t5\nC\t3\t9\nD\t4\t8\nE\t5\t14\nF\t\t3\n");
    for (const QStringList &path : QList<QStringList>{{"Linear", "Bivariate"},
                                                      {"Generalized Linear Model"},
                                                      {"Polynomial"},
                                                      {"Nonlinear fit"},
                                                      {"Smoothing spline"},
                                                      {"LOESS smoothing"},
                                                      {"Logarithmic spiral"}}) {
        OpenWindow window = darv.choose(QStringList{"Model"} + path);
        window->resize(1400, 1400); // so that no label gives way to another
        window.set("Labels", true);
        EXPECT_EQ(placeOf(window.graph(), "C"), QPoint(3, 9)) << path[0].toStdString();
    }
}

TEST_F(ModelWindows, TheSmoothSaysWhenItsTableIsNotInTheOrderOfTheSheet) {
    darv.type("x\ty\n1\t5\n2\t3\n2\t4\n2\t9\n3\t7\n");
    OpenWindow window = darv.choose("Model", "LOESS smoothing");
    EXPECT_TRUE(has(textOf(window, "Numbers"), "\r\n2\t2\t3\t")); // equal x stay in their order
    EXPECT_EQ(window.notes(), QStringList());
    darv.type("x\ty\n2\t5\n1\t3\n2\t4\n2\t9\n3\t7\n");
    window = darv.choose("Model", "LOESS smoothing");
    // The first number is the row in the sheet: x = 1 comes first in the table but keeps its row
    // number 2. In the sheet typed before, x was in order already, so no note was due.
    EXPECT_TRUE(has(textOf(window, "Numbers"), "\r\n2\t1\t3\t"));
    EXPECT_EQ(window.notes(), QStringList{"The rows are in the order of x, not of the sheet"});
}

TEST_F(ModelWindows, RegressionsOfSeveralVariables) {
    OpenWindow window =
        open("models/mtcars", {"Linear", "Multiple (1 dependent, n independent)"}, {"mpg", "wt", "hp"});
    // 32 cars less two slopes and one constant leave the 29 degrees of freedom.
    EXPECT_TRUE(has(window.copy(), "F:\t69.211\r\ndf1, df2:\t2, 29"));
    window.tab("Numbers");
    EXPECT_EQ(window.cell("wt", "Std.err."), "0.63273");
    // This R^2 belongs to wt alone as the predictor of mpg, not to the whole model.
    EXPECT_EQ(window.cell("wt", "R^2"), "0.75283");

    // The window asks how many columns are dependent, so the answer must be ready before it opens.
    // With 2, the first two columns become dependent and the rest independent.
    darv.answer("2");
    window = open("models/mtcars", {"Linear", "Multivariate multiple (m indep., n dep.)"},
                  {"mpg", "qsec", "wt", "hp"});
    EXPECT_EQ(window.roles(), "dependent: mpg and qsec, independent: wt and hp");
    EXPECT_EQ(window.value("Wilks' lambda:"), "0.06972");
    EXPECT_TRUE(has(window.copy(), "hp\t0.3417\t26.98\t2\t28\t2.953E-7"));
    EXPECT_TRUE(has(window.copy(), "mpg\tConstant\t37.227\t1.5988"));

    window = open("iris", {"Linear", "Multivariate (1 independent, n dependent)"},
                  {"Sepal.Length", "Sepal.Width", "Petal.Length", "Petal.Width"});
    window.set("Variate", "Petal.Length");
    EXPECT_EQ(window.value("Slope a:"), "1.8584");
    EXPECT_TRUE(has(textOf(window, "Statistics"), "lambda:\t0.1414\r\nF:\t295.5\r\ndf1:\t3\r\ndf2:\t146"));
}

TEST_F(ModelWindows, RegressionsOfSeveralVariablesLeaveOutIncompleteRows) {
    const QStringList columns{"Ozone", "Solar.R", "Wind", "Temp"};
    // Two rows lack both Ozone and Solar.R, so 44 unknown values cost 42 rows. Of the 153 days 111
    // remain, which is the N below.
    const QStringList leftOut{"44 unknown values in Ozone and Solar.R: 42 rows left out"};
    OpenWindow window = open("airquality", {"Linear", "Multiple (1 dependent, n independent)"}, columns);
    EXPECT_EQ(window.notes(), leftOut);
    EXPECT_TRUE(has(window.copy(), "N:\t111\r\n"));
    window.tab("Numbers");
    EXPECT_EQ(window.cell("Temp", "Coeff."), "1.6521");

    darv.answer("2");
    window = open("airquality", {"Linear", "Multivariate multiple (m indep., n dep.)"}, columns);
    EXPECT_EQ(window.notes(), leftOut);
    EXPECT_TRUE(has(window.copy(), "Temp\t0.6644\t27.03\t2\t107\t"));

    window = open("airquality", {"Linear", "Multivariate (1 independent, n dependent)"}, columns);
    EXPECT_EQ(window.notes(), leftOut);
    EXPECT_TRUE(has(textOf(window, "Statistics"), "lambda:\t0.3941\r\nF:\t54.83"));

    // Only the last two rows are complete, too few for three columns. Two of the three unknown
    // values are in b, which is why the message names it.
    darv.type("y\ta\tb\n1\t2\t?\n2\t?\t5\n4\t1\t?\n5\t3\t3\n6\t3\t4\n");
    darv.choose("Model", "Linear", "Multiple (1 dependent, n independent)");
    EXPECT_EQ(darv.messages(), QStringList{"Need more rows than columns. 3 unknown values in a and b: 3 rows "
                                           "left out, most for b"});
}

TEST_F(ModelWindows, AFailedManovaLeavesTheRegressions) {
    // With a and b constant, the test over both variables cannot be done, but each regression
    // still can: it predicts 4 and 5 at any x. The row with the unknown x is missing from the
    // predictions.
    darv.type("x\ta\tb\n1\t4\t5\n?\t4\t5\n3\t4\t5\n5\t4\t5\n");
    OpenWindow window = darv.choose("Model", "Linear", "Multivariate (1 independent, n dependent)");
    EXPECT_EQ(window.notes(), QStringList({"1 unknown value in x: 1 row left out",
                                           "Zero stdev on a dependent variable, can not run MANOVA"}));
    EXPECT_TRUE(has(textOf(window, "Statistics"), "FAILED"));
    window.set("Show:", "Predictions");
    EXPECT_TRUE(has(window.copy(), "1\t4\t5\r\n3\t4\t5\r\n"));
}

TEST_F(ModelWindows, BinomialModelsTakeTheLogitLink) {
    OpenWindow window = open("models/infert", {"Generalized Linear Model"});
    // The column "case" holds zeros, which the gamma distribution does not allow. The refusal must
    // not keep the binomial model from being fitted next.
    window.set("Distribution", "Gamma");
    EXPECT_EQ(darv.messages(),
              QStringList{"Gamma distribution requires positive, non-zero y values in column case"});
    window.set("Distribution", "Binomial");
    EXPECT_EQ(window.graph().title, "y = exp(1.0639x-1.3739) / (1+exp(1.0639x-1.3739))");
    EXPECT_TRUE(has(textOf(window, "Statistics"), "Binomial distribution, logit link"));
    EXPECT_EQ(window.notes(), QStringList());

    // Proportions between 0 and 1 are accepted as y, but without the number of trials behind them,
    // hence the note. The zeros and ones of "case" above need none.
    darv.type("dose\tkilled\n1\t0\n2\t0.2\n3\t0.6\n4\t0.5\n5\t1\n");
    window = darv.choose("Model", "Generalized Linear Model");
    EXPECT_EQ(window.notes(),
              QStringList{"Each proportion counts as one trial, so the errors and p are too large"});
}

TEST_F(ModelWindows, PoissonModelsBeginWithTheLogLink) {
    const QString counts = "x\ty\n1\t0\n2\t0\n3\t1\n4\t2\n5\t5\n6\t12\n";
    // Replacing the last count by -1 makes the Poisson distribution refuse the data. It is chosen
    // twice, which gives the two messages counted below.
    darv.type(QString(counts).replace("\t12", "\t-1"));
    OpenWindow window = darv.choose("Model", "Generalized Linear Model");
    window.set("Distribution", "Poisson"); // refused, and the link is that of the normal distribution still
    window.set("Distribution", "Normal");
    EXPECT_TRUE(has(textOf(window, "Statistics"), "Normal distribution, identity link"));
    window.set("Distribution", "Poisson");
    EXPECT_EQ(darv.messages().size(), 2);

    darv.type(counts);
    window = darv.choose("Model", "Generalized Linear Model");
    EXPECT_TRUE(has(textOf(window, "Statistics"), "Poisson distribution, log link"));
    EXPECT_TRUE(has(window.text(), "Slope a:\t0.961"));
    window.set("Link function", "Identity"); // which fails
    EXPECT_EQ(darv.messages().size(), 1);
    // After a failed fit the tab is empty instead of showing the numbers of the log link.
    EXPECT_EQ(textOf(window, "Statistics"), "");
    window.set("Link function", "Log");
    EXPECT_TRUE(has(textOf(window, "Statistics"), "Poisson distribution, log link"));
    // Picking Log above only returned to the link that Poisson had begun with, so Normal gets its
    // identity link back. Reciprocal, chosen below, stays on the way to Gamma.
    window.set("Distribution", "Normal"); // as it was before
    EXPECT_TRUE(has(textOf(window, "Statistics"), "Normal distribution, identity link"));
    window.set("Distribution", "Poisson");
    window.set("Link function", "Reciprocal");
    window.set("Distribution", "Gamma");
    EXPECT_EQ(window.value("Link function"), "Reciprocal"); // which the user chose
}

TEST_F(ModelWindows, EquationsAreWrittenOut) {
    EXPECT_EQ(open("models/cars", {"Polynomial"}).graph().title, "0.09996x2+0.9133x+2.47");
    OpenWindow window = open("models/puromycin", {"Nonlinear fit"});
    // Michaelis has to come last, because the checks after the loop are about its fit.
    const std::pair<const char *, const char *> titles[] = {
        {"von Bertalanffy", "y = 200.94*(1 - 0.76007*exp(-6.3832x))"},
        {"Hill", "y = 24.163 + (226.27-24.163) / (1+(0.10084/x)^0.91241)"},
        {"Michaelis", "y = 212.68x / (0.064121 + x)"},
    };
    for (const auto &[function, title] : titles) {
        window.set("Function", function);
        EXPECT_EQ(window.graph().title, title);
    }
    // Michaelis has two parameters, so the field of the third is hidden.
    EXPECT_FALSE(window.isVisible("c:"));
    EXPECT_EQ(window.value("Akaike IC:"), "60.55");
    window.set("95% confidence", true);
    // With b at 0.064, this start of the text means that the lower limit is not negative and lies
    // below 0.1.
    EXPECT_TRUE(has(window.value("Interval of b"), "(0.0"));
}

TEST_F(ModelWindows, FiguresHaveDecimalPointsAlsoWhereTheDesktopHasACommaInResults) {
    QLocale::setDefault(QLocale::German);
    OpenWindow window = open("models/cars", {"Polynomial"});
    const QString title = window.graph().title, statistics = textOf(window, "Statistics");
    // The default locale is shared by the whole process, so it is put back as soon as both texts
    // are read; later tests would otherwise see decimal commas.
    QLocale::setDefault(QLocale::c());
    EXPECT_EQ(title, "0.09996x2+0.9133x+2.47");
    EXPECT_TRUE(has(statistics, "0,09996x2+0,9133x+2,47")) << statistics.toStdString();
}

// The population of 1970 by lm(population ~ poly(year, order), uspop).
TEST_F(ModelWindows, ACurveThroughYearsCanBeDrawnFromItsCoefficients) {
    const auto inLast = [](const QStringList &coefficients) {
        double sum = 0;
        // Horner's scheme, which needs the coefficient of the highest power first: a, b, c becomes
        // (a * 1970 + b) * 1970 + c.
        for (const QString &coefficient : coefficients) sum = sum * 1970 + coefficient.toDouble();
        return sum;
    };
    OpenWindow window = open("models/uspop", {"Polynomial"});
    window.set("Order:", "3");
    // The optional x with its digit is matched along with the number, so that the 2 of "x2" is not
    // taken for a coefficient. "0.09996x2+0.9133x+2.47" gives 0.09996, 0.9133 and 2.47.
    static const QRegularExpression term(R"((-?[\d.]+(E-?\d+)?)(x\d?)?)");
    QStringList terms;
    for (const auto &match : term.globalMatch(window.graph().title)) terms.append(match.captured(1));
    // This tests the number of digits written: 1970 cubed is about 7.6E9, so an error of 1E-11 in
    // the first coefficient alone moves the result by 0.08.
    EXPECT_NEAR(inLast(terms), 199.987191, 0.2);
    QStringList coefficients;
    // The lines go from the constant upwards, so each is put in front to get the highest power
    // first.
    for (const QString &line : textOf(window, "Statistics").split("\r\n"))
        if (line.startsWith(u'a')) coefficients.prepend(line.section(u'\t', 1));
    EXPECT_NEAR(inLast(coefficients), 199.987191, 0.2);

    window = open("models/uspop", {"Nonlinear fit"});
    window.set("Function", "Quadratic");
    EXPECT_NEAR(inLast({window.value("a:"), window.value("b:"), window.value("c:")}), 199.21209, 0.2);
}

// The growth of guinea pigs' teeth at three doses.
TEST_F(ModelWindows, FewDifferentXDetermineFewParameters) {
    darv.type("dose\tlen\n0.5\t4.2\n0.5\t11.5\n1\t16.5\n1\t17.3\n2\t23.6\n2\t26.4\n2\t25.5\n");
    OpenWindow window = darv.choose("Model", "Polynomial");
    const QString parabola = textOf(window, "Statistics");
    EXPECT_EQ(window.notes(), QStringList());
    // The seven points have three different x, through which a parabola is already determined. The
    // order must fall back to 2, in the field as well as in the results.
    window.set("Order:", "3");
    EXPECT_EQ(window.value("Order:"), "2");
    EXPECT_EQ(window.notes(), QStringList{"\"Order\" is 2: 3 different x determine no higher one"});
    EXPECT_EQ(textOf(window, "Statistics"), parabola);

    window = darv.choose("Model", "Nonlinear fit");
    window.set("Function", "Gaussian");
    EXPECT_EQ(window.notes(), QStringList());
    // Hill has four parameters, one more than three different x can determine.
    window.set("Function", "Hill");
    EXPECT_EQ(window.notes(), QStringList{"The fit did not converge"});
}

TEST_F(ModelWindows, ANonlinearFitSaysWhenItIsNone) {
    darv.type("x\ty\n0\t1\n1\t2.1\n2\t2.9\n3\t4.4\n4\t5.9\n");
    OpenWindow window = darv.choose("Model", "Nonlinear fit");
    window.set("Function", "Michaelis");
    EXPECT_EQ(darv.messages(), QStringList{"Cannot fit x=0 values"});
    // The refused function stays chosen, but its parameters are empty, so no numbers of the
    // function before it are left beside the new name.
    EXPECT_EQ(window.value("Function"), "Michaelis");
    EXPECT_EQ(window.value("a:"), "");

    darv.type("x\ty\n1\t2\n2\t3\n3\t7\n");
    window = darv.choose("Model", "Nonlinear fit");
    window.set("Function", "Hill");
    EXPECT_EQ(window.notes(), QStringList{"The fit did not converge"});
}

TEST_F(ModelWindows, CurvesAreTrueOnLogAxes) {
    darv.type("dose\teffect\n0.1\t3.2\n1\t5\n10\t23\n100\t203\n1000\t2003\n"); // 2 x + 3
    for (const QStringList &path : {QStringList{"Linear", "Bivariate"},
                                    {"Linear", "Multivariate (1 independent, n dependent)"},
                                    {"Generalized Linear Model"},
                                    {"Polynomial"},
                                    {"Nonlinear fit"},
                                    {"Smoothing spline"}}) {
        OpenWindow window = darv.choose(QStringList{"Model"} + path);
        // At x = 2 the line has the height 2 * 2 + 3 = 7. Joining the points at x = 1 and 10 by a
        // straight stroke on log axes would give about 7.9, so the curve needs points of its own
        // in between.
        EXPECT_NEAR(heightOnLogAxes(window.graph(), 2), 7, 0.05) << path.last().toStdString();
    }

    darv.type(
        "dose\teffect\n0.1\t0.9083\n1\t9.009\n10\t83.33\n100\t476.2\n1000\t900.9\n"); // 1000 x / (110 + x)
    OpenWindow window = darv.choose("Model", "Nonlinear fit");
    window.set("Function", "Michaelis");
    window.set("95% confidence", true);
    // The data follow the function to four digits, so both confidence limits fall on the fitted
    // curve: 1000 / 111 = 9.009 at x = 1.
    for (const int curve : {1, 2, 3}) EXPECT_NEAR(heightOnLogAxes(window.graph(), 1, curve), 9.009, 0.05);
}

TEST_F(ModelWindows, TailsDontStretchLogAxes) {
    // On a log axis the ends of the scale are powers of ten, so their difference is the number of
    // decades. The scaling is done on a copy of the graph. Tails of a density come close to 0 and
    // would add many decades if they counted.
    const auto decades = [](OpenWindow window) {
        grcontext g = window.graph();
        g.logy = true;
        autoscale(g, Rounded::X);
        return g.yscaleend - g.yscalestart;
    };
    EXPECT_LT(decades(open("models/cars", {"Mixture analysis"}, {"dist"})), 2);
    OpenWindow window = open("bci", {"Abundance distribution"}, {"P1"});
    window.set("Model", "Log-normal");
    EXPECT_LT(decades(window), 2.5);
    darv.type("pH\tbell\trare\n1\t1\t0\n5\t8\t0\n6\t16\t1\n7\t8\t3\n8\t1\t1\n");
    EXPECT_LE(decades(darv.choose("Model", "Species packing (Gaussian)")), 5);
}

TEST_F(ModelWindows, ASpiralHasEqualScales) {
    darv.type("x\ty\n1\t0\n0\t1.2\n-1.44\t0\n0\t-1.73\n2.07\t0\n0\t2.49\n");
    const grcontext g = darv.choose("Model", "Logarithmic spiral").graph();
    // With unequal scales the spiral would be drawn distorted. The tolerance is relative to the
    // scale itself.
    EXPECT_NEAR(g.scalex, g.scaley, 1e-9 * g.scalex);
}

TEST_F(ModelWindows, SinusoidsOfTypedAndFittedPeriods) {
    OpenWindow window = open("models/nottem", {"Sum-of-sinusoids"});
    // The 240 months span 239, and 119.5 is half of that.
    EXPECT_EQ(window.value("2"), "119.5");
    window.set("1", "0");
    window.press("Compute");
    EXPECT_EQ(darv.messages(), QStringList{"A period must be a number above 0"});
    window.set("1", "12");
    window.press("Compute");
    EXPECT_EQ((QStringList{window.value("Amplitude 1"), window.value("Phase 1"), window.value("R^2:")}),
              (QStringList{"11.56", "-3.021", "0.91264"}));
    window.set("Fit periods", true);
    window.press("Compute");
    EXPECT_EQ(window.value("1"), "12.01");

    const QStringList tooSmall{
        "\"Fit periods\" makes p far too small: it holds for periods chosen beforehand"};
    EXPECT_EQ(window.notes(), tooSmall);
    // The note depends on where the periods came from, not on the check box: the fitted 12.01 is
    // still in the field. Typing a period anew removes the note.
    window.set("Fit periods", false);
    window.press("Compute");
    EXPECT_EQ(window.notes(), tooSmall); // still with those periods
    window.set("1", "12");
    window.press("Compute");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST_F(ModelWindows, SplineKeepsItsIntervalsUntilTheDataChange) {
    // Age is ten times depth in each row, so smoothing changes nothing: 1.5 gives 15 and 2.5 gives
    // 25. The difference to the next row is 10, and the last row has none.
    darv.type("depth\tage\tsd\tat\n1\t10\t1\t1.5\n2\t20\t?\t2.5\n2\t20\t3\t\n4\t40\t2\t\n");
    OpenWindow window = darv.choose("Model", "Smoothing spline");
    EXPECT_EQ(textOf(window, "Interpolations"), "x\tys\tDifference\r\n1.5\t15\t10\r\n2.5\t25\t\r\n");
    window.tab("Given points");
    EXPECT_EQ(window.cell("2", "s(y)"), "2");
    window.press("Bootstrap");
    window.press("Compute");
    EXPECT_TRUE(has(textOf(window, "Interpolations"), "Diff upper 95%"));
    EXPECT_EQ(window.notes(), QStringList());

    darv.type("depth\tage\n1\t0.1\n2\t0.1\n4\t0.1\n");
    // The window already open takes over the new data, so the variable from above still serves.
    // The old intervals do not fit these data, and "95% confidence" is disabled until a new
    // bootstrap.
    darv.choose("Model", "Smoothing spline");
    EXPECT_FALSE(window.isEnabled("95% confidence"));
    window.tab("Given points");
    EXPECT_EQ(window.cell("2", "ys"), "0.1");
    window.press("Bootstrap");
    EXPECT_EQ(window.notes(),
              QStringList{"Errors of y are taken as a tenth of its standard deviation: select "
                          "them as a third column"});
}

TEST_F(ModelWindows, AbundancesThatOneModelRefusesSuitAnother) {
    // The zero does not count as a species. The other three are equal, which stops the first
    // model, while the broken stick gives the first rank 15 / 3 * (1 + 1/2 + 1/3) = 9.1667.
    darv.type("n\n5\n0\n5\n5\n");
    OpenWindow window = darv.choose("Model", "Abundance distribution");
    EXPECT_EQ(darv.messages(), QStringList{"Zero standard deviation on Y"});
    window.set("Model", "Broken stick");
    EXPECT_TRUE(has(textOf(window, "Numbers"), "1\t5\t9.166666667"));

    darv.type("n\n2\n8\n?\n1\n-3\n4\n");
    darv.choose("Model", "Abundance distribution").set("Model", "Geometric");
    const QString guide = "Ranked abundances are not independent counts, so p is only a rough guide";
    EXPECT_EQ(window.notes(), (QStringList{guide, "1 unknown value in n: counted as 0",
                                           "1 negative value counts as absent"}));
    // Ranked, the abundances are 8, 4, 2, 1: each is half of the one before. The ? and the -3 have
    // no part in it.
    EXPECT_EQ(window.value("k:"), "0.5");
    window.set("Model", "Log-normal");
    EXPECT_FALSE(window.notes().contains(guide));
}

TEST_F(ModelWindows, SeveralLinesHaveALegend) {
    darv.type("a\tb\tc\td\n1\t2\t1\t5\n2\t4\t2\t1\n3\t7\t3\t2\n");
    OpenWindow window = darv.choose("Model", "Linear", "Bivariate");
    EXPECT_TRUE(window.graph().legend);
    EXPECT_EQ(window.graph().legendstringlist, (QStringList{"a-b", "c-d"}));
    // The legend is there to tell pairs apart, so a single pair goes without one.
    darv.selectColumns({"a", "b"});
    EXPECT_FALSE(darv.choose("Model", "Linear", "Bivariate").graph().legend);
}

// The curve of "spike" is at its narrowest, and highest, between the two samples.
TEST_F(ModelWindows, OneRunawayTaxonLeavesTheOthersTheirRoom) {
    darv.type("pH\tbell\tspike\n4\t1\t0\n5\t8\t5\n6\t16\t5\n7\t8\t0\n8\t1\t0\n");
    OpenWindow window = darv.choose("Model", "Species packing (Gaussian)");
    // The largest count is 16, so 24 leaves room for the curve of "bell" but not for a peak of
    // "spike" far above its counts of 5.
    EXPECT_LT(window.graph().yscaleend, 24);
    window.press("Graph settings");
    window.set("Log x", true); // scales the graph anew
    EXPECT_LT(window.graph().yscaleend, 24);
    // Abundance now runs along x, and the limit has to hold there too.
    window.set("Flip axes", true);
    EXPECT_LT(window.graph().xscaleend, 24);
}

TEST_F(ModelWindows, SpeciesPackingNamesWhatItCannotFit) {
    darv.type(
        "pH\tbell\tabsent\tonce\n4\t1\t0\t0\n5\t8\t0\t3\n6\t16\t0\t0\n7\t8\t?\t0\n8\t1\t0\t0\n?\t9\t0\t0\n");
    OpenWindow window = darv.choose("Model", "Species packing (Gaussian)");
    EXPECT_EQ(window.notes(),
              (QStringList{"1 unknown value in pH: 1 row left out",
                           "1 unknown value in absent: left out. An empty cell is unknown, not 0",
                           "The fit did not converge for once"}));
    EXPECT_EQ(window.graph().legendstringlist, (QStringList{"bell", "once"}));
    // The counts of "bell" are symmetric about pH 6. "absent" has no optimum and is not in the
    // legend either, while "once" is put at pH 5, the one sample where it occurs.
    EXPECT_TRUE(has(textOf(window, "Numbers"), "Optimum\t6\tNA\t5"));
}

TEST_F(ModelWindows, AFailedMixtureLeavesNoOldResults) {
    darv.type("n\n3\n3\n3\n3\n3\n");
    EXPECT_FALSE(darv.choose("Model", "Mixture analysis").isShown());
    OpenWindow window = open("models/cars", {"Mixture analysis"}, {"dist"});
    window.set("Groups:", "1");
    // Here the standard deviation divides by n: 25.51, where n - 1 would give 25.77.
    EXPECT_EQ(textOf(window, "Numbers"), "Prob\tMean\tStdev\r\n1\t42.98\t25.51\r\n");

    // The fits above have drawn random numbers already, so the seed is set again to make the
    // following ones independent of them.
    darv.seedClock(1);
    darv.type("@\tn\nA\t1\nB\t?\nC\t1\nD\t1\nE\t9\nF\t9\nG\t9\n");
    darv.choose("Model", "Mixture analysis").tab("Assignments");
    // One group has mean 5 and standard deviation 4, and the value is its normal density at 9:
    // exp(-0.5) / (4 * sqrt(2 pi)) = 0.06049. Row G keeps its label although B is left out.
    EXPECT_EQ(window.cell("G", "Group 1"), "0.06049");
    // Two groups would be the ones and the nines, each without any spread, so this fit fails. The
    // numbers of the single group must not stay in the window.
    window.set("Groups:", "2");
    EXPECT_EQ(window.value("Akaike IC:"), "-");
    EXPECT_EQ(textOf(window, "Numbers").trimmed(), "");

    window.close();
    window = darv.choose("Model", "Mixture analysis");
    window.set("Distributions", "Poisson");
    // A Poisson distribution has no standard deviation of its own, so that column is gone. The
    // probability starting with "0." shows that the window opened again has more than one group.
    EXPECT_TRUE(has(textOf(window, "Numbers"), "Prob\tMean\r\n0."));
}
