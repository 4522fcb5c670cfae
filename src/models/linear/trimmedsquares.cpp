/*
 * Finds the line whose h smallest squared residuals have the least sum. Both coordinates are first
 * brought to centre 0 and scale 1, so that fixed tolerances suit data in any unit. Starting lines
 * through one or two points are then improved by steps that refit to the h points nearest the
 * line, and the best of them go on among the full set of points. A Stage works in buffers that
 * each step overwrites, so one Stage cannot serve two threads. The winning line is finally turned
 * back to the original units.
 */
#include "models/linear/trimmedsquares.h"

#include "numerics/resampling/repetition.h"
#include "numerics/rounding.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <numeric>

namespace models {

namespace {

// The 500 starts are shared out among the groups. With 5 groups of 300, the group search looks at
// no more than 1500 points.
constexpr int randomStarts = 500, groupSize = 300, mostGroups = 5;
constexpr double infinity = std::numeric_limits<double>::infinity();

// An original value is centre + scale * its standardised value, which is how the fitted line is
// turned back.
struct Standardised {
    TarrayD values;
    double centre = 0, scale = 0;
};

// The factor 1.4826 makes the median absolute deviation estimate the standard deviation of normal
// data. It is 0 when more than half the values are equal, and the mean absolute deviation times
// 1.2533 then takes over: 0, 0, 0, 0, 10 have the mean deviation 2 and the scale 2.5066. A line
// through the origin must keep its origin, so the centre is then 0.
std::optional<Standardised> statis(Values x, bool zeroIntercept) {
    const double centre = zeroIntercept ? 0 : num::median(x), rounding = num::roundingError(x);
    const TarrayD deviations = mapped(x, [&](double value) { return std::abs(value - centre); });
    double scale = 1.4826 * num::median(deviations);
    if (scale <= rounding) scale = 1.2533 * num::mean(deviations);
    if (scale <= rounding) return {};
    return Standardised{mapped(x, [&](double value) { return (value - centre) / scale; }), centre, scale};
}

// Sorts values that scatter about 0 by dealing them into buckets: the search spends most of its time here.
class ResidualSorter {
public:
    explicit ResidualSorter(int n) : bucketOf(n), places(2 * n), sorted(n) {}

    // The bucket number grows with the value, so after dealing, values can be out of order only
    // within a bucket. The result is a reference to the sorter's own buffer and holds until the
    // next call.
    const TarrayD &sort(const TarrayD &values) {
        const int n = values.size();
        // Starting just above 0 avoids 0 / 0 below when every value is 0.
        double scale = std::numeric_limits<double>::min();
        for (double value : values) scale += std::abs(value);
        scale /= n;
        std::fill(places.begin(), places.end(), 0);
        int fullest = 0;
        for (int i = 1; i <= n; ++i) {
            // The quotient lies between -1 and 1, which spreads positions over 0 to 2(n - 1). For
            // n = 5 and scale 1, the value 1 gives 4 * 1.5 = 6 and so bucket 7, while 0 gives
            // bucket 5.
            const double position = (n - 1) * (1 + values[i] / (std::abs(values[i]) + scale));
            bucketOf[i] = 1 + (position > 0 ? static_cast<int>(position) : 0);
            fullest = std::max(fullest, ++places[bucketOf[i]]);
        }
        std::partial_sum(places.begin(), places.end(), places.begin());
        // After the partial sums, places holds the last position of each bucket, and filling runs
        // backwards from there.
        for (int i = 1; i <= n; ++i) sorted[places[bucketOf[i]]--] = values[i];
        // Insertion takes quadratic time within a bucket, so a crowded one calls for the general
        // sort.
        if (fullest > 64)
            std::sort(sorted.begin(), sorted.end());
        else
            sortByInsertion();
        return sorted;
    }

private:
    void sortByInsertion() {
        for (int i = 2; i <= sorted.size(); ++i) {
            const double value = sorted[i];
            int hole = i;
            for (; hole > 1 && sorted[hole - 1] > value; --hole) sorted[hole] = sorted[hole - 1];
            sorted[hole] = value;
        }
    }

    num::TarrayI bucketOf, places;
    TarrayD sorted;
};

// The objective stays infinite and the cutoff 0 until trim or mcduni has measured the line.
struct Candidate {
    double slope = 0, intercept = 0;
    double objective = infinity;
    double cutoff = 0; // the largest absolute residual that counts
};

// Keeps the ten best that differ, the best first.
void keepBest(std::vector<Candidate> &best, const Candidate &candidate) {
    constexpr std::size_t kept = 10;
    const auto place = std::find_if(best.begin(), best.end(), [&](const Candidate &other) {
        return other.objective >= candidate.objective;
    });
    // An equal objective is taken for the same line reached from another start; otherwise copies
    // could fill the ten places.
    if (place != best.end() && place->objective == candidate.objective) return;
    best.insert(place, candidate);
    if (best.size() > kept) best.pop_back();
}

// The search among some of the points, of which h count.
class Stage {
public:
    Stage(Points some, int h, bool zeroIntercept)
        : points(std::move(some)),
          n(points.size()),
          h(h),
          zeroIntercept(zeroIntercept),
          residuals(n),
          sums(n + 1),
          squares(n + 1),
          chosen(n),
          sorter(n) {}

    // With an intercept this tries n(n - 1) / 2 pairs, 1225 for 50 points. Without one, j takes a
    // single value and each point is joined to the origin.
    std::vector<Candidate> fromAllSubsets() {
        std::vector<Candidate> best;
        for (int i = 1; i <= n; ++i)
            for (int j = zeroIntercept ? n : i + 1; j <= n; ++j)
                if (const auto start = lineThrough(i, j)) keepBest(best, concentrated(*start, 2));
        return best;
    }

    // Drawing the same point twice, or two with nearly equal x, gives no line and costs a draw but
    // no start. The limit of 100 draws for each start ends the search when x hardly varies.
    std::vector<Candidate> fromRandomSubsets(int count, num::ClockRandom &random) {
        std::vector<Candidate> best;
        for (int draws = 100 * count; count > 0 && draws > 0; --draws) {
            const int i = random.upTo(n), j = zeroIntercept ? i : random.upTo(n);
            const auto start = lineThrough(i, j);
            if (!start) continue;
            keepBest(best, concentrated(*start, 2));
            --count;
        }
        return best;
    }

    std::vector<Candidate> from(const std::vector<Candidate> &starts, int steps) {
        std::vector<Candidate> best;
        for (const Candidate &start : starts) keepBest(best, concentrated(start, steps));
        return best;
    }

private:
    std::optional<Candidate> lineThrough(int i, int j) const {
        const double dx = points.x[i] - (zeroIntercept ? 0 : points.x[j]);
        if (std::abs(dx) <= 1e-8) return {};
        const double slope = (points.y[i] - (zeroIntercept ? 0 : points.y[j])) / dx;
        return Candidate{slope, zeroIntercept ? 0 : points.y[i] - slope * points.x[i]};
    }

    // The line is trimmed first because lsreg chooses its points by the cutoff. Its result has no
    // objective yet, so it must be measured before the comparison. The negated comparison also
    // stops at NaN.
    Candidate concentrated(Candidate line, int steps) {
        trim(line);
        for (; steps > 0; --steps) {
            Candidate next = lsreg(line);
            zeroIntercept ? trim(next) : mcduni(next);
            if (!(next.objective < line.objective)) break;
            line = next;
        }
        return line;
    }

    double residual(const Candidate &line, int i) const {
        return points.y[i] - line.slope * points.x[i] - line.intercept;
    }

    void trim(Candidate &line) {
        for (int i = 1; i <= n; ++i) residuals[i] = std::abs(residual(line, i));
        const Values smallest = sorter.sort(residuals).head(h);
        line.cutoff = smallest[h];
        line.objective = std::inner_product(smallest.begin(), smallest.end(), smallest.begin(), 0.0);
    }

    // Least squares on the h points that count for the line; of those at the cutoff, the first are taken.
    Candidate lsreg(const Candidate &line) {
        const double rounding = 1e-13 * (1 + line.cutoff + std::abs(line.intercept));
        int count = 0;
        tied.clear();
        for (int i = 1; i <= n; ++i) {
            const double excess = std::abs(residual(line, i)) - line.cutoff;
            // The index is written before it is known to count, and is overwritten unless count
            // advances. As count is at most i - 1 here, the slot stays within n.
            chosen[count + 1] = i;
            count += excess < -rounding;
            if (std::abs(excess) <= rounding) tied.push_back(i);
        }
        // Points at the cutoff fill the places left, so that ties cannot push the number above h
        // through them.
        for (int i : tied)
            if (count < h) chosen[++count] = i;

        double sx = 0, se = 0, sxx = 0, sxe = 0;
        for (int i : chosen.head(count)) {
            // The regression is on the residuals, not on y: their sums are smaller and lose fewer
            // digits, and the result is a correction to the present line.
            const double x = points.x[i], e = residual(line, i);
            sx += x;
            se += e;
            sxx += x * x;
            sxe += x * e;
        }
        const double meanx = zeroIntercept ? 0 : sx / count, meane = zeroIntercept ? 0 : se / count;
        const double spread = sxx - meanx * sx;
        // When the chosen x are practically equal the slope is left as it is, and just the
        // intercept moves.
        const double change = spread > 1e-12 * sxx ? (sxe - meanx * se) / spread : 0;
        return {line.slope + change, line.intercept + meane - change * meanx};
    }

    // Moves the line to the mean of the h neighbouring residuals with the least sum of squares.
    void mcduni(Candidate &line) {
        for (int i = 1; i <= n; ++i) residuals[i] = residual(line, i);
        const TarrayD &sorted = sorter.sort(residuals);
        accumulateOutwards(sorted);
        const auto sum = [&](int first) { return sums[first + h] - sums[first]; };
        const double share = 1.0 / h;
        line.objective = infinity;
        // Window 1 stands in if each objective is NaN, so that the choice below has an element to
        // take.
        tied.assign(1, 1);
        for (int first = 1; first + h - 1 <= n; ++first) {
            const double objective = squares[first + h] - squares[first] - sum(first) * sum(first) * share;
            if (objective < line.objective) tied.clear();
            if (objective <= line.objective) {
                line.objective = objective;
                tied.push_back(first);
            }
        }
        // Of equally good windows the middle one is taken, the lower of two middles.
        const int first = tied[(tied.size() - 1) / 2];
        const double location = sum(first) * share;
        line.intercept += location;
        line.cutoff = std::max(location - sorted[first], sorted[first + h - 1] - location);
    }

    // Running sums from the middle, so that far outliers cost the sums between them no digits.
    void accumulateOutwards(const TarrayD &sorted) {
        // Entry i stands for the sum before position i, counted from the middle, hence n + 1
        // entries. For 1, 2, 3, 4 they are -3, -2, 0, 3, 7, and the last less the first is 10.
        const int middle = n / 2 + 1;
        double sum = sums[middle] = 0, square = squares[middle] = 0;
        for (int i = middle; i <= n; ++i) {
            sums[i + 1] = sum += sorted[i];
            squares[i + 1] = square += sorted[i] * sorted[i];
        }
        sum = square = 0;
        for (int i = middle - 1; i >= 1; --i) {
            sums[i] = sum -= sorted[i];
            squares[i] = square -= sorted[i] * sorted[i];
        }
    }

    // Members are initialised in the order of declaration: n is read from points, and the buffers
    // are sized by n, so these must stay first.
    const Points points;
    const int n, h;
    const bool zeroIntercept;
    TarrayD residuals, sums, squares;
    num::TarrayI chosen;
    std::vector<int> tied;
    ResidualSorter sorter;
};

Points part(const Points &points, int first, int count) {
    return {TarrayD(Values(&points.x[first], count)), TarrayD(Values(&points.y[first], count))};
}

// Many points: the starts are tried in random groups, and their best in the union of these.
std::vector<Candidate> fromGroups(Points points, int h, bool zeroIntercept, num::ClockRandom &random) {
    // At least groupSize points are needed, or groups would be 0 and divide; the caller comes here
    // from 600 on.
    const int n = points.size(), groups = std::min(n / groupSize, mostGroups);
    const int used = std::min(n, mostGroups * groupSize), size = used / groups;
    // A partial shuffle of the local copy: the first used places become a random sample without
    // repeats, x and y moving together.
    for (int i = 1; i <= used; ++i) {
        const int drawn = i - 1 + random.upTo(n - i + 1);
        std::swap(points.x[i], points.x[drawn]);
        std::swap(points.y[i], points.y[drawn]);
    }
    // Keeps the share of points that count: for n = 1500 and h = 751, a group of 300 counts 150.
    const auto coverage = [&](int count) { return num::toInt(double(count) * h / n); };
    std::vector<Candidate> starts;
    for (int g = 0, first = 1; g < groups; ++g) {
        // The remainder goes one point each to the groups after the first: 1499 points in 4 groups
        // make 374, 375, 375, 375.
        const int count = size + (g >= 1 && g <= used % groups);
        Stage group(part(points, first, count), coverage(size), zeroIntercept);
        for (const Candidate &best : group.fromRandomSubsets(randomStarts / groups, random))
            starts.push_back(best);
        first += count;
    }
    // Objectives from different groups cannot be compared, so each start is measured afresh on the
    // union.
    return Stage(part(points, 1, used), coverage(used), zeroIntercept).from(starts, 2);
}

// Fewer steps for more data: 250000 values give 11 - 2 = 9, and above a million a single step is
// left.
int finalSteps(int values) { return values <= 100000 ? 100 : std::max(1, 11 - (values - 1) / 100000); }

} // namespace

std::optional<num::Line> fastlts(const Points &points, bool zeroIntercept, num::ClockRandom &random) {
    const int n = points.size(), p = zeroIntercept ? 1 : 2, h = (n + p + 1) / 2;
    if (n < fewestTrimmedPoints(zeroIntercept)) return {};
    const auto x = statis(points.x, zeroIntercept), y = statis(points.y, zeroIntercept);
    if (!x || !y) return {};

    const Points standardised{x->values, y->values};
    Stage all(standardised, h, zeroIntercept);
    std::vector<Candidate> best = n >= 2 * groupSize ? fromGroups(standardised, h, zeroIntercept, random)
                                : n > (zeroIntercept ? 500 : 50) ? all.fromRandomSubsets(randomStarts, random)
                                                                 : all.fromAllSubsets();
    // Empty when no draw or pair gave two x far enough apart.
    if (best.empty()) return {};
    if (n > 5000) best.resize(1);
    const Candidate line = all.from(best, finalSteps(n * p)).front();
    // Slope 0.5 with scales 4 for y and 2 for x becomes 1; the intercept then follows from the two
    // centres.
    const double slope = line.slope * y->scale / x->scale;
    return num::Line{.a = zeroIntercept ? 0 : y->centre + line.intercept * y->scale - slope * x->centre,
                     .b = slope};
}

} // namespace models
