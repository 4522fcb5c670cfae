/*
 * Steps two congruential generators, Random modulo 2^31 - 1 and ClockRandom modulo 2^32, and draws
 * tables with the second. Both skip ahead in a number of steps that grows only with the logarithm
 * of the distance, and seed a branch from their scrambled state. RandomTables checks the totals
 * and tabulates log factorials once; rcont2 then fills a table row by row, and cell draws each
 * free entry from what is left of its row and column.
 */
#include "numerics/resampling/random.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdlib>
#include <numeric>

namespace num {

namespace {

// Spreads neighbouring numbers over all 64 bits, so that derived sequences start far apart.
std::uint64_t scramble(std::uint64_t x) {
    x = (x ^ (x >> 30)) * 0xbf58476d1ce4e5b9u;
    x = (x ^ (x >> 27)) * 0x94d049bb133111ebu;
    return x ^ (x >> 31);
}

} // namespace

void Random::setseed(int seed) {
    // A state of 0 would stay 0 for ever, so seeds 0 and 2147483647 both start from 1. The lowest
    // int has no positive counterpart, hence the widening before abs.
    state = std::max<std::uint64_t>(1, std::uint64_t(std::abs(std::int64_t(seed))) % modulus);
    // The first value is picked from a table of earlier states.
    std::array<std::uint64_t, 32> table;
    for (int j = 39; j >= 0; --j) {
        state = state * 16807 % modulus;
        if (j < 32) table[std::size_t(j)] = state;
    }
    // States have 31 bits, so the top 5 give an index of 0..31. Only next comes from the table;
    // state goes on from the last step.
    next = table[table[0] >> 26];
}

double Random::gamdev(int ia) {
    if (ia < 1) return 0;
    if (ia < 6) {
        double product = 1;
        for (int i = 1; i <= ia; ++i) product *= ran1();
        return -std::log(product);
    }
    const double am = ia - 1, s = std::sqrt(2 * am + 1);
    for (;;) {
        double a, b;
        do {
            a = 2 * ran1() - 1;
            b = 2 * ran1() - 1;
        } while (a * a + b * b > 1);
        // The tangent of a random angle: x follows a Cauchy curve around am, whose wide tails
        // cover the gamma density.
        const double y = b / a, x = s * y + am;
        if (!(x > 0)) continue;
        const double e = (1 + y * y) * std::exp(am * std::log(x / am) - s * y);
        if (ran1() <= e) return x;
    }
}

void Random::skip(std::int64_t draws) {
    // Without draws next must stay, as after seeding it differs from state.
    if (draws <= 0) return;
    std::uint64_t factor = 16807;
    for (; draws; draws /= 2) {
        // Squaring gives the powers for the binary digits: 5 draws multiply by 16807 and 16807^4.
        // Products stay below 2^62.
        if (draws % 2) state = state * factor % modulus;
        factor = factor * factor % modulus;
    }
    next = state;
}

Random Random::branch() {
    // Moves this sequence on, so that the next branch starts elsewhere.
    ran1();
    return Random(static_cast<int>(scramble(state) >> 33));
}

ClockRandom::ClockRandom()
    : RandSeed(static_cast<std::uint32_t>(
        scramble(std::uint64_t(std::chrono::high_resolution_clock::now().time_since_epoch().count())))) {}

void ClockRandom::skip(std::int64_t draws) {
    std::uint32_t factor = 134775813u, term = 1;
    for (; draws > 0; draws /= 2) {
        if (draws % 2) RandSeed = RandSeed * factor + term;
        // Two steps x * f + t make x * f^2 + t * f + t, so term needs factor before it is squared.
        term = term * factor + term;
        factor *= factor;
    }
}

ClockRandom ClockRandom::branch() { return ClockRandom(static_cast<std::uint32_t>(scramble(advance()))); }

RandomTables::RandomTables(TarrayI rowTotals, TarrayI columnTotals)
    : nrowt(std::move(rowTotals)), ncolt(std::move(columnTotals)) {
    const auto belowOne = [](int total) { return total < 1; };
    const std::int64_t sum = std::accumulate(ncolt.begin(), ncolt.end(), std::int64_t(0));
    if (nrowt.size() <= 1)
        fault = 1;
    else if (ncolt.size() <= 1)
        fault = 2;
    else if (std::any_of(nrowt.begin(), nrowt.end(), belowOne))
        fault = 3;
    else if (std::any_of(ncolt.begin(), ncolt.end(), belowOne))
        fault = 4;
    else if (sum > largestTotal)
        fault = 5;
    // The matrix and the logarithms are not set up then, so rcont2 needs an ifault of 0.
    if (fault) return;

    ntotal = static_cast<int>(sum);
    matrix = TarrayII(nrowt.size(), ncolt.size());
    fact.resize(std::size_t(ntotal) + 1);
    for (std::size_t i = 1; i < fact.size(); ++i) fact[i] = fact[i - 1] + std::log(double(i));
}

const TarrayII &RandomTables::rcont2(ClockRandom &random) {
    const int nrow = nrowt.size(), ncol = ncolt.size();
    jwork = ncolt; // what is left of each column
    int jc = ntotal;
    for (int l = 1; l < nrow; ++l) {
        int ia = nrowt[l]; // what is left of the row
        int ie = jc;       // what is left of the table from this cell on
        jc -= ia;
        for (int m = 1; m < ncol; ++m) {
            const int id = jwork[m];
            // With nothing left, cell would divide by 0.
            const int value = ie == 0 ? 0 : cell(random, ia, id, ie);
            matrix[l][m] = value;
            ia -= value;
            jwork[m] -= value;
            ie -= id;
        }
        // The last column, like the last row below, has no choice: it takes the rest, which keeps
        // the totals.
        matrix[l][ncol] = ia;
        jwork[ncol] -= ia;
    }
    for (int m = 1; m <= ncol; ++m) matrix[nrow][m] = jwork[m];
    return matrix;
}

// A cell of a row with ia and a column with id individuals left, of ie in all.
int RandomTables::cell(ClockRandom &random, int ia, int id, int ie) const {
    const auto lnfact = [this](int i) { return fact[std::size_t(i)]; };
    const int ii = ie - ia - id;
    const int nlm = static_cast<int>(double(ia) * id / ie + 0.5); // the expected value
    // The probability of nlm: for ia = 4, id = 5 and ie = 10, nlm is 2 and x is 100 / 210 = 0.476.
    const double x = std::exp(lnfact(ia) + lnfact(ie - ia) + lnfact(ie - id) + lnfact(id) - lnfact(ie)
                              - lnfact(nlm) - lnfact(id - nlm) - lnfact(ia - nlm) - lnfact(ii + nlm));
    double u = random.uniform();
    for (;;) {
        double sum = x;
        if (sum >= u) return nlm;
        int v = nlm, w = nlm;
        double above = x, below = x; // the probabilities of v and w
        for (bool more = true; more;) {
            more = false;
            // Steps outwards to both sides in turn, until ways is 0 at the end of the range. In
            // the example 3 gets 0.476 * 6 / 12 = 0.238.
            if (const double ways = double(id - v) * (ia - v); ways != 0) {
                above *= ways / ((v + 1.0) * (ii + v + 1.0));
                ++v;
                sum += above;
                if (sum >= u) return v;
                more = true;
            }
            if (const double ways = double(w) * (ii + w); ways != 0) {
                below *= ways / ((id - w + 1.0) * (ia - w + 1.0));
                --w;
                sum += below;
                if (sum >= u) return w;
                more = true;
            }
        }
        u = sum * random.uniform(); // rounding left the sum below 1
    }
}

} // namespace num
