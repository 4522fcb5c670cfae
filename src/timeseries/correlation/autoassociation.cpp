/*
 * Measures how often a sequence of states matches itself when shifted, and how likely that is by
 * chance. autoassoc counts the equal pairs at each lag and tests them with chi-square. norep_perm
 * keeps those shares but replaces the p values by exact ones: it walks through every arrangement
 * without repeated neighbours and counts those that match at least as well. exactTestObstacle has
 * to pass first, as it bounds both the length and the number of arrangements that the walk relies
 * on.
 */
#include "timeseries/correlation/autoassociation.h"

#include "numerics/distributions/distributions.h"
#include "numerics/parallel.h"

#include <array>
#include <map>

namespace timeseries {

namespace {

// A pair is known if neither value is missing; the equal ones are among the known.
struct Pairs {
    int known = 0, equal = 0;
};

// At lag 0 each value meets itself, so both counts are the number of known values. A lag beyond
// the end gives zeros.
Pairs pairsAt(num::Values x, int lag) {
    Pairs pairs;
    for (int i = 1; i + lag <= x.size(); ++i) {
        const bool known = !num::isMissing(x[i]) && !num::isMissing(x[i + lag]);
        pairs.known += known;
        pairs.equal += known && x[i] == x[i + lag];
    }
    return pairs;
}

// Missing values get an entry too, which expectedShare skips and Arrangement keeps as a state.
std::map<double, int> stateFrequencies(num::Values x) {
    std::map<double, int> frequencies;
    for (const double state : x) ++frequencies[state];
    return frequencies;
}

// The chance that two different known places hold the same state. Frequencies 3 and 2 give (13 -
// 5) / (25 - 5) = 0.4. Fewer than two known values give 0 / 0, which is not a number.
double expectedShare(num::Values x) {
    double known = 0, squares = 0;
    for (const auto &[state, frequency] : stateFrequencies(x)) {
        if (num::isMissing(state)) continue;
        known += frequency;
        squares += double(frequency) * frequency;
    }
    return (squares - known) / (known * known - known);
}

double chiSquareP(const Pairs &pairs, double share) {
    const auto term = [](double observed, double expected) {
        return std::pow(observed - expected - 0.5, 2) / expected;
    };
    const double chi2 =
        term(pairs.known - pairs.equal, (1 - share) * pairs.known) + term(pairs.equal, share * pairs.known);
    // A share of 0 or 1 makes one expected count zero and chi2 infinite, hence no p.
    return std::isfinite(chi2) ? num::pChiSquare(chi2, 1) : num::missing;
}

// After step i the product is itself a binomial coefficient, so the division leaves no remainder:
// choose(5, 2) goes 1, 4, 10.
double choose(int n, int k) {
    double ways = 1;
    for (int i = 1; i <= k; ++i) ways = ways * (n - k + i) / i;
    return k > n ? 0 : ways;
}

// Inserts one state after the other, cut into blocks, of which some part equal neighbours.
double arrangementsWithoutRepeats(const std::vector<int> &frequencies) {
    std::vector<double> ways{1}; // by the number of places that repeat their neighbour
    for (const int frequency : frequencies) {
        const int gaps = static_cast<int>(ways.size());
        std::vector<double> next(gaps + frequency);
        // The new state is cut into blocks in choose(frequency - 1, blocks - 1) ways. `parting` of
        // them separate equal neighbours, each removing a repeat; the others go into the remaining
        // gaps, and the blocks bring frequency - blocks repeats of their own. Frequencies 2 and 1
        // lead from {0, 1, 0} to {1, 2, 0, 0}: ABA has no repeat, AAB and BAA have one.
        for (int repeats = 0; repeats < gaps; ++repeats)
            for (int blocks = 1; blocks <= frequency; ++blocks)
                for (int parting = 0; parting <= std::min(blocks, repeats); ++parting)
                    next[repeats - parting + frequency - blocks] +=
                        ways[repeats] * choose(frequency - 1, blocks - 1) * choose(repeats, parting)
                        * choose(gaps - repeats, blocks - parting);
        ways = std::move(next);
    }
    return ways[0];
}

// An arrangement that is filled from its end, with the pairs so far at each lag.
class Arrangement {
public:
    static constexpr int lags = 24; // more than are needed, to fill the processor's vectors
    template <class T> using ByLag = std::array<T, lags>;
    struct Counts {
        ByLag<std::int16_t> known{}, equal{};
    };

    // `left` and `codes` share their index. Codes of known states start at 1, as 0 stands for
    // missing.
    explicit Arrangement(num::Values x) : open(x.size()) {
        for (const auto &[state, frequency] : stateFrequencies(x)) {
            left.push_back(frequency);
            codes.push_back(num::isMissing(state) ? 0 : static_cast<std::int16_t>(left.size()));
        }
    }

    // Calls visit(counts, newest state) for every way to fill `places` more places that can be completed.
    template <class Visit> void enumerate(int places, int previous, const Counts &counts, Visit &visit) {
        if (places == 0) return visit(counts, previous);
        const int states = static_cast<int>(left.size());
        // A state that needs every other place can't wait.
        const int urgent =
            open % 2 ? static_cast<int>(std::ranges::find(left, (open + 1) / 2) - left.begin()) : states;
        // Example: with 5 places open and 3 of a state left, only A?A?A works, so that state must
        // come now. Together with the check in exactTestObstacle this keeps the walk out of dead
        // ends.
        for (int state = 0; state < states; ++state) {
            if (state == previous || left[state] == 0 || (urgent < states && state != urgent)) continue;
            --left[state];
            // Filling downwards means that the places at higher lags are already set when
            // withNewest compares them. Both changes are undone after the recursion.
            placed[--open] = codes[state];
            enumerate(places - 1, state, withNewest(counts), visit);
            ++open;
            ++left[state];
        }
    }

    std::vector<int> left; // of each state
    int open;              // places

private:
    // Works on a copy, so going back a level needs no undoing of counts.
    Counts withNewest(Counts counts) const {
        ByLag<std::int16_t> later;
        std::copy_n(placed.begin() + open, lags, later.begin());
        const std::int16_t code = later[0];
        if (code == 0) return counts;
        // Runs over a fixed number of lags without branches. Beyond the end of the sequence it
        // reads zeros, which count as missing.
        for (int lag = 0; lag < lags; ++lag) {
            counts.known[lag] += later[lag] != 0;
            counts.equal[lag] += later[lag] == code;
        }
        return counts;
    }

    std::vector<std::int16_t> codes; // of each state; 0 for missing values
    // The extra zeros at the end let withNewest copy `lags` elements from any open place.
    std::array<std::int16_t, longestExactSequence + lags> placed{};
};

using Reached = Arrangement::ByLag<std::int32_t>;

// For each lag the number of arrangements that reach the observed association.
Reached countReaching(const Arrangement &empty, const Arrangement::Counts &observed, num::Context &context) {
    // Holds its own arrangement, so threads can finish different branches without sharing state.
    struct Branch {
        Arrangement arrangement;
        Arrangement::Counts counts;
        int previous;
    };
    std::vector<Branch> branches;
    Arrangement start = empty;
    auto keep = [&](const Arrangement::Counts &counts, int previous) {
        branches.push_back({start, counts, previous});
    };
    // Cuts the walk into pieces of work by the first places filled; four states give at most 4 *
    // 3^7 = 8748 branches.
    start.enumerate(std::min(start.open, start.left.size() > 4 ? 4 : 8), -1, {}, keep);

    // 32 bits suffice, as norep_perm admits no more than 10^9 arrangements.
    Reached total{};
    std::mutex adding;
    num::inParallel(static_cast<int>(branches.size()), context, [&](int k) {
        // Each branch counts for itself and takes the lock just once, to add its sums.
        Reached reached{};
        // Compares the shares by cross-multiplication, without dividing: 3 of 10 reaches 2 of 8,
        // because 3 * 8 >= 2 * 10. Lags without known pairs don't count.
        auto finishperm = [&](const Arrangement::Counts &counts, int) {
            for (int lag = 0; lag < Arrangement::lags; ++lag)
                reached[lag] +=
                    (counts.known[lag] > 0)
                    & (counts.equal[lag] * observed.known[lag] >= observed.equal[lag] * counts.known[lag]);
        };
        Branch branch = branches[k - 1];
        branch.arrangement.enumerate(branch.arrangement.open, branch.previous, branch.counts, finishperm);
        const std::lock_guard lock(adding);
        std::ranges::transform(total, reached, total.begin(), std::plus());
    });
    return total;
}

} // namespace

Autoassociation autoassoc(num::Values x, num::Context &context) {
    const int lags = x.size() / 2;
    Autoassociation result{expectedShare(x), num::TarrayD(lags, num::missing),
                           num::TarrayD(lags, num::missing), pairsAt(x, 1).known};
    // k counts from 1 and stands for lag k - 1. Each call writes its own elements, so no lock is
    // needed.
    num::inParallel(lags, context, [&](int k) {
        const Pairs pairs = pairsAt(x, k - 1);
        if (pairs.known == 0) return;
        result.association[k] = double(pairs.equal) / pairs.known;
        result.p[k] = chiSquareP(pairs, result.expected);
    });
    return result;
}

Autoassociation norep_perm(num::Values x, num::Context &context) {
    if (const char *obstacle = exactTestObstacle(x)) {
        context.fail(obstacle);
        return {};
    }
    const Arrangement empty(x);
    // Equals the number of arrangements that the walk visits, and so is the denominator of p.
    const double totperm = arrangementsWithoutRepeats(empty.left);
    Autoassociation result = autoassoc(x, context);
    // Lags from half the length on stay zero; what is tallied there is not read.
    Arrangement::Counts observed;
    for (int lag = 0; lag < result.p.size(); ++lag) {
        const Pairs pairs = pairsAt(x, lag);
        observed.known[lag] = static_cast<std::int16_t>(pairs.known);
        observed.equal[lag] = static_cast<std::int16_t>(pairs.equal);
    }
    const Reached reached = countReaching(empty, observed, context);
    // At lag 0 every arrangement matches itself fully, which makes p = 1 there.
    for (int lag = 0; lag < result.p.size(); ++lag)
        result.p[lag + 1] = observed.known[lag] > 0 ? reached[lag] / totperm : num::missing;
    return result;
}

// The length is tested before an Arrangement is built, whose array has room for
// longestExactSequence places. Longer sequences count as infinitely many and get the second
// message; a null pointer means the test can run.
const char *exactTestObstacle(num::Values x) {
    const double count =
        x.size() <= longestExactSequence ? arrangementsWithoutRepeats(Arrangement(x).left) : INFINITY;
    if (count == 0) return "No arrangement without repetitions";
    return count > 1e9 ? "Too many arrangements for the exact test" : nullptr;
}

} // namespace timeseries
