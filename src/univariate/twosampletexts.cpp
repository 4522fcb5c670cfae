/*
 * Turns the two-sample tests into formatted text, one function for each kind of test. They share
 * one course: run the calculation, open a TestText with the names and sizes of both samples, add
 * the descriptive figures, then the statistic and its p values. Where a test can't be made, the
 * function returns early with a message below what has been written so far. The samples must hold
 * at least two entries, as the first two are used without a check.
 */
#include "univariate/twosampletexts.h"

#include "numerics/eppssingleton.h"
#include "univariate/twosampletests.h"
#include "windows/resulttext.h"
#include "windows/textview.h"

namespace {

const char *const zerovariance = "<b>Zero variance, can not perform tests</b><br>";

// Values of both samples side by side, tests with their p.
class TestText : public ResultText {
public:
    TestText(const QString &title, const Samples &samples) {
        *this << "<b>" << title << "</b><br><br><i><b>" << escaped(samples[0].name) << "</b></i>" << ind(200)
              << "<i><b>" << escaped(samples[1].name) << "</b></i><br>";
        // Each text thus starts with the sizes, also when the test itself fails.
        both("N", samples[0].values.size(), samples[1].values.size());
    }

    // The label is repeated for the second sample, whose value stands at 310 so that it clears the
    // label at 200. Both values must have the same type, or the template argument can't be
    // deduced.
    template <class Value> TestText &both(const QString &label, const Value &value1, const Value &value2) {
        const QString bold = "<b>" + label + ":</b>";
        *this << bold << ind(100) << value1 << ind(200) << bold << ind(310) << value2 << "<br>";
        return *this;
    }

    // `same` is what the test supposes of the samples.
    template <class Value> TestText &p(const QString &same, const Value &value) {
        *this << ind(200) << "<b><i>p</i> (same " << same << ")</b>:" << ind(310) << value;
        // No line break is written, so the caller may put more on the same line, as ttests does
        // with the critical value, or end it with line().
        return *this;
    }
};

// Limits of 1.25 and 3.5 become "(1.25 3.5)".
QString interval(const num::Interval &interval) {
    return "(" + generalNumber(interval.lower, 5) + " " + generalNumber(interval.upper, 5) + ")";
}

} // namespace

// Both counts are used here, while the other tests that take a count read only the first.
QString ttests(const Samples &samples, const QList<int> &counts, Task &task) {
    const MeanTests test = testmeans(samples[0].values, samples[1].values, counts[0], counts[1], task);
    TestText text("Tests for equal means", samples);
    text.both("Mean", test.sample1.mean, test.sample2.mean);
    text.both("95% conf.", interval(test.sample1.interval), interval(test.sample2.interval));
    text.both("Variance", test.sample1.variance, test.sample2.variance).line();
    // Means, intervals and variances are already in the text and stay useful; only the test
    // results are left out.
    if (test.zerovariance) return text << zerovariance;

    text << "<b>Difference between means:</b>" << ind(200) << test.difference << "<br>"
         << "<b>95% conf. interval (parametric):</b>" << ind(200) << interval(test.parametric) << "<br>"
         << "<b>95% conf. interval (bootstrap):</b>" << ind(200) << interval(test.bootstrap) << "<br><br>";
    // The statistic is shown without its sign, so -2.3 appears as 2.3. Which sample is larger can
    // be seen from the means above.
    text << "<b><i>t</i> :</b>" << ind(100) << std::abs(test.t.t);
    text.p("mean", test.t.p) << ind(400) << "<b>Critical <i>t</i> value (p=0.05):</b>" << ind(550)
                             << test.critical << "<br>";
    text << "<b>Uneq. var. <i>t</i> :</b>" << ind(100) << std::abs(test.welch.t);
    text.p("mean", test.welch.p).line();
    text << "<b>Monte Carlo permutation:</b>";
    text.p("mean", test.permutationp).line();
    // The exact p is optional. Without it the text ends with the Monte Carlo line, and the
    // dereference below relies on this return.
    if (!test.exactp) return text;
    text << "<b>Exact permutation:</b>";
    return text.p("mean", *test.exactp).line();
}

QString Ftests(const Samples &samples, const QList<int> &counts, Task &task) {
    const VarianceTests test = testvariances(samples[0].values, samples[1].values, counts[0], task);
    TestText text("Tests for equal variances", samples);
    text.both("Variance", test.variance1, test.variance2).line();
    // The variances are shown first, so the reader can see what caused the message.
    if (test.zerovariance) return text << zerovariance;

    text << "<b><i>F</i> :</b>" << ind(100) << test.f.f;
    text.p("var.", test.f.p).line();
    text << "<b>Critical <i>F</i> value (p=0.05):</b>" << ind(200) << test.critical << "<br>";
    text << "<b>Monte Carlo permutation:</b>";
    text.p("var.", test.permutationp).line();
    if (!test.exactp) return text;
    text << "<b>Exact permutation:</b>";
    return text.p("var.", *test.exactp);
}

QString manntests(const Samples &samples, const QList<int> &counts, Task &task) {
    const MannWhitney test = mannwhit(samples[0].values, samples[1].values, counts[0], task);
    TestText text("Tests for equal medians", samples);
    text.both("Mean rank", test.meanrank1, test.meanrank2).line();
    // The flag is set by the calculation; the mean ranks stay in the text, but U, z and the p
    // values are left out.
    if (test.constant) return text << zerovariance;

    text << "<b>Mann-Whitn <i>U </i>:</b>" << ind(100) << test.u << "<br>";
    text << "<b><i>z</i> :</b>" << ind(100) << test.z;
    text.p("med.", test.p).line();
    text << "<b>Monte Carlo permutation:</b>";
    text.p("med.", test.permutationp).line();
    if (!test.exactp) return text;
    text << "<b>Exact permutation:</b>";
    return text.p("med.", *test.exactp);
}

// Takes neither counts nor a task, as no permutations are made.
QString moodtests(const Samples &samples) {
    const MoodMedian test = moodmedian(samples[0].values, samples[1].values);
    TestText text("Tests for equal medians", samples);
    text.line() << "<b>Chi<sup>2</sup>:</b>" << ind(100) << test.chi2;
    return text.p("med.", test.p).line();
}

QString kstests(const Samples &samples, const QList<int> &counts, Task &task) {
    const KolmogorovSmirnovTests test =
        kolmogorovsmirnov(samples[0].values, samples[1].values, counts[0], task);
    TestText text("Kolmogorov-Smirnov test for equal distributions", samples);
    text.line() << "<b><i>D</i> :</b>" << ind(100) << test.d;
    text.p("dist.", test.p).line();
    text << "<b>Monte Carlo permutation:</b>";
    return text.p("dist.", test.permutationp).line();
}

// The counts are ignored: the number of permutations is a constant, which the text therefore
// states.
QString adtest(const Samples &samples, const QList<int> &, Task &task) {
    const AndersonDarling test = andersondarling(samples[0].values, samples[1].values, task);
    TestText text("Anderson-Darling test for equal distributions", samples);
    text.line() << "<b><i>A<sup>2</sup><sub>mn</sub></i> :</b>" << ind(100) << test.a2 << "<br>"
                << "<b><i>Z</i> :</b>" << ind(100) << test.z;
    text.p("dist.", generalNumber(test.p, 4)).line();
    text << "<b>Monte Carlo permutation, N=" << andersonPermutations << ":</b>";
    return text.p("dist.", test.permutationp).line();
}

QString eppstest(const Samples &samples, const QList<int> &, Task &) {
    const num::TarrayD &vec1 = samples[0].values, &vec2 = samples[1].values;
    const auto test = num::eppssingleton(vec1, vec2);
    TestText text("Test for equal distributions", samples);
    text.line();
    // An empty result means that the statistic could not be calculated, so everything that
    // dereferences it must come after this return.
    if (!test)
        return text << "The test is undefined for these samples: too many of their values are equal<br>";
    text << "<b><i>W2</i> :</b>" << ind(100) << test->w2;
    text.p("dist.", test->p) << "<br><br>";
    // The condition is worked out here from the sizes and not reported by the calculation, so it
    // has to agree with the one used there. Samples of 24 and 30 values get no such line.
    if (vec1.size() < 25 && vec2.size() < 25) text << "Small sample correction was applied<br><br>";
    // A p of exactly 0.05 counts as not significant.
    return text << "Distributions are " << (test->p < 0.05 ? "" : "not ") << "significantly different<br>";
}

QString cvartests(const Samples &samples, const QList<int> &counts, Task &task) {
    const VariationTest test = testvariation(samples[0].values, samples[1].values, counts[0], task);
    TestText text("Fligner-Kileen test for equal coefficients of variation", samples);
    // The number names the column at fault, and 0 means that neither is. Nothing calculated is
    // shown in that case, not even the coefficients of variation.
    if (test.notpositive)
        return text << "<b>Zero or negative value in column " << test.notpositive << "</b><br>";

    text.both("CV", test.cv1, test.cv2);
    text.both("95% conf.", interval(test.interval1), interval(test.interval2)).line();
    text << "<b><i>T </i>:</b>" << ind(100) << test.T << "<br>";
    text << "<b>Expected <i>T </i>:</b>" << ind(100) << test.expectedT << "<br>";
    // T and its expectation are valid without z, so they are written before this return.
    if (!test.z) return text << "<br>Zero standard error on <i>T</i>, <i>z</i> test failed<br>";
    // The calculation gives the two-tailed p, and half of it is the one-tailed: 0.08 becomes 0.04.
    return text << "<b><i>z </i>:</b>" << ind(100) << *test.z << "<br>"
                << "<b><i>p</i> (one-tailed):</b>" << ind(100) << test.p / 2 << "<br>"
                << "<b><i>p</i> (two-tailed):</b>" << ind(100) << test.p << "<br>";
}
