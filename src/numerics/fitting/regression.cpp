/*
 * Fits the columns of y on those of x and a constant, and tests the fit. regress centres both,
 * turns x into orthonormal columns by a singular value decomposition, projects y on these and maps
 * the projections back to slopes. The tests take the Regression it returns, pick the dependent
 * variables with something of their own, and set the cross products of effects against those of
 * the residuals.
 */
#include "numerics/fitting/regression.h"

#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/statistics/centring.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"

#include <algorithm>
#include <cmath>

namespace num {

namespace {

// The independent variables as orthonormal columns u, and the matrix that turns coefficients of u into those
// of the variables.
struct Basis {
    TarrayDD u, toVariables;
};

// With S the scales, the decomposition gives centred * S = u * W * v', hence centred * (S v / W) =
// u. The matrix in brackets becomes toVariables, and u is read from where centred was.
std::optional<Basis> orthonormalBasis(TarrayDD centred, const TarrayD &rounding, Context &context) {
    const int m = centred.columns();
    TarrayD scales = columnDeviations(centred, rounding), w;
    double cutoff = 1e-10;
    for (int j = 1; j <= m; ++j) {
        if (!(scales[j] > 0)) return {};
        scales[j] = 1 / scales[j];
        // A column with rounding 1e-6 and deviation 0.01 has a relative error of 1e-4 once scaled,
        // which lifts the cutoff from 1e-10 to 1e-4.
        cutoff = std::max(cutoff, rounding[j] * scales[j]);
    }
    scaleColumns(centred, scales);
    TarrayDD v;
    if (!svdcmp(centred, w, v, context)) return {};
    const auto [smallest, largest] = std::minmax_element(w.begin(), w.end());
    // A column that follows from others leaves a singular value near 0. Past this check w[k] can't
    // be 0 in the division below.
    if (*smallest <= cutoff * *largest) return {};
    for (int j = 1; j <= m; ++j)
        for (int k = 1; k <= m; ++k) v[j][k] *= scales[j] / w[k];
    return Basis{std::move(centred), std::move(v)};
}

// The inverse of the centred cross products is toVariables times its transpose. Its diagonal
// serves the slopes; the constant gets 1/n plus the same form taken at the means. For x = 1, 2, 3
// the slope has 1/2 and the constant 1/3 + 2 * 2 / 2 = 2.33.
TarrayD varianceFactors(const Basis &basis, const TarrayD &means) {
    const int m = means.size();
    TarrayD factors(m + 1);
    factors[1] = 1.0 / basis.u.rows();
    for (int k = 1; k <= m; ++k) {
        double atMeans = 0;
        for (int j = 1; j <= m; ++j) {
            factors[j + 1] += basis.toVariables[j][k] * basis.toVariables[j][k];
            atMeans += means[j] * basis.toVariables[j][k];
        }
        factors[1] += atMeans * atMeans;
    }
    return factors;
}

// The dependent variables that Wilks' test is made on: a constant one, or one that follows from those before
// it, carries nothing.
TarrayI testedVariables(const Regression &fit) {
    const TarrayDD residuals = transposed(fit.residuals), explained = transposed(fit.explained);
    std::vector<TarrayD> axes; // orthonormal
    TarrayI tested;
    // One variable more than df is enough to stop at, since both callers then give up.
    for (int k = 1; k <= residuals.rows() && tested.size() <= fit.df; ++k) {
        TarrayD own(residuals[k]);
        addScaled(own, 1, explained[k]);
        const double all = dot(own, own);
        for (int pass = 0; pass < 2; ++pass) // the second takes what rounding left
            for (const TarrayD &axis : axes) addScaled(own, -dot(own, axis), axis);
        const double left = dot(own, own);
        if (!(left > leastOwnPart * all)) continue;
        for (double &value : own) value /= std::sqrt(left);
        axes.push_back(std::move(own));
        tested.push_back(k);
    }
    return tested;
}

void addResiduals(Regression &fit, const TarrayDD &centred, const TarrayD &rounding) {
    const int n = centred.rows(), q = centred.columns();
    fit.residuals = centred;
    fit.residualSS = fit.explainedSS = TarrayD(q);
    for (int i = 1; i <= n; ++i)
        for (int k = 1; k <= q; ++k) {
            const double residual = fit.residuals[i][k] -= fit.explained[i][k];
            fit.residualSS[k] += residual * residual;
            fit.explainedSS[k] += fit.explained[i][k] * fit.explained[i][k];
        }
    for (int k = 1; k <= q; ++k) {
        // Residuals whose root mean square is within rounding are only noise. Exact zeros keep
        // them from passing for a small but real error.
        if (std::sqrt(fit.residualSS[k] / n) > rounding[k]) continue;
        fit.residualSS[k] = 0;
        for (int i = 1; i <= n; ++i) fit.residuals[i][k] = 0;
    }
}

} // namespace

std::optional<Regression> regress(TarrayDD x, TarrayDD y, Context &context) {
    const int m = x.columns(), q = y.columns();
    const TarrayD meansX = columnMeans(x), meansY = columnMeans(y), roundingX = roundingErrors(x);
    TarrayD roundingY = roundingErrors(y);
    centre(x);
    centre(y);
    TarrayD varying = columnDeviations(y, roundingY);
    // Becomes 1 or 0: scaling then keeps a varying column and makes a constant one exactly 0.
    for (double &value : varying) value = value > 0;
    scaleColumns(y, varying);
    const auto basis = orthonormalBasis(std::move(x), roundingX, context);
    if (!basis) return {};

    const TarrayDD projections = crossProducts(basis->u, y);
    const TarrayDD slopes = product(basis->toVariables, projections);
    Regression fit;
    fit.df = y.rows() - m - 1;
    fit.varianceFactors = varianceFactors(*basis, meansX);
    fit.explained = product(basis->u, projections);
    fit.coefficients = fit.standardErrors = TarrayDD(m + 1, q);
    for (int k = 1; k <= q; ++k) {
        fit.coefficients[1][k] = meansY[k];
        for (int j = 1; j <= m; ++j) {
            fit.coefficients[j + 1][k] = slopes[j][k];
            // The fit passes through the means: mean y 10, slope 3 and mean x 2 leave a constant
            // of 4.
            fit.coefficients[1][k] -= slopes[j][k] * meansX[j];
            roundingY[k] += std::abs(slopes[j][k]) * roundingX[j];
        }
    }
    addResiduals(fit, y, roundingY);
    for (int j = 1; j <= m + 1; ++j)
        for (int k = 1; k <= q; ++k)
            fit.standardErrors[j][k] = std::sqrt(fit.varianceFactors[j] * fit.residualSS[k] / fit.df);
    return fit;
}

WilksTest testRegression(const Regression &fit) {
    const int m = fit.coefficients.rows() - 1, q = fit.coefficients.columns();
    const TarrayI tested = testedVariables(fit);
    if (tested.empty() || fit.df < tested.size()) return raoTest(NAN, q, m, fit.df);
    return wilksTest(crossProducts(columnsInOrder(fit.residuals, tested)),
                     crossProducts(columnsInOrder(fit.explained, tested)), m, fit.df);
}

std::vector<WilksTest> testEachIndependent(const Regression &fit) {
    const int m = fit.coefficients.rows() - 1, q = fit.coefficients.columns();
    const TarrayI tested = testedVariables(fit);
    if (tested.empty() || fit.df < tested.size())
        return std::vector(std::size_t(m), raoTest(NAN, q, 1, fit.df));
    const TarrayDD error = crossProducts(columnsInOrder(fit.residuals, tested));
    std::vector<WilksTest> tests;
    for (int j = 2; j <= m + 1; ++j) {
        // The square of an effect is the sum of squares lost by leaving that variable out: slope 3
        // and factor 1/2 give 9 * 2 = 18. A single row means one degree of freedom.
        TarrayDD effect(1, tested.size());
        for (int k = 1; k <= tested.size(); ++k)
            effect[1][k] = fit.coefficients[j][tested[k]] / std::sqrt(fit.varianceFactors[j]);
        tests.push_back(wilksTest(error, crossProducts(effect), 1, fit.df));
    }
    return tests;
}

} // namespace num
