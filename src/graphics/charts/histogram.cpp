/*
 * Counts values into equal classes, draws them as bars from zero, and lays a normal curve or a
 * kernel density over them at the same scale. The default number of classes and the kernel's
 * bandwidth both come from the standard deviation and the interquartile range. The curves are
 * densities with area 1, so they are multiplied up to the area of the bars.
 */
#include "graphics/charts/histogram.h"

#include "graphics/functioncurves.h"
#include "graphics/palette.h"
#include "numerics/rounding.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

#include <algorithm>
#include <cmath>

namespace {

// The interquartile range by plain ranks.
double quartileRange(num::Values data) {
    // A copy, as sorting must not change the caller's order.
    num::TarrayD sorted(data);
    num::heapsort(sorted);
    const int n = data.size();
    // The ranks are cut to whole numbers: 8 values give ranks 7 and 3. A single value gives rank 1
    // twice and so a range of 0.
    return sorted[static_cast<int>(0.75 * n + 1)] - sorted[static_cast<int>(0.25 * n + 1)];
}

// `scale` times the sum of the curves from lo to hi, closed along the base line.
void addcurve(grcontext &g, Argb color, double lo, double hi, double scale,
              const std::vector<num::NormalCurve> &curves) {
    const num::CurveSteps x = num::withLogSteps(num::curvepoints(lo, hi, 200, curves));
    num::TarrayD y = num::sumofcurves(x.x, curves);
    for (double &height : y) height *= scale;
    addfunctionarea(g, Layer::Over, color, x, y);
}

} // namespace

int histbins(num::Values data) {
    // A far outlier asks for more classes than anyone can see, or the memory can hold.
    constexpr int most = 10000;
    // The interquartile range of a normal distribution is about 1.349 standard deviations, so both
    // measures estimate the same spread. The smaller one limits the effect of outliers.
    const double spread = std::min(num::stdev(data), quartileRange(data) / 1.349);
    const double width = 3.49 * spread / std::cbrt(data.size());
    // Happens when the quartiles coincide, even if other values differ. It must come before the
    // division by the width.
    if (width == 0) return 2;
    const auto [min, max] = std::minmax_element(data.begin(), data.end());
    return std::clamp(num::roundToInt((*max - *min) / width), 2, most);
}

std::vector<num::NormalCurve> kernels(num::Values data, double bandwidth) {
    std::vector<num::NormalCurve> curves;
    for (const double value : data) curves.push_back({value, bandwidth});
    return curves;
}

double kernelbandwidth(num::Values data) {
    const double sd = num::stdev(data);
    const double q = quartileRange(data) / 1.34;
    // A quartile range of 0 would make the kernels infinitely narrow, so the standard deviation
    // takes over. With sd 2, q 1.5 and 32 values the bandwidth is 0.9 * 1.5 * 0.5 = 0.675.
    return 0.9 * (sd < q || q == 0 ? sd : q) * std::pow(data.size(), -0.2);
}

Argb histogramcolor(int i) {
    static const std::vector<Argb> colors =
        withfurthershades({0xFF0000FF, 0xFFFF0000, 0xFF008000, 0xFFFFFF00, 0xFF800080, 0xFF00FF00});
    return colors[static_cast<std::size_t>(i) % colors.size()];
}

double addhistogram(grcontext &g, num::Values data, double &start, double &finish,
                    const HistogramOptions &options) {
    if (data.size() < 1 || options.bins < 1) return 0;
    // Both limits are references: the caller gets the ones found here, even when nothing is drawn.
    if (num::isMissing(start)) start = *std::min_element(data.begin(), data.end());
    if (num::isMissing(finish)) finish = *std::max_element(data.begin(), data.end());
    if (start >= finish) return 0;

    const int bins = options.bins;
    const double range = finish - start;
    constexpr double rounding = 1e-7; // of a bin: values on its lower edge belong to it
    std::vector<int> counts(static_cast<std::size_t>(bins));
    for (const double value : data) {
        // Written as a negation so that NaN, which fails every comparison, is left out too.
        if (!(value >= start && value <= finish)) continue;
        // From 0 to 10 in 5 bins, 4 goes to bin 2. The value 10 would give bin 5, and the minimum
        // puts it into the last one, 4.
        const int k = std::min(num::toInt((value - start) / range * bins + rounding), bins - 1);
        ++counts[static_cast<std::size_t>(k)];
    }

    const Argb curveColor = histogramcolor(options.colindex);
    const Argb color = options.color ? options.color : curveColor;
    const double width = range / bins;
    for (int k = 0; k < bins; ++k)
        addrect(g, color, start + k * width, 0, start + (k + 1) * width, counts[static_cast<std::size_t>(k)],
                Opacity::Partial);

    const double lo = start - 0.2 * range;
    const double hi = finish + 0.2 * range;
    const int n = data.size();
    // One density for all n values, so it needs the factor n. A deviation of 0 has no curve.
    if (const double stdev = num::stdev(data); options.normal && stdev != 0)
        addcurve(g, curveColor, lo, hi, n * width, {{num::mean(data), stdev}});
    // The sum holds one kernel for each value and has area n already, so only the width is left as
    // factor. Three bandwidths more on each side make room for the tails.
    if (const double h = options.kernel ? kernelbandwidth(data) : 0; h != 0)
        addcurve(g, curveColor, lo - 3 * h, hi + 3 * h, width, kernels(data, h));
    return n * width;
}
