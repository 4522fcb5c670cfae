/*
 * Computes Spearman's coefficient from ranks and Kendall's tau from sorted points. spear corrects
 * d and rs for ties, while spearexact goes through the orders of the second ranks and counts those
 * at least as extreme as the observed one. kendl1 avoids comparing all pairs: it sorts by x,
 * counts ties, then sorts by y with a merge sort that counts the discordant pairs on the way. Each
 * of its counts relies on the order the points have at that moment, so these steps cannot be
 * exchanged.
 */
#include "numerics/statistics/rankcorrelation.h"

#include "numerics/distributions/distributions.h"

#include <algorithm>
#include <cmath>

namespace num {

namespace {

// This is n^3 - n, not the plain cube. It is 0 for n = 1, where the tie factor becomes NaN;
// callers therefore test !(factor > 0), which catches that too.
double cube(double n) { return n * n * n - n; }

// 0 when all values of one variable are tied.
double tieFactor(const Ranks &x, const Ranks &y) {
    const double en3n = cube(x.rank.size());
    return (1 - x.ties / en3n) * (1 - y.ties / en3n);
}

double squaredDifferences(Values x, Values y) {
    double d = 0;
    for (int i = 1; i <= x.size(); ++i) d += (x[i] - y[i]) * (x[i] - y[i]);
    return d;
}

struct Point {
    double x, y;
};

std::int64_t pairs(std::int64_t n) { return n * (n - 1) / 2; }

// Sums over the runs of t equal values.
struct Ties {
    std::int64_t pairs = 0;
    double triples = 0; // t (t - 1) (t - 2)
};

// The points are sorted so that equal ones are neighbours.
template <class Equal> Ties tiesOf(const std::vector<Point> &points, Equal equal) {
    Ties ties;
    for (auto first = points.begin(); first != points.end();) {
        const auto next =
            std::find_if_not(first, points.end(), [&](const Point &point) { return equal(*first, point); });
        const double t = double(next - first);
        // A run of 3 equal values adds 3 pairs and 3 * 2 * 1 = 6 triples; a run of 1 adds nothing.
        ties.pairs += pairs(next - first);
        ties.triples += t * (t - 1) * (t - 2);
        first = next;
    }
    return ties;
}

// The variance of the number of concordant less discordant pairs, over all orders (Kendall 1970, in a form
// without cancellation).
double scoreVariance(int n, const Ties &x, const Ties &y) {
    const double all = double(pairs(n)), triples = n * (n - 1.0) * (n - 2.0);
    const double ofPairs = (all - double(x.pairs)) * (all - double(y.pairs)) / all;
    // Below 3 points triples is 0 and the second term would be 0 / 0. For 4 untied points the sum
    // is 6 + 24 * 24 / (9 * 24) = 8.67.
    return n < 3 ? ofPairs : ofPairs + (triples - x.triples) * (triples - y.triples) / (9 * triples);
}

// Sorts by y and returns the number of pairs that were in descending order.
std::int64_t sortCountingInversions(std::vector<Point> &points) {
    const std::size_t n = points.size();
    std::vector<Point> merged(n);
    std::int64_t inversions = 0;
    // Merges neighbouring sorted runs of doubling width. The last run may be short or absent,
    // hence the bounds by n.
    for (std::size_t width = 1; width < n; width *= 2) {
        for (std::size_t start = 0; start < n; start += 2 * width) {
            const std::size_t middle = std::min(start + width, n), end = std::min(middle + width, n);
            std::size_t left = start, right = middle;
            for (std::size_t out = start; out < end; ++out) {
                // Taking the left point when the values are equal keeps tied pairs out of the
                // count.
                if (right == end || (left < middle && points[left].y <= points[right].y)) {
                    merged[out] = points[left++];
                } else {
                    merged[out] = points[right++];
                    // All points still waiting in the left run are larger than this one. For 3 1
                    // 2, the first pass counts 1 for (3, 1), the second 1 for (3, 2).
                    inversions += static_cast<std::int64_t>(middle - left);
                }
            }
        }
        points.swap(merged);
    }
    return inversions;
}

} // namespace

Spearman spear(Values x, Values y) { return spear(ranks(x), ranks(y)); }

Spearman spear(const Ranks &x, const Ranks &y) {
    const double n = x.rank.size(), en3n = cube(n), factor = tieFactor(x, y);
    Spearman result;
    result.d = squaredDifferences(x.rank, y.rank);
    if (!(factor > 0)) return result;

    const double aved = en3n / 6 - (x.ties + y.ties) / 12;
    const double vard = (n - 1) * n * n * (n + 1) * (n + 1) / 36 * factor;
    result.zd = (result.d - aved) / std::sqrt(vard);
    result.probd = pNormal(result.zd);

    // Without ties this is 1 - 6 d / (n^3 - n): 4 pairs with d = 2 give 1 - 12 / 60 = 0.8.
    result.rs = (1 - 6 / en3n * (result.d + (x.ties + y.ties) / 12)) / std::sqrt(factor);
    const double unexplained = (1 + result.rs) * (1 - result.rs), df = n - 2;
    // For a perfect correlation unexplained is 0, or below it by rounding, and the root could not
    // be taken.
    result.probrs = unexplained > 0 ? pStudent(result.rs * std::sqrt(df / unexplained), df) : 0;
    return result;
}

double spearexact(Values x, Values y) {
    const Ranks rx = ranks(x), ry = ranks(y);
    if (!(tieFactor(rx, ry) > 0)) return 1;
    // |rs| grows with the distance of d from its mean. Both are multiples of 1/4, so this is exact.
    const double aved = cube(x.size()) / 6 - (rx.ties + ry.ties) / 12;
    const double observed = std::abs(aved - squaredDifferences(rx.rank, ry.rank));
    TarrayD order = ry.rank;
    // next_permutation ends at the last order in sequence, so it must start from the first to meet
    // them all.
    std::sort(order.begin(), order.end());
    int reached = 0, all = 0;
    do { // meets the orders that differ only within ties once, each equally often
        ++all;
        if (std::abs(aved - squaredDifferences(rx.rank, order)) >= observed) ++reached;
    } while (std::next_permutation(order.begin(), order.end()));
    // The observed order is among those counted, so the result is above 0. For 3 untied pairs in
    // perfect agreement 2 of 6 orders reach it, which gives 1/3.
    return double(reached) / all;
}

Kendall kendl1(Values x, Values y) {
    std::vector<Point> points;
    points.reserve(static_cast<std::size_t>(x.size()));
    for (int i = 1; i <= x.size(); ++i) {
        // NaN would break the strict ordering that std::sort needs.
        if (std::isnan(x[i]) || std::isnan(y[i])) return {};
        points.push_back({x[i], y[i]});
    }
    // Within equal x the points ascend in y, so that pairs tied in x add no inversions later.
    std::sort(points.begin(), points.end(),
              [](const Point &a, const Point &b) { return a.x < b.x || (a.x == b.x && a.y < b.y); });

    const auto sameX = [](const Point &a, const Point &b) { return a.x == b.x; };
    const auto sameY = [](const Point &a, const Point &b) { return a.y == b.y; };
    const auto same = [&](const Point &a, const Point &b) { return sameX(a, b) && sameY(a, b); };
    const std::int64_t all = pairs(x.size());
    const Ties tiedX = tiesOf(points, sameX), tiedBoth = tiesOf(points, same);
    // Reorders the points by y. Ties in x and in both had to be counted before, as ties in y can
    // only be counted after.
    const std::int64_t discordant = sortCountingInversions(points);
    const Ties tiedY = tiesOf(points, sameY);
    const double n1 = double(all - tiedX.pairs), n2 = double(all - tiedY.pairs);
    // Also true for fewer than 2 points, where there are no pairs at all.
    if (n1 == 0 || n2 == 0) return {};

    Kendall result;
    // Pairs tied in both were subtracted twice, so they are added once. The points (1, 1), (2, 2),
    // (2, 3), (3, 3) give 6 - 1 - 1 + 0 - 0 = 4, and tau = 4 / sqrt(5 * 5) = 0.8.
    result.score = all - tiedX.pairs - tiedY.pairs + tiedBoth.pairs - 2 * discordant;
    result.tau = double(result.score) / std::sqrt(n1 * n2);
    result.z = double(result.score) / std::sqrt(scoreVariance(x.size(), tiedX, tiedY));
    result.prob = pNormal(result.z);
    return result;
}

} // namespace num
