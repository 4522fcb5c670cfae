/*
 * Fits the parameters of a built-in curve to data points by damped least squares, starting from
 * the values in par and writing the result back there. Each outer pass differentiates the
 * residuals numerically, factors that Jacobian with column pivoting and rotates the residuals
 * along with it. An inner loop then seeks a step that fits the trust radius, tries it, and keeps
 * or undoes it by comparing the real reduction with the predicted one. The factors, the pivot
 * order, the radius and the damping are shared state, so the calls depend on the order in iterate.
 */
#include "numerics/fitting/levenberg.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>

// The published MINPACK algorithm (Moré, Garbow and Hillstrom): lmdif, lmpar, qrfac, qrsolv and enorm.

namespace num {

double curveValue(CurveModel model, const std::vector<double> &par, double x) {
    constexpr double largestExponent = 70;
    switch (model) {
    case CurveModel::power:
        return par[0] * std::pow(x, par[1]) + par[2];
    case CurveModel::exponential:
        return par[0] * std::exp(par[1] * x) + par[2];
    case CurveModel::vonBertalanffy:
        return par[0] * (1 - par[1] * std::exp(-par[2] * x));
    case CurveModel::michaelisMenten:
        return par[0] * x / (par[1] + x);
    case CurveModel::logistic:
        return par[0] / (1 + par[1] * std::exp(-par[2] * x));
    case CurveModel::gompertz: {
        // Both exponents are capped at 70, so neither exponential exceeds about 2.5e30, however
        // wild the trial parameters are.
        const double inner = std::exp(std::min(par[2] * x, largestExponent));
        return par[0] * std::exp(std::min(par[1] * inner, largestExponent));
    }
    case CurveModel::gaussian:
        return par[0] * std::exp(-(x - par[1]) * (x - par[1]) / (2 * par[2] * par[2]));
    case CurveModel::hill:
        return par[3] + (par[0] - par[3]) / (1 + std::pow(par[1] / x, par[2]));
    }
    return 0;
}

namespace {

constexpr double machinePrecision = 5.55e-17;
constexpr double smallestNorm = 9.9e-324;

using Numbers = std::vector<double>;
using Columns = std::vector<Numbers>;

// Rescales by the largest element only when the plain sum overflowed or came near underflow. For
// 3e200 and 4e200 the sum is infinite; scaled it is 0.5625 + 1, whose root 1.25 times 4e200 gives
// 5e200. All zeros return 0 before the division.
double euclidnorm(const double *x, std::size_t n) {
    double sum = 0, largest = 0;
    for (std::size_t i = 0; i < n; ++i) {
        sum += x[i] * x[i];
        largest = std::max(largest, std::abs(x[i]));
    }
    const bool outOfRange = sum < 1e-280 || std::isinf(sum);
    if (!outOfRange || largest == 0) return std::sqrt(sum);
    sum = 0;
    for (std::size_t i = 0; i < n; ++i) sum += (x[i] / largest) * (x[i] / largest);
    return largest * std::sqrt(sum);
}

double euclidnorm(const Numbers &x) { return euclidnorm(x.data(), x.size()); }

Numbers operator*(const Numbers &x, const Numbers &y) {
    Numbers result(x.size());
    std::transform(x.begin(), x.end(), y.begin(), result.begin(), std::multiplies());
    return result;
}

class Fit {
public:
    Fit(int npar, Numbers &par, Values xdata, Values ydata, CurveModel model, const LevenbergControl &control)
        : n(static_cast<std::size_t>(npar)),
          m(static_cast<std::size_t>(xdata.size())),
          par(par),
          xdata(xdata),
          ydata(ydata),
          model(model),
          control(control),
          maxfev(control.maxcall * (npar + 1)) {}

    LevenbergStatus run() {
        status.info = iterate();
        return status;
    }

private:
    Numbers residuals();
    void computeJacobian();
    void qrfactor();
    void applyReflections();
    double gradientNorm() const;
    void solveTriangular(Numbers &x, std::size_t size) const;
    Numbers qrsolve(const Numbers &scale);
    Numbers levenbergparameter();
    LevenbergOutcome iterate();

    // A negative npar turns into a huge n, which iterate rejects because m is smaller.
    const std::size_t n, m;
    Numbers &par;
    const Values xdata, ydata;
    const CurveModel model;
    const LevenbergControl &control;
    const int maxfev;
    LevenbergStatus status;

    Numbers fvec;
    Columns fjac;                  // the Jacobian by columns, then its factors
    std::vector<std::size_t> ipvt; // the column that each factor column came from
    Numbers rdiag, acnorm;         // the diagonal of R, the lengths of the Jacobian's columns
    Numbers diag, qtf, sdiag;
    double delta = 0, factor = 0; // the trust radius and the Levenberg-Marquardt parameter
};

// The sign is data minus curve, so the Jacobian is that of the residuals and iterate subtracts its
// steps. Values count from 1, the vectors here from 0.
Numbers Fit::residuals() {
    ++status.nfev;
    Numbers result(m);
    for (std::size_t i = 0; i < m; ++i) {
        const int point = static_cast<int>(i) + 1;
        result[i] = ydata[point] - curveValue(model, par, xdata[point]);
    }
    return result;
}

// Forward differences, which need fvec to hold the residuals at par. With the default epsilon eps
// is 1e-7, so a parameter of 2 moves by 2e-7 and one of 0 by 1e-14.
void Fit::computeJacobian() {
    const double eps = std::sqrt(std::max(control.epsilon, machinePrecision));
    fjac.resize(n);
    for (std::size_t j = 0; j < n; ++j) {
        const double old = par[j], step = std::max(eps * eps, eps * std::abs(old));
        par[j] = old + step;
        fjac[j] = residuals();
        par[j] = old;
        for (std::size_t i = 0; i < m; ++i) fjac[j][i] = (fjac[j][i] - fvec[i]) / step;
    }
}

// Householder factorisation, the longest remaining column first.
void Fit::qrfactor() {
    ipvt.resize(n);
    std::iota(ipvt.begin(), ipvt.end(), std::size_t(0));
    acnorm.resize(n);
    std::transform(fjac.begin(), fjac.end(), acnorm.begin(), [](const Numbers &x) { return euclidnorm(x); });
    // rdiag holds the running lengths of the columns below the finished rows, computed the lengths
    // when last measured afresh.
    rdiag = acnorm;
    Numbers computed = acnorm;
    for (std::size_t j = 0; j < n; ++j) {
        const auto longest = std::max_element(rdiag.begin() + std::ptrdiff_t(j), rdiag.end());
        const auto pivot = static_cast<std::size_t>(longest - rdiag.begin());
        if (pivot != j) {
            std::swap(fjac[j], fjac[pivot]);
            std::swap(ipvt[j], ipvt[pivot]);
            rdiag[pivot] = rdiag[j];
            computed[pivot] = computed[j];
        }
        Numbers &u = fjac[j];
        double length = euclidnorm(&u[j], m - j);
        rdiag[j] = 0;
        if (length == 0) continue;
        // The length takes the sign of u[j], so that adding 1 below can't cancel. A column (3, 4)
        // becomes (1.6, 0.8), with -5 on the diagonal of R.
        if (u[j] < 0) length = -length;
        for (std::size_t i = j; i < m; ++i) u[i] /= length;
        u[j] += 1;
        rdiag[j] = -length;
        for (std::size_t k = j + 1; k < n; ++k) {
            Numbers &column = fjac[k];
            double sum = 0;
            for (std::size_t i = j; i < m; ++i) sum += u[i] * column[i];
            for (std::size_t i = j; i < m; ++i) column[i] -= sum / u[j] * u[i];
            if (rdiag[k] == 0) continue;
            const double ratio = column[j] / rdiag[k];
            // Updates the length without a new sum: a column of length 5 that gives up an element
            // of 3 keeps 4. Once only about 3e-8 of the last measured length is left, rounding
            // dominates and it is measured again.
            rdiag[k] *= std::sqrt(std::max(0.0, 1 - ratio * ratio));
            const double left = rdiag[k] / computed[k];
            if (0.05 * left * left > machinePrecision) continue;
            computed[k] = rdiag[k] = euclidnorm(column.data() + j + 1, m - j - 1);
        }
    }
}

// qtf = the first elements of Q' fvec; the diagonal of R takes its place in fjac.
void Fit::applyReflections() {
    Numbers rotated = fvec;
    for (std::size_t j = 0; j < n; ++j) {
        Numbers &u = fjac[j];
        // A column that qrfactor found to be zero has no reflection, and would divide by 0.
        if (u[j] != 0) {
            double sum = 0;
            for (std::size_t i = j; i < m; ++i) sum += u[i] * rotated[i];
            for (std::size_t i = j; i < m; ++i) rotated[i] -= sum / u[j] * u[i];
        }
        // This overwrites the head of the reflection, so the loop can run only once for each
        // factorisation.
        u[j] = rdiag[j];
    }
    qtf.assign(rotated.begin(), rotated.begin() + std::ptrdiff_t(n));
}

// The largest cosine between the residuals and a column of the Jacobian, taken from R and qtf
// because the factorisation overwrote the Jacobian. Columns of zeros have no direction and are
// passed over.
double Fit::gradientNorm() const {
    double norm = 0;
    for (std::size_t j = 0; j < n; ++j) {
        if (acnorm[ipvt[j]] == 0) continue;
        double sum = 0;
        for (std::size_t i = 0; i <= j; ++i) sum += fjac[j][i] * qtf[i];
        const double cosine = std::abs(sum / acnorm[ipvt[j]] / status.fnorm);
        // std::max would drop a NaN; returned, it fails the test against gtol and the fit goes on.
        if (std::isnan(cosine)) return cosine;
        norm = std::max(norm, cosine);
    }
    return norm;
}

// Solves R x = x for the leading part of R; the other elements become 0.
void Fit::solveTriangular(Numbers &x, std::size_t size) const {
    std::fill(x.begin() + std::ptrdiff_t(size), x.end(), 0.0);
    for (std::size_t j = size; j-- > 0;) {
        x[j] /= fjac[j][j];
        for (std::size_t i = 0; i < j; ++i) x[i] -= fjac[j][i] * x[j];
    }
}

// The least-squares solution with the diagonal matrix scale below the Jacobian. Leaves the transposed factor
// of the enlarged system below the diagonal of fjac, and its diagonal in sdiag.
Numbers Fit::qrsolve(const Numbers &scale) {
    Numbers right = qtf, diagonal(n);
    sdiag.assign(n, 0);
    for (std::size_t j = 0; j < n; ++j) {
        // The rotations work on this copy of R in the lower triangle. R above the diagonal stays
        // intact, so that levenbergparameter can call again with another scale.
        for (std::size_t i = j; i < n; ++i) fjac[j][i] = fjac[i][j];
        diagonal[j] = fjac[j][j];
    }
    for (std::size_t j = 0; j < n; ++j) {
        if (scale[ipvt[j]] != 0) {
            std::fill(sdiag.begin() + std::ptrdiff_t(j), sdiag.end(), 0.0);
            // One row of the scale matrix is rotated into the triangle; extra is its right-hand
            // side. A diagonal of 3 and a scale of 4 give c = 0.6 and s = 0.8, so the diagonal
            // becomes 5 and the row's element 0.
            sdiag[j] = scale[ipvt[j]];
            double extra = 0;
            for (std::size_t k = j; k < n; ++k) {
                if (sdiag[k] == 0) continue;
                const double length = std::hypot(fjac[k][k], sdiag[k]);
                const double c = fjac[k][k] / length, s = sdiag[k] / length;
                const double old = right[k];
                right[k] = c * old + s * extra;
                extra = c * extra - s * old;
                for (std::size_t i = k; i < n; ++i) {
                    const double element = fjac[k][i];
                    fjac[k][i] = c * element + s * sdiag[i];
                    sdiag[i] = c * sdiag[i] - s * element;
                }
            }
        }
        sdiag[j] = fjac[j][j];
        fjac[j][j] = diagonal[j];
    }

    // From the first zero on the diagonal the unknowns stay 0, which avoids dividing by it.
    const auto singular = std::find(sdiag.begin(), sdiag.end(), 0.0);
    const auto rank = static_cast<std::size_t>(singular - sdiag.begin());
    Numbers x(n);
    for (std::size_t j = rank; j-- > 0;) {
        double sum = right[j];
        for (std::size_t i = j + 1; i < rank; ++i) sum -= fjac[j][i] * right[i];
        x[ipvt[j]] = right[j] = sum / sdiag[j];
    }
    return x;
}

// The step within the trust radius; sets the parameter that keeps it there.
Numbers Fit::levenbergparameter() {
    constexpr double tolerance = 0.1;
    constexpr int lastSolve = 10;
    std::size_t rank = 0;
    while (rank < n && fjac[rank][rank] != 0) ++rank;
    // The undamped step comes first, with 0 for the unknowns beyond the rank. It is taken when its
    // scaled length is at most 1.1 delta.
    Numbers solution = qtf, x(n);
    solveTriangular(solution, rank);
    for (std::size_t j = 0; j < n; ++j) x[ipvt[j]] = solution[j];
    Numbers scaled = diag * x;
    double length = euclidnorm(scaled);
    double excess = length - delta;
    if (excess <= tolerance * delta) {
        factor = 0;
        return x;
    }

    Numbers correction(n);
    const auto scaleCorrection = [&] {
        for (std::size_t j = 0; j < n; ++j) correction[j] = diag[ipvt[j]] * scaled[ipvt[j]] / length;
    };
    const auto newton = [&] {
        const double size = euclidnorm(correction);
        return excess / delta / size / size;
    };
    // A Newton step from 0 gives the lower bound of the factor, but needs the whole of R to be
    // invertible; otherwise the bound is 0.
    double lower = 0;
    if (rank == n) {
        scaleCorrection();
        for (std::size_t j = 0; j < n; ++j) {
            for (std::size_t i = 0; i < j; ++i) correction[j] -= fjac[j][i] * correction[i];
            correction[j] /= fjac[j][j];
        }
        lower = newton();
    }
    Numbers gradient(n);
    for (std::size_t j = 0; j < n; ++j) {
        for (std::size_t i = 0; i <= j; ++i) gradient[j] += fjac[j][i] * qtf[i];
        gradient[j] /= diag[ipvt[j]];
    }
    const double gradientLength = euclidnorm(gradient);
    // The scaled step is at most gradientLength / factor long, so from this factor on it fits the
    // radius.
    double upper = gradientLength / delta;
    if (upper == 0) upper = smallestNorm / std::min(delta, tolerance);
    factor = std::min(std::max(factor, lower), upper);
    if (factor == 0) factor = gradientLength / length;

    for (int count = 0;; ++count) {
        if (factor == 0) factor = std::max(smallestNorm, 0.001 * upper);
        Numbers scale = diag;
        for (double &value : scale) value *= std::sqrt(factor);
        x = qrsolve(scale);
        scaled = diag * x;
        length = euclidnorm(scaled);
        const double former = excess;
        excess = length - delta;
        // Without a lower bound, a step that was already too short and has not grown is accepted.
        // The count allows at most 11 solves.
        const bool stuck = lower == 0 && excess <= former && former < 0;
        if (std::abs(excess) <= tolerance * delta || stuck || count == lastSolve) return x;

        scaleCorrection();
        // Forward substitution with the factor that qrsolve has just left in fjac and sdiag, so it
        // must follow that call.
        for (std::size_t j = 0; j < n; ++j) {
            correction[j] /= sdiag[j];
            for (std::size_t i = j + 1; i < n; ++i) correction[i] -= fjac[j][i] * correction[j];
        }
        if (excess > 0) lower = std::max(lower, factor);
        if (excess < 0) upper = std::min(upper, factor);
        factor = std::max(lower, factor + newton());
    }
}

LevenbergOutcome Fit::iterate() {
    using enum LevenbergOutcome;
    const auto &[ftol, xtol, gtol, epsilon, stepbound, maxcall, scale_diag] = control;
    if (n < 1 || m < n || ftol < 0 || xtol < 0 || gtol < 0 || maxfev < 1 || stepbound <= 0)
        return improperInput;
    fvec = residuals();
    double &fnorm = status.fnorm;
    fnorm = euclidnorm(fvec);
    // fnorm is a divisor from here on, so a zero has to end the fit.
    if (fnorm <= smallestNorm) return exactFit;

    diag.assign(n, 1);
    double xnorm = 0;
    const auto scaledNorm = [&] {
        return euclidnorm(diag * Numbers(par.begin(), par.begin() + std::ptrdiff_t(n)));
    };
    for (bool first = true;; first = false) {
        computeJacobian();
        qrfactor();
        if (scale_diag)
            for (std::size_t j = 0; j < n; ++j) {
                if (first) diag[j] = acnorm[j] != 0 ? acnorm[j] : 1;
                // The scales never shrink from pass to pass, and a column of zeros starts at 1, so
                // that diag can be divided by.
                diag[j] = std::max(diag[j], acnorm[j]);
            }
        if (first) {
            xnorm = scaledNorm();
            delta = xnorm != 0 ? stepbound * xnorm : stepbound;
        }
        applyReflections();
        const double gnorm = gradientNorm();
        if (gnorm <= gtol) return orthogonal;

        double ratio = 0;
        do {
            const Numbers step = levenbergparameter();
            const double pnorm = euclidnorm(diag * step);
            // True for the first trial only, when one start and n derivatives have been counted:
            // the radius comes down to the step's own length.
            if (status.nfev <= static_cast<int>(n) + 1) delta = std::min(delta, pnorm);
            const Numbers old = par;
            for (std::size_t j = 0; j < n; ++j) par[j] -= step[j];
            Numbers trial = residuals();
            const double fnorm1 = euclidnorm(trial);

            const double relative = fnorm1 / fnorm;
            // The relative drop in the sum of squares: from a norm of 10 to 8 it is 1 - 0.64 =
            // 0.36. A norm ten times larger, or NaN, counts as -1 and the step is undone.
            const double actred = 0.1 * fnorm1 < fnorm ? 1 - relative * relative : -1;
            Numbers predicted(n);
            for (std::size_t j = 0; j < n; ++j)
                for (std::size_t i = 0; i <= j; ++i) predicted[i] -= fjac[j][i] * step[ipvt[j]];
            const double temp1 = euclidnorm(predicted) / fnorm, temp2 = std::sqrt(factor) * pnorm / fnorm;
            const double prered = temp1 * temp1 + 2 * temp2 * temp2;
            const double dirder = -(temp1 * temp1 + temp2 * temp2);
            ratio = prered != 0 ? actred / prered : 0;

            if (ratio <= 0.25) {
                // The radius shrinks by a factor from 0.1 to 0.5, and the damping grows to match.
                // With actred = -0.44 and dirder = -0.22 it is 0.5 * 0.22 / 0.44 = 0.25.
                double shrink = actred >= 0 ? 0.5 : 0.5 * dirder / (dirder + 0.5 * actred);
                if (0.1 * fnorm1 >= fnorm || shrink < 0.1) shrink = 0.1;
                delta = shrink * std::min(delta, pnorm / 0.1);
                factor /= shrink;
            } else if (factor == 0 || ratio >= 0.75) {
                delta = pnorm / 0.5;
                factor *= 0.5;
            }
            // par, fvec, xnorm and fnorm must change together. After a rejected step the factors
            // still hold, so the inner loop tries again without a new Jacobian.
            if (ratio >= 0.0001) {
                fvec = std::move(trial);
                xnorm = scaledNorm();
                fnorm = fnorm1;
            } else {
                par = old;
            }

            if (fnorm <= smallestNorm) return exactFit;
            const auto reduced = [&](double tol) {
                return std::abs(actred) <= tol && prered <= tol && ratio / 2 <= 1;
            };
            const bool small = delta <= xtol * xnorm;
            if (reduced(ftol)) return small ? bothConverged : sumConverged;
            if (small) return parametersConverged;
            // Asked only after a trial, so the derivatives can carry nfev past maxfev. Convergence
            // is tested first and wins on the last call.
            if (status.nfev >= maxfev) return callsExhausted;
            // This and the next two outcomes need a tolerance below machinePrecision; otherwise an
            // earlier test has already ended the fit.
            if (reduced(machinePrecision)) return ftolTooSmall;
            if (delta <= machinePrecision * xnorm) return xtolTooSmall;
            if (gnorm <= machinePrecision) return gtolTooSmall;
        } while (ratio < 0.0001);
    }
}

} // namespace

LevenbergStatus levenbergfit(int npar, std::vector<double> &par, Values xdata, Values ydata, CurveModel model,
                             const LevenbergControl &control) {
    // After improperInput par is untouched and fnorm is 0, so read info before fnorm.
    return Fit(npar, par, xdata, ydata, model, control).run();
}

} // namespace num
