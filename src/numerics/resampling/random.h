// The program's two random generators. Both are plain values: a computation is handed one, draws
// from it without locks, and gives it back. A copy continues the same sequence.
#pragma once

#include "numerics/arrays.h"

#include <cmath>
#include <cstdint>
#include <optional>
#include <utility>

namespace num {

// Normal deviates by the polar method, which makes two at a time: the second one is kept.
class NormalDeviates {
public:
    template <class Uniform> double next(Uniform uniform) {
        if (kept) return *std::exchange(kept, std::nullopt);
        double a, b, r;
        do {
            a = 2 * uniform() - 1;
            b = 2 * uniform() - 1;
            r = a * a + b * b;
        } while (r >= 1 || r == 0);
        const double f = std::sqrt(-2 * std::log(r) / r);
        kept = a * f;
        return b * f;
    }
    void reset() { kept.reset(); }

private:
    std::optional<double> kept;
};

// The generator of most permutation tests, bootstraps and simulations. Its sequence is the same
// in every run of the program, so that the same steps give the same results.
class Random {
public:
    explicit Random(int seed = -2) { setseed(seed); }

    void setseed(int seed);                // the sign has no meaning
    void resetgasdev() { normal.reset(); } // forgets the normal deviate that was kept

    // Uniform: above 0, at most 0.9999999.
    double ran1() {
        const double value = next / double(modulus);
        next = state = state * 16807 % modulus;
        return value < 0.9999999 ? value : 0.9999999;
    }
    int upTo(int n) { return 1 + static_cast<int>(ran1() * n); } // 1..n
    // Standard normal ("Gaussian deviate").
    double gasdev() {
        return normal.next([this] { return ran1(); });
    }
    double gamdev(int ia); // waiting time to the ia-th event of a Poisson process of rate 1

    // Goes at once to where that many calls of ran1 would lead.
    void skip(std::int64_t draws);

    // A generator for a computation that runs while another one continues this sequence.
    Random branch();

private:
    static constexpr std::uint64_t modulus = 2147483647;

    std::uint64_t state;
    std::uint64_t next; // differs from the state only before the first draw
    NormalDeviates normal;
};

// The generator that is seeded from the clock, so that two runs of the program differ.
class ClockRandom {
public:
    ClockRandom();
    explicit ClockRandom(std::uint32_t seed) : RandSeed(seed) {}

    double uniform() { return advance() / 4294967296.0; } // at least 0, below 1
    int upTo(int n) {                                     // 1..n
        return 1 + static_cast<int>(static_cast<std::uint64_t>(n) * advance() >> 32);
    }
    double gasdev() {
        return normal.next([this] { return uniform(); });
    }

    void skip(std::int64_t draws);
    ClockRandom branch();

private:
    std::uint32_t advance() { return RandSeed = RandSeed * 134775813u + 1u; }

    std::uint32_t RandSeed;
    NormalDeviates normal;
};

// One of each, as a computation is handed them.
struct Generators {
    Random random;
    ClockRandom clock;
};

// Draws random tables with given row and column totals (algorithm AS 159). Both kinds of totals
// have the same sum.
class RandomTables {
public:
    static constexpr int largestTotal = 30000; // of a table

    RandomTables(TarrayI nrowt, TarrayI ncolt); // the totals of the rows and of the columns

    // 0 when tables can be drawn; 1, 2: fewer than two rows, columns; 3, 4: a row, column total
    // below 1; 5: the grand total exceeds largestTotal.
    int ifault() const { return fault; }

    // Draws a table, which is valid until the next one is drawn.
    const TarrayII &rcont2(ClockRandom &random);

private:
    int cell(ClockRandom &random, int ia, int id, int ie) const;

    TarrayI nrowt, ncolt, jwork;
    TarrayII matrix;
    std::vector<double> fact; // ln i!
    int ntotal = 0;
    int fault = 0;
};

} // namespace num
