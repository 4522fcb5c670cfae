/*
 * Compares the risks of two groups in one 2 x 2 table by their difference, ratio and odds ratio.
 * read accepts a table without empty rows or columns, and riskText then formats what compareRisks
 * finds.
 */
#include "univariate/counts/riskoddsform.h"

#include "univariate/counts/counts.h"
#include "univariate/counts/fourfold.h"
#include "windows/resulttext.h"
#include "windows/unfitselection.h"

namespace univariate {

namespace {

ResultText estimateText(const QString &name, const WaldEstimate &estimate) {
    const auto [lower, upper] = estimate.interval;
    // One test covers both limits, since upper - lower is not finite if either is NaN or infinite.
    // A single zero cell makes the log variance of the odds ratio infinite, and its interval reads
    // N/A.
    return ResultText(150, 5, "N/A")
        .line("<b>" + name + ":</b>", estimateNumber(estimate.value, estimate.interval, 5, "N/A"))
        .line("<b>95% confidence:</b>", std::isfinite(upper - lower)
                                            ? "[" + estimateNumber(lower, estimate.interval, 4) + " .. "
                                                  + estimateNumber(upper, estimate.interval, 4) + "]"
                                            : QString("N/A"));
}

QString ratioText(const QString &name, const WaldEstimate &ratio) {
    return estimateText(name, ratio)
        .line("<b><i>z:</i></b>", ratio.z)
        .line("<b><i>p</i> (ratio=1):</b>", ratio.p);
}

// Two z values are shown for the difference: the pooled one assumes a common risk, the unpooled
// one uses each group's own and belongs to the interval.
QString riskText(const Tmyarray &arr, num::Task &) {
    const RiskAndOdds risks = compareRisks(fourfoldAt(arr.arr, 1));
    return estimateText("Risk difference", risks.difference)
               .line("<b><i>z pooled:</i></b>", risks.pooledz)
               .line("<b><i>p</i> (same):</b>", risks.pooledp)
               .line("<b><i>z unpooled:</i></b>", risks.difference.z)
               .line("<b><i>p</i> (same):</b>", risks.difference.p)
        << "<hr><br>" << ratioText("Risk ratio", risks.riskRatio) << "<hr><br>"
        << ratioText("Odds ratio", risks.oddsRatio);
}

} // namespace

TriskoddsForm::TriskoddsForm() : BlockWindow("Risk/odds", riskText) {}

std::optional<Tmyarray> TriskoddsForm::read() {
    auto arr = getarray(byPlace);
    if (!arr) return std::nullopt;
    if (arr->numcolumns != 2 || arr->numrows != 2)
        return refuse(unfitColumns("Exactly 2 rows and 2 columns required"));
    // Negative counts must be refused before the sums below: only then does a sum of 0 mean that
    // both cells are 0.
    if (!ascounts(*arr, "Missing values not allowed for risk/odds analysis")) return std::nullopt;
    const auto [a, b, c, d] = fourfoldAt(arr->arr, 1);
    // An empty row would make its group's risk 0 / 0.
    if (a + b == 0 || c + d == 0) return refuse("All-zero rows not allowed");
    // Without events the risk ratio is 0 / 0; without non-events the odds ratio is.
    if (a + c == 0 || b + d == 0) return refuse("All-zero columns not allowed");
    showRoles({{"event", {arr->colnames[0]}}, {"no event", {arr->colnames[1]}}, {"groups", arr->rownames}});
    return arr;
}

} // namespace univariate
