/*
 * Estimates power spectra by averaging over several orthogonal tapers. multitap finds the tapers
 * as eigenvectors of a tridiagonal matrix, by bisection for the eigenvalues and inverse iteration
 * for the vectors, and stores their sums and concentrations. mtmspectrum multiplies the data by
 * each taper, transforms the products, and combines them by hires or adaptweights; linefvalues
 * then tests each frequency for a line. Arrays of the type std::vector count from 0 here, but el
 * counts from 1, hence el[k + 1] for taper k.
 */
#include "numerics/statistics/multitaper.h"

#include "numerics/statistics/fourier.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <numeric>
#include <utility>

namespace num {

namespace {

constexpr double pi = std::numbers::pi;
constexpr double epsilon = std::numeric_limits<double>::epsilon();

double squared(double x) { return x * x; }

// A symmetric matrix with the diagonal d; e[i] stands beside d[i - 1] and d[i].
struct Tridiagonal {
    // Both have the same length. e[0] has no neighbour above it and must be 0, so that the loops
    // can treat the first row like the others.
    std::vector<double> d, e;

    std::size_t size() const { return d.size(); }
    // The largest sum of absolute values in a row. No eigenvalue lies outside -norm .. norm, which
    // gives the bisection its starting interval.
    double norm() const {
        double result = 0;
        for (std::size_t i = 0; i < size(); ++i) {
            const double next = i + 1 < size() ? std::abs(e[i + 1]) : 0;
            result = std::max(result, std::abs(d[i]) + std::abs(e[i]) + next);
        }
        return result;
    }
    // Counts the negative pivots in the elimination of matrix - x, which are as many as the
    // eigenvalues below x. For d = {0, 0} and e[1] = 1 the eigenvalues are -1 and 1; with x = 0.5
    // the pivots are -0.5 and 1.5, so the count is 1.
    int eigenvaluesBelow(double x) const {
        int count = 0;
        double pivot = 1;
        for (std::size_t i = 0; i < size(); ++i) {
            pivot = d[i] - x - e[i] * e[i] / pivot;
            // The next row divides by this pivot, so 0 is replaced by a tiny positive number,
            // which doesn't count as negative.
            if (pivot == 0) pivot = epsilon * std::abs(e[i]) + std::numeric_limits<double>::min();
            if (pivot < 0) ++count;
        }
        return count;
    }
};

// The count smallest eigenvalues, by bisection.
std::vector<double> tapereigenvalues(const Tridiagonal &matrix, int count) {
    const double norm = matrix.norm();
    std::vector<double> result;
    // Kept from one eigenvalue to the next: at most k eigenvalues lie below low, which also holds
    // for k + 1. The results therefore ascend.
    double low = -norm;
    for (int k = 0; k < count; ++k) {
        double high = norm;
        // The relative part ends the loop where neighbouring doubles are too coarse for the
        // absolute tolerance.
        while (high - low > 1e-13 + 2 * epsilon * (std::abs(low) + std::abs(high))) {
            const double middle = (low + high) / 2;
            (matrix.eigenvaluesBelow(middle) > k ? high : low) = middle;
        }
        result.push_back((low + high) / 2);
    }
    return result;
}

// Replaces x by the solution y of (matrix - shift) y = x, by elimination with row exchanges.
void solveShifted(const Tridiagonal &matrix, double shift, std::vector<double> &x) {
    const std::size_t n = matrix.size();
    struct Row {
        // The entries from the diagonal rightwards. second is filled only when rows are exchanged,
        // as the lower row reaches one column further.
        double diagonal, next, second;
    };
    std::vector<Row> rows(n);
    const auto original = [&](std::size_t i) {
        return Row{matrix.d[i] - shift, i + 1 < n ? matrix.e[i + 1] : 0, 0};
    };
    rows[0] = original(0);
    for (std::size_t i = 1; i < n; ++i) {
        Row &upper = rows[i - 1];
        const Row own = original(i);
        // The row below, seen from column i - 1, so that its fields line up with those of upper.
        // After the exchange the factor is at most 1 in size, which limits the growth of rounding
        // errors.
        Row lower{matrix.e[i], own.diagonal, own.next};
        if (std::abs(lower.diagonal) > std::abs(upper.diagonal)) {
            std::swap(upper, lower);
            std::swap(x[i - 1], x[i]);
        }
        const double factor = lower.diagonal / upper.diagonal;
        rows[i] = {lower.next - factor * upper.next, lower.second - factor * upper.second, 0};
        x[i] -= factor * x[i - 1];
    }
    // A shift equal to an eigenvalue makes the matrix singular. A tiny pivot keeps the solution
    // finite and very long in the direction of the eigenvector, which is what inverse iteration
    // needs.
    if (rows[n - 1].diagonal == 0) rows[n - 1].diagonal = epsilon * matrix.norm();
    for (std::size_t i = n; i-- > 0;) {
        if (i + 1 < n) x[i] -= rows[i].next * x[i + 1];
        if (i + 2 < n) x[i] -= rows[i].second * x[i + 2];
        x[i] /= rows[i].diagonal;
    }
}

// The eigenvector of an eigenvalue by inverse iteration, with a root mean square of 1.
std::vector<double> tapereigenvector(const Tridiagonal &matrix, double eigenvalue) {
    const auto n = static_cast<double>(matrix.size());
    std::vector<double> x(matrix.size());
    std::iota(x.begin(), x.end(), n); // neither symmetric nor antisymmetric, as the tapers are
    // Each solution strengthens the part along the wanted eigenvector, and scaling keeps the
    // numbers in range. The sign of the result is arbitrary; it cancels later, as the spectra are
    // squared or multiplied by the sum of the same taper.
    for (int i = 0; i < 3; ++i) {
        solveShifted(matrix, eigenvalue, x);
        const double size = std::sqrt(std::inner_product(x.begin(), x.end(), x.begin(), 0.0) / n);
        for (double &value : x) value /= size;
    }
    return x;
}

// The transforms of the tapered data; window k holds frequency i at i + k nfreq.
struct Eigenspectra {
    std::size_t nfreq, nwin;
    std::vector<double> ReSpec, ImSpec, sqr_spec;
};

Eigenspectra eigenspectra(const std::vector<double> &data, const Tapers &tapers, double norm, int klen) {
    const auto npts = static_cast<std::size_t>(tapers.npts);
    const std::size_t nfreq = static_cast<std::size_t>(klen) / 2 + 1;
    Eigenspectra result{nfreq, tapers.tapsum.size(), {}, {}, {}};
    std::vector<double> tapered(npts);
    for (std::size_t k = 0; k < result.nwin; ++k) {
        for (std::size_t j = 0; j < npts; ++j) tapered[j] = data[j] * tapers.tapers[k * npts + j];
        const std::vector<double> amp = taperedspectra(tapered, klen);
        for (std::size_t i = 0; i < nfreq; ++i) {
            // realft packs the two purely real frequencies into the first pair. With klen = 8
            // there are 5 frequencies: 0 comes from amp[0], 4 from amp[1], and 3 from amp[6] and
            // amp[7].
            const bool inner = i > 0 && i < nfreq - 1;
            const double re = i < nfreq - 1 ? amp[2 * i] : amp[1];
            const double im = inner ? amp[2 * i + 1] : 0;
            result.ReSpec.push_back(re);
            result.ImSpec.push_back(im);
            result.sqr_spec.push_back(norm * (re * re + im * im));
        }
    }
    return result;
}

void hires(const Eigenspectra &spectra, const TarrayD &el, MtmSpectrum &result, Context &context) {
    const auto nwin = static_cast<int>(spectra.nwin);
    for (std::size_t j = 0; j < spectra.nfreq; ++j) {
        double sum = 0;
        for (int k = 0; k < nwin; ++k)
            sum += spectra.sqr_spec[j + static_cast<std::size_t>(k) * spectra.nfreq] / (nwin * el[k + 1]);
        // The failure is reported but the loop goes on, so that ospec and dof still get one entry
        // for each frequency.
        if (!(sum > 0)) context.fail("sqrt problem in hires");
        result.ospec.push_back(sum > 0 ? std::sqrt(sum) : sum);
        result.dof.push_back(nwin - 1);
    }
}

// Thomson's adaptive weights.
void adaptweights(const Eigenspectra &spectra, const TarrayD &el, double avar, MtmSpectrum &result) {
    const auto nwin = static_cast<int>(spectra.nwin);
    for (std::size_t j = 0; j < spectra.nfreq; ++j) {
        const auto power = [&](int k) {
            return spectra.sqr_spec[j + static_cast<std::size_t>(k) * spectra.nfreq] / avar;
        };
        // The starting value uses the two most concentrated tapers, so there must be at least two.
        double as = (power(0) + power(1)) / 2;
        // Reads as anew at each call, so the weights follow the iteration. A taper with el = 0.5
        // weighs 0.5 at as = 1 but about 0.0002 at as = 0.01: where the spectrum is weak, leakage
        // from elsewhere would dominate it.
        const auto weight = [&](int k) { return el[k + 1] * squared(as / (el[k + 1] * as + 1 - el[k + 1])); };
        for (int iteration = 0; iteration < 20; ++iteration) {
            double weights = 0, sum = 0;
            for (int k = 0; k < nwin; ++k) {
                weights += weight(k);
                sum += weight(k) * power(k);
            }
            const double ax = sum / weights;
            if (std::abs(ax - as) / as < 0.0003) break;
            as = ax;
        }
        double weights = 0;
        for (int k = 0; k < nwin; ++k) weights += weight(k);
        result.ospec.push_back(as * avar);
        // Equal weights would give 2 for each taper, the real and the imaginary part.
        result.dof.push_back(2 * weights / weight(0));
    }
}

void linefvalues(const Eigenspectra &spectra, const std::vector<double> &tapsum, MtmSpectrum &result) {
    const double s = std::inner_product(tapsum.begin(), tapsum.end(), tapsum.begin(), 0.0);
    for (std::size_t i = 0; i < spectra.nfreq; ++i) {
        double mur = 0, mui = 0, residual = 0;
        for (std::size_t k = 0; k < spectra.nwin; ++k) {
            // mur and mui are the least-squares fit of the transforms to the taper sums, the
            // complex amplitude of a line at this frequency. What the fit leaves over is the
            // residual that F compares it with.
            mur += spectra.ReSpec[i + k * spectra.nfreq] * tapsum[k] / s;
            mui += spectra.ImSpec[i + k * spectra.nfreq] * tapsum[k] / s;
        }
        for (std::size_t k = 0; k < spectra.nwin; ++k) {
            residual += squared(spectra.ReSpec[i + k * spectra.nfreq] - mur * tapsum[k])
                      + squared(spectra.ImSpec[i + k * spectra.nfreq] - mui * tapsum[k]);
        }
        const auto others = static_cast<double>(spectra.nwin - 1);
        result.Fvalues.push_back(others * (mur * mur + mui * mui) * s / residual);
    }
}

// What the squared transforms are divided by.
double divisorOf(MtmNorm inorm, double npts, double dt) {
    switch (inorm) {
    case MtmNorm::npts:
        return npts * npts;
    case MtmNorm::dt:
        // Dividing by this multiplies the squared transform by dt squared.
        return 1 / (dt * dt);
    case MtmNorm::rootnpts:
        return npts;
    case MtmNorm::none:
        break;
    }
    return 1;
}

} // namespace

Tapers multitap(int npts, int nwin, double npi) {
    const double w = npi / npts;
    Tridiagonal matrix;
    for (int i = 0; i < npts; ++i) {
        // The matrix has the Slepian sequences as eigenvectors. All its signs are turned, so the
        // smallest eigenvalues belong to the most concentrated tapers, which come out first. For
        // npts = 4, e is 0, -1.5, -2, -1.5.
        matrix.d.push_back(-std::cos(2 * pi * w) * squared((npts - 1) / 2.0 - i));
        matrix.e.push_back(-0.5 * i * (npts - i));
    }

    Tapers result;
    result.npts = npts;
    for (const double eigenvalue : tapereigenvalues(matrix, nwin)) {
        const std::vector<double> taper = tapereigenvector(matrix, eigenvalue);
        result.tapers.insert(result.tapers.end(), taper.begin(), taper.end());
        result.tapsum.push_back(std::accumulate(taper.begin(), taper.end(), 0.0));
    }

    // Asymptotic concentrations: the first form holds close to 1, the second further down.
    const double dfac = pi * npi;
    const double gamma = std::log(8 * npts * std::sin(2 * pi * w)) + 0.5772156649;
    // c approximates 1 minus the concentration and grows with k. For npi = 2 it is about 0.00006,
    // 0.003, 0.08 and 1.3 for k = 0 to 3; at the last 1 - c is negative and the second form, which
    // lies between 0 and 1, takes over. el thus stays positive, as hires divides by it.
    double c = 4 * std::sqrt(pi * dfac) * std::exp(-2 * dfac);
    for (int k = 0; k < nwin; ++k) {
        const double bh = -2 * pi * (npi - k / 2.0 - 0.25) / gamma;
        result.el.push_back(std::max(1 - c, 1 / (1 + std::exp(pi * bh))));
        c *= 8 * dfac / (k + 1);
    }
    return result;
}

std::vector<double> taperedspectra(std::vector<double> data, int nfft) {
    // nfft must not be below the length of the data, or the resizing would cut values off.
    data.resize(static_cast<std::size_t>(nfft));
    realft({data.data(), nfft}, nfft, 1);
    return data;
}

MtmSpectrum mtmspectrum(const std::vector<double> &data, const Tapers &tapers, MtmKind kind, MtmNorm inorm,
                        double dt, int klen, Context &context) {
    const double divisor = divisorOf(inorm, tapers.npts, dt);
    const Eigenspectra spectra = eigenspectra(data, tapers, 1 / divisor, klen);
    MtmSpectrum result;
    if (kind == MtmKind::highresolution) {
        hires(spectra, tapers.el, result, context);
    } else {
        // Divided like the squared transforms below, this sets the scale for the adaptive weights;
        // adaptweights multiplies its result by it again.
        const double squares =
            std::inner_product(data.begin(), data.begin() + tapers.npts, data.begin(), 0.0);
        adaptweights(spectra, tapers.el, squares / (inorm == MtmNorm::none ? tapers.npts : divisor), result);
    }
    linefvalues(spectra, tapers.tapsum, result);
    return result;
}

} // namespace num
