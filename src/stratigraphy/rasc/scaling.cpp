#include "stratigraphy/rasc/scaling.h"

#include "numerics/distributions/distributions.h"
#include "numerics/distributions/quantiles.h"
#include "numerics/vectors.h"

#include <cmath>

namespace stratigraphy::rasc {

namespace {

using num::TarrayI;

constexpr double unanimous = 1.645; // the deviate of 95%, for a pair with one order in all wells

struct Deviate {
    double z = HUGE_VAL; // without common wells
    double weight = 0;
};

// How clearly an event comes before another.
struct Pair {
    Deviate observed;
    Deviate estimate; // when all wells agree, as if half a well did not

    bool informative() const { return std::abs(observed.z) <= 3; }
    bool saturated() const { return observed.z == unanimous; }
};

// Exactly opposite for the two orders, and so 0 for a tie: the library's error would sort tied events anew.
double deviateOf(double before, double after) {
    if (before < after) return -deviateOf(after, before);
    return before == after ? 0 : after == 0 ? unanimous : num::normalquantile(before / (before + after));
}

Pair pairOf(double before, double after) {
    const double n = before + after;
    if (n == 0) return {};
    const auto deviate = [n](double z) {
        const double P = num::normcdf(z); // not the share itself, so that equal z have equal weights
        return Deviate{z, n * std::exp(-z * z) / (6.283185308 * P * (1 - P))};
    };
    const Deviate observed = deviate(deviateOf(before, after));
    return {observed, after == 0 ? deviate(deviateOf(n - 0.5, 0.5)) : observed};
}

num::Matrix<Pair> compute_z(const num::TarrayDD &s) {
    num::Matrix<Pair> pairs(s.rows(), s.rows());
    for (int i = 1; i <= s.rows(); ++i)
        for (int j = 1; j <= s.rows(); ++j) pairs[i][j] = pairOf(s[i][j], s[j][i]);
    return pairs;
}

// The weighted estimates of one distance.
class Distance {
public:
    void addDirect(const Pair &pair) {
        if (std::abs(pair.observed.z) > unanimous) return;
        ++mpair;
        add(pair.estimate.z, pair.estimate.weight);
    }

    // pairsWith(k): the pairs of the k-th event away with the step's nearer and farther end. Five events
    // in a row that are far from both end the search; such events at its end don't count.
    template <class Pairs> void addIndirect(int events, Pairs pairsWith) {
        int run = 0;
        for (int k = 1; k <= events && run < 5; ++k) {
            const auto [nearer, farther] = pairsWith(k);
            if (!nearer.informative() || !farther.informative()) continue;
            ++mpair;
            run = nearer.saturated() && farther.saturated() ? run + 1 : 0;
            const Deviate a = nearer.estimate, b = farther.estimate;
            if (run == 0) add(b.z - a.z, a.weight * b.weight / (a.weight + b.weight));
        }
        mpair -= run;
    }

    // Rounding is neither a distance nor a deviation.
    double mean() const { return std::abs(sumwd) <= 1e-13 * sumw ? 0 : sumwd / sumw; }
    Step step() const {
        if (mpair < 2 || sumw == 0) return {mpair, sumw};
        const double squares = sumwd2 - mean() * mean() * sumw;
        return {mpair, sumw, squares <= 1e-13 * sumwd2 ? 0 : std::sqrt(squares / ((mpair - 1) * sumw))};
    }

private:
    void add(double distance, double weight) {
        sumw += weight;
        sumwd += distance * weight;
        sumwd2 += distance * distance * weight;
    }

    int mpair = 0; // informative pairs
    double sumw = 0, sumwd = 0, sumwd2 = 0;
};

Distance wdist(const num::Matrix<Pair> &z, const TarrayI &events, int i) {
    const int from = events[i], to = events[i + 1];
    Distance distance;
    distance.addIndirect(i - 1,
                         [&](int k) { return std::pair(z[events[i - k]][from], z[events[i - k]][to]); });
    distance.addDirect(z[from][to]);
    distance.addIndirect(events.size() - i - 1, [&](int k) {
        return std::pair(z[to][events[i + 1 + k]], z[from][events[i + 1 + k]]);
    });
    return distance;
}

// Measures the steps between the events, and sorts these by where that puts them.
Scaling pass(const num::Matrix<Pair> &z, const TarrayI &events) {
    const int N = events.size();
    num::TarrayD place(N);
    num::Vector<Step> steps(N);
    for (int i = 1; i < N; ++i) {
        const Distance distance = wdist(z, events, i);
        place[i + 1] = place[i] + distance.mean();
        steps[i] = distance.step();
    }
    // Else the last digit would part events that are at one place.
    for (double &x : place) x = std::round(x * 1e9) / 1e9;
    TarrayI temporder = num::numbersUpTo(N); // the former position of each
    std::ranges::stable_sort(temporder, {}, [&](int p) { return place[p]; });

    Scaling scaling;
    for (int p = 1; p <= N; ++p) {
        const int was = temporder[p];
        scaling.ircode.push_back(events[was]);
        scaling.qdar.push_back(place[was] - place[temporder[1]]);
        scaling.steps.push_back(p < N && temporder[p + 1] == was + 1 ? std::optional(steps[was])
                                                                     : std::nullopt);
    }
    return scaling;
}

} // namespace

Scaling scale(const num::TarrayDD &wells, const Ranking &ranking, const Options &options) {
    constexpr int mostPasses = 5;
    const num::Matrix<Pair> z = compute_z(compute_s(wells, options.mc2));
    TarrayI events;
    for (const Ranking::Position &position : ranking.sequence) events.push_back(position.event);
    for (int passes = 1;; ++passes) {
        Scaling scaling = pass(z, events);
        scaling.iterations = passes;
        if (scaling.ircode == events || passes == mostPasses) return scaling;
        events = scaling.ircode;
    }
}

double agreement(const Ranking &ranking, const Scaling &scaling) {
    const int N = ranking.sequence.size();
    if (N < 2) return 1;
    double squares = 0;
    for (int p = 1; p <= N; ++p) {
        const auto scaled = std::ranges::find(scaling.ircode, ranking.sequence[p].event);
        squares += std::pow(scaled - scaling.ircode.begin() + 1 - p, 2);
    }
    return 1 - 6 * squares / (N * (1.0 * N * N - 1));
}

} // namespace stratigraphy::rasc
