/*
 * Tests several samples at once by analysis of variance and by ranks, and shows both with their
 * pairwise comparisons. One task computes everything in testSamples(), and the handler in
 * compute() spreads the parts over the tabs. Only the analysis of variance is kept as a member,
 * because the choice of Tukey algorithm must be able to refill its grid later without a new run.
 * The two halves are independent: samples unfit for the first still get the rank tests.
 */
#include "univariate/anova/anovaform.h"

#include "dialogs/dialogs.h"
#include "numerics/memory.h"
#include "univariate/anova/kruskal.h"
#include "windows/resulttext.h"

namespace univariate {

namespace {

// An obstacle leaves anova empty but ranks filled. When the memory check fails, obstacle is null
// and anova empty too, and ranks keeps its defaults, so an empty anova alone does not tell the
// reason.
struct SeveralSampleTests {
    const char *obstacle = nullptr; // to the analysis of variance
    std::optional<OneWayAnova> anova;
    KruskalWallis ranks;
};

SeveralSampleTests testSamples(const Samples &samples, num::Task &task) {
    SampleValues values;
    for (const Sample &sample : samples) values.push_back(sample.values);
    SeveralSampleTests tests;
    constexpr double squareTables = 12; // of pairwise results, with the copies that the grids keep
    // The demand grows with the square of the number of samples: 100 samples give 12 * 100 * 100 =
    // 120000 values to check for. The test comes before any table is computed.
    if (!num::checkMemory(squareTables * values.size() * values.size(), task)) return tests;
    tests.obstacle = anovaObstacle(values);
    // The obstacle must be ruled out first, since the analysis divides by the variance of each
    // sample and by its size less one.
    if (!tests.obstacle) tests.anova = analyseOneWay(values, task);
    tests.ranks = kruskal(values, task);
    return tests;
}

QString anovaText(const OneWayAnova &anova) {
    const auto brief = [](double value) { return resultNumber(value, 4, "N/A"); };
    // The remark beside the within-groups row is a heading, and the one beside the total row is
    // the permutation p that belongs under it.
    const QString table = SourceTable()
                              .effect("Between groups:", anova.between)
                              .error("Within groups:", anova.within,
                                     QString("<b>Permutation <i>p</i> (n=%1)</b>").arg(anovaPermutations))
                              .total("Total:", anova.between + anova.within, brief(anova.permutationp))
                              .text();
    ResultText text(100, 6, "N/A");
    text << equalMeansTitle << table << "<br><b>Components of variance (only for random effects):</b><br>"
         << "<b>Var(group):</b>" << ind(100) << anova.groupVariance << ind(200) << "<b>Var(error):</b>"
         << ind(300) << anova.within.meanSquare() << ind(400) << "<b>ICC:</b>" << ind(450) << anova.icc
         << "<br><br>";
    text.line("<b><i>omega</i><sup>2</sup>:</b>", brief(anova.omega2)).line() << leveneText(anova.levene);
    return text << "<b>Welch <i>F</i> test in the case of unequal variances:</b> <i>F</i>="
                << brief(anova.welch.f) << ", df=" << brief(anova.welch.df)
                << ", <i>p</i>=" << brief(anova.welch.p);
}

QString kruskalText(const KruskalWallis &test) {
    ResultText text(150, 4, "N/A");
    text.line("<b>Kruskal-Wallis test for equal medians</b>")
        .line()
        .line("<b><i>H</i> (<i>chi</i><sup>2</sup>):</b>", test.h)
        .line("<b><i>H<sub>c</sub></i> (tie corrected):</b>", test.corrected)
        .line("<b><i>p</i> (same):</b>", test.p)
        .line();
    // A NaN compares false with the significance level and would otherwise be reported as no
    // significant difference.
    if (std::isnan(test.p)) return text;
    return text.line(test.p < num::significanceLevel
                         ? "There is a significant difference between sample medians"
                         : "There is no significant difference between sample medians");
}

} // namespace

TANOVAForm::TANOVAForm() : Analysis("Several-sample tests") {
    addPage("One-way ANOVA");
    anova_HTMLText = addText();
    residuals = std::make_unique<ResidualTab>(*this);
    tukeyGrid = addTukeyTab(*this);
    // True selects the Lund-Lund probabilities and false the Copenhaver-Holland ones. Both are
    // computed in the run, so a change only refills the grid.
    lundChoice = choice<bool>("Algorithm:", {{"Lund-Lund 1983", true}, {"Copenhaver-Holland 1988", false}},
                              redraws(&TANOVAForm::filltukey))
                     .initially(false);
    addPage("Kruskal-Wallis");
    kruskal_HTMLText = addText();
    mannwhitTable = addPairwiseTab(*this, "Mann-Whitney pairwise", "Mann-Whitney:", "Mann-Whitney U");
    dunnsTable = addPairwiseTab(*this, "Dunn's post hoc", "Dunn:", "z statistic");
}

std::optional<Samples> TANOVAForm::read() {
    return getsamples({.least = 2, .otherCount = "Need at least two columns or groups for ANOVA"});
}

void TANOVAForm::compute() {
    run(testSamples, [this](SeveralSampleTests tests) {
        // The member is replaced even when the new analysis is empty, so that filltukey() below
        // cannot show the pairs of an earlier run.
        anova = std::move(tests.anova);
        anova_HTMLText->setText(anova ? anovaText(*anova) : "ANOVA failed");
        if (anova)
            residuals->show(anova->residuals, anova->resmeans);
        else
            residuals->show({}, {});
        filltukey();
        kruskal_HTMLText->setText(kruskalText(tests.ranks));
        mannwhitTable->setTests(names(), tests.ranks.mannWhitney);
        dunnsTable->setTests(names(), tests.ranks.dunn);
        // The message comes last, when the tabs already hold the new results, including the rank
        // tests that the obstacle does not prevent.
        if (tests.obstacle) dialogs().error(tests.obstacle);
    });
}

void TANOVAForm::filltukey() {
    // Without an analysis the grid is emptied. This also covers a change of algorithm before the
    // first run.
    if (!anova) return tukeyGrid->setSize(0, 0);
    showTukey(*tukeyGrid, names(), anova->tukey.q, lundChoice->value() ? anova->lundP : anova->tukey.p);
}

// The names follow the order of the samples, which is also the order of rows and columns in the
// pairwise tables.
QStringList TANOVAForm::names() const {
    QStringList names;
    for (const Sample &sample : data()) names.append(sample.name);
    return names;
}

} // namespace univariate
