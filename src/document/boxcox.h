// The Box-Cox transformation (x^lambda - 1) / lambda, or ln x for lambda 0, which makes values more normal.
#pragma once

#include "document/edit.h"

class BoxCox {
public:
    static constexpr double largestLambda = 4;

    // All selected numbers together are one sample.
    static std::optional<BoxCox> from(Tcolumns selected, QString &message);

    double shift() const { return added; } // added to every value, so that none is zero or negative
    double loglikelihood(double lambda) const;
    double bestLambda() const;

    EditResult transformed(const Sheet &sheet, double lambda) const;

private:
    Tcolumns selected;
    double added = 0;
    std::vector<double> logs; // of the values, around their mean
    double sumOfLogs = 0;
};
