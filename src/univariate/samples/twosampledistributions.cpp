#include "numerics/distributions/distributions.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "univariate/samples/twosampletests.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace univariate {

namespace {

using num::TarrayD;
using num::TarrayI;
using num::Values;

// ---- Mann-Whitney ----

// The smaller U of the two samples, from the rank sum of the first.
double smallerU(double ranksum, double n1, double n2) {
    const double u = ranksum - n1 * (n1 + 1) / 2;
    return std::min(u, n1 * n2 - u);
}

double permutedMannWhitneyp(const TarrayD &ranks, int n1, double u, int permutations, num::Task &task) {
    TarrayD ranks1(ranks.head(n1)), ranks2(Values(ranks.begin() + n1, ranks.size() - n1));
    double ranksum = num::total(ranks1);
    return num::permutationp(permutations, -u, 0, task, [&] {
        for (int i = 1; i <= ranks.size(); ++i) {
            double &a = ranks1[task.clockRandom().upTo(ranks1.size())];
            double &b = ranks2[task.clockRandom().upTo(ranks2.size())];
            ranksum += b - a;
            std::swap(a, b);
        }
        return -smallerU(ranksum, ranks1.size(), ranks2.size());
    });
}

// Counts the choices of n1 ranks by their sum. Ranks are multiples of a half, so they are doubled.
double exactMannWhitneyp(const TarrayD &ranks, int n1, double u) {
    const int n = ranks.size(), largest = n * (n + 1);
    num::TarrayDD ways(n1 + 1, largest + 1); // of choosing row - 1 ranks with the sum column - 1
    ways[1][1] = 1;
    for (double rank : ranks) {
        const int doubled = static_cast<int>(2 * rank);
        for (int k = n1; k >= 1; --k)
            for (int sum = largest; sum >= doubled; --sum) ways[k + 1][sum + 1] += ways[k][sum - doubled + 1];
    }
    double choices = 0, reached = 0;
    for (int sum = 0; sum <= largest; ++sum) {
        choices += ways[n1 + 1][sum + 1];
        if (smallerU(sum / 2.0, n1, n - n1) <= u) reached += ways[n1 + 1][sum + 1];
    }
    return reached / choices;
}

// ---- Mood ----

// `above` of all values lie above the common median, `above1` of them in the first sample.
double moodChiSquare(double above1, double above, double n1, double n2) {
    const double n = n1 + n2;
    double chi2 = 0;
    const auto add = [&](double observed, double expected) {
        chi2 += (observed - expected) * (observed - expected) / (1e-10 + expected);
    };
    add(above1, above * n1 / n);
    add(above - above1, above * n2 / n);
    add(n1 - above1, (n - above) * n1 / n);
    add(n2 - (above - above1), (n - above) * n2 / n);
    return chi2;
}

// The hypergeometric probability of all tables with p < 0.05.
double moodLevel(double above, double n1, double n2) {
    const auto logChoices = [](double n, double k) {
        return std::lgamma(n + 1) - std::lgamma(k + 1) - std::lgamma(n - k + 1);
    };
    double level = 0;
    for (double above1 = std::max(0.0, above - n2); above1 <= std::min(n1, above); ++above1)
        if (num::pChiSquare(moodChiSquare(above1, above, n1, n2), 1) < 0.05)
            level += std::exp(logChoices(n1, above1) + logChoices(n2, above - above1)
                              - logChoices(n1 + n2, above));
    return level;
}

// ---- Kolmogorov-Smirnov and Anderson-Darling ----

// The members of sample 1 marked along the ascending pooled values. Both statistics follow from the
// differences between the two cumulative distributions, taken behind each run of equal values.
class MarkedPool {
public:
    MarkedPool(Values vec1, Values vec2)
        : n1(vec1.size()), values(num::pooled(vec1, vec2)), place(num::numbersUpTo(values.size())) {
        num::sort2(values, place);
        TarrayI origin = place;
        for (int i = 1; i <= place.size(); ++i) place[origin[i]] = i;
        mark();
    }

    void shuffle(num::Random &random) {
        num::shuffle(place, random, 3);
        mark();
    }

    double kolmogorovD() const {
        double largest = 0;
        everyDifference(
            [&](double difference, int, int) { largest = std::max(largest, std::abs(difference)); });
        return largest / samples();
    }

    double andersonA2() const {
        double sum = 0;
        const double n = values.size();
        everyDifference(
            [&](double difference, int i, int run) { sum += run * difference * difference / ((n - i) * i); });
        return sum / samples();
    }

private:
    double samples() const { return double(n1) * (values.size() - n1); }

    void mark() {
        marks.assign(static_cast<std::size_t>(values.size()) + 1, 0);
        for (int i = 1; i <= n1; ++i) marks[static_cast<std::size_t>(place[i])] = 1;
    }

    // add(difference, values up to here, equal ones among them); the difference is in units of 1 / (n1 n2).
    template <class Add> void everyDifference(Add add) const {
        const int n = values.size();
        double below = 0;
        for (int i = 1, run = 1; i < n; ++i, ++run) {
            below += marks[static_cast<std::size_t>(i)];
            if (values[i + 1] == values[i]) continue;
            add(below * n - double(n1) * i, i, run);
            run = 0;
        }
    }

    int n1;
    TarrayD values;
    TarrayI place; // in the ascending values: first those of sample 1, then those of sample 2
    std::vector<char> marks;
};

// The standard deviation of A2 for two samples, after Scholz and Stephens.
double andersonDeviation(double n1, double n2) {
    const double N = n1 + n2, H = 1 / n1 + 1 / n2, k = 2;
    double h = 0, g = 0;
    for (double i = N - 1; i >= 1; --i) {
        g += h / (N - i); // h: the sum of 1/j for the j above i
        h += 1 / i;
    }
    const double a = (4 * g - 6) + (10 - 6 * g) * H;
    const double b = (2 * g - 4) * k * k + 8 * h * k + (2 * g - 14 * h - 4) * H - 8 * h + 4 * g - 6;
    const double c = (6 * h + 2 * g - 2) * k * k + (4 * h - 4 * g + 6) * k + (2 * h - 6) * H + 4 * h;
    const double d = (2 * h + 6) * k * k - 4 * h * k;
    return std::sqrt((((a * N + b) * N + c) * N + d) / ((N - 1) * (N - 2) * (N - 3)));
}

double andersonp(double z) {
    if (z < -1.1) return 1;
    // The tail of the distribution for large samples, whose standard deviation is 0.7612.
    if (z >= 5) return std::sqrt(3) * std::erfc(std::sqrt(1 + 0.7612 * z));
    if (z >= 0.326) return 1 - 0.99638 * (1 - 0.3461 * std::exp(-1.0332 * z));
    const double q =
        ((((-0.200171 * z + 0.0132095) * z + 0.220207) * z - 0.2269) * z + 0.380208) * z + 0.642981;
    return 1 - std::max(0.0, q); // just below 0 near -1.1
}

} // namespace

RankSumTest testRankSum(const num::Ranks &pooled, int size1) {
    const double n = pooled.rank.size(), n1 = size1, n2 = n - n1;
    const double u = smallerU(num::total(pooled.rank.head(size1)), n1, n2);
    if (std::equal(pooled.rank.begin() + 1, pooled.rank.end(), pooled.rank.begin())) return {true, u};
    const double z =
        (u - n1 * n2 / 2 + 0.5) / std::sqrt(n1 * n2 / (n * (n - 1)) * (n * n * n - n - pooled.ties) / 12);
    return {false, u, z, num::pNormal(z)};
}

MannWhitney mannwhit(Values vec1, Values vec2, int permutations, num::Task &task) {
    const int n1 = vec1.size(), n2 = vec2.size();
    const num::Ranks pooled = num::ranks(num::pooled(vec1, vec2));
    const TarrayD &ranks = pooled.rank;
    const double ranksum1 = num::total(ranks.head(n1)), ranksum2 = num::total(ranks) - ranksum1;
    MannWhitney result{testRankSum(pooled, n1), ranksum1 / n1, ranksum2 / n2};
    if (result.constant) return result;

    result.permutationp = permutedMannWhitneyp(ranks, n1, result.u, permutations, task);
    if (n1 + n2 <= largestExactTest) result.exactp = exactMannWhitneyp(ranks, n1, result.u);
    return result;
}

MoodMedian moodmedian(Values vec1, Values vec2) {
    const double median = num::median(num::pooled(vec1, vec2));
    const double n1 = vec1.size(), n2 = vec2.size(), n = n1 + n2;
    const auto above = [median](Values vec) {
        return double(
            std::count_if(vec.begin(), vec.end(), [median](double value) { return value > median; }));
    };
    const double above1 = above(vec1), allabove = above1 + above(vec2);
    MoodMedian result{moodChiSquare(above1, allabove, n1, n2)};
    if (allabove > 0) result.p = num::pChiSquare(result.chi2, 1);
    constexpr int enoughExpected = 10; // the level stays below 9% then
    if (std::min(n1, n2) * std::min(allabove, n - allabove) / n < enoughExpected)
        result.falseAlarms = moodLevel(allabove, n1, n2);
    return result;
}

KolmogorovSmirnovTests kolmogorovsmirnov(TarrayD vec1, TarrayD vec2, int permutations, num::Task &task) {
    const auto [d, p] = num::kstwo(vec1, vec2);
    MarkedPool pool(vec1, vec2);
    return {d, p, num::permutationp(permutations, d, 0, task, [&] {
                pool.shuffle(task.random());
                return pool.kolmogorovD();
            })};
}

AndersonDarling andersondarling(TarrayD vec1, TarrayD vec2, num::Task &task) {
    num::heapsort(vec1);
    num::heapsort(vec2);
    MarkedPool pool(vec1, vec2);
    AndersonDarling result;
    result.a2 = pool.andersonA2();
    result.z = (result.a2 - 1) / andersonDeviation(vec1.size(), vec2.size());
    result.p = andersonp(result.z);
    result.permutationp = num::permutationp(andersonPermutations, result.a2, 1e-12 * result.a2, task, [&] {
        pool.shuffle(task.random());
        return pool.andersonA2();
    });
    return result;
}

} // namespace univariate
