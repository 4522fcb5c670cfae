#include "univariate/counts/contingency.h"

#include "numerics/distributions/distributions.h"
#include "numerics/resampling/blocks.h"
#include "numerics/rounding.h"

#include <atomic>

namespace univariate {

namespace {

constexpr double relativeRounding = 1e-12; // of a chi-square

double chiSquareOf(num::Values observed, num::Values expected) {
    double sum = 0;
    for (int i = 1; i <= observed.size(); ++i) sum += std::pow(observed[i] - expected[i], 2) / expected[i];
    return sum;
}

int occupied(const num::TarrayD &totals) {
    return static_cast<int>(std::count_if(totals.begin(), totals.end(), [](double sum) { return sum > 0; }));
}

num::TarrayI wholeNumbers(const num::TarrayD &totals) {
    num::TarrayI numbers;
    for (double sum : totals) numbers.push_back(num::toInt(sum));
    return numbers;
}

double montecarl_exp(double chi2, int individuals, const num::TarrayD &expected, int simulations,
                     num::Task &task) {
    num::TarrayD limits(expected.size());
    std::partial_sum(expected.begin(), expected.end(), limits.begin());
    std::atomic<int> reached = 0;
    const auto simulate = [&](num::RepetitionBlock block, num::ClockRandom random) {
        for (int k = block.first; k <= block.last && !task.stopAsked(); ++k) {
            num::TarrayD counts(expected.size());
            for (int i = 0; i < individuals; ++i) {
                const double drawn = random.uniform() * limits[limits.size()];
                ++counts.begin()[std::lower_bound(limits.begin(), limits.end(), drawn) - limits.begin()];
            }
            if (num::reaches(chiSquareOf(counts, expected), chi2, relativeRounding * chi2)) ++reached;
        }
    };
    num::repeatInBlocks(simulations, individuals, task.clockRandom(), task, simulate);
    return (reached + 1.0) / (simulations + 1.0);
}

} // namespace

CountTable::CountTable(num::TarrayDD values)
    : cells(std::move(values)), rowTotals(cells.rows()), columnTotals(cells.columns()) {
    for (int i = 1; i <= cells.rows(); ++i)
        for (int j = 1; j <= cells.columns(); ++j) {
            const double count = cells[i][j] = std::trunc(cells[i][j]);
            rowTotals[i] += count;
            columnTotals[j] += count;
            total += count;
        }
}

double CountTable::residual(int row, int column, ResidualKind kind) const {
    const double mean = expected(row, column), raw = cells[row][column] - mean;
    switch (kind) {
    case ResidualKind::raw:
        return raw;
    case ResidualKind::standardized:
        return raw / std::sqrt(mean);
    case ResidualKind::adjusted:
        return raw / std::sqrt(mean * (1 - rowTotals[row] / total) * (1 - columnTotals[column] / total));
    case ResidualKind::expected:
        break;
    }
    return mean;
}

template <class Table> double CountTable::chiSquare(const Table &table) const {
    double sum = 0;
    for (int i = 1; i <= table.rows(); ++i)
        for (int j = 1; j <= table.columns(); ++j)
            if (const double mean = expected(i, j); mean > 0) sum += std::pow(table[i][j] - mean, 2) / mean;
    return sum;
}

void CountTable::montecarl(ChiSquareTest &test, int simulations, num::Task &task) const {
    num::RandomTables tables(wholeNumbers(rowTotals), wholeNumbers(columnTotals));
    if (tables.ifault() == 3) test.complaint = "Error in Monte Carlo: zero row total";
    if (tables.ifault() == 4) test.complaint = "Error in Monte Carlo: zero column total";
    if (tables.ifault() == 5) test.complaint = "Error in Monte Carlo: total count > 30000";
    if (tables.ifault()) return;
    test.simulatedp = num::permutationp(simulations, test.chi2, relativeRounding * test.chi2, task,
                                        [&] { return chiSquare(tables.rcont2(task.clockRandom())); });
}

ChiSquareTest CountTable::cntab1() const {
    const int freeRows = std::max(occupied(rowTotals) - 1, 0), freeColumns = occupied(columnTotals) - 1;
    ChiSquareTest test;
    test.df = freeRows * freeColumns;
    if (test.df > 0) {
        test.chi2 = chiSquare(cells);
        test.p = num::pChiSquare(test.chi2, test.df);
        test.cramersV = std::sqrt(test.chi2 / (std::min(freeRows, freeColumns) * total));
        test.contingencyC = std::sqrt(test.chi2 / (test.chi2 + total));
    }
    return test;
}

ChiSquareTest CountTable::testIndependence(int simulations, num::Task &task) const {
    ChiSquareTest test = cntab1();
    montecarl(test, simulations, task);
    return test;
}

ChiSquareTest testAgainstExpected(num::Values observed, num::Values expected, int simulations,
                                  num::Task &task) {
    constexpr double mostDraws = 1e11; // some minutes
    num::TarrayD counts, means;
    double individuals = 0;
    for (int i = 1; i <= observed.size(); ++i) {
        if (expected[i] <= 0) continue;
        counts.push_back(observed[i]);
        means.push_back(expected[i]);
        individuals += std::trunc(observed[i]);
    }
    ChiSquareTest test{chiSquareOf(counts, means), std::max(counts.size() - 1, 0), NAN};
    if (test.df == 0) return test;
    test.p = num::pChiSquare(test.chi2, test.df);
    if (individuals * simulations > mostDraws || individuals > std::numeric_limits<int>::max())
        test.complaint = "Error in Monte Carlo: total count too large";
    else
        test.simulatedp = montecarl_exp(test.chi2, static_cast<int>(individuals), means, simulations, task);
    return test;
}

} // namespace univariate
