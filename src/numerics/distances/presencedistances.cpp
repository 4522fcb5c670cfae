#include "numerics/distances/distances.h"

#include "numerics/distances/pairs.h"
#include "numerics/distances/rowbits.h"

#include <bit>
#include <cmath>
#include <vector>

namespace num {

namespace {

// distance(a, b, c): the numbers of columns present in both rows, only in the first, only in the second.
template <class Distance>
bool presenceDistances(const TarrayDD &data, TarrayDD &dist, Context &context, Distance distance) {
    const RowBits present(data, isPresent), known(data, [](double x) { return !isMissing(x); });
    return fillPairs(data.rows(), dist, context, [&](int i, int j) {
        const double a = present.shared(i, present, j);
        return distance(a, present.shared(i, known, j) - a, present.shared(j, known, i) - a);
    });
}

// Draws columns with probabilities proportional to the number of rows in which they are present.
class ColumnDraws {
public:
    explicit ColumnDraws(const TarrayDD &data) {
        std::vector<int> occurrences(data.columns());
        double total = 0;
        for (int i = 1; i <= data.rows(); ++i)
            for (int k = 1; k <= data.columns(); ++k)
                if (isPresent(data[i][k])) {
                    ++occurrences[k - 1];
                    ++total;
                }
        double sum = 0;
        for (int count : occurrences) cumfreq.push_back(sum += total > 0 ? count / total : 0);

        // A power of two, so that rounding can not take a number into the wrong interval.
        intervals = static_cast<double>(std::bit_ceil(cumfreq.size()));
        for (int i = 0, k = 0; i < intervals; ++i) {
            while (k + 1 < columns() && cumfreq[k] < i / intervals) ++k;
            firstOf.push_back(k);
        }
    }

    int columns() const { return static_cast<int>(cumfreq.size()); }

    // The first column, numbered from 0, whose cumulative frequency is not below a random number.
    int next(Random &random) const {
        const double u = random.ran1();
        int k = firstOf[static_cast<int>(u * intervals)];
        while (k + 1 < columns() && cumfreq[k] < u) ++k;
        return k;
    }

private:
    std::vector<double> cumfreq;
    double intervals;
    std::vector<int> firstOf; // the first column that a number of each interval may draw
};

// The share of random pairs of rows with s1 and s2 columns that have fewer columns in common than
// observed; those with as many count half.
double raupcrickprob(const ColumnDraws &draws, int s1, int s2, int observed, Random &random) {
    constexpr int simulations = 1000;
    std::vector<int> first(draws.columns()), second(draws.columns()); // the last simulation that drew it
    double fewer = 0;
    for (int simulation = 1; simulation <= simulations; ++simulation) {
        for (int drawn = 0; drawn < s1;) {
            int &last = first[draws.next(random)];
            if (last == simulation) continue;
            last = simulation;
            ++drawn;
        }
        int shared = 0;
        for (int drawn = 0; drawn < s2;) {
            const int column = draws.next(random);
            if (second[column] == simulation) continue;
            second[column] = simulation;
            ++drawn;
            if (first[column] == simulation) ++shared;
        }
        if (shared < observed) fewer += 1;
        if (shared == observed) fewer += 0.5;
    }
    return fewer / simulations;
}

} // namespace

bool dicedist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    return presenceDistances(data, dist, context, [](double a, double b, double c) {
        return a + b + c == 0 ? 1 : 1 - 2 * a / (2 * a + b + c);
    });
}

bool jaccarddist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    return presenceDistances(data, dist, context, [](double a, double b, double c) {
        return a + b + c == 0 ? 1 : 1 - a / (a + b + c);
    });
}

bool ochiaidist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    return presenceDistances(data, dist, context, [](double a, double b, double c) {
        return a == 0 ? 1 : 1 - a / std::sqrt((a + b) * (a + c));
    });
}

bool kulczynskidist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    return presenceDistances(data, dist, context, [](double a, double b, double c) {
        return a == 0 ? 1 : 1 - (a / (a + b) + a / (a + c)) / 2;
    });
}

bool simpsondist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    return presenceDistances(data, dist, context, [](double a, double b, double c) {
        return a == 0 ? 1 : 1 - a / (a + std::min(b, c));
    });
}

bool raupcrickdist(const TarrayDD &data, TarrayDD &dist, Random &random, Context &context) {
    const RowBits present(data, isPresent);
    const ColumnDraws draws(data);
    return fillPairs(data.rows(), dist, context, [&](int i, int j) {
        if (i == j) return 0.0;
        const int s1 = present.count(i), s2 = present.count(j);
        const int shared = present.shared(i, present, j);
        return 1 - raupcrickprob(draws, std::max(s1, s2), std::min(s1, s2), shared, random);
    });
}

} // namespace num
