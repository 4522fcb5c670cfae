/*
 * Turns the differences between rows of nucleotide codes into distances, from the plain share of
 * differing columns to corrected ones that grow steeply as rows saturate. The counting over common
 * known columns is left to sumPairs, and each distance supplies what to count and how to finish a
 * pair. Jukes-Cantor converts the Hamming matrix in place, Kimura keeps two counts, and Tajima-Nei
 * and Tamura share a 4 by 4 table of code pairs. An undefined pair fails the whole matrix.
 */
#include "numerics/distances/distances.h"

#include "numerics/distances/nucleotides.h"
#include "numerics/distances/pairs.h"

#include <cmath>

namespace num {

namespace {

bool checkCodes(const TarrayDD &data, Context &context) {
    for (int i = 1; i <= data.rows(); ++i)
        for (double x : data[i])
            if (!isMissing(x) && !isNucleotide(x)) {
                context.fail("Matrix contains unknown sequence codes");
                return false;
            }
    return true;
}

// Whether so many changes are beyond what a distance can be made of. A share that is 1 on paper may come out
// slightly smaller.
bool isSaturated(double share) { return share > 1 - 1e-12; }

// How often code u of one row meets code v of the other.
struct CodePairs {
    std::array<int, 16> counts{};

    // Codes 1 to 4 map to 0 to 15: the pair 1, 1 goes to 0, the pair 2, 3 to 6 and the pair 4, 4
    // to 15. Other codes would index outside the array, so checkCodes must come before.
    void add(double x, double y) { ++counts[4 * static_cast<int>(x) + static_cast<int>(y) - 5]; }
    double count(int u, int v) const { return counts[4 * u + v - 5]; }
};

// Sets d for a pair of different rows, or returns what makes it undefined.
const char *tajimanei(const CodePairs &pairs, double known, double &d) {
    // The share of each code in both rows together, hence the 2 * known; g[0] stays unused. When
    // known is 0 the shares are NaN, which passes the comparisons below, and d becomes NaN without
    // a message.
    std::array<double, 5> g{};
    double same = 0;
    for (int u = 1; u <= 4; ++u) {
        for (int v = 1; v <= 4; ++v) g[u] += (pairs.count(u, v) + pairs.count(v, u)) / (2 * known);
        if (g[u] == 0) return "Matrix contains row with missing nucleotides";
        same += pairs.count(u, u);
    }
    double h = 0, squares = 0;
    for (int u = 1; u <= 4; ++u) {
        squares += g[u] * g[u];
        for (int v = u + 1; v <= 4; ++v) {
            const double f = (pairs.count(u, v) + pairs.count(v, u)) / known;
            h += f * f / (2 * g[u] * g[v]);
        }
    }
    // Rows without differences have p = 0 too, and p * p / h would be 0 / 0.
    if (h == 0) h = 1e-10;
    const double p = (known - same) / known;
    // With equal shares of the codes and evenly spread differences, b is 0.75 and the result is
    // that of Jukes-Cantor.
    const double b = (1 - squares + p * p / h) / 2;
    if (isSaturated(p / b)) return "Undefined Tajima-Nei distance (p/b>1)";
    d = -b * std::log1p(-p / b);
    return nullptr;
}

const char *tamura(const CodePairs &pairs, double known, double &d) {
    double gc = 0, transitions = 0, transversions = 0;
    for (int u = 1; u <= 4; ++u)
        for (int v = 1; v <= 4; ++v) {
            const double count = pairs.count(u, v);
            gc += count * ((u >= 3) + (v >= 3));
            if (u != v) (isTransition(u, v) ? transitions : transversions) += count;
        }
    // When half of the codes are C or G, theta and c are both 0.5, and the distance below equals
    // that of Kimura.
    const double theta = gc / (2 * known), c = 2 * theta * (1 - theta);
    if (c == 0) return "No C or G in data - Tamura can not be computed";
    const double q = transversions / known, both = transitions / known / c + q;
    if (isSaturated(both) || isSaturated(2 * q)) return "Undefined Tamura distance (too many differences)";
    d = -c * std::log1p(-both) - (1 - c) * std::log1p(-2 * q) / 2;
    return nullptr;
}

template <class Distance>
bool codeDistances(const TarrayDD &data, TarrayDD &dist, Context &context, DisjointRows disjoint,
                   Distance distance) {
    if (!checkCodes(data, context)) return false;
    if (disjoint == DisjointRows::Fail && !everyPairShares(data, context, nothingShared)) return false;
    const char *undefined = nullptr;
    const bool filled = sumPairs<CodePairs>(
        data, dist, context, [](CodePairs &pairs, double x, double y, int) { pairs.add(x, y); },
        [&](const CodePairs &pairs, int known, int i, int j) {
            double d = 0;
            // The first undefined pair decides the message, and later pairs are not worked out. A
            // row against itself keeps 0 and can not fail.
            if (i != j && !undefined) undefined = distance(pairs, known, d);
            return d;
        });
    if (undefined) context.fail(undefined);
    return filled && !undefined;
}

} // namespace

bool hammingdist(const TarrayDD &data, TarrayDD &dist, Context &context, DisjointRows disjoint) {
    return (disjoint == DisjointRows::GiveNaN || everyPairShares(data, context, nothingShared))
        && sumPairs<int>(
               data, dist, context, [](int &differing, double x, double y, int) { differing += x != y; },
               [](double differing, int known, int, int) { return differing / known; });
}

bool jukescantordist(const TarrayDD &data, TarrayDD &dist, Context &context, DisjointRows disjoint) {
    if (!hammingdist(data, dist, context, disjoint)) return false;
    for (int i = 1; i <= dist.rows(); ++i)
        for (double &p : dist[i]) {
            // At 0.75 the logarithm below would be that of 0. The NaN of rows with nothing in
            // common fails this test and stays NaN. A share of 0.25 becomes about 0.304.
            if (p >= 0.75) {
                context.fail("Undefined Jukes-Cantor distance (p>0.75)");
                return false;
            }
            p = -0.75 * std::log1p(-4 * p / 3);
        }
    return true;
}

bool kimuradist(const TarrayDD &data, TarrayDD &dist, Context &context, DisjointRows disjoint) {
    struct Changes {
        int transitions = 0, transversions = 0;
    };
    if (disjoint == DisjointRows::Fail && !everyPairShares(data, context, nothingShared)) return false;
    bool undefined = false;
    const bool filled = sumPairs<Changes>(
        data, dist, context,
        [](Changes &changes, double x, double y, int) {
            const bool transition = isTransition(x, y);
            changes.transitions += transition;
            changes.transversions += x != y && !transition;
        },
        [&](const Changes &changes, double known, int, int) {
            // One transition and one transversion in 10 columns give q = 0.1 and both = 0.3, and a
            // distance of about 0.234.
            const double q = changes.transversions / known;
            const double both = 2 * changes.transitions / known + q;
            undefined = undefined || isSaturated(both) || isSaturated(2 * q);
            return -std::log1p(-both) / 2 - std::log1p(-2 * q) / 4;
        });
    if (undefined) context.fail("Undefined Kimura distance (too many differences)");
    return filled && !undefined;
}

bool tajimaneidist(const TarrayDD &data, TarrayDD &dist, Context &context, DisjointRows disjoint) {
    return codeDistances(data, dist, context, disjoint, tajimanei);
}

bool tamuradist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    return codeDistances(data, dist, context, DisjointRows::Fail, tamura);
}

} // namespace num
