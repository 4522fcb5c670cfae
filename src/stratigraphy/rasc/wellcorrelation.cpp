#include "stratigraphy/rasc/wellcorrelation.h"

#include "numerics/fitting/leastsquares.h"
#include "numerics/fitting/linefit.h"
#include "numerics/statistics/descriptive.h"

namespace stratigraphy::rasc {

WellPoints wellPoints(num::Values well, const Scaling &scaling, Axes axes) {
    WellPoints points;
    for (int p = 1; p <= scaling.ircode.size(); ++p) {
        const int event = scaling.ircode[p];
        if (!isObserved(well[event])) continue;
        points.events.push_back(event);
        points.x.push_back(axes.scaled ? scaling.qdar[p] : p);
        points.y.push_back(well[event]);
    }
    if (!axes.ranked) return points;
    num::TarrayD levels = points.y;
    std::ranges::sort(levels);
    double *const end = std::unique(levels.begin(), levels.end());
    for (double &y : points.y)
        y = static_cast<double>(std::upper_bound(levels.begin(), end, y) - levels.begin());
    return points;
}

std::optional<LineOfCorrelation> fitquad(const WellPoints &points) {
    const int n = points.x.size();
    if (n < 2 || points.x[1] == points.x[n]) return std::nullopt;
    const double xmean = num::mean(points.x), ymean = num::mean(points.y), s = num::stdev(points.x);
    num::TarrayD x = points.x, y = points.y;
    for (double &value : x) value = (value - xmean) / s;
    for (double &value : y) value -= ymean;

    const auto func = [](long double at, num::View<long double> p) {
        p[1] = 1;
        p[2] = at;
        p[3] = at * at;
    };
    num::Context context;
    const num::TarrayE c = num::svdfit<long double>(x, y, 3, func, context).a;
    const auto slope = [&](double at) { return c[2] + 2 * c[3] * at; };
    if (!c.empty() && slope(x[1]) * slope(x[n]) >= 0)
        return LineOfCorrelation{xmean, double(c[1] + ymean), double(c[2] / s), double(c[3] / (s * s))};
    const std::optional<num::Line> line = num::linfit(x, y);
    if (!line) return std::nullopt;
    return LineOfCorrelation{xmean, line->a + ymean, line->b / s, 0};
}

num::TarrayD residuals(const WellPoints &points, const LineOfCorrelation &line) {
    num::TarrayD result = points.y;
    for (int i = 1; i <= result.size(); ++i) result[i] -= line(points.x[i]);
    return result;
}

num::TarrayD deviations(const num::TarrayDD &wells, const Scaling &scaling, Axes axes, int event) {
    num::TarrayD result(wells.rows(), num::missing);
    for (int well = 1; well <= wells.rows(); ++well) {
        const WellPoints points = wellPoints(wells[well], scaling, axes);
        const int i = static_cast<int>(std::ranges::find(points.events, event) - points.events.begin()) + 1;
        if (i > points.events.size()) continue;
        if (const auto line = fitquad(points)) result[well] = residuals(points, *line)[i];
    }
    return result;
}

} // namespace stratigraphy::rasc
