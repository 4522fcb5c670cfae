#include "windows/shared/totals.h"

#include "numerics/decimals.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/descriptive.h"
#include "windows/notices.h"

namespace {

// What the last of so many rows is of those above it: "sum", "mean" or neither.
QString lastOf(int rows, const num::TarrayDD &table) {
    if (rows < 3) return {};
    const num::Values last = table[rows];
    const double steps = num::stepsIn1(last);
    // One table in so many would look like this by chance. Means lie where other values do, too.
    constexpr double enoughForSums = 100, enoughForMeans = 1000;
    double sums = 1, means = 1;
    for (int j = 1; j <= last.size(); ++j) {
        const double value = last[j];
        if (num::isMissing(value)) continue;
        const num::TarrayD others = knownvalues(table.column(j).head(rows - 1));
        const auto is = [&](double expected) { return std::abs(value - expected) * steps <= 0.5 + 1e-6; };
        const double sum = num::total(others);
        const bool isRepeated = std::ranges::count_if(others, [](double x) { return x != 0; }) < 2;
        sums *= !is(sum) ? 0 : isRepeated ? 1 : 1 + std::abs(sum) * steps;
        const double spread = num::stdev(others) * steps; // most values of a narrow line are its mean
        means *= !is(num::mean(others)) ? 0 : spread < 3 ? 1 : 1 + spread;
        if (sums == 0 && means == 0) return {};
    }
    return sums >= enoughForSums ? "sum" : means >= enoughForMeans ? "mean" : "";
}

QString totalsIn(const num::TarrayDD &table, const QString &name) {
    const QString kind = lastOf(table.rows(), table);
    if (kind.isEmpty()) return {};
    return QString("The last %1 is the %2 of the others, but counts as data: select the table without it")
        .arg(name, kind);
}

} // namespace

QString totalsInLastRow(const num::TarrayDD &table) {
    if (lastOf(table.rows() - 1, table) == "mean") // above the standard deviations
        return "The last row but one is the mean of those above, but counts as data: select only these";
    return totalsIn(table, "row");
}
QString totalsInLastColumn(const num::TarrayDD &table) { return totalsIn(num::transposed(table), "column"); }

QString totalsInLastRow(const Tcolumns &columns) {
    const num::TarrayDD table = valuesbyrow(columns, columns.columnlist);
    return num::hasMissing(table[table.rows()]) ? QString() : totalsInLastRow(table);
}

void warnOfTotals(const num::TarrayDD &table) {
    notice(totalsInLastRow(table));
    notice(totalsInLastColumn(table));
}
