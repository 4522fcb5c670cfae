/*
 * Compares groups whose y depends linearly on x, testing whether their adjusted means differ and
 * whether their slopes do. A first pass fits a line to each group and pools the sums for a common
 * slope; a second adds up the squared differences between the fits of nested models.
 */
#include "univariate/anova/ancova.h"

#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"

namespace univariate {

namespace {

// The least-squares line through the points of a group.
struct GroupLine {
    explicit GroupLine(const AncovaPoints &points) : meanx(num::mean(points.x)), meany(num::mean(points.y)) {
        // Is told the rounding error of the x values, as the caller compares the sum with exactly
        // 0.
        SquareSum squares(num::roundingError(points.x));
        for (int i = 1; i <= points.x.size(); ++i) {
            squares.add(points.x[i] - meanx);
            sxy += (points.x[i] - meanx) * (points.y[i] - meany);
        }
        sxx = squares.value();
    }

    double slope() const { return sxy / sxx; }
    double residual(double x, double y, double slope) const { return (y - meany) - slope * (x - meanx); }

    double meanx, meany, sxx = 0, sxy = 0;
};

} // namespace

Ancova analyseCovariance(const num::Vector<AncovaPoints> &groups, num::Context &context) {
    AncovaPoints all;
    num::Vector<GroupLine> lines;
    double sxx = 0, sxy = 0;
    for (const AncovaPoints &group : groups) {
        const GroupLine line(group);
        // slope() divides by this sum, so such a group ends the analysis before any slope is
        // taken.
        if (line.sxx == 0) {
            context.fail("Group contains all equal x values");
            return {};
        }
        lines.push_back(line);
        sxx += line.sxx;
        sxy += line.sxy;
        for (double x : group.x) all.x.push_back(x);
        for (double y : group.y) all.y.push_back(y);
    }
    const GroupLine overall(all);
    // The common slope weights each group by its spread in x: slopes 2 and 1 with sxx 10 and 30
    // give 50 / 40 = 1.25.
    const double bwg = sxy / sxx;

    // Three models, each within the next: one line, parallel lines, a line for each group.
    const double rounding = num::roundingError(all.y) + std::abs(bwg) * num::roundingError(all.x);
    SquareSum means(rounding), error(rounding), slopes(rounding), remainder(rounding);
    Ancova ancova;
    for (int g = 1; g <= groups.size(); ++g) {
        const GroupLine &line = lines[g];
        for (int i = 1; i <= groups[g].x.size(); ++i) {
            const double x = groups[g].x[i], y = groups[g].y[i];
            const double parallel = line.residual(x, y, bwg), own = line.residual(x, y, line.slope());
            // The difference between two residuals is the difference between two fits. For nested
            // least-squares models its squares add up to the drop in the residual sum, without
            // subtracting two large totals.
            means.add(overall.residual(x, y, overall.slope()) - parallel);
            error.add(parallel);
            slopes.add(parallel - own);
            remainder.add(own);
        }
        // The third value is the mean adjusted to the overall mean of x: with means 5 and 12, an
        // overall 4 and slope 2 it is 12 - 2 * 1 = 10.
        ancova.groups.push_back(
            {line.meanx, line.meany, line.meany - bwg * (line.meanx - overall.meanx), line.slope()});
    }
    if (error.value() == 0) context.fail("Group contains all equal y values");

    const int k = groups.size(), n = all.x.size();
    ancova.error = {error.value(), n - k - 1};
    ancova.means = {means.value(), k - 1};
    ancova.means.testAgainst(ancova.error);
    ancova.slopes = {slopes.value(), k - 1};
    ancova.slopes.testAgainst({remainder.value(), n - 2 * k});
    return ancova;
}

} // namespace univariate
