#include "timeseries/filters/smoothers.h"

#include "numerics/linearalgebra/linear.h"
#include "numerics/parallel.h"
#include "numerics/statistics/descriptive.h"

namespace timeseries {

namespace {

// The weights of the offsets -half..half that give the middle of a least-squares polynomial.
num::TarrayD savgol(int half, int order) {
    num::TarrayDD powers(2 * half + 1, order + 1);
    for (int k = -half; k <= half; ++k)
        for (int q = 0; q <= order; ++q) powers[k + half + 1][q + 1] = std::pow(double(k) / half, q);
    num::TarrayDD normal = num::product(num::transposed(powers), powers), b(order + 1, 1);
    num::TarrayI indx;
    double parity;
    num::ludcmp(normal, indx, parity);
    b[1][1] = 1;
    num::lubksb(normal, indx, {b.data(), order + 1});
    return num::product(powers, b).column(1);
}

num::TarrayD gaussianWeights(int points) {
    const double middle = points / 2 + 1;
    num::TarrayD weights(points);
    for (int k = 1; k <= points; ++k) weights[k] = std::exp(-std::pow((k - middle) / (middle / 5), 2) / 2);
    return weights;
}

// Smooths each known value by summary(window, skipped): the part of its window that lies inside the series,
// and how many places before that are outside.
template <class Summary>
num::TarrayD inWindows(num::Values x, int points, num::Context &context, Summary summary) {
    num::TarrayD smoothed(x.size(), num::missing);
    num::inParallelBlocks(x.size(), 1024, context, [&](int first, int last) {
        for (int i = first; i <= last; ++i) {
            const int start = i - points / 2, from = std::max(start, 1),
                      to = std::min(start + points - 1, x.size());
            if (!num::isMissing(x[i]))
                smoothed[i] = summary(num::Values(&x[from], to - from + 1), from - start);
        }
    });
    return smoothed;
}

// Savitzky-Golay's weights add up to 1, but some are negative. What gaps leave of them can nearly cancel, and
// then the quotient lies far from the data.
constexpr double leastShare = 0.25; // of the sum without signs

num::TarrayD weightedMeans(num::Values x, const num::TarrayD &weights, num::Context &context) {
    return inWindows(x, weights.size(), context, [&](num::Values window, int skipped) {
        double sum = 0, used = 0, withoutSigns = 0;
        for (int j = 1; j <= window.size(); ++j) {
            if (num::isMissing(window[j])) continue;
            const double weight = weights[skipped + j];
            sum += weight * window[j];
            used += weight;
            withoutSigns += std::abs(weight);
        }
        return used > leastShare * withoutSigns ? sum / used : num::missing;
    });
}

double medianOfKnown(num::Values window, int /*skipped*/) {
    num::TarrayD known(window);
    const auto count = std::remove(known.begin(), known.end(), num::missing) - known.begin();
    return num::median(known.head(static_cast<int>(count)));
}

num::TarrayD exponential(num::Values x, double alpha) {
    num::TarrayD smoothed(x);
    double last = num::missing;
    for (double &value : smoothed) {
        if (num::isMissing(value)) continue;
        if (!num::isMissing(last)) value = (1 - alpha) * value + alpha * last;
        last = value;
    }
    return smoothed;
}

} // namespace

num::TarrayD smoothSeries(num::Values x, const SimpleSmoothing &options, num::Context &context) {
    const int half = options.points / 2;
    switch (options.smoother) {
    case SimpleSmoother::Average:
        return weightedMeans(x, num::TarrayD(2 * half + 1, 1), context);
    case SimpleSmoother::Gaussian:
        return weightedMeans(x, gaussianWeights(options.points), context);
    case SimpleSmoother::Median:
        return inWindows(x, options.points, context, medianOfKnown);
    case SimpleSmoother::SavitzkyGolay2:
        return weightedMeans(x, savgol(half, 2), context);
    case SimpleSmoother::SavitzkyGolay4:
        return weightedMeans(x, savgol(std::max(half, 2), 4), context);
    case SimpleSmoother::Exponential:
        break;
    }
    return exponential(x, options.alpha);
}

} // namespace timeseries
