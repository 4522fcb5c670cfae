/*
 * Turns abundances into indices in two steps: termsOf() gives a taxon's contribution, Sums adds
 * the contributions up, and fromSums() derives the indices from the totals. Fisher's alpha needs a
 * root search, so the two callers of fromSums() add it afterwards. indicesOf() does this for one
 * sample; ReplicateIndices takes the same path but looks terms and alphas up in tables, which
 * works because its samples share one size.
 */
#include "diversity/indices.h"

#include "diversity/abundances.h"
#include "numerics/distributions/special.h"
#include "numerics/fitting/minimize.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>

namespace diversity {

namespace {

double logFactorial(double n) { return n < 2 ? 0 : num::lgamma(n + 1); }

TaxonTerms termsOf(double abundance, double total) {
    const double p = abundance / total;
    // An absent taxon adds 0 to the entropy, where 0 * log(0) would give NaN and spoil the whole
    // sum.
    return {p * p, p > 0 ? -p * std::log(p) : 0, abundance * (abundance - 1),
            logFactorial(std::trunc(abundance))};
}

struct Sums : TaxonTerms {
    void add(double abundance, const TaxonTerms &terms) {
        square += terms.square;
        entropy += terms.entropy;
        pairs += terms.pairs;
        logFactorial += terms.logFactorial;
        largest = std::max(largest, abundance);
        taxa += abundance > 0;
        // Exact matches: an abundance of 1.5 is a taxon, but neither a singleton nor a doubleton.
        singletons += abundance == 1;
        doubletons += abundance == 2;
    }

    double largest = 0;
    int taxa = 0, singletons = 0, doubletons = 0;
};

// All indices but Fisher's alpha.
Indices fromSums(const Sums &sums, double total, double individuals, bool unbiased) {
    const double taxa = sums.taxa;
    Indices v{};
    v[Taxa] = taxa;
    v[Individuals] = individuals;
    v[Dominance] = sums.square;
    v[Shannon] = sums.entropy;
    if (unbiased) {
        // Counts 3 and 1 give pairs = 6 and 6 / (4 * 3) = 0.5, against 0.625 from the squares. One
        // individual makes no pair, hence NaN.
        v[Dominance] = total > 1 ? sums.pairs / (total * (total - 1)) : NAN;
        v[Shannon] += (taxa - 1) / (2 * total);
    }
    // Simpson, Evenness and Equitability build on the two values above, so they must come after
    // the unbiased ones have replaced them.
    v[Simpson] = 1 - v[Dominance];
    v[Evenness] = std::exp(v[Shannon]) / taxa;
    v[Brillouin] = (logFactorial(individuals) - sums.logFactorial) / individuals;
    v[Menhinick] = menhinick(taxa, total);
    v[Margalef] = margalef(taxa, individuals);
    v[Equitability] = taxa > 1 ? v[Shannon] / std::log(taxa) : NAN;
    v[BergerParker] = sums.largest / total;
    // The + 1 allows for no doubletons. With 10 taxa, 4 singletons and 1 doubleton it is 10 + 4 *
    // 3 / (2 * 2) = 13.
    v[Chao1] = taxa + sums.singletons * (sums.singletons - 1.0) / (2 * (sums.doubletons + 1.0));
    return v;
}

} // namespace

Indices indicesOf(num::Values abundances, bool unbiased) {
    const double total = num::total(abundances);
    Sums sums;
    for (const double x : abundances) sums.add(x, termsOf(x, total));
    Indices indices = fromSums(sums, total, num::total(truncated(abundances)), unbiased);
    indices[FisherAlpha] = fisherAlpha(sums.taxa, total);
    return indices;
}

double menhinick(double taxa, double individuals) { return taxa / std::sqrt(individuals); }

double margalef(double taxa, double individuals) {
    return individuals > 1 ? (taxa - 1) / std::log(individuals) : 0;
}

double fisherAlpha(double taxa, double individuals) {
    // A root exists just for 0 < taxa < individuals. It grows without bound as taxa nears
    // individuals, so the margin keeps the doubling below finite; the negation also catches NaN.
    if (!(taxa > 0 && taxa < individuals * (1 - 1e-12))) return NAN;
    // Rises steadily with alpha, so it crosses zero once, and doubling upper until it is positive
    // brackets the root.
    const auto excess = [=](double alpha) { return alpha * std::log1p(individuals / alpha) - taxa; };
    double upper = 1000;
    while (excess(upper) <= 0) upper *= 2;
    return num::rtbis(0.0001, upper, 1e-9, excess);
}

ReplicateIndices::ReplicateIndices(double individuals, int taxa, bool unbiased)
    : individuals(individuals), unbiased(unbiased), alphas(static_cast<std::size_t>(taxa) + 1) {
    constexpr double mostTabulated = 30'000;
    for (double count = 0; count <= std::min(individuals, mostTabulated); ++count)
        terms.push_back(termsOf(count, individuals));
}

Indices ReplicateIndices::of(num::Values counts) {
    Sums sums;
    for (const double count : counts) {
        // Whole counts are their own places in the table; those beyond its end are worked out on
        // the spot.
        const auto place = static_cast<std::size_t>(static_cast<std::int64_t>(count));
        sums.add(count, place < terms.size() ? terms[place] : termsOf(count, individuals));
    }
    Indices indices = fromSums(sums, individuals, individuals, unbiased);
    double &alpha = alphas[static_cast<std::size_t>(sums.taxa)];
    // A NaN from fisherAlpha() differs from 0, so it is remembered too. Because of this write,
    // threads must not share one object.
    if (alpha == 0) alpha = fisherAlpha(sums.taxa, individuals);
    indices[FisherAlpha] = alpha;
    if (sums.taxa < 2) indices[Equitability] = 0;
    return indices;
}

} // namespace diversity
