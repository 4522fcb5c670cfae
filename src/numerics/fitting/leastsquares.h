// Linear least squares on any basis.
#pragma once

#include "numerics/linearalgebra/svd.h"

#include <algorithm>

namespace num {

template <class Real> struct LinearFit {
    Vector<Real> a;   // the coefficients; empty when the decomposition failed
    int rank = 0;     // how many of them the data determine
    double chisq = 0; // the sum of squared residuals
    double r2 = 0;    // 0 when all y are equal
    double F = 0;     // 0 then and without degrees of freedom, missing for an exact fit
};

// Fits ma coefficients by singular values: func(x, p) writes the basis functions at x into p[1..ma]. Real is
// double, or long double for extended precision: svdfit<long double>(x, y, 3, func, context). Singular values
// below relativeCutoff times the largest are left out.
template <class Real, class Data, class Basis>
LinearFit<Real> svdfit(const Data &x, const Data &y, int ma, Basis func, Context &context,
                       double relativeCutoff = 1e-5) {
    const int ndata = x.size();
    Matrix<Real> design(ndata, ma), v;
    Vector<Real> w, b(ndata);
    Real mean = 0; // from the differences, so that equal y have exactly that mean
    for (int i = 1; i <= ndata; ++i) {
        func(x[i], design[i]);
        b[i] = y[i];
        mean += (b[i] - b[1]) / ndata;
    }
    if (ndata > 0) mean += b[1];
    Matrix<Real> u = design;
    LinearFit<Real> fit;
    if (!svdcmp(u, w, v, context)) return fit;
    const Real largest = *std::max_element(w.begin(), w.end());
    for (Real &value : w)
        if (value < relativeCutoff * largest) value = 0;
    fit.rank = ma - static_cast<int>(std::count(w.begin(), w.end(), 0));
    fit.a = svbksb(u, w, v, b);

    Real chisq = 0, total = 0;
    for (int i = 1; i <= ndata; ++i) {
        Real residual = b[i];
        for (int j = 1; j <= ma; ++j) residual -= fit.a[j] * design[i][j];
        chisq += residual * residual;
        total += (b[i] - mean) * (b[i] - mean);
    }
    fit.chisq = chisq;
    if (total == 0) return fit;
    fit.r2 = 1 - chisq / total;
    if (const int df = fit.rank - 1; df > 0 && ndata > fit.rank)
        fit.F = chisq > 0 ? ((total - chisq) / df) / (chisq / (ndata - fit.rank)) : missing;
    return fit;
}

} // namespace num
