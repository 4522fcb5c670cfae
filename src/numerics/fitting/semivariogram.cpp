/*
 * Averages the semivariances of point pairs in classes of distance and fits model curves to the
 * means. VariogramClasses collects sums, which can be merged, and means() turns them into a
 * Semivariogram. optimalModel tries a grid of ranges for each shape, solves nugget and scale for
 * each, and keeps the least squared error among curves that rise.
 */
#include "numerics/fitting/semivariogram.h"

#include "numerics/fitting/leastsquares.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace num {

namespace {

// The shape rises from 0 to 1 with the distance h in ranges.
double shapeAt(VariogramShape shape, double h) {
    const double square = h * h;
    switch (shape) {
    case VariogramShape::Spherical:
        return h > 1 ? 1 : h * (1.5 - 0.5 * square);
    case VariogramShape::Exponential:
        // expm1 keeps the digits that 1 - exp(-h) would lose for small h.
        return -std::expm1(-h);
    case VariogramShape::Gaussian:
        return -std::expm1(-square);
    case VariogramShape::Cubic:
        break;
    }
    return h > 1 ? 1 : square * (7 - h * (8.75 - square * (3.5 - 0.75 * square)));
}

double largest(const TarrayD &x) { return x.empty() ? 0 : *std::max_element(x.begin(), x.end()); }

struct ModelFit {
    VariogramModel model;
    double chisq, r2;

    bool rises() const { return model.scale > 0 && r2 > 1e-9; } // a level line can have any scale
};

// Fits of every shape, with ranges from `first` to `last` thousandths of the largest distance.
std::vector<ModelFit> modelFits(const Semivariogram &bins, int first, int last, Context &context) {
    using enum VariogramShape;
    std::vector<ModelFit> fits;
    for (const VariogramShape shape : {Spherical, Exponential, Gaussian, Cubic})
        for (int i = first; i <= last; ++i) {
            // With shape and range fixed the model is linear in nugget and scale, so only the
            // range needs a grid. With a largest distance of 200, i = 500 tries a range of 100.
            const double range = i * bins.maxxsemi / 1000;
            const auto basis = [&](double distance, MutableValues p) {
                p[1] = 1;
                p[2] = shapeAt(shape, distance / range);
            };
            const LinearFit<double> fit = svdfit<double>(bins.bindvec, bins.binsvec, 2, basis, context);
            // One failed fit drops the others too; optimalModel reads an empty list as failure.
            if (fit.a.empty()) return {};
            if (std::isfinite(fit.chisq))
                fits.push_back({{shape, fit.a[1], fit.a[2], range}, fit.chisq, fit.r2});
        }
    return fits;
}

// The best fit; of several that differ only by rounding, the first.
const ModelFit &bestOf(const std::vector<ModelFit> &fits) {
    // Needs at least one fit. Ties go to the earlier shape, and within it to the shorter range.
    const double least = std::ranges::min(fits, {}, &ModelFit::chisq).chisq;
    return *std::ranges::find_if(fits,
                                 [least](const ModelFit &fit) { return fit.chisq <= least * (1 + 1e-12); });
}

} // namespace

void VariogramClasses::add(const VariogramClasses &others) {
    for (int k = 1; k <= sums.size(); ++k) {
        sums[k].distances += others.sums[k].distances;
        sums[k].semivariances += others.sums[k].semivariances;
        sums[k].pairs += others.sums[k].pairs;
    }
}

Semivariogram VariogramClasses::means() const {
    Semivariogram result;
    result.maxxsemi = largest;
    // Without finite class limits there are no classes, and optimalModel then stops for too few
    // points.
    if (!std::isfinite(largest * bins)) return result;
    for (const auto &[distances, semivariances, pairs] : sums.head(sums.size() - 1)) {
        result.counts.push_back(pairs);
        // An empty class keeps its count of 0 but has no mean, so counts can be longer than
        // bindvec: counts 4, 0, 2 go with two means.
        if (pairs == 0) continue;
        result.bindvec.push_back(distances / pairs);
        result.binsvec.push_back(semivariances / pairs);
    }
    // Pairs at the largest distance are counted in the last class but stay out of its means.
    result.counts[result.counts.size()] += sums[sums.size()].pairs;
    return result;
}

Semivariogram calcbins(const VariogramPairs &pairs, int numbins) {
    VariogramClasses classes(largest(pairs.dvec), numbins);
    for (int k = 1; k <= pairs.dvec.size(); ++k) classes.add(pairs.dvec[k], pairs.svec[k]);
    return classes.means();
}

double VariogramModel::semimodel(double distance) const {
    // Answering distance 0 first avoids 0 / 0 for a range of 0. A spherical model with nugget 1,
    // scale 4 and range 10 gives 1 + 4 * 0.6875 = 3.75 at distance 5.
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
    if (bins.bindvec.size() < 3) {
        context.fail("Too few points to calculate F and p");
        return {};
    }

    std::vector<ModelFit> fits = modelFits(bins, 500, 1500, context);
    if (fits.empty()) {
        context.fail("The values are too large for a fit");
        return {};
    }
    if (const ModelFit &best = bestOf(fits); best.rises()) return best.model;

    // A range that ends just beyond the first class meets it with a nugget far below 0, and ruins kriging.
    for (const ModelFit &fit : modelFits(bins, 1, 499, context))
        if (fit.model.nugget >= 0) fits.push_back(fit);
    // Level and falling curves must go before the choice, or one of them could win again by its
    // smaller error.
    std::erase_if(fits, [](const ModelFit &fit) { return !fit.rises(); });
    if (!fits.empty()) return bestOf(fits).model;
    context.fail("No model fits: the semivariogram does not rise with distance");
    return {};
}

} // namespace num
