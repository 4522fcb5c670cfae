// Tables of 2 x 2 counts: risk and odds ratios with Wald's limits and tests, and Mantel and Haenszel's (1959)
// test of several tables, corrected for continuity. What is undefined is not finite.
#pragma once

#include "numerics/resampling/bootstrap.h"

namespace univariate {

// The rows are the groups, the first column is the event.
struct FourfoldTable {
    double a = 0, b = 0;
    double c = 0, d = 0;
};

// The table in this row and the next of two columns.
inline FourfoldTable fourfoldAt(const num::TarrayDD &counts, int row) {
    return {counts[row][1], counts[row][2], counts[row + 1][1], counts[row + 1][2]};
}

struct WaldEstimate {
    double value = 0;
    num::Interval interval; // 95%
    double z = 0, p = 1;
};

struct RiskAndOdds {
    WaldEstimate difference;
    double pooledz = 0, pooledp = 1; // of the difference
    WaldEstimate riskRatio, oddsRatio;
};
RiskAndOdds compareRisks(const FourfoldTable &table);

struct MantelHaenszel {
    double chi2 = 0, p = 1;
    double oddsRatio = 1;
};
// Strata with a total below 2 are left out.
MantelHaenszel testStrata(const num::Vector<FourfoldTable> &strata);

} // namespace univariate
