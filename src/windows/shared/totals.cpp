#include "windows/shared/totals.h"

#include "numerics/decimals.h"
#include "numerics/statistics/descriptive.h"
#include "windows/notices.h"

#include <functional>

namespace {

// What each line ends with, and the lines.
QString totalsIn(num::Values last, const std::function<num::TarrayD(int)> &lineAt, const QString &name) {
    const double steps = num::stepsIn1(last);
    // One table in so many would look like this by chance. Means lie where other values do, too.
    constexpr double enoughForSums = 100, enoughForMeans = 1000;
    double sums = 1, means = 1;
    for (int i = 1; i <= last.size(); ++i) {
        const double value = last[i];
        if (num::isMissing(value)) continue;
        const num::TarrayD line = lineAt(i);
        if (line.size() < 3) return {};
        const num::TarrayD others = knownvalues(line.head(line.size() - 1));
        const auto is = [&](double expected) { return std::abs(value - expected) * steps <= 0.5 + 1e-6; };
        const double sum = num::total(others);
        const bool isRepeated = std::ranges::count_if(others, [](double x) { return x != 0; }) < 2;
        sums *= !is(sum) ? 0 : isRepeated ? 1 : 1 + std::abs(sum) * steps;
        const double spread = num::stdev(others) * steps; // most values of a narrow line are its mean
        means *= !is(num::mean(others)) ? 0 : spread < 3 ? 1 : 1 + spread;
        if (sums == 0 && means == 0) return {};
    }
    const char *kind = sums >= enoughForSums ? "sum" : means >= enoughForMeans ? "mean" : nullptr;
    if (!kind) return {};
    return QString("The last %1 is the %2 of the others, but counts as data: select the table without it")
        .arg(name, kind);
}

} // namespace

QString totalsInLastRow(const num::TarrayDD &table) {
    return totalsIn(
        table[table.rows()], [&](int column) { return table.column(column); }, "row");
}
QString totalsInLastColumn(const num::TarrayDD &table) {
    return totalsIn(
        table.column(table.columns()), [&](int row) { return num::TarrayD(table[row]); }, "column");
}

QString totalsInLastRow(const Tcolumns &columns) {
    const auto columnAt = [&](int k) { return valuesbyrow(columns, columns.columnlist[k - 1]); };
    num::TarrayD last;
    for (const Tcolumn &column : columns.columnlist) {
        const int row = columns.numrows - (column.firstrow - columns.firstrow);
        if (row > column.vec.size() || num::isMissing(column.vec[row])) return {};
        last.push_back(column.vec[row]);
    }
    return totalsIn(last, columnAt, "row");
}

void warnOfTotals(const num::TarrayDD &table) {
    notice(totalsInLastRow(table));
    notice(totalsInLastColumn(table));
}
