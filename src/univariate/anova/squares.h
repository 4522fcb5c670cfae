// Sums of squares and their F tests, for the analyses of variance. What is undefined is NaN.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <cmath>

namespace univariate {

// A sum of squared deviations; 0 when none of them is more than the rounding error of the data.
class SquareSum {
public:
    explicit SquareSum(double roundingError) : error(roundingError) {}

    void add(double deviation, double weight = 1) {
        sum += weight * deviation * deviation;
        beyondRounding |= std::abs(deviation) > error;
    }
    double value() const { return beyondRounding ? sum : 0; }

private:
    double error;
    double sum = 0;
    bool beyondRounding = false;
};

// A line of an ANOVA table.
struct VarianceSource {
    double squares = 0;
    int df = 0;
    double f = NAN, p = NAN; // once it is tested

    double meanSquare() const { return df > 0 ? squares / df : NAN; }
    void testAgainst(const VarianceSource &error);
};

VarianceSource operator+(const VarianceSource &a, const VarianceSource &b);

// The additive model for a table with one value in each cell; rows and columns are tested against the error.
struct RowsByColumns {
    VarianceSource rows, columns, error;

    VarianceSource total() const { return rows + columns + error; }
};
RowsByColumns analyseRowsByColumns(const num::TarrayDD &table);
RowsByColumns analyseRowsByColumns(const num::TarrayDD &table, num::Context &context); // fails without error

} // namespace univariate
