// Pearson's chi-square tests, without continuity correction: of the independence of rows and columns in a
// table of counts, and of counts against expected values. No value is negative; what is undefined is NaN.
#pragma once

#include "numerics/arrays.h"
#include "numerics/task.h"

#include <cmath>

namespace univariate {

enum class ResidualKind { raw, standardized, adjusted, expected };

struct ChiSquareTest {
    double chi2 = 0;
    int df = 0;
    double p = 1;
    double simulatedp = NAN;
    const char *complaint = nullptr;       // why nothing was simulated
    double cramersV = 0, contingencyC = 0; // of a table
};

class CountTable {
public:
    explicit CountTable(num::TarrayDD values); // fractions are cut off

    const num::TarrayDD &counts() const { return cells; }
    double residual(int row, int column, ResidualKind kind) const;

    // Empty rows and columns have no degrees of freedom. The simulated tables have the same totals.
    ChiSquareTest testIndependence(int simulations, num::Task &task) const;

private:
    double expected(int row, int column) const { return rowTotals[row] * columnTotals[column] / total; }
    template <class Table> double chiSquare(const Table &table) const;
    ChiSquareTest cntab1() const; // all but the simulation
    void montecarl(ChiSquareTest &test, int simulations, num::Task &task) const;

    num::TarrayDD cells;
    num::TarrayD rowTotals, columnTotals;
    double total = 0;
};

// Classes without a positive expected value are left out; the others are not scaled to the observed total.
ChiSquareTest testAgainstExpected(num::Values observed, num::Values expected, int simulations,
                                  num::Task &task);

} // namespace univariate
