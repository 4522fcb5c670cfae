#include "windows/shared/totals.h"

#include "document/handover.h"
#include "numerics/decimals.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/descriptive.h"
#include "windows/notices.h"

namespace {

QString totalsIn(const num::TarrayDD &lines, const QString &name) {
    const int last = lines.columns();
    if (last < 3) return {};
    const double steps = num::stepsIn1(lines.column(last));
    // One table in so many would look like this by chance. Means lie where other values do, too.
    constexpr double enoughForSums = 100, enoughForMeans = 1000;
    double sums = 1, means = 1;
    for (int i = 1; i <= lines.rows(); ++i) {
        const double value = lines[i][last];
        if (num::isMissing(value)) continue;
        const num::TarrayD others = knownvalues(lines[i].head(last - 1));
        const auto is = [&](double expected) { return std::abs(value - expected) * steps <= 0.5 + 1e-6; };
        const double sum = num::total(others);
        const bool isRepeated = std::ranges::count_if(others, [](double x) { return x != 0; }) < 2;
        sums *= !is(sum) ? 0 : isRepeated ? 1 : 1 + std::abs(sum) * steps;
        means *= is(num::mean(others)) ? 1 + num::stdev(others) * steps : 0;
        if (sums == 0 && means == 0) return {};
    }
    const char *kind = sums >= enoughForSums ? "sum" : means >= enoughForMeans ? "mean" : nullptr;
    if (!kind) return {};
    return QString("The last %1 is the %2 of the others, but counts as data: select the table without it")
        .arg(name, kind);
}

} // namespace

QString totalsInLastRow(const num::TarrayDD &table) { return totalsIn(num::transposed(table), "row"); }
QString totalsInLastColumn(const num::TarrayDD &table) { return totalsIn(table, "column"); }

void warnOfTotals(const num::TarrayDD &table) {
    notice(totalsInLastRow(table));
    notice(totalsInLastColumn(table));
}
