#include "timeseries/arma/armamodel.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/vectors.h"

#include <cmath>
#include <numbers>

namespace timeseries {

namespace {

// Near the bound of stationarity the autocovariances are differences of huge numbers.
using Precise = long double;

// One step of Durbin and Levinson: the coefficients of the next order, from its partial autocorrelation.
template <class T> void raiseOrder(num::Vector<T> &coefficients, T partial) {
    const num::Vector<T> old = coefficients;
    for (int k = 1; k <= old.size(); ++k) coefficients[k] -= partial * old[old.size() + 1 - k];
    coefficients.push_back(partial);
}

// From partial autocorrelations, which are tanh(parameter / 2), to autoregressive coefficients.
num::TarrayD partar(num::Values parameters) {
    num::TarrayD coefficients;
    for (const double parameter : parameters) raiseOrder(coefficients, std::tanh(parameter / 2));
    return coefficients;
}

// The partial autocorrelations of an autoregression; nothing when it is not stationary.
std::optional<num::Vector<Precise>> partialsOf(num::Values coefficients) {
    num::Vector<Precise> phi, partials(coefficients.size());
    for (const double coefficient : coefficients) phi.push_back(coefficient);
    for (int order = phi.size(); order >= 1; --order) {
        const Precise partial = partials[order] = phi[order], rest = 1 - partial * partial;
        if (!(rest > 1e-20)) return std::nullopt;
        const num::Vector<Precise> old = phi;
        for (int k = 1; k < order; ++k) phi[k] = (old[k] + partial * old[order - k]) / rest;
    }
    return partials;
}

// The covariances of an autoregression with innovations of variance 1, from lag 0 on.
std::vector<Precise> autoregressiveCovariances(const num::Vector<Precise> &partials, int lastLag) {
    Precise unexplained = 1;
    for (const Precise partial : partials) unexplained *= 1 - partial * partial;
    std::vector<Precise> gamma{1 / unexplained};
    num::Vector<Precise> phi;
    for (int lag = 1; lag <= lastLag; ++lag) {
        if (lag <= partials.size()) raiseOrder(phi, partials[lag]);
        gamma.push_back(0);
        for (int j = 1; j <= phi.size(); ++j) gamma[lag] += phi[j] * gamma[lag - j];
    }
    return gamma;
}

// Whether there is a moving average; one of zeros is none.
bool hasFilter(const ArmaModel &model) {
    return std::ranges::any_of(model.theta, [](double theta) { return theta != 0; });
}

// The model's autocovariances at the lags 0..max(p, q): those of its AR part through its MA filter.
std::optional<std::vector<double>> wilson(const ArmaModel &model) {
    const int q = model.theta.size(), m = std::max(model.phi.size(), q);
    const auto partials = partialsOf(model.phi);
    if (!partials) return std::nullopt;
    const std::vector<Precise> inner = autoregressiveCovariances(*partials, m + q);
    if (hasFilter(model) && inner[0] > 1e14) return std::nullopt; // too few digits would be left
    const auto filter = [&](int j) -> Precise { return j == 0 ? 1 : -model.theta[j]; };
    std::vector<Precise> gamma(m + 1);
    for (int lag = 0; lag <= m; ++lag)
        for (int i = 0; i <= q; ++i)
            for (int j = 0; j <= q; ++j) gamma[lag] += filter(i) * filter(j) * inner[std::abs(lag + i - j)];
    return std::vector<double>(gamma.begin(), gamma.end());
}

// The weights psi 0..q of the model as a moving average.
std::vector<double> psiWeights(const ArmaModel &model) {
    std::vector<double> psi{1};
    for (int k = 1; k <= model.theta.size(); ++k) {
        psi.push_back(-model.theta[k]);
        for (int j = 1; j <= std::min(k, model.phi.size()); ++j) psi[k] += model.phi[j] * psi[k - j];
    }
    return psi;
}

// The Kalman filter in the form of Morf, Sidhu and Kailath (1974), which updates vectors in place of
// matrices.
class Predictor {
public:
    Predictor(const ArmaModel &model, const std::vector<double> &gamma) : R(gamma[0]), phi(model.phi) {
        const int p = model.phi.size(), q = model.theta.size(), r = std::max(p, q + 1);
        const std::vector<double> psi = psiWeights(model);
        phi.resize(r);
        vk = vw = num::TarrayD(r + 1);
        for (int j = 1; j <= r; ++j) {
            vk[j] = phi[j] * R;
            for (int i = j + 1; i <= p; ++i) vk[j] += phi[i] * gamma[i - j];
            for (int i = j; i <= q; ++i) vk[j] -= model.theta[i] * psi[i - j];
        }
        vl = vk;
    }

    // Takes in the next value and gives the error of its prediction, scaled to variance 1.
    double next(double value) {
        // aor: the error over R. alf: the share of vl by which vk changes.
        const double vw1 = vw[1], vl1 = vl[1], error = value - vw1;
        const double scaled = error / std::sqrt(R), aor = error / R, alf = vl1 / R;
        R -= alf * vl1;
        for (int j = 1; j <= phi.size(); ++j) {
            const double f = vl[j + 1] + phi[j] * vl1;
            vw[j] = vw[j + 1] + phi[j] * vw1 + aor * vk[j];
            vl[j] = f - alf * vk[j];
            vk[j] -= alf * f;
        }
        return scaled;
    }

    double R; // the variance of the next error; it falls to 1

private:
    num::TarrayD phi; // padded with zeros to the length of the state
    // These have one element more, which stays 0.
    num::TarrayD vw; // the predicted state; vw[1] is the prediction of the next value
    num::TarrayD vl; // the next step lowers the state's covariance by vl vl' / R
    num::TarrayD vk; // Kalman's gain times R
};

// The errors e of the series w from `first` on, where the start of the series no longer matters.
void fastRecursions(const ArmaModel &model, num::Values w, int first, num::TarrayD &e) {
    const int count = w.size() - first + 1;
    if (count == 0) return;
    std::copy_n(&w[first], count, &e[first]);
    for (int j = 1; j <= model.phi.size(); ++j)
        num::addScaled(&e[first], -model.phi[j], &w[first - j], count);
    for (int t = first; t <= w.size(); ++t) {
        double error = e[t];
        for (int j = model.theta.size(); j >= 1; --j) error += model.theta[j] * e[t - j];
        e[t] = std::abs(error) < 1e-300 ? 0 : error; // numbers that have lost digits are very slow
    }
}

} // namespace

ArmaModel armaModelOf(num::Values parameters, int p) {
    return {partar(parameters.head(p)), partar({parameters.begin() + p, parameters.size() - p})};
}

std::optional<ArmaLikelihood> lkhood(const ArmaModel &model, num::Values w) {
    const auto gamma = wilson(model);
    if (!gamma) return std::nullopt;
    const int n = w.size(), m = std::max(model.phi.size(), model.theta.size());
    Predictor predictor(model, *gamma);
    const bool isExactAtOnce = !hasFilter(model);
    const auto isSettled = [&] { return isExactAtOnce || std::abs(predictor.R - 1) < 1e-9; };

    num::TarrayD e(n);
    double logDeterminant = 0;
    int i = 1;
    for (; i <= n && !(i > m && isSettled()); ++i) {
        if (!(predictor.R > 1e-10)) return std::nullopt;
        logDeterminant += std::log(predictor.R);
        e[i] = predictor.next(w[i]);
    }
    fastRecursions(model, w, i, e);
    const double variance = num::dot(e, e) / n;
    return ArmaLikelihood{std::move(e), n * (std::log(2 * std::numbers::pi * variance) + 1) + logDeterminant};
}

} // namespace timeseries
