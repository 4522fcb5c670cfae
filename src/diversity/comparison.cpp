/*
 * Compares two samples in two ways. permuteIndices draws random tables with the taxon totals and
 * sample sizes of the data, and counts how their indices differ against the observed difference.
 * For the t test, shannonVariance or dominanceVariance gives an index with its variance for each
 * sample, and testDifference sets the two against each other; shannonBias tells whether bias could
 * mislead it.
 */
#include "diversity/comparison.h"

#include "diversity/abundances.h"
#include "numerics/distributions/distributions.h"
#include "numerics/resampling/repetition.h"
#include "numerics/rounding.h"
#include "numerics/statistics/descriptive.h"

namespace diversity {

namespace {

num::RandomTables tablesLike(num::Values first, num::Values second) {
    // Taxa absent from both samples get no row: 3, 0, 1 against 2, 0, 4 gives rows of 5 and 5 and
    // columns of 4 and 6.
    num::TarrayI taxonTotals;
    for (int i = 1; i <= first.size(); ++i)
        if (first[i] + second[i] > 0) taxonTotals.push_back(num::toInt(first[i] + second[i]));
    return {taxonTotals, {num::toInt(num::total(first)), num::toInt(num::total(second))}};
}

std::string faultMessage(int fault) {
    constexpr int tableTooLarge = 5;
    return fault == tableTooLarge ? "Error in permutation, N>30000"
                                  : "Error " + std::to_string(fault) + " in permutation";
}

num::RepetitionCount countFor(double a, double b) {
    // The second number is a margin relative to the larger index: 200 against 150 gives 2e-10.
    return {std::abs(a - b), 1e-12 * std::max({1.0, std::abs(a), std::abs(b)})};
}

Indices indicesOfColumn(const num::TarrayII &table, int column, ReplicateIndices &indices) {
    num::TarrayD counts(table.rows());
    for (int i = 1; i <= table.rows(); ++i) counts[i] = table[i][column];
    return indices.of(counts);
}

} // namespace

PermutedIndices permuteIndices(num::Values first, num::Values second, bool unbiased, num::Task &task,
                               int tables) {
    PermutedIndices result{indicesOf(first, unbiased), indicesOf(second, unbiased), {}};
    result.p.fill(NAN);
    num::RandomTables randomTables = tablesLike(first, second);
    if (randomTables.ifault()) {
        task.notice(faultMessage(randomTables.ifault()));
        return result;
    }

    const double n1 = result.first[Individuals], n2 = result.second[Individuals];
    ReplicateIndices ofFirst(n1, first.size(), unbiased), ofSecond(n2, second.size(), unbiased);
    std::vector<num::RepetitionCount> counts;
    // The counts are later looked up by index, so allIndices has to run from 0 in order.
    for (const Index i : allIndices) counts.push_back(countFor(result.first[i], result.second[i]));
    for (int k = 1; k <= tables && !task.stopAsked(); ++k) {
        const num::TarrayII &table = randomTables.rcont2(task.clockRandom());
        const Indices a = indicesOfColumn(table, 1, ofFirst), b = indicesOfColumn(table, 2, ofSecond);
        // Fisher's alpha of singletons alone is beyond all bounds.
        for (const Index i : allIndices)
            counts[i].add(std::isnan(a[i] - b[i]) ? INFINITY : std::abs(a[i] - b[i]));
        task.progress(double(k) / tables);
    }
    for (const Index i : allIndices) result.p[i] = counts[i].p();
    // Every table has the same column totals, so the difference in individuals never varies: p is
    // set to 1 for equal sizes, otherwise to 0.
    result.p[Individuals] = n1 == n2;
    // Margalef's index divides by the logarithm of the individuals, which is 0 for one.
    if (n1 < 2 || n2 < 2) result.p[Margalef] = NAN;
    return result;
}

// The variances are written as sums of squared deviations, which rounding can't make negative.
IndexVariance shannonVariance(num::Values abundances) {
    const Indices indices = indicesOf(abundances);
    const double n = num::total(abundances), h = indices[Shannon];
    double spread = 0;
    // h is minus the mean of log(p), so adding it gives the deviation from that mean. Absent taxa
    // are skipped, as their logarithm is infinite.
    for (const double x : abundances)
        if (const double p = x / n; p > 0) spread += p * std::pow(std::log(p) + h, 2);
    return {h, spread / n + (indices[Taxa] - 1) / (2 * n * n), n};
}

ShannonBias shannonBias(num::Values first, num::Values second) {
    const double taxa = std::max(indicesOf(first)[Taxa], indicesOf(second)[Taxa]);
    // With 21 taxa, 100 and 1000 individuals give 0.1 and 0.01.
    const double a = (taxa - 1) / (2 * num::total(first)), b = (taxa - 1) / (2 * num::total(second));
    const double error = std::sqrt(shannonVariance(first).variance + shannonVariance(second).variance);
    return {a, b, std::abs(a - b) > error / 2};
}

IndexVariance dominanceVariance(num::Values abundances) {
    const double n = num::total(abundances), d = indicesOf(abundances)[Dominance];
    double spread = 0;
    for (const double x : abundances) spread += x / n * std::pow(x / n - d, 2);
    return {d, n > 1 ? (4 * (n - 2) * spread + 2 * d * (1 - d)) / (n * (n - 1)) : NAN, n};
}

std::optional<IndexTTest> testDifference(const IndexVariance &a, const IndexVariance &b) {
    const double variance = a.variance + b.variance;
    // Comes first because NaN would pass the test for 0 below.
    if (!std::isfinite(variance)) return IndexTTest{NAN, NAN, NAN};
    if (variance <= 0) return std::nullopt;
    const double t = (a.value - b.value) / std::sqrt(variance);
    // Two variances of 0.01 from 100 individuals each give 200 degrees of freedom.
    const double df =
        variance * variance / (a.variance * a.variance / a.total + b.variance * b.variance / b.total);
    return IndexTTest{t, df, num::pStudent(t, df)};
}

} // namespace diversity
