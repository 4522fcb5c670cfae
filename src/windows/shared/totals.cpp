#include "windows/shared/totals.h"

#include "numerics/decimals.h"
#include "numerics/statistics/descriptive.h"
#include "windows/notices.h"

#include <functional>
#include <set>

namespace {

using Lines = std::function<num::TarrayD(int)>;

// What the values at a place of the lines are of those before them: "sum", "mean" or neither.
QString kindOf(num::Values values, int place, const Lines &lineAt) {
    if (place < 3) return {};
    const double steps = num::stepsIn1(values);
    // One table in so many would look like this by chance. Means lie where other values do, too.
    constexpr double enoughForSums = 100, enoughForMeans = 1000;
    double sums = 1, means = 1;
    std::set<std::vector<double>> seen;
    for (int i = 1; i <= values.size(); ++i) {
        const double value = values[i];
        if (num::isMissing(value)) continue;
        const num::TarrayD others = knownvalues(lineAt(i).head(place - 1));
        const auto is = [&](double expected) { return std::abs(value - expected) * steps <= 0.5 + 1e-6; };
        const double sum = num::total(others);
        const auto isRepeated = [&] { // a single value, or the same ones as in another line
            return std::ranges::count_if(others, [](double x) { return x != 0; }) < 2
                || !seen.insert({others.begin(), others.end()}).second;
        };
        sums *= !is(sum) ? 0 : isRepeated() ? 1 : 1 + std::abs(sum) * steps;
        const double spread = num::stdev(others) * steps; // most values of a narrow line are its mean
        means *= !is(num::mean(others)) ? 0 : spread < 3 ? 1 : 1 + spread;
        if (sums == 0 && means == 0) return {};
    }
    return sums >= enoughForSums ? "sum" : means >= enoughForMeans ? "mean" : "";
}

QString lineAbout(const QString &name, const QString &kind) {
    if (kind.isEmpty()) return {};
    return QString("The last %1 is the %2 of the others, but counts as data: select the table without it")
        .arg(name, kind);
}

QString totalsInLastRow(int rows, const Lines &rowAt, const Lines &columnAt) {
    if (rows < 3) return {};
    const num::TarrayD last = rowAt(rows);
    if (const QString kind = kindOf(last, rows, columnAt); !kind.isEmpty()) return lineAbout("row", kind);
    // Below means stand standard deviations, and totals beside numbers of taxa.
    if (const QString kind = kindOf(rowAt(rows - 1), rows - 1, columnAt); !kind.isEmpty())
        return "The last row but one is the " + kind
             + " of those above, but counts as data: select only the rows above it";
    if (const QString kind = kindOf(last, rows - 1, columnAt); !kind.isEmpty())
        return "The last row is the " + kind
             + " of those above the last but one, but counts as data: select only the rows above both";
    return {};
}

} // namespace

QString totalsInLastRow(const num::TarrayDD &table) {
    return totalsInLastRow(
        table.rows(), [&](int row) { return num::TarrayD(table[row]); },
        [&](int column) { return table.column(column); });
}
QString totalsInLastColumn(const num::TarrayDD &table) {
    const int last = table.columns();
    return lineAbout("column",
                     kindOf(table.column(last), last, [&](int row) { return num::TarrayD(table[row]); }));
}

QString totalsInLastRow(const Tcolumns &columns) {
    const auto rowAt = [&](int row) {
        num::TarrayD values;
        for (const Tcolumn &column : columns.columnlist) {
            const int place = row - (column.firstrow - columns.firstrow);
            values.push_back(place >= 1 && place <= column.vec.size() ? column.vec[place] : num::missing);
        }
        return values;
    };
    if (num::hasMissing(rowAt(columns.numrows))) return {};
    return totalsInLastRow(columns.numrows, rowAt,
                           [&](int k) { return valuesbyrow(columns, columns.columnlist[k - 1]); });
}

void warnOfTotals(const num::TarrayDD &table) {
    notice(totalsInLastRow(table));
    notice(totalsInLastColumn(table));
}
