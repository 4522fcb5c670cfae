/*
 * Orders the rows and columns of a presence table so that presences gather along the diagonal, by
 * sorting each by the mean position of its presences. Unconstrained, rows and columns are sorted
 * in turn until neither changes; constrained, the columns keep their order and just the rows are
 * sorted. A criterion then tells how compact the rows are, and in the constrained case it is
 * compared with that of randomised tables. `origins` carries the original numbers through each
 * sort.
 */
#include "ordination/seriation.h"

#include "numerics/distributions/distributions.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"

namespace ordination {

using num::TarrayD;
using num::TarrayDD;
using num::TarrayI;

namespace {

// The limit on passes ends a sort in which ties go on changing places.
constexpr int mostPasses = 50, randomTables = 30;

// The mean position of each row's presences; rows without any come last.
TarrayD meanPositions(const TarrayDD &table) {
    TarrayD positions(table.rows());
    for (int i = 1; i <= table.rows(); ++i) {
        std::int64_t sum = 0, count = 0;
        for (int j = 1; j <= table.columns(); ++j) {
            sum += table[i][j] > 0 ? j : 0;
            count += table[i][j] > 0;
        }
        // Presences in columns 2, 3 and 7 give 4. The value for an empty row exceeds any column
        // number.
        positions[i] = count > 0 ? double(sum) / double(count) : 1e10;
    }
    return positions;
}

// Sorts the rows by their mean positions, and `origins` with them. Rows of equal position may change places
// in every pass; true when a pass has changed any cell.
bool sortRows(TarrayDD &table, TarrayI &origins, int passes) {
    TarrayD positions = meanPositions(table);
    TarrayI order = num::numbersUpTo(table.rows());
    // Exchanging two identical rows is no change. The table isn't rearranged until after the loop,
    // so both orders refer to the same rows.
    const auto sameCells = [&](int a, int b) { return a == b || std::ranges::equal(table[a], table[b]); };
    int changes = 0;
    for (; changes < passes; ++changes) {
        const TarrayI before = order;
        num::sort2(positions, order);
        if (std::ranges::equal(before, order, sameCells)) break;
    }
    table = num::rowsInOrder(table, order);
    // `order` holds places in the table as it came in; this turns them into original numbers.
    // Origins 3, 1, 2 with order 2, 3, 1 become 1, 2, 3.
    for (int &row : order) row = origins[row];
    origins = std::move(order);
    return changes > 0;
}

bool sortColumns(TarrayDD &table, TarrayI &origins) {
    // Transposed, the columns are sorted as rows, by the mean row number of their presences.
    table = num::transposed(table);
    const bool changed = sortRows(table, origins, 1);
    table = num::transposed(table);
    return changed;
}

double criterion(const TarrayDD &table) {
    double spanned = 0, present = 0;
    for (int i = 1; i <= table.rows(); ++i) {
        int first = 0, last = 0;
        for (int j = 1; j <= table.columns(); ++j) {
            if (!(table[i][j] > 0)) continue;
            ++present;
            if (first == 0) first = j;
            last = j;
        }
        // A row with presences in columns 2, 3 and 5 spans 4 columns and holds 3, a share of 0.75.
        // Without gaps the criterion is 1; empty rows add nothing.
        if (first > 0) spanned += last - first + 1;
    }
    return spanned > 0 ? present / spanned : 0;
}

// Exchanges cells within a row, so each row keeps its number of presences while those of the
// columns vary.
void randomdata(TarrayDD &table, num::ClockRandom &random) {
    const int n = table.columns();
    for (int i = 1; i <= table.rows(); ++i)
        for (int exchanges = 0; exchanges < n;) {
            const int first = random.upTo(n), second = random.upTo(n);
            if (first == second) continue;
            std::swap(table[i][first], table[i][second]);
            ++exchanges;
        }
}

// Works on its own copy, and each random table is made from the one before.
SeriationTest testOrder(TarrayDD table, double observed, num::Task &task) {
    TarrayD criteria;
    TarrayI origins = num::numbersUpTo(table.rows());
    for (int k = 1; k <= randomTables && !task.stopAsked(); ++k) {
        randomdata(table, task.clockRandom());
        sortRows(table, origins, mostPasses);
        criteria.push_back(criterion(table));
        task.progress(double(k) / randomTables);
    }
    if (task.stopAsked()) return {};
    // Equal criteria have no spread to divide by, so just their mean is reported.
    if (num::allEqual(criteria)) return {.mean = criteria[1]};
    // An observed criterion above the random mean gives a negative z: mean 0.5, observed 0.7 and
    // deviation 0.1 give -2.
    const double mean = num::mean(criteria), stdev = num::stdev(criteria), z = (mean - observed) / stdev;
    return {mean, stdev, z, num::pNormal(z)};
}

} // namespace

Seriation seriate(TarrayDD table, bool constrained, num::Task &task) {
    // Missing cells count as absences, and are 0 in the returned table too.
    for (int i = 1; i <= table.rows(); ++i) std::ranges::replace(table[i], num::missing, 0.0);
    Seriation result;
    result.rows = num::numbersUpTo(table.rows());
    result.columns = num::numbersUpTo(table.columns());
    if (constrained) sortRows(table, result.rows, mostPasses);
    for (int pass = 1; !constrained && pass <= mostPasses && !task.stopAsked(); ++pass) {
        const bool rowsMoved = sortRows(table, result.rows, 1);
        // sortColumns() stands first in the condition so that the columns are sorted even in a
        // pass that left the rows alone.
        if (!sortColumns(table, result.columns) && !rowsMoved) break;
    }
    result.dcrit = criterion(table);
    if (constrained) result.test = testOrder(table, result.dcrit, task);
    result.table = std::move(table);
    return result;
}

} // namespace ordination
