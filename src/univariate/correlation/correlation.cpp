/*
 * Computes a statistic, a p value and a coefficient for pairs of columns, and permutation p values
 * on request. correlateColumns picks one of three routes: correlatePairs for the ordinary kinds,
 * correlatePolyserially for exactly two columns, correlatePartially for the rows complete in all
 * columns. All three write through store. In correlatePairs the pairs are handed out in a fixed
 * order with their own random state and then tested in parallel, so the permutation results do not
 * depend on which thread takes a pair.
 */
#include "univariate/correlation/correlation.h"

#include "numerics/linearalgebra/linear.h"
#include "numerics/memory.h"
#include "numerics/parallel.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/pearson.h"
#include "numerics/statistics/rankcorrelation.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"
#include "univariate/correlation/partialcorrelation.h"
#include "univariate/correlation/polyserial.h"

namespace univariate {

namespace {

using num::TarrayD;
using num::TarrayDD;
using num::TarrayI;
using num::Values;
using enum CorrelationKind;

// ---- One pair ----

// Known values, with their ranks when the statistic needs them.
struct Variable {
    Variable(TarrayD known, CorrelationKind kind) : values(std::move(known)) {
        if (kind != pearson) ranks = num::ranks(values);
    }
    // Compares neighbours by running one step ahead, so it needs at least one value.
    bool constant() const { return std::equal(values.begin() + 1, values.end(), values.begin()); }

    TarrayD values;
    num::Ranks ranks;
};

// The values of x in the rows where both are known.
TarrayD knownWith(Values x, Values y) {
    // Calling it twice with the arguments swapped gives two lists that still match row by row.
    TarrayD known;
    for (int i = 1; i <= x.size(); ++i)
        if (!num::isMissing(x[i]) && !num::isMissing(y[i])) known.push_back(x[i]);
    return known;
}

struct PairResult {
    double statistic = NAN, p = NAN, coefficient = NAN;
};

PairResult correlate(const Variable &x, const Variable &y, CorrelationKind kind) {
    // A constant variable has no correlation; the NaN defaults say so.
    if (x.constant() || y.constant()) return {};
    if (kind == pearson) {
        const num::Pearson test = num::pearson(x.values, y.values);
        return {test.r, test.p, test.r};
    }
    if (kind == kendall) {
        const num::Kendall test = num::kendl1(x.values, y.values);
        return {test.tau, test.prob, test.tau};
    }
    const num::Spearman test = num::spear(x.ranks, y.ranks);
    // D is not on a scale from -1 to 1, so rs serves as its coefficient.
    if (kind == spearmanD) return {test.d, test.probd, test.rs};
    return {test.rs, x.values.size() <= 9 ? num::spearexact(x.values, y.values) : test.probrs, test.rs};
}

// ---- Permutations ----

constexpr int lowestShuffled = 3;

// How often a score that is 0 without correlation reaches the observed one when y is shuffled.
struct Tails {
    int lower = 0, upper = 0, absolute = 0;
};

// y and random come by value: shuffling leaves the caller's data alone, and the random state
// belongs to this pair.
template <class T, class Score>
Tails countTails(num::Vector<T> y, double roundingError, num::Random random, const num::Task &task,
                 Score score) {
    const double observed = score(y);
    Tails tails;
    for (int k = 1; k <= correlationPermutations && !task.stopAsked(); ++k) {
        num::shuffle(y, random, lowestShuffled);
        const double permuted = score(y);
        tails.lower += num::reaches(-permuted, -observed, roundingError);
        tails.upper += num::reaches(permuted, observed, roundingError);
        tails.absolute += num::reaches(std::abs(permuted), std::abs(observed), roundingError);
    }
    return tails;
}

Tails productTails(const TarrayD &x, TarrayD y, double roundingError, num::Random random,
                   const num::Task &task) {
    // The sums of squares do not change under shuffling, so the plain product orders the
    // permutations just as r would.
    return countTails(std::move(y), roundingError, random, task,
                      [&](const TarrayD &shuffled) { return num::dot(x, shuffled); });
}

// Concordant less discordant pairs. Along ascending x, a Fenwick tree counts the y passed so far.
Tails kendallTails(const num::Ranks &x, const num::Ranks &y, num::Random random, const num::Task &task) {
    const int n = x.rank.size();
    TarrayD sortedx = x.rank;
    TarrayI rows(n), levels(n), tree(n), passed(n);
    for (int i = 1; i <= n; ++i) {
        rows[i] = i;
        // Cutting a tied rank such as 1.5 to 1 keeps the order, as the next rank is then 3.
        levels[i] = static_cast<int>(y.rank[i]);
    }
    num::sort2(sortedx, rows);
    return countTails(levels, 0, random, task, [&](const TarrayI &shuffled) {
        std::fill(tree.begin(), tree.end(), 0);
        std::fill(passed.begin(), passed.end(), 0);
        std::int64_t score = 0;
        for (int i = 1, counted = 0; i <= n; ++i) {
            // Lets in rows with a strictly smaller x, so pairs tied in x score nothing. It stops
            // at i at the latest, inside the array.
            while (sortedx[counted + 1] < sortedx[i]) {
                const int level = shuffled[rows[++counted]];
                ++passed[level];
                // Adds one to each tree node that covers this level; with n = 8, level 5 touches
                // nodes 5, 6 and 8.
                for (int node = level; node <= n; node += node & -node) ++tree[node];
            }
            const int level = shuffled[rows[i]];
            int below = 0;
            for (int node = level - 1; node > 0; node &= node - 1) below += tree[node];
            // Lower y passed so far are concordant, higher ones discordant, equal ones neither.
            // With 4 counted, 2 below and 1 equal, the score rises by 2 - 1 = 1.
            score += below - (counted - below - passed[level]);
        }
        return double(score);
    });
}

double permutationp(const Variable &x, const Variable &y, CorrelationKind kind, num::Random random,
                    const num::Task &task) {
    // The observed order counts as one arrangement, so p is never 0: none reached gives 1 / 10000.
    const auto p = [](int reached) { return (reached + 1.0) / (correlationPermutations + 1); };
    const int n = x.values.size();
    if (kind == kendall) return p(kendallTails(x.ranks, y.ranks, random, task).absolute);
    if (kind == pearson) {
        const double rounding = n
                              * (num::roundingError(x.values) * num::stdev(y.values)
                                 + num::roundingError(y.values) * num::stdev(x.values));
        return p(productTails(num::less(x.values, num::mean(x.values)),
                              num::less(y.values, num::mean(y.values)), rounding, random, task)
                     .absolute);
    }
    // The mean of the ranks 1 to n, for n = 5 it is 3. Centring on it makes 0 the expected score
    // without correlation.
    const double middle = (n + 1.0) / 2;
    const Tails tails =
        productTails(num::less(x.ranks.rank, middle), num::less(y.ranks.rank, middle), 0, random, task);
    // D takes twice the smaller tail, cut at 1, while rs counts large scores of either sign.
    return kind == spearmanD ? std::min(2 * p(std::min(tails.lower, tails.upper)), 1.0) : p(tails.absolute);
}

// ---- All pairs ----

void store(CorrelationTable &table, int i, int j, const PairResult &result) {
    table.tests.set(i, j, result.statistic, result.p);
    table.coefficients[i][j] = table.coefficients[j][i] = result.coefficient;
}

void correlatePairs(const TarrayDD &columns, CorrelationKind kind, bool permute, CorrelationTable &table,
                    num::Task &task) {
    num::Vector<std::optional<Variable>> complete(columns.rows());
    // The ranks of a complete column are computed once here and shared by its pairs.
    num::inParallel(columns.rows(), task, [&](int j) {
        if (!num::hasMissing(columns[j])) complete[j].emplace(TarrayD(columns[j]), kind);
    });

    struct Pair {
        // Starts one step before the first pair, so the order is (2,1), (3,1), (3,2), (4,1).
        int i = 2, j = 0;
        num::Random random = num::Random();
    } last;
    const auto nextPair = [&](Pair &pair) {
        if (++last.j == last.i) last = {last.i + 1, 1};
        pair = {last.i, last.j, task.random()};
        if (!permute) return;
        const int n = knownWith(columns[pair.i], columns[pair.j]).size();
        // Moves past the numbers that this pair's shuffles draw: 10 rows take 8 per shuffle. The
        // next pair then starts at a fixed place, however the threads are scheduled.
        task.random().skip(std::int64_t(correlationPermutations) * (n - lowestShuffled + 1));
    };
    // Once set, it makes the remaining pairs return early. Atomic because several threads may
    // write it.
    std::atomic<bool> tooFew = false;
    const auto test = [&](const Pair &pair, const Variable &x, const Variable &y) {
        if (x.values.size() < 3) tooFew = true;
        if (tooFew) return;
        const PairResult result = correlate(x, y, kind);
        store(table, pair.i, pair.j, result);
        if (permute && !std::isnan(result.statistic))
            table.permuted.set(pair.i, pair.j, result.statistic, permutationp(x, y, kind, pair.random, task));
    };
    const int pairs = columns.rows() * (columns.rows() - 1) / 2;
    num::repeatInParallel(pairs, last, task, nextPair, [&](int, const Pair &pair) {
        if (complete[pair.i] && complete[pair.j]) return test(pair, *complete[pair.i], *complete[pair.j]);
        const Values x = columns[pair.i], y = columns[pair.j];
        test(pair, {knownWith(x, y), kind}, {knownWith(y, x), kind});
    });
    if (tooFew) table.complaint = "Some pair of columns contains too many missing values";
}

void correlatePolyserially(const TarrayDD &columns, CorrelationTable &table) {
    const TarrayD x = knownWith(columns[1], columns[2]), codes = knownWith(columns[2], columns[1]);
    if (columns.rows() != 2)
        table.complaint = "Polyserial correlation supported for two columns only";
    else if (x.size() < 3)
        table.complaint = "The columns contain too few non-missing values";
    else if (const auto fit = polyser(x, codes))
        store(table, 2, 1, {fit->rho, fit->p, fit->rho});
}

void correlatePartially(const TarrayDD &allRows, CorrelationTable &table, num::Task &task) {
    const TarrayDD data = num::rowsInOrder(allRows, num::completeRows(allRows));
    const TarrayDD r = partialCorrelations(data, task);
    const int given = data.columns() - 2;
    // Each column held constant costs one degree of freedom: 20 rows and 5 columns are tested as
    // 17 rows.
    for (int i = 1; i <= r.rows(); ++i)
        for (int j = 1; j < i; ++j)
            store(table, i, j, {r[i][j], num::testCorrelation(r[i][j], data.rows() - given).p, r[i][j]});
}

} // namespace

CorrelationTable correlateColumns(const TarrayDD &data, CorrelationKind kind, bool permute, num::Task &task) {
    const int n = data.columns();
    CorrelationTable table;
    constexpr double squareTables = 8; // of the result, the inverse and the plot
    if (!num::checkMemory(squareTables * n * n, task)) return table;
    table = {num::PairwiseTests(n), num::PairwiseTests(n), TarrayDD(n, n)};
    // With two columns nothing is held constant, so partial is the same as Pearson.
    if (kind == partial && n > 2)
        correlatePartially(data, table, task);
    else if (kind == polyserial)
        correlatePolyserially(num::transposed(data), table);
    else
        correlatePairs(num::transposed(data), kind == partial ? pearson : kind, permute, table, task);
    return table;
}

} // namespace univariate
