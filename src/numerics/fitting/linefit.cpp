/*
 * Fits a straight line by weighted least squares in three passes over the complete pairs: one for
 * the means, one for the sums around them and around the origin, one for the residuals. Both
 * linfit functions go through fit; without sig the weights are 1, and the errors are scaled
 * afterwards by the scatter of the residuals.
 */
#include "numerics/fitting/linefit.h"

#include "numerics/distributions/distributions.h"

#include <cmath>

namespace num {

namespace {

// The weight of a pair is 1 without sig.
template <class Use> void forEachPair(Values x, Values y, Values sig, Use use) {
    for (int i = 1; i <= x.size(); ++i)
        if (!isMissing(x[i]) && !isMissing(y[i])) use(x[i], y[i], sig.size() ? 1 / (sig[i] * sig[i]) : 1);
}

std::optional<Line> fit(Values x, Values y, Values sig, bool zerointercept) {
    // Means are formed from differences, so that equal x have no spread at all.
    double x0 = 0, y0 = 0, ss = 0, dx = 0, dy = 0;
    // Counts the pairs used; the first one supplies the origin x0, y0 of the differences.
    int m = 0;
    forEachPair(x, y, sig, [&](double xi, double yi, double w) {
        if (m++ == 0) {
            x0 = xi;
            y0 = yi;
        }
        ss += w;
        dx += w * (xi - x0);
        dy += w * (yi - y0);
    });
    // Without a complete pair there is no weight to divide by.
    if (ss == 0) return {};
    const double meanx = x0 + dx / ss, meany = y0 + dy / ss;

    double st2 = 0, sty = 0, sxx = 0, sxy = 0;
    forEachPair(x, y, sig, [&](double xi, double yi, double w) {
        st2 += w * (xi - meanx) * (xi - meanx);
        sty += w * (xi - meanx) * (yi - meany);
        sxx += w * xi * xi;
        sxy += w * xi * yi;
    });
    if (st2 == 0) return {};

    Line line;
    line.b = zerointercept ? sxy / sxx : sty / st2;
    line.a = zerointercept ? 0 : meany - line.b * meanx;
    line.siga = zerointercept ? 0 : std::sqrt(1 / ss + meanx * meanx / st2);
    line.sigb = std::sqrt(1 / (zerointercept ? sxx : st2));
    forEachPair(x, y, sig, [&](double xi, double yi, double w) {
        const double residual = yi - line.a - line.b * xi;
        line.chi2 += w * residual * residual;
    });

    // Known deviations already fix the size of the errors, so they aren't rescaled. With two pairs
    // or fewer q keeps its 1.
    if (sig.size()) {
        if (m > 2) line.q = pChiSquare(line.chi2, m - 2);
        return line;
    }
    const double sdev = std::sqrt(line.chi2 / (m - (zerointercept ? 1 : 2)));
    line.siga *= sdev;
    line.sigb *= sdev;
    return line;
}

} // namespace

std::optional<Line> linfit(Values x, Values y, bool zerointercept) { return fit(x, y, {}, zerointercept); }

std::optional<Line> linfit(Values x, Values y, Values sig, bool zerointercept) {
    return fit(x, y, sig, zerointercept);
}

} // namespace num
