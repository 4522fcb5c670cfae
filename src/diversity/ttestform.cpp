#include "diversity/ttestform.h"

#include "diversity/comparison.h"
#include "diversity/taxatable.h"
#include "document/wording.h"
#include "numerics/statistics/descriptive.h"
#include "windows/resulttext.h"

namespace diversity {

namespace {

// `ending` follows a test that could be made.
QString testText(const QString &symbol, const IndexVariance &a, const IndexVariance &b,
                 const QString &ending) {
    ResultText text;
    const auto both = [&](const QString &label, double first, double second) {
        text << label << ind(100) << first << ind(200) << label << ind(300) << second << "<br>";
    };
    both("<b><i>" + symbol + "</i>:</b>", a.value, b.value);
    both("<b>Variance:</b>", a.variance, b.variance);
    text.line();
    const auto test = testDifference(a, b);
    if (!test) return text << "t test failed due to zero variance<br><br>";
    text.line("<b><i>t</i>:</b>", test->t).line("<b>df:</b>", test->df);
    return text.line("<b><i>p</i>(same):</b>", test->p) << ending;
}

QString reportOf(const Samples &samples, num::Task &task) {
    const auto &[name1, x1] = samples[0];
    const auto &[name2, x2] = samples[1];
    if (std::ranges::any_of(samples, hasFractions))
        task.notice("Noninteger species counts - t tests invalidated");
    notice(task, seemPercentages(samples));
    if (const ShannonBias bias = shannonBias(x1, x2); bias.misleadsTest) {
        const bool canBePermuted =
            num::total(truncated(x1)) + num::total(truncated(x2)) <= num::RandomTables::largestTotal;
        notice(task,
               QString("H is about %1 too low for %2 and %3 for %4, which its t test takes for a difference")
                       .arg(resultNumber(bias.first, 2), name1, resultNumber(bias.second, 2), name2)
                   + (canBePermuted ? ": the permutation test with \"Unbiased\" suits these samples" : ""));
    }
    return ResultText() << "<b>Shannon index</b><br><br><b>" << escaped(name1) << ind(200) << escaped(name2)
                        << "</b><br>" << testText("H", shannonVariance(x1), shannonVariance(x2), "<br>")
                        << "<b>Simpson index</b><br><br>"
                        << testText("D", dominanceVariance(x1), dominanceVariance(x2), "");
}

} // namespace

TdivttestForm::TdivttestForm() : Analysis("Diversity t tests") { report = addText(); }

std::optional<Samples> TdivttestForm::read() {
    const auto columns = getnumbers(2, "Two columns not selected");
    if (!columns) return std::nullopt;
    const Samples samples = abundancesOf(*columns);
    if (samples[0].values.size() < 3 || samples[1].values.size() < 3)
        return refuse("At least three values must be given");
    return areInhabited(samples) ? std::optional(samples) : std::nullopt;
}

void TdivttestForm::compute() {
    run(reportOf, [this](const QString &text) { report->setText(text); });
}

} // namespace diversity
