#include "numerics/semivariogram.h"

#include "numerics/leastsquares.h"

#include <cmath>
#include <limits>

namespace num {

namespace {

// From 0 to 1 with the distance h in ranges.
double shapeAt(VariogramShape shape, double h) {
    const double square = h * h;
    switch (shape) {
    case VariogramShape::Spherical:
        return h > 1 ? 1 : h * (1.5 - 0.5 * square);
    case VariogramShape::Exponential:
        return -std::expm1(-h);
    case VariogramShape::Gaussian:
        return -std::expm1(-square);
    case VariogramShape::Cubic:
        break;
    }
    return h > 1 ? 1 : square * (7 - h * (8.75 - square * (3.5 - 0.75 * square)));
}

double largest(const TarrayD &x) { return x.empty() ? 0 : *std::max_element(x.begin(), x.end()); }

} // namespace

Semivariogram calcbins(const VariogramPairs &pairs, int numbins) {
    Semivariogram result;
    const double end = result.maxxsemi = largest(pairs.dvec);
    if (!std::isfinite(end * numbins)) return result;

    TarrayD distances(numbins), semivariances(numbins);
    TarrayI counts(numbins);
    for (int k = 1; k <= pairs.dvec.size(); ++k) {
        const double d = pairs.dvec[k];
        const double place = d / end * numbins + classLimitTolerance;
        if (!(d >= 0 && place < numbins)) continue;
        const int bin = static_cast<int>(place) + 1;
        distances[bin] += d;
        semivariances[bin] += pairs.svec[k];
        ++counts[bin];
    }
    for (int bin = 1; bin <= numbins; ++bin) {
        if (counts[bin] == 0) continue;
        result.bindvec.push_back(distances[bin] / counts[bin]);
        result.binsvec.push_back(semivariances[bin] / counts[bin]);
    }
    return result;
}

double VariogramModel::semimodel(double distance) const {
    return distance == 0 ? nugget : nugget + scale * shapeAt(shape, distance / range);
}

VariogramModel startingModel(const Semivariogram &bins, VariogramShape shape) {
    return {.shape = shape, .nugget = 0, .scale = largest(bins.binsvec), .range = 0.8 * bins.maxxsemi};
}

double squaredError(const Semivariogram &bins, const VariogramModel &model) {
    double sum = 0;
    for (int k = 1; k <= bins.bindvec.size(); ++k) {
        const double error = bins.binsvec[k] - model.semimodel(bins.bindvec[k]);
        sum += error * error;
    }
    return sum;
}

std::optional<VariogramModel> optimalModel(const Semivariogram &bins, Context &context) {
    using enum VariogramShape;
    constexpr int steps = 1000;
    if (bins.bindvec.size() < 3) {
        context.fail("Too few points to calculate F and p");
        return {};
    }

    std::optional<VariogramModel> best;
    double least = std::numeric_limits<double>::infinity();
    for (const VariogramShape shape : {Spherical, Exponential, Gaussian, Cubic})
        for (int i = 0; i <= steps; ++i) {
            const double range = bins.maxxsemi / 2 + i * bins.maxxsemi / steps;
            const auto basis = [&](double distance, MutableValues p) {
                p[1] = 1;
                p[2] = shapeAt(shape, distance / range);
            };
            const LinearFit<double> fit = svdfit<double>(bins.bindvec, bins.binsvec, 2, basis, context);
            if (fit.a.empty()) return {};
            if (!(fit.chisq < least)) continue;
            least = fit.chisq;
            best = {.shape = shape, .nugget = fit.a[1], .scale = fit.a[2], .range = range};
        }
    if (!best) context.fail("The values are too large for a fit");
    return best;
}

} // namespace num
