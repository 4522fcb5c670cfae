/*
 * Turns two samples into the result text of one test. Each test function runs its test, starts
 * with a heading that names the samples and gives their sizes, and adds lines with statistics and
 * p values. Where the result is marked as undefined or without variance, the text ends early,
 * since the remaining fields hold nothing to show. The ResultText becomes a TestText on return;
 * two of the functions can add a notice that p tends to be too small.
 */
#include "univariate/samples/twosampletexts.h"

#include "numerics/statistics/eppssingleton.h"
#include "univariate/samples/twosampletests.h"
#include "windows/textview.h"

namespace univariate {

namespace {

const char *const zerovariance = "<b>Zero variance, can not perform tests</b><br>";

ResultText heading(const QString &title, const Samples &samples) {
    ResultText text;
    text << "<b>" << title << "</b><br><br><i><b>" << escaped(samples[0].name) << "</b></i>" << ind(200)
         << "<i><b>" << escaped(samples[1].name) << "</b></i><br>";
    return text.both("N", samples[0].values.size(), samples[1].values.size());
}

// Whether p < 0.05 for more than about a tenth of equal samples, by simulation.
bool isEppsSingletonLiberal(int n1, int n2) {
    // Taken in order of size, the rules do not depend on which sample comes first. Samples of 5
    // and 15 are liberal, 5 and 14 are not; for 20 the larger needs 2.5 * 20 = 50. Once the
    // smaller one has 200 values, the answer is no.
    const auto [smaller, larger] = std::minmax(n1, n2);
    if (smaller <= 4) return true;
    if (smaller <= 6) return larger >= 15;
    if (smaller <= 15) return larger >= 25;
    return smaller < 200 && larger >= 2.5 * smaller;
}

} // namespace

TestText ttests(const Samples &samples, const QList<int> &counts, num::Task &task) {
    const MeanTests test = testmeans(samples[0].values, samples[1].values, counts[0], counts[1], task);
    ResultText text = heading("Tests for equal means", samples);
    // testmeans fills the means, variances and intervals of the samples before it looks for zero
    // variance, so these lines hold in that case too.
    text.both("Mean", estimateNumber(test.sample1.mean, test.sample1.interval),
              estimateNumber(test.sample2.mean, test.sample2.interval));
    text.both("95% conf.", interval(test.sample1.interval), interval(test.sample2.interval));
    text.both("Variance", test.sample1.variance, test.sample2.variance).line();
    // With zero variance the fields read below still have their starting values, which would pass
    // for real results.
    if (test.zerovariance) return text << zerovariance;

    text << "<b>Difference between means:</b>" << ind(200) << estimateNumber(test.difference, test.parametric)
         << "<br>"
         << "<b>95% conf. interval (equal var.):</b>" << ind(200) << interval(test.parametric) << "<br>"
         << "<b>95% conf. interval (bootstrap):</b>" << ind(200) << interval(test.bootstrap) << "<br><br>";
    // The sign of t is dropped, as the difference above is shown without one.
    text << "<b><i>t</i> :</b>" << ind(100) << std::abs(test.t.t);
    text.p("same mean", test.t.p).line();
    text << "<b>Critical <i>t</i> value (p=0.05):</b>" << ind(200) << test.critical << "<br>";
    text << "<b>Uneq. var. <i>t</i> :</b>" << ind(100) << std::abs(test.welch.t);
    text.p("same mean", test.welch.p).line();
    text << "<b>Monte Carlo permutation:</b>";
    text.p("same mean", test.permutationp).line();
    // There is an exact p for up to 26 values in all, such as 13 and 13; with more, the text ends
    // with the Monte Carlo line.
    if (!test.exactp) return text;
    text << "<b>Exact permutation:</b>";
    return text.p("same mean", *test.exactp).line();
}

TestText Ftests(const Samples &samples, const QList<int> &counts, num::Task &task) {
    const VarianceTests test = testvariances(samples[0].values, samples[1].values, counts[0], task);
    ResultText text = heading("Tests for equal variances", samples);
    text.both("Variance", test.variance1, test.variance2).line();
    // testvariances stops when either variance is zero, because a ratio of the two would then say
    // nothing; both variances are known by then.
    if (test.zerovariance) return text << zerovariance;

    text << "<b><i>F</i> :</b>" << ind(100) << test.f.f;
    text.p("same var.", test.f.p).line();
    text << "<b>Critical <i>F</i> value (p=0.05):</b>" << ind(200) << test.critical << "<br>";
    text << "<b>Monte Carlo permutation:</b>";
    text.p("same var.", test.permutationp).line();
    if (!test.exactp) return text;
    text << "<b>Exact permutation:</b>";
    return text.p("same var.", *test.exactp);
}

TestText manntests(const Samples &samples, const QList<int> &counts, num::Task &task) {
    const MannWhitney test = mannwhit(samples[0].values, samples[1].values, counts[0], task);
    ResultText text = heading("Tests for equal medians", samples);
    text.both("Mean rank", test.meanrank1, test.meanrank2).line();
    // Ranks tell nothing apart when the values of both samples are all equal, so the text for zero
    // variance serves here too.
    if (test.constant) return text << zerovariance;

    text << "<b>Mann-Whitn <i>U </i>:</b>" << ind(100) << test.u << "<br>";
    text << "<b><i>z</i> :</b>" << ind(100) << test.z;
    text.p("same med.", test.p).line();
    text << "<b>Monte Carlo permutation:</b>";
    text.p("same med.", test.permutationp).line();
    if (!test.exactp) return text;
    text << "<b>Exact permutation:</b>";
    return text.p("same med.", *test.exactp);
}

TestText moodtests(const Samples &samples, const QList<int> &, num::Task &) {
    const MoodMedian test = moodmedian(samples[0].values, samples[1].values);
    ResultText text = heading("Tests for equal medians", samples);
    text.line() << "<b>Chi<sup>2</sup>:</b>" << ind(100) << test.chi2;
    text.p("same med.", test.p).line();
    // falseAlarms stays at 0.05 where it is not worked out, as for large samples, so those get no
    // notice; a share of 0.1 gives one.
    return {text, test.falseAlarms > 0.09 ? "Mood median: p is often too small for so few values" : ""};
}

TestText kstests(const Samples &samples, const QList<int> &counts, num::Task &task) {
    const KolmogorovSmirnovTests test =
        kolmogorovsmirnov(samples[0].values, samples[1].values, counts[0], task);
    ResultText text = heading("Kolmogorov-Smirnov test for equal distributions", samples);
    text.line() << "<b><i>D</i> :</b>" << ind(100) << test.d;
    text.p("same dist.", test.p).line();
    text << "<b>Monte Carlo permutation:</b>";
    return text.p("same dist.", test.permutationp).line();
}

// The page has no number field, so its counts are empty and must not be indexed; the number of
// permutations is the constant shown in the text.
TestText adtest(const Samples &samples, const QList<int> &, num::Task &task) {
    const AndersonDarling test = andersondarling(samples[0].values, samples[1].values, task);
    ResultText text = heading("Anderson-Darling test for equal distributions", samples);
    text.line() << "<b><i>A<sup>2</sup><sub>mn</sub></i> :</b>" << ind(100) << test.a2 << "<br>"
                << "<b><i>Z</i> :</b>" << ind(100) << test.z;
    text.p("same dist.", generalNumber(test.p, 4)).line();
    text << "<b>Monte Carlo permutation, N=" << andersonPermutations << ":</b>";
    return text.p("same dist.", test.permutationp).line();
}

TestText eppstest(const Samples &samples, const QList<int> &, num::Task &) {
    const num::TarrayD &vec1 = samples[0].values, &vec2 = samples[1].values;
    const auto test = num::eppssingleton(vec1, vec2);
    ResultText text = heading("Test for equal distributions", samples);
    text.line();
    // An empty result has no w2 or p, so this check must stand before the first `test->`.
    if (!test)
        return text << "The test is undefined for these samples: too many of their values are equal<br>";
    text << "<b><i>W2</i> :</b>" << ind(100) << test->w2;
    text.p("same dist.", test->p) << "<br><br>";
    if (vec1.size() < 25 && vec2.size() < 25) text << "Small sample correction was applied<br><br>";
    text << "Distributions are " << (test->p < 0.05 ? "" : "not ") << "significantly different<br>";
    return {text, isEppsSingletonLiberal(vec1.size(), vec2.size())
                      ? "Epps-Singleton: p is too small for samples of these sizes"
                      : ""};
}

TestText cvartests(const Samples &samples, const QList<int> &counts, num::Task &task) {
    const VariationTest test = testvariation(samples[0].values, samples[1].values, counts[0], task);
    ResultText text = heading("Fligner-Kileen test for equal coefficients of variation", samples);
    // notpositive is 1 or 2 here, the number of the sample to name, because the test takes
    // logarithms. If both samples have such values, the first is named.
    if (test.notpositive)
        return text << "<b>Zero or negative value in column " << test.notpositive << "</b><br>";

    text.both("CV", test.cv1, test.cv2);
    text.both("95% conf.", interval(test.interval1), interval(test.interval2)).line();
    text << "<b><i>T </i>:</b>" << ind(100) << test.T << "<br>";
    text << "<b>Expected <i>T </i>:</b>" << ind(100) << test.expectedT << "<br>";
    // Without z the p in the result is still its starting 0, which would look highly significant.
    if (!test.z) return text << "<br>Zero standard error on <i>T</i>, <i>z</i> test failed<br>";
    return text << "<b><i>z </i>:</b>" << ind(100) << *test.z << "<br>"
                << "<b><i>p</i> (one-tailed):</b>" << ind(100) << test.p / 2 << "<br>"
                << "<b><i>p</i> (two-tailed):</b>" << ind(100) << test.p << "<br>";
}

} // namespace univariate
