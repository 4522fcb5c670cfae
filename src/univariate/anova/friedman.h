// Friedman's (1937) test of treatments (columns) ranked within subjects (rows), and Wilcoxon's tests of
// their pairs. NaN where every row is one tie.
#pragma once

#include "numerics/context.h"
#include "numerics/statistics/pairwisetests.h"

#include <optional>

namespace univariate {

struct FriedmanTest {
    double chi2 = 0, tieCorrected = 0, continuityCorrected = 0;
    double p = 1;                 // of the last of them
    std::optional<double> exactp; // for 3 treatments of up to 9 subjects, and 4 of up to 7

    num::PairwiseTests wilcoxon; // exact below 20 differences
};

FriedmanTest friedman(const num::TarrayDD &table, num::Context &context);

// The probability of at least that statistic for n subjects without ties, interpolated between those
// that can occur.
double exactFriedmanp(double chi2, int k, int n);

} // namespace univariate
