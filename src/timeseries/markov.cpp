/*
 * Counts how often each state follows each other one, derives the counts expected from how often
 * the states are left and entered, and compares both by chi-square. The ascending list from
 * statesOf() comes first, since a state's place in it is its row and column in all the matrices.
 * Failures are left in the context, and an empty chain is returned.
 */
#include "timeseries/markov.h"

#include "numerics/distributions/distributions.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/memory.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <set>

namespace timeseries {

namespace {

// The set sorts the states and drops duplicates. It holds every value but the last of each
// sequence, so a last value not found in it is a state that is never left; its row of counts would
// be all 0, and rowShares() would divide by 0. The sequence 1, 2, 1, 3 fails because of the 3. No
// sequence may be empty.
num::TarrayD statesOf(const std::vector<num::TarrayD> &sequences, num::Context &context) {
    std::set<double> followed;
    for (const num::TarrayD &sequence : sequences) followed.insert(sequence.begin(), sequence.end() - 1);
    for (const num::TarrayD &sequence : sequences)
        if (!followed.contains(sequence[sequence.size()]))
            context.fail("Found states without successors - exiting");
    num::TarrayD states;
    for (const double state : followed) states.push_back(state);
    return states;
}

num::TarrayDD transitions(const std::vector<num::TarrayD> &sequences, const num::TarrayD &states) {
    const auto numberOf = [&](double state) {
        // Arrays count from 1: among the states 2, 5, 7 the state 5 has number 2. The state must
        // be in the list, as lower_bound would give a neighbour's place otherwise.
        return static_cast<int>(std::ranges::lower_bound(states, state) - states.begin()) + 1;
    };
    num::TarrayDD counts(states.size(), states.size());
    for (const num::TarrayD &sequence : sequences)
        for (int i = 2; i <= sequence.size(); ++i) ++counts[numberOf(sequence[i - 1])][numberOf(sequence[i])];
    return counts;
}

num::TarrayD rowTotals(const num::TarrayDD &counts) {
    num::TarrayD totals;
    for (int i = 1; i <= counts.rows(); ++i) totals.push_back(num::total(counts[i]));
    return totals;
}

// How often each state is left and entered.
struct Totals {
    num::TarrayD from, to;
};

// One sequence enters each state as often as it leaves it, but for its ends. Several may begin with the same.
Totals totalsOf(const num::TarrayDD &counts, bool oneSequence) {
    return {rowTotals(counts), rowTotals(oneSequence ? counts : num::transposed(counts))};
}

// With the repeats that independent states would have.
Totals embeddedTotals(const num::TarrayDD &counts, const Totals &observed) {
    Totals totals = observed;
    num::TarrayD repeats(counts.rows(), 1000);
    // A state that stands between all others takes hundreds of passes.
    double change = INFINITY;
    for (int pass = 1; pass <= 10000 && change > 1e-12; ++pass) {
        for (int i = 1; i <= counts.rows(); ++i) {
            // The diagonal is taken out of the totals and replaced by its estimate, total left
            // times total entered over all, until it settles. Three states, each left and entered
            // 10 times without repeats, settle at 5 repeats: the totals become 15, and 15 * 15 /
            // 45 is 5 again. Each other cell then expects 5 too.
            totals.from[i] = observed.from[i] - counts[i][i] + repeats[i];
            totals.to[i] = observed.to[i] - counts[i][i] + repeats[i];
        }
        const double all = num::total(totals.from);
        change = 0;
        for (int i = 1; i <= counts.rows(); ++i) {
            const double next = totals.from[i] * totals.to[i] / all;
            change = std::max(change, std::abs(next - repeats[i]) / all);
            repeats[i] = next;
        }
    }
    return totals;
}

// Works on a copy, so the frequencies themselves stay as they are.
num::TarrayDD rowShares(num::TarrayDD counts) {
    for (int i = 1; i <= counts.rows(); ++i) {
        const double total = num::total(counts[i]);
        for (double &count : counts[i]) count /= total;
    }
    return counts;
}

} // namespace

MarkovChain markovChain(const std::vector<num::TarrayD> &sequences, bool embedded, num::Context &context) {
    MarkovChain chain;
    chain.states = statesOf(sequences, context);
    const int nsyms = chain.states.size();
    // Checked before the four square matrices are allocated.
    if (context.failed() || !num::checkMemory(4.0 * nsyms * nsyms, context)) return {};
    chain.obsfreq = transitions(sequences, chain.states);

    // With its exits taken for its entries, an embedded sequence may have no fit.
    Totals totals = totalsOf(chain.obsfreq, sequences.size() == 1 && !embedded);
    // A state that occurs only at the start of sequences has an empty column, which gives no
    // degrees of freedom. This is counted before embeddedTotals() adds its estimates to the
    // totals.
    const auto entered = std::ranges::count_if(totals.to, [](double total) { return total > 0; });
    if (embedded) totals = embeddedTotals(chain.obsfreq, totals);
    const double all = num::total(totals.from);
    chain.expfreq = num::TarrayDD(nsyms, nsyms);
    for (int i = 1; i <= nsyms; ++i)
        for (int j = 1; j <= nsyms; ++j) {
            if (embedded && i == j) continue;
            const double expected = chain.expfreq[i][j] = totals.from[i] * totals.to[j] / all;
            // A cell with nothing observed and nothing expected would add 0 / 0 and make the whole
            // sum NaN.
            if (expected > 0 || chain.obsfreq[i][j] > 0)
                chain.chi2 += std::pow(chain.obsfreq[i][j] - expected, 2) / expected;
        }
    chain.obsprob = rowShares(chain.obsfreq);
    chain.expprob = rowShares(chain.expfreq);
    // Three states, all of them entered, have 2 * 2 = 4 degrees of freedom; embedded, the three
    // estimated diagonal cells leave 1. Two embedded states would have 1 - 2 = -1.
    chain.p = num::pChiSquare(chain.chi2, double((nsyms - 1) * (entered - 1) - (embedded ? entered : 0)));
    return chain;
}

} // namespace timeseries
