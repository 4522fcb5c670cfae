// What the tables and texts of all menus owe their users: enough digits, and no number cut off.
#include "harness/darv.h"

#include "windows/resultgrid.h"

#include <QHeaderView>
#include <QTest>

#include <gtest/gtest.h>

namespace {

// Ages that differ from the sixth digit on, and isotope ratios from the fifth.
const char *const ages = "Age\tRatio\n251.9011\t0.7081231\n251.9023\t0.7081262\n251.9032\t0.7081244\n"
                         "251.9047\t0.7081298\n251.9051\t0.7081283\n251.9068\t0.7081317\n";

// The means, the interval and the fitted values are R's (t.test, weighted.mean, lm).
TEST(Digits, AgesAndRatiosCanBeToldApart) {
    const struct {
        QStringList command;
        const char *sheet, *tab;
        QStringList copied;
    } cases[] = {
        {{"Plot", "Percentiles"}, ages, "Numbers", {"251.9011", "0.7081317"}},
        {{"Plot", "Normal probability plot"}, ages, "Numbers", {"251.9023", "0.7081244"}},
        {{"Univariate", "Summary statistics"},
         "y\n6643210.25\n6643210.75\n",
         nullptr,
         {"Min\t6643210.25", "Max\t6643210.75", "Mean\t6643210.5"}},
        {{"Univariate", "Two-sample tests (F, t, Mann-Wh, Kolm-Sm etc.)"},
         ages,
         nullptr,
         {"\t251.9039", "(251.9017 251.906)"}},

        {{"Univariate", "Combine errors"},
         "Age\ts\n251.902\t0.002\n251.904\t0.002\n",
         nullptr,
         {"251.903\t"}},
        {{"Univariate", "Survival analysis"},
         "t\tdied\n1987.25\t1\n1987.5\t1\n1988.75\t1\n",
         "Kaplan-Meier table",
         {"1987.25", "1988.75"}},
        {{"Univariate", "One-way ANCOVA"},
         "x\ta\tx\tb\n1\t251.901\t1\t251.911\n2\t251.904\t2\t251.912\n3\t251.904\t3\t251.916\n",
         "Groups",
         {"251.903\t251.903", "251.913\t251.913"}},
        {{"Model", "Linear", "Bivariate"}, ages, "Residuals", {"251.9011\t0.7081231\t0.7081231725\t"}},
        {{"Model", "Linear", "Multivariate (1 independent, n dependent)"},
         "x\ty\tz\n0\t251.901\t1\n1\t251.904\t3\n2\t251.904\t2\n3\t251.907\t7\n",
         "Numbers",
         {"\t251.9013\t"}},
        {{"Model", "Smoothing spline"}, ages, "Given points", {"251.9047\t0.7081298\t0.70812"}},
        {{"Model", "Mixture analysis"},
         "Age\n251.901\n251.902\n251.903\n251.941\n251.942\n251.943\n",
         "Numbers",
         {"\t251.902\t", "\t251.942\t"}},
        {{"Timeseries", "Simple smoothers"},
         "Ratio\n0.7081231\n0.7081262\n0.7081244\n0.7081298\n0.7081283\n0.7081317\n",
         "Numbers",
         {"0.7081245667"}},
        {{"Timeseries", "Correlation", "Autocorrelation"},
         ages,
         "Numbers",
         {"Lag\tAge Correlation\tAge Confidence\tRatio Correlation"}},
    };
    for (const auto &[command, sheet, tab, copied] : cases) {
        SCOPED_TRACE(command.last().toStdString());
        Darv darv;
        darv.seedClock(1);
        darv.type(sheet);
        OpenWindow window = darv.choose(command);
        if (tab) window.tab(tab);
        const QString text = window.copy();
        for (const QString &part : copied)
            EXPECT_TRUE(text.contains(part)) << part.toStdString() << " in\n" << text.toStdString();
    }
}

// R: 251.9415 + 0.039 * (0.05^(-1 / 4) - 1) is 251.98497.
TEST(Digits, ARangeOfAges) {
    Darv darv;
    OpenWindow window = darv.choose("Stratigraphy", "Range confidence interval");
    window.set("Oldest occurrence datum:", "251.9415");
    window.set("Youngest occurrence datum:", "251.9025");
    window.press("Compute");
    EXPECT_TRUE(window.text().contains("95% conf: (251.985, 251.9415)")) << window.text().toStdString();
}

TEST(Tables, EightColumnsWithLongNamesAreWholeAtTheDefaultSize) {
    const struct {
        QStringList command;
        const char *tab;
        int columns;
        int factors = 0;
    } cases[] = {
        {{"Univariate", "Summary statistics"}, nullptr, 8},
        {{"Univariate", "Correlation"}, "Table", 8},
        {{"Univariate", "ANOVA etc. (several samples)", "Several-sample tests (ANOVA, Kruskal-Wallis)"},
         "Tukey's pairwise",
         8},
        {{"Multivariate", "Tests", "MANOVA"}, "Pairwise", 2, 1},
        {{"Univariate", "ANOVA etc. (several samples)", "Two-way ANOVA"}, "Tukey's post-hoc", 1, 2},
        {{"Model", "Linear", "Multivariate (1 independent, n dependent)"}, "Numbers", 4},
        {{"Model", "Smoothing spline"}, "Given points", 2},
    };
    for (const auto &[command, tab, columns, factors] : cases) {
        SCOPED_TRACE(command.last().toStdString());
        QString sheet = QStringList{"@", "Species:Group", "Site:Group"}.first(1 + factors).join(u'\t');
        for (int c = 0; c < columns; ++c) sheet += QString("\tGlobigerinoides ruber no%1").arg(c);
        for (int row = 0; row < 32; ++row) {
            sheet += QString("\nMonte San Giorgio bed %1").arg(100 + row);
            if (factors > 0) sheet += QString("\tNeogloboquadrina form no%1").arg(row / 4);
            if (factors > 1) sheet += row % 2 ? "\tNorth" : "\tSouth";
            for (int c = 0; c < columns; ++c)
                sheet +=
                    '\t' + QString::number(5 + row * (c + 1) / 7.0 + 4 * std::sin(row * row * c), 'f', 3);
        }
        Darv darv;
        darv.type(sheet);
        OpenWindow window = darv.choose(command);
        if (tab) window.tab(tab);
        QTest::qWait(20);
        const auto grids = window->findChildren<ResultGrid *>();
        const auto grid = std::ranges::find_if(grids, &QWidget::isVisible);
        ASSERT_NE(grid, grids.end());
        EXPECT_GT((*grid)->columnCount(), 6);
        EXPECT_LE((*grid)->horizontalHeader()->length(), (*grid)->viewport()->width());
    }
}

} // namespace
