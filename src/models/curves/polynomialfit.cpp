/*
 * Fits a polynomial in z = (x - centre) / scale by singular value decomposition, then converts the
 * coefficients to powers of x for display. Evaluation stays in z and in extended precision, where
 * large x lose less to cancellation.
 */
#include "models/curves/polynomialfit.h"

#include "numerics/distributions/distributions.h"
#include "numerics/fitting/leastsquares.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>

namespace models {

namespace {

// Dividing by powers of the scale leaves a polynomial in x - centre, which repeated synthetic
// division then shifts to x. With centre 2 and scale 1, the coefficients 1, 0, 1 become 5, -2, 1
// and then 5, -4, 1.
TarrayD coefficientsOfX(const PolynomialFit &fit) {
    const int terms = fit.standardised.size();
    num::TarrayE a = fit.standardised;
    for (int j = 2; j <= terms; ++j) a[j] /= std::pow(static_cast<long double>(fit.scale), j - 1);
    for (int lowest = 1; lowest < terms; ++lowest)
        for (int j = terms - 1; j >= lowest; --j) a[j] -= fit.centre * a[j + 1];
    TarrayD result(terms);
    std::copy(a.begin(), a.end(), result.begin());
    return result;
}

} // namespace

double PolynomialFit::operator()(double x) const {
    const long double z = (static_cast<long double>(x) - centre) / scale;
    long double sum = 0;
    for (int j = standardised.size(); j >= 1; --j) sum = sum * z + standardised[j];
    return static_cast<double>(sum);
}

PolynomialFit fitPolynomial(const Points &points, int order, bool zeroConstant, num::Context &context) {
    constexpr double roundingLevel = 1e-16; // of singular values in extended precision
    const int n = points.size(), terms = order + 1;
    PolynomialFit fit;
    fit.centre = zeroConstant ? 0 : num::mean(points.x);
    // Without a constant x may not be shifted, so the scale is the spread about zero, from
    // deviation and mean together.
    fit.scale = std::hypot(num::stdev(points.x), zeroConstant ? num::mean(points.x) : 0);
    const double meany = zeroConstant ? 0 : num::mean(points.y);
    const auto func = [&](double x, num::View<long double> powers) {
        const long double z = (static_cast<long double>(x) - fit.centre) / fit.scale;
        // Without a constant the first column is z itself, so the solution has one coefficient
        // fewer.
        for (int j = 1; j <= powers.size(); ++j) powers[j] = j > 1 ? powers[j - 1] * z : zeroConstant ? z : 1;
    };
    const auto solved = num::svdfit<long double>(points.x, less(points.y, meany),
                                                 zeroConstant ? order : terms, func, context, roundingLevel);
    if (solved.a.empty()) return fit;
    fit.standardised.resize(terms);
    // Aligned at the end, so that the highest power comes last and a missing constant leaves the
    // first place free.
    std::copy_backward(solved.a.begin(), solved.a.end(), fit.standardised.end());
    fit.standardised[1] += meany;
    fit.a = coefficientsOfX(fit);

    const double deviance = akaikeDeviance(solved.chisq, points.y);
    // A deviance that is not a number is taken as an exact fit: the residual sum becomes 0, and F
    // and p stay unavailable.
    const bool exact = std::isnan(deviance);
    fit.chisq = exact ? 0 : solved.chisq;
    fit.aicc = deviance + akaikePenalty(terms, n);
    if (n > terms + 1) fit.aic = deviance + 2 * terms;
    if (!allEqual(points.y)) fit.r2 = solved.r2;
    if (n > terms && !exact) {
        fit.F = std::max(solved.F, 0.0);
        fit.p = num::pFisher(fit.F, order, n - terms);
    }
    return fit;
}

} // namespace models
