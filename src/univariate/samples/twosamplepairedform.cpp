/*
 * Compares two columns pair by pair and shows the result as one text. read gets the pairs or
 * refuses the selection, compute passes pairedText to run, and the finished text goes into the
 * report view. pairedText runs the tests once and gives the same PairedTests to the writers of the
 * t, sign and Wilcoxon sections, which follow a heading with size, means and medians.
 */
#include "univariate/samples/twosamplepairedform.h"

#include "numerics/statistics/descriptive.h"
#include "univariate/samples/paired.h"
#include "windows/resulttext.h"
#include "windows/unfitselection.h"

namespace univariate {

namespace {

QString title(const QString &test, const QString &remark = {}) {
    return "<b><font color=\"brown\">" + test + "</font>" + remark + "</b><br>";
}

// The end of a test's line.
QString pLine(const QString &centre, double p) {
    return ind(200) + "<b><i>p</i> (same " + centre + "):</b>" + ind(310) + resultNumber(p, 5, "N/A")
         + "<br>";
}

// An empty `p` stands for an exact test that was not run, so it is checked before it is read.
QString exactLine(const QString &centre, std::optional<double> p) {
    return p ? "<b>Exact:</b>" + pLine(centre, *p) : "Exact test not executed (N>22)<br>";
}

QString heading(const DataRows &pairs) {
    ResultText text;
    text << "<i><b>" << escaped(pairs.colnames[0]) << "</b></i>" << ind(200) << "<i><b>"
         << escaped(pairs.colnames[1]) << "</b></i><br>";
    const auto centre = [](double (*of)(num::Values), num::Values x) {
        return estimateNumber(of(x), num::standardError(x));
    };
    return text.line("<b>N:</b>", pairs.size())
        .both("Mean", centre(num::mean, pairs.x()), centre(num::mean, pairs.y()))
        .both("Median", centre(num::median, pairs.x()), centre(num::median, pairs.y()))
        .line();
}

QString pairedttest(const PairedTests &tests) {
    // Without a t result there is no mean or half width to read either, so the section ends here.
    if (!tests.t) return "Zero variance in difference - t test aborted<br><br>";
    // The difference is shown without its sign, and the interval is laid around that value: a mean
    // of -3 with half width 1 gives 3 and the limits 2 to 4.
    const double difference = std::abs(tests.t->mean), half = tests.t->halfWidth;
    return ResultText(100, 5, "N/A") << title("t test") << "<b>Mean difference:</b>" << ind(100)
                                     << estimateNumber(difference, half, 5, "N/A") << ind(200)
                                     << "<b>95% conf.:</b>" << ind(310)
                                     << interval({difference - half, difference + half}, 5, "N/A")
                                     << "<br><i><b>t :</b></i>" << ind(100) << tests.t->t
                                     << pLine("mean", tests.t->p) << exactLine("mean", tests.exactMeanp)
                                     << "<br>";
}

QString signtest(const PairedTests &tests) {
    return ResultText() << title("Sign test") << "<i><b>r :</b></i>" << ind(100) << tests.commonerSign
                        << pLine("median", tests.signp) << "<br>";
}

QString wilcoxontest(const PairedTests &tests) {
    const SignedRankTest &test = tests.wilcoxon;
    ResultText text;
    // The remark appears for test.n up to 5 and concerns z and its p; the Monte Carlo and exact
    // lines below do not rest on the normal curve.
    text << title("Wilcoxon test", test.n < 6 ? " (normal approximation inaccurate) :" : " :");
    return text.line("<b><i>W :</i></b>", test.w)
        << "<b>Normal appr. <i>z :</i></b>" << ind(100) << test.z << pLine("median", test.p)
        << "<b>Monte Carlo (n=" << pairedSimulations << "):</b>" << pLine("median", tests.simulatedp)
        << exactLine("median", tests.exactRankp);
}

QString pairedText(const DataRows &pairs, num::Task &task) {
    const PairedTests tests = testPairs(pairs.x(), pairs.y(), task);
    return heading(pairs) + pairedttest(tests) + signtest(tests) + wilcoxontest(tests);
}

} // namespace

TtwosamplepairedForm::TtwosamplepairedForm() : Analysis("Two-sample paired tests") {
    report = addText();
    report->setText("Computing ...");
}

std::optional<DataRows> TtwosamplepairedForm::read() {
    const QString notTwo = "Two columns not selected";
    // Groups are refused before pairs are asked for, since the values of different groups stand in
    // different rows and have no partner in their own; the message tells how to rearrange them.
    if (samplesAreGroups())
        return refuse(unfitColumns(notTwo)
                      + ". \"Stack grouped rows into columns\" (Edit > Rearrange) gives each group a column; "
                        "all groups must list the same pairs in the same order");
    auto pairs = getpairs(notTwo, "Paired tests require equal number of values in the two columns",
                          {2, "More than one value pair must be given"});
    // Roles and warnings need the names and values of the pairs, so a refused selection ends here.
    if (!pairs) return std::nullopt;
    showRoles({"first", "second"}, pairs->colnames);
    warnOfUnusedGroups({{pairs->colnames[0], pairs->x()}, {pairs->colnames[1], pairs->y()}},
                       GroupsNeed::Nothing);
    return pairs;
}

void TtwosamplepairedForm::compute() {
    run(pairedText, [this](const QString &text) { report->setText(text); });
}

} // namespace univariate
