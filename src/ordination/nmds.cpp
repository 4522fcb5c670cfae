/*
 * Places points in two or three dimensions so that the ranks of their distances follow those of
 * the dissimilarities. The matrix becomes a list of pairs, which prep turns into target ranks;
 * eleven runs of mds then start from the principal coordinates and from random points. In each
 * pass a Misfit ranks the distances and gives the stress and the forces along which the points
 * move. The run of least stress is turned to its principal axes and measured once more. All steps
 * rely on the same numbering of the pairs.
 */
#include "ordination/nmds.h"

#include "numerics/components/rotation.h"
#include "numerics/nearties.h"
#include "numerics/statistics/pearson.h"
#include "ordination/pcoa.h"

#include <array>
#include <bit>
#include <cmath>
#include <future>
#include <numeric>

namespace ordination {

using num::TarrayD;
using num::TarrayDD;

namespace {

constexpr int runs = 11, mostPasses = 500;
constexpr double tolerance = 5e-5;

// Pairs i < j are numbered from 0, row by row.
template <class Visit> void forPairs(int n, Visit visit) {
    // With n = 4 the pairs 0 to 5 are 01, 02, 03, 12, 13 and 23. Misfit::forces counts in this
    // order with loops of its own, so the two must change together.
    for (int i = 0, pair = 0; i < n; ++i)
        for (int j = i + 1; j < n; ++j) visit(pair++, i, j);
}

// Sorts the pairs by their values, which is most of the work: by three radix passes over the values as
// floats, then the few that agree as such.
class PairOrder {
public:
    // Afterwards position 0 gives the pair of the smallest value. The lists keep their storage
    // between calls, as a Misfit sorts anew in each pass.
    void sort(const std::vector<double> &values);
    int operator[](int position) const { return items[position].pair; }

private:
    struct Item {
        std::uint32_t key;
        int pair;
    };
    // 2048 is 2 to the 11th, so three digits cover the 32 bits of a key; the highest is at most
    // 1023.
    static constexpr std::uint32_t digits = 2048;
    using Counts = std::array<int, digits>;

    // Ascends with the value. Its steps are relative: a far point must not make the other keys equal.
    static std::uint32_t keyOf(double value) {
        // Read as integers, the bits of positive floats ascend with the value and those of
        // negative ones descend. Setting the top bit of the former and inverting the latter gives
        // one ascending order: 1.0 goes from 0x3F800000 to 0xBF800000, and -1.0 from 0xBF800000 to
        // 0x407FFFFF.
        const auto bits = std::bit_cast<std::uint32_t>(static_cast<float>(value) + 0.0F); // not -0
        return bits >> 31 ? ~bits : bits | 1U << 31;
    }

    template <class Digit> void distribute(Counts &counts, Digit digit) {
        // Turns the counts into the position where each digit begins: 2, 0, 3 become 0, 2, 2.
        // Items are then placed in their present order, which keeps the work of the earlier passes
        // on lower digits.
        std::exclusive_scan(counts.begin(), counts.end(), counts.begin(), 0);
        for (const Item &item : items) spare[counts[digit(item.key)]++] = item;
        items.swap(spare);
    }

    std::vector<Item> items, spare;
};

void PairOrder::sort(const std::vector<double> &values) {
    items.resize(values.size());
    spare.resize(values.size());
    const auto lowDigit = [](std::uint32_t key) { return key % digits; };
    const auto middleDigit = [](std::uint32_t key) { return key / digits % digits; };
    const auto highDigit = [](std::uint32_t key) { return key / digits / digits; };
    // One reading of the values fills all three counts, since the passes move items without
    // changing how often a digit occurs.
    Counts low{}, middle{}, high{};
    for (int pair = 0; pair < std::ssize(values); ++pair) {
        const std::uint32_t key = keyOf(values[pair]);
        items[pair] = {key, pair};
        ++low[lowDigit(key)];
        ++middle[middleDigit(key)];
        ++high[highDigit(key)];
    }
    distribute(low, lowDigit);
    distribute(middle, middleDigit);
    distribute(high, highDigit);

    const auto sameKey = [](const Item &a, const Item &b) { return a.key == b.key; };
    // Compares the doubles themselves, which may differ where their floats agree. Equal values go
    // by pair number, so the order is fully determined.
    const auto before = [&](const Item &a, const Item &b) {
        return std::pair(values[a.pair], a.pair) < std::pair(values[b.pair], b.pair);
    };
    for (auto first = items.begin();
         (first = std::adjacent_find(first, items.end(), sameKey)) != items.end();) {
        const auto last =
            std::find_if_not(first, items.end(), [&](const Item &a) { return sameKey(a, *first); });
        std::sort(first, last, before);
        first = last;
    }
}

// The ranks that a pair shares with those of equal dissimilarity.
struct TieBlock {
    // Both count from 1, and highest belongs to the block.
    int lowest, highest;
};
using Targets = std::vector<TieBlock>;

// The target ranks of all pairs.
Targets prep(const std::vector<double> &dissimilarities) {
    PairOrder order;
    order.sort(dissimilarities);
    const int pairs = static_cast<int>(dissimilarities.size());
    std::vector<double> sorted(pairs);
    for (int k = 0; k < pairs; ++k) sorted[k] = dissimilarities[order[k]];
    // Has to precede the loop below, which takes only exactly equal values as tied.
    num::equateNearTies({sorted.data(), pairs});
    Targets targets(dissimilarities.size());
    // Sorted values 1, 2, 2, 5 give the blocks 1 to 1, 2 to 3 twice, and 4 to 4.
    for (int first = 0, end = 0; first < pairs; first = end) {
        while (end < pairs && sorted[end] == sorted[first]) ++end;
        for (int k = first; k < end; ++k) targets[order[k]] = {first + 1, end};
    }
    return targets;
}

// In two dimensions z is 0, and stays so.
struct Point {
    double x = 0, y = 0, z = 0;

    Point operator+(const Point &p) const { return {x + p.x, y + p.y, z + p.z}; }
    Point operator-(const Point &p) const { return {x - p.x, y - p.y, z - p.z}; }
    Point operator*(double factor) const { return {x * factor, y * factor, z * factor}; }
    double square() const { return x * x + y * y + z * z; }
};
using Configuration = std::vector<Point>;
// Lets loops choose a coordinate by number, so that the same code serves two and three dimensions.
constexpr double Point::*coordinates[] = {&Point::x, &Point::y, &Point::z};

// Centres the points and makes their sum of squares 1. False when they all coincide.
bool renorm(Configuration &points) {
    // Neither shift nor scale changes the ranks, and with a fixed size the step and tolerance in
    // mds keep their meaning from pass to pass.
    const Point centre = std::accumulate(points.begin(), points.end(), Point()) * (1.0 / points.size());
    double squares = 0;
    for (Point &point : points) {
        point = point - centre;
        squares += point.square();
    }
    if (squares == 0) return false;
    for (Point &point : points) point = point * (1 / std::sqrt(squares));
    return true;
}

// How the ranks of a configuration's distances differ from their targets.
class Misfit {
public:
    explicit Misfit(const Targets &targets)
        : targets(targets), distances(targets.size()), differences(targets.size()) {}

    // Has to come before forces and targetRanks, which use the distances, differences and order it
    // leaves; forces must get the same points.
    double measure(const Configuration &points); // gives the stress
    Configuration forces(const Configuration &points) const;
    TarrayD targetRanks() const;

private:
    void distcal(const Configuration &points); // the distances of all pairs
    double fcal();                             // the differences of their ranks; gives the stress

    // Shared by the runs and held by reference, so the targets must outlive the Misfit.
    const Targets &targets;
    std::vector<double> distances;
    std::vector<int> differences;
    PairOrder order;
};

void Misfit::distcal(const Configuration &points) {
    forPairs(static_cast<int>(points.size()),
             [&](int pair, int i, int j) { distances[pair] = std::sqrt((points[j] - points[i]).square()); });
}

double Misfit::measure(const Configuration &points) {
    distcal(points);
    order.sort(distances);
    return fcal();
}

double Misfit::fcal() {
    const int pairs = static_cast<int>(targets.size());
    // For the moment differences holds the ranks; the next loop replaces each by its difference.
    for (int rank = 1; rank <= pairs; ++rank) differences[order[rank - 1]] = rank;
    double squares = 0;
    for (int pair = 0; pair < pairs; ++pair) {
        const int rank = differences[pair];
        // Zero within the block, positive for a rank too low and negative for one too high. For
        // the block 2 to 3, rank 1 gives 1, rank 3 gives 0 and rank 5 gives -2.
        const int difference =
            std::max(targets[pair].lowest - rank, 0) + std::min(targets[pair].highest - rank, 0);
        differences[pair] = difference;
        // Squared as a double, since an int overflows beyond 46340, a difference that some 300
        // points can reach.
        squares += double(difference) * difference;
    }
    const double n = pairs;
    // The divisor is the sum of the squares of 1 to n, 14 for three pairs.
    return std::sqrt(squares / (n * (n + 1) * (2 * n + 1) / 6));
}

// A pair whose rank is too low is pushed apart.
Configuration Misfit::forces(const Configuration &points) const {
    Configuration result(points.size());
    for (std::size_t i = 0, pair = 0; i < points.size(); ++i) {
        Point sum;
        for (std::size_t j = i + 1; j < points.size(); ++j, ++pair) {
            // Points that coincide have no direction in which to be pushed, and the division would
            // fail.
            if (distances[pair] == 0) continue;
            // The length of the push is the rank difference, whatever the distance; a negative one
            // pulls the two together.
            const Point push = (points[j] - points[i]) * (differences[pair] / distances[pair]);
            result[j] = result[j] + push;
            sum = sum + push;
        }
        // The opposite of all that i gave to later points, so the forces add up to 0 and a move
        // keeps the centre in place.
        result[i] = result[i] - sum;
    }
    return result;
}

TarrayD Misfit::targetRanks() const {
    TarrayD ranks(static_cast<int>(targets.size()));
    // Element k belongs to the pair with the k-th smallest distance, so its own rank is k.
    for (int k = 1; k <= ranks.size(); ++k) ranks[k] = targets[order[k - 1]].lowest;
    return ranks;
}

struct Run {
    Configuration points;
    Configuration measured; // before the last move: the stress is that of these
    // Being infinite, it keeps the first pass from counting as a rise in stress.
    double stress = std::numeric_limits<double>::infinity();
    bool collapsed = false;
};

Run mds(Configuration start, const Targets &targets, const num::Context &context) {
    const double n = static_cast<double>(start.size());
    // A point gets n - 1 pushes, each up to about n²/2 long, so forces grow as n³ and the step
    // shrinks to match: 0.001 for 10 points.
    double step = 1 / (n * n * n);
    Misfit misfit(targets);
    Run run;
    run.points = std::move(start);
    for (int pass = 1; pass <= mostPasses && !context.stopAsked(); ++pass) {
        // Coinciding points give no forces, so the run ends with this pass.
        if (!renorm(run.points)) run.collapsed = true;
        run.measured = run.points;
        const double before = std::exchange(run.stress, misfit.measure(run.points));
        // The last move went too far. It is not taken back, but later ones are shorter; the step
        // never grows again.
        if (run.stress > before) step /= 2;

        const Configuration forces = misfit.forces(run.points);
        double moved = 0;
        for (std::size_t i = 0; i < forces.size(); ++i) {
            run.points[i] = run.points[i] + forces[i] * step;
            moved += (forces[i] * step).square();
        }
        // Ends when the whole move is shorter than 0.0005 for 10 points, or 0.001 for 20 or more,
        // in a configuration of size 1.
        if (std::sqrt(moved) / std::min(n, 20.0) < tolerance) break;
    }
    return run;
}

Configuration metricStart(const TarrayDD &dissimilarities, int dimensions, num::Context &context) {
    const PrincipalCoordinates pco = principalCoordinates(dissimilarities, 2, dimensions, context);
    Configuration points(dissimilarities.rows());
    // The loops follow the size of pco.v, so a coordinate for which it has no column stays 0.
    for (int k = 1; k <= pco.v.columns(); ++k)
        for (int i = 1; i <= pco.v.rows(); ++i)
            points[i - 1].*coordinates[k - 1] = std::sqrt(pco.d[k]) * pco.v[i][k];
    return points;
}

Configuration randomStart(int n, int dimensions, num::ClockRandom &random) {
    Configuration points(n);
    for (int k = 0; k < dimensions; ++k)
        for (Point &point : points) point.*coordinates[k] = random.uniform();
    return points;
}

// All at once, also on fewer processors: taken in turns, the last few runs would leave most of them idle.
std::vector<Run> allRuns(const TarrayDD &dissimilarities, const Targets &targets, int dimensions,
                         num::Task &task) {
    std::vector<std::future<Run>> others;
    // The random starts are made here, as arguments, so the runs do not share the generator.
    // Targets and task go by reference; the futures wait for running work when destroyed, also if
    // the metric run throws.
    for (int k = 2; k <= runs; ++k)
        others.push_back(std::async(std::launch::async | std::launch::deferred, mds,
                                    randomStart(dissimilarities.rows(), dimensions, task.clockRandom()),
                                    std::cref(targets), std::cref(task)));
    std::vector<Run> results{mds(metricStart(dissimilarities, dimensions, task), targets, task)};
    for (std::future<Run> &run : others) {
        task.progress(double(results.size()) / runs);
        results.push_back(run.get());
    }
    return results;
}

TarrayDD onPrincipalAxes(const Configuration &points, int dimensions) {
    const int n = static_cast<int>(points.size());
    // Each axis is a row here, to be passed as one vector, while in scores each point is a row.
    TarrayDD axes(dimensions, n), scores(n, dimensions);
    for (int k = 1; k <= dimensions; ++k)
        for (int i = 1; i <= n; ++i) axes[k][i] = points[i - 1].*coordinates[k - 1];
    if (dimensions == 2)
        num::principalaxes2d(axes[1], axes[2]);
    else
        num::principalaxes3d(axes[1], axes[2], axes[3]);
    // The sign of an axis is arbitrary, so it is fixed by its ends: a first point at 0.4 and a
    // last at -0.2 become -0.4 and 0.2.
    for (int k = 1; k <= dimensions; ++k)
        for (int i = 1; i <= n; ++i) scores[i][k] = axes[k][1] > axes[k][n] ? -axes[k][i] : axes[k][i];
    return scores;
}

double axisR2(const TarrayD &axis, const std::vector<double> &dissimilarities) {
    TarrayD distances(static_cast<int>(dissimilarities.size()));
    forPairs(axis.size(),
             [&](int pair, int i, int j) { distances[pair + 1] = std::abs(axis[i + 1] - axis[j + 1]); });
    const double r = num::pearsonr(num::Values(dissimilarities.data(), distances.size()), distances);
    // Squaring alone would make a correlation of -0.5 look like a fit of 0.25.
    return r < 0 ? 0 : r * r;
}

} // namespace

// Grows with the square of the rows, as each run keeps distances, differences and two lists of
// items for about rows²/2 pairs.
double scalingMemory(int rows) { return 2.0 * runs * rows * rows; }

NonMetricScaling scaleNonMetrically(const TarrayDD &dissimilarities, int dimensions, num::Task &task) {
    const int n = dissimilarities.rows();
    std::vector<double> ofPairs;
    forPairs(n, [&](int, int i, int j) {
        // The two halves may differ: 3 and 5 count as 4.
        ofPairs.push_back((dissimilarities[i + 1][j + 1] + dissimilarities[j + 1][i + 1]) / 2);
    });
    // Testing the square also refuses finite values such as 1e200, whose squares overflow.
    if (!std::ranges::all_of(ofPairs, [](double d) { return std::isfinite(d * d); })) {
        task.fail("Some dissimilarities are undefined or too large");
        return {};
    }
    const Targets targets = prep(ofPairs);

    const std::vector<Run> results = allRuns(dissimilarities, targets, dimensions, task);
    if (task.failed() || task.stopAsked()) return {};
    if (std::ranges::any_of(results, &Run::collapsed)) task.notice("All points coincide");

    // Of equal stresses the first wins, and the metric start comes first.
    const Run &best = *std::ranges::min_element(results, {}, &Run::stress);
    NonMetricScaling scaling;
    scaling.scores = onPrincipalAxes(best.points, dimensions);
    Misfit misfit(targets);
    // The Misfit of the run is gone, so its measured points are ranked again; targetRanks needs
    // that order.
    scaling.beststress = misfit.measure(best.measured);
    scaling.shepvec1 = misfit.targetRanks();
    for (int k = 1; k <= dimensions; ++k) scaling.r2.push_back(axisR2(scaling.scores.column(k), ofPairs));
    return scaling;
}

} // namespace ordination
