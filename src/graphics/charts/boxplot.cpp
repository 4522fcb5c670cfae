/*
 * Sorts the values in place, takes the quartiles from them and adds the box, the median, the
 * whiskers and their caps to the graph. The whiskers run to the extremes, or with outliers on to
 * the last values within the fences, and the points beyond are then added one by one. The box is a
 * plain rectangle or, with notches, a polygon.
 */
#include "graphics/charts/boxplot.h"

#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>

void addboxplot(grcontext &g, num::MutableValues data, const BoxplotOptions &options) {
    const auto [method, x, width, notches, outliers] = options;
    num::heapsort(data);
    const int n = data.size();
    const auto quartile = method == 1 ? num::percentile : num::nearestPercentile;
    const double q1 = quartile(data, 0.25);
    const double median = quartile(data, 0.5);
    const double q3 = quartile(data, 0.75);
    const double range = q3 - q1;

    // The data count from 1 and are sorted by now, so these are the smallest and the largest
    // value.
    double lower = data[1];
    double upper = data[n];
    if (outliers) {
        const auto outside = [&](double value, double fences) {
            return value > q3 + fences * range || value < q1 - fences * range;
        };
        // With quartiles 10 and 20 the range is 10: the whiskers stop at the last values within -5
        // to 35, and circles turn into stars below -20 or above 50.
        int first = 1;
        while (data[first] < q1 - 1.5 * range) ++first;
        int last = n;
        while (data[last] > q3 + 1.5 * range) --last;
        lower = data[first];
        upper = data[last];
        for (const double value : data)
            if (outside(value, 1.5))
                addpoint(g, Layer::Data, black, x, value, outside(value, 3) ? otype::Star : otype::Circle);
    }

    // Half the length of the median line. With notches it is shorter, to match the waist of the
    // polygon below, which uses it too.
    const double half = (notches ? 0.125 : 0.25) * width;
    addline(g, Layer::Over, black, x - 0.1 * width, lower, x + 0.1 * width, lower);
    addline(g, Layer::Over, black, x - 0.1 * width, upper, x + 0.1 * width, upper);
    addline(g, Layer::Over, black, x - half, median, x + half, median);
    addline(g, Layer::Over, black, x, q3, x, upper);
    addline(g, Layer::Over, black, x, q1, x, lower);

    const double left = x - 0.25 * width;
    const double right = x + 0.25 * width;
    if (!notches) return addrect(g, aqua, left, q1, right, q3);
    const double notch = 1.58 * range / std::sqrt(n);
    addpolygon(
        g, Layer::Ground, black, {left, right, right, x + half, right, right, left, left, x - half, left},
        {q3, q3, median + notch, median, median - notch, q1, q1, median - notch, median, median + notch},
        TStrokeDash::Solid, {aqua});
}
