#include "models/smoothing/loess.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/resampling/repetition.h"
#include "numerics/rounding.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>

namespace models {

namespace {

// One of several series over the same x, which share the weights of distance.
struct Series {
    explicit Series(const TarrayD &y) : y(y), smooth(y), robustness(y.size(), 1), weighted(y) {}

    // Local lines through two points fit exactly, and what rounding leaves must not make outliers of them.
    void reweight() {
        const double rounding = num::roundingError(y);
        TarrayD distances(y.size());
        for (int i = 1; i <= y.size(); ++i)
            if (const double distance = std::abs(y[i] - smooth[i]); distance > rounding)
                distances[i] = distance;
        const double cmad = 6 * num::median(distances);
        for (int i = 1; i <= y.size(); ++i) {
            const double r = distances[i];
            robustness[i] = r <= 0.001 * cmad ? 1
                          : r > 0.999 * cmad  ? 0
                                              : std::pow(1 - r / cmad * r / cmad, 2);
            weighted[i] = robustness[i] * y[i];
        }
    }

    TarrayD y, smooth, robustness, weighted;
};

// The nearest points to one x after the other, with their tricube weights.
class Neighbourhood {
public:
    Neighbourhood(Values x, int span) : x(x), n(x.size()), nright(span), w(n), wd(n), wdd(n) {}

    void moveTo(int i) {
        for (; nright < n && x[i] - x[nleft] > x[nright + 1] - x[i]; ++nright) ++nleft;
        const double h = std::max(x[i] - x[nleft], x[nright] - x[i]);
        count = 0;
        for (int j = nleft; j <= n && x[j] - x[i] <= 0.999 * h; ++j) {
            const double d = x[j] - x[i], r = std::abs(d);
            const double weight = r <= 0.001 * h ? 1 : r > 0.999 * h ? 0 : cube(1 - cube(r / h));
            w[++count] = weight;
            wd[count] = weight * d;
            wdd[count] = weight * d * d;
        }
    }

    // The value of the local line; nothing when no point has weight.
    std::optional<double> lowest(const Series &series) const {
        const auto sum = [&](const TarrayD &weights, const TarrayD &values) {
            return num::dot(weights.begin(), &values[nleft], std::size_t(count));
        };
        const double total = sum(w, series.robustness);
        if (total <= 0) return {};
        const double meand = sum(wd, series.robustness) / total, meany = sum(w, series.weighted) / total;
        const double variance = sum(wdd, series.robustness) / total - meand * meand;
        if (!(std::sqrt(variance) > 0.001 * (x[n] - x[1]))) return meany;
        return meany - meand * (sum(wd, series.weighted) / total - meand * meany) / variance;
    }

private:
    static double cube(double value) { return value * value * value; }

    const Values x;
    const int n;
    int nleft = 1, nright, count = 0;
    TarrayD w, wd, wdd; // the weights, times the distance, times its square
};

int spanOf(int n, double f) { return std::clamp(num::toInt(n * f + 1e-9), 2, n); }

void smoothTogether(Values x, double f, std::vector<Series> &all, const num::Context &context) {
    constexpr int nsteps = 2;
    const int n = x.size();
    if (n < 2) return;
    for (int step = 0; step <= nsteps; ++step) {
        if (step > 0)
            for (Series &series : all) series.reweight();
        Neighbourhood neighbours(x, spanOf(n, f));
        for (int i = 1; i <= n && !context.stopAsked(); ++i) {
            const bool tied = i > 1 && x[i] == x[i - 1];
            if (!tied) neighbours.moveTo(i);
            for (Series &series : all)
                series.smooth[i] =
                    tied ? series.smooth[i - 1] : neighbours.lowest(series).value_or(series.y[i]);
        }
    }
}

} // namespace

TarrayD lowess(const Points &points, double f, num::Context &context) {
    std::vector<Series> one{Series(points.y)};
    smoothTogether(points.x, f, one, context);
    TarrayD &smooth = one.front().smooth;
    // The farthest of three neighbours has no weight, and a line passes through the other two.
    const double rounding = num::roundingError(points.y);
    const auto touches = [rounding](double y, double fitted) { return std::abs(y - fitted) <= rounding; };
    if (points.size() > 3 && spanOf(points.size(), f) <= 3 && std::ranges::equal(points.y, smooth, touches))
        context.notice("The smooth passes through every point: a larger factor is needed");
    return std::move(smooth);
}

Band bootstrapLowess(const Points &points, double f, Values smooth, num::Task &task) {
    constexpr int batches = 111, batchSize = 9;
    const int n = points.size();
    TarrayD residuals(n);
    for (int i = 1; i <= n; ++i) residuals[i] = points.y[i] - smooth[i];
    const double mean = num::mean(residuals);

    std::vector<TarrayD> replicates(batches * batchSize);
    const auto smoothBatch = [&](int batch, num::Random &random, TarrayD &y) {
        std::vector<Series> all;
        for (int k = 0; k < batchSize; ++k) {
            for (int i = 1; i <= n; ++i) y[i] = points.y[i] + residuals[random.upTo(n)] - mean;
            all.emplace_back(y);
        }
        smoothTogether(points.x, f, all, task);
        auto place = replicates.begin() + (batch - 1) * batchSize;
        for (Series &series : all) *place++ = std::move(series.smooth);
    };
    if (!num::repeatInParallel(batches, std::int64_t(batchSize) * n, task.random(), points.y, task,
                               smoothBatch))
        return {};
    return mirrored(percentileBand(replicates), smooth);
}

} // namespace models
