#include "univariate/correlation/intraclass.h"

#include "numerics/distributions/quantiles.h"

namespace univariate {

namespace {

double upperF(double df1, double df2) { return num::finv(df1, df2, 0.025); }

IntraclassEstimate withSoundLimits(const IntraclassEstimate &estimate) {
    const bool sound = std::isfinite(estimate.upper - estimate.lower) && estimate.lower <= estimate.upper;
    return sound ? estimate : IntraclassEstimate{estimate.value};
}

// The mean of k raters follows by the Spearman-Brown formula.
IntraclassModel modelOf(const IntraclassEstimate &one, double k) {
    const auto ofMean = [k](double r) { return k * r / (1 + (k - 1) * r); };
    return {withSoundLimits(one), withSoundLimits({ofMean(one.value), ofMean(one.lower), ofMean(one.upper)})};
}

// Models 1 and 3 differ only in their error.
IntraclassModel againstError(const VarianceSource &cases, const VarianceSource &error, double k) {
    const double f = cases.meanSquare() / error.meanSquare();
    const auto limits = [&](auto correlation) {
        return withSoundLimits({correlation(f), correlation(f / upperF(cases.df, error.df)),
                                correlation(f * upperF(error.df, cases.df))});
    };
    return {limits([k](double ratio) { return (ratio - 1) / (ratio + k - 1); }),
            limits([](double ratio) { return 1 - 1 / ratio; })};
}

IntraclassModel withRandomRaters(const RowsByColumns &anova) {
    const double n = anova.rows.df + 1, k = anova.columns.df + 1;
    const double cases = anova.rows.meanSquare(), error = anova.error.meanSquare();
    const double noise = k * anova.columns.meanSquare() + (k * n - k - n) * error;
    const auto correlation = [&](double ofCases) { return n * (ofCases - error) / (noise + n * ofCases); };

    const double r = correlation(cases);
    const double ofRaters = k * r * anova.columns.f, ofError = n * (1 + (k - 1) * r) - k * r;
    const double v = anova.error.df * std::pow(ofRaters + ofError, 2) // Satterthwaite's degrees of freedom
                   / ((n - 1) * ofRaters * ofRaters + ofError * ofError);
    if (!(v >= 1)) return modelOf({r}, k);
    return modelOf({r, correlation(cases / upperF(n - 1, v)), correlation(cases * upperF(v, n - 1))}, k);
}

} // namespace

std::array<IntraclassModel, 3> intraclassCorrelations(const RowsByColumns &anova) {
    const double k = anova.columns.df + 1;
    return {againstError(anova.rows, anova.columns + anova.error, k), withRandomRaters(anova),
            againstError(anova.rows, anova.error, k)};
}

} // namespace univariate
