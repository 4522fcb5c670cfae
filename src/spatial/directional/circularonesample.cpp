#include "spatial/directional/circularonesample.h"

#include "numerics/distributions/distributions.h"
#include "numerics/fitting/polynomial.h"
#include "numerics/resampling/repetition.h"
#include "numerics/sorting.h"
#include "spatial/directional/directions.h"
#include "spatial/directional/raotable.h"

namespace spatial {

namespace {

// Half the width of the mean's 95% interval. The resultant is that of the angles times the factor.
double halfWidth(num::Values angles, int factor, const Resultant &resultant) {
    const int n = angles.size();
    const Resultant second = Resultant::of(angles, 2 * factor);
    const Resultant mean = Resultant::of(2 * resultant.direction());
    const double rho2 = std::min(1.0, (second.C * mean.C + second.S * mean.S) / n);
    const double sine = 1.96 * std::sqrt(n * (1 - rho2) / 2) / resultant.length();
    return (sine <= 1 ? std::asin(sine) / radiansPerDegree : 90) / factor;
}

num::Interval meanbootstrap(num::Values angles, int factor, double theta, num::Random &random,
                            num::Context &context) {
    constexpr int replicates = 5000;
    const int n = angles.size();
    num::Vector<Resultant> vectors;
    for (const double angle : angles) vectors.push_back(Resultant::of(factor * reducedAngle(angle)));

    num::TarrayD deviations(replicates);
    num::repeatInParallel(replicates, n, random, 0, context, [&](int k, num::Random &own, int) {
        Resultant sum;
        for (int i = 1; i <= n; ++i) sum += vectors[own.upTo(n)];
        deviations[k] = std::remainder(sum.direction() / factor - theta, 360 / factor);
    });
    num::heapsort(deviations);
    constexpr int tail = replicates / 40; // 2.5%
    return {theta + deviations[tail], theta + deviations[replicates - tail]};
}

double correctedKappa(double kappa, int n) {
    if (n <= 15 && kappa > 0 && kappa < 2) return std::max(0.0, kappa - 2 / (n * kappa));
    return smallSampleKappa(kappa, n);
}

constexpr double rounding = 1e-9;

// Each class takes its lower limit only, so that they hold as many points of the compass each.
num::TarrayD classCounts(num::Values angles, int classes) {
    num::TarrayD counts(classes);
    for (const double angle : angles) ++counts[static_cast<int>(classes * angle / 360 + 1e-9) % classes + 1];
    return counts;
}

// Chi-square test against expected counts; a class without any can't have readings.
double chsone(num::Values counts, num::Values expected) {
    double chi2 = 0;
    for (int i = 1; i <= counts.size(); ++i)
        if (expected[i] > 0) chi2 += std::pow(counts[i] - expected[i], 2) / expected[i];
    return chi2;
}

// Between neighbours around the circle.
num::TarrayD gapsOf(num::Values sorted) {
    const int n = sorted.size();
    num::TarrayD gaps{360 - sorted[n] + sorted[1]};
    for (int i = 1; i < n; ++i) gaps.push_back(sorted[i + 1] - sorted[i]);
    return gaps;
}

double raoSpacing(num::Values gaps) {
    double sum = 0;
    for (const double gap : gaps) sum += std::abs(gap - 360.0 / gaps.size());
    return sum / 2;
}

// The smallest difference between two different angles.
double stepOf(num::Values gaps) {
    double step = 360;
    for (const double gap : gaps)
        if (gap >= rounding) step = std::min(step, gap);
    return step;
}

// Of a uniform sample. Classes can hold unlike numbers of the readings in steps, such as 5, 4, 5 and 4. That
// matters neither in steps of a degree nor with fewer angles than readings, whose steps may be chance.
num::TarrayD expectedCounts(num::Values sorted, num::Values gaps, int classes) {
    const double n = sorted.size(), step = stepOf(gaps), readings = std::round(360 / step);
    const bool inSteps = std::ranges::all_of(
        gaps, [step](double gap) { return std::abs(std::remainder(gap, step)) < rounding; });
    if (!inSteps || readings < 4 || readings > std::min(n, 120.0)) return num::TarrayD(classes, n / classes);
    num::TarrayD possible;
    for (int i = 0; i < readings; ++i) possible.push_back(sorted[1] + i * step);
    num::TarrayD expected = classCounts(possible, classes);
    for (double &count : expected) count *= n / readings;
    return expected;
}

// Readings in wide steps leave many gaps between neighbours 0 and the others wide, as clusters do.
void warnOfSteps(num::Values gaps, num::Context &context) {
    const int n = gaps.size();
    const auto equal = std::ranges::count_if(gaps, [](double gap) { return gap < rounding; });
    if (equal == 0 || equal == n - 1) return; // all differ, or none
    if (n * stepOf(gaps) <= 150) return;      // then about a tenth of uniform samples, at most, has p < 0.05
    context.notice("Rao´s U: p is too small, as " + std::to_string(equal) + " of the " + std::to_string(n)
                   + " angles repeat others");
}

// With a step, the mean of the statistic when each angle lies anywhere within its own.
double watsonStatistic(num::Values sorted, double step, const VonMises &fitted) {
    const double n = sorted.size();
    double squares = 0, mean = 0;
    int equal = 0; // to this angle, before it
    for (int i = 1; i <= sorted.size(); ++i) {
        const double lower = fitted.vonmises_cdf(sorted[i] - step / 2);
        const double width = fitted.vonmises_cdf(sorted[i] + step / 2) - lower, z = lower + width / 2;
        equal = i > 1 && sorted[i] - sorted[i - 1] < rounding ? equal + 1 : 0;
        squares +=
            std::pow(z - (i - 0.5) / n, 2) + width * width * (1 - 1 / n) / 12 - width * equal / (3 * n);
        mean += z / n;
    }
    return squares - n * std::pow(mean - 0.5, 2) + 1 / (12 * n);
}

} // namespace

double rayleigh(double r, int n) {
    const double Z = n * r * r;
    const double series =
        1 + (2 * Z - Z * Z) / (4.0 * n) - num::poly(Z, {0, 24, -132, 76, -9}) / (288.0 * n * n);
    return series > 0 ? std::min(1.0, std::exp(-Z) * series) : 0;
}

double raoProbability(double U, int n) {
    if (n == 1) return 1;
    const RaoRow *row = raoTable;
    for (const RaoRow &next : raoTable)
        if (next.n <= n) row = &next;
    constexpr int last = std::size(raoTable[0].p) - 1;
    constexpr double firstU = 45, step = 5;
    const double place = std::clamp<double>((U - firstU) / step, 0, last);
    const int column = std::min(static_cast<int>(place), last - 1);
    return std::lerp(double(row->p[column]), double(row->p[column + 1]), place - column) / 1000;
}

PRange watsonProbability(double U2, double kappa) {
    static constexpr double levels[] = {0.5, 0.25, 0.15, 0.1, 0.05, 0.025, 0.01, 0.005};
    static constexpr struct {
        double kappa, critical[8];
    } table[] = {
        {0, {0.030, 0.040, 0.046, 0.052, 0.061, 0.069, 0.081, 0.090}},
        {0.5, {0.031, 0.042, 0.050, 0.056, 0.066, 0.077, 0.090, 0.100}},
        {1, {0.035, 0.049, 0.059, 0.066, 0.079, 0.092, 0.110, 0.122}},
        {1.5, {0.039, 0.056, 0.067, 0.077, 0.092, 0.108, 0.128, 0.144}},
        {2, {0.043, 0.061, 0.074, 0.084, 0.101, 0.119, 0.142, 0.159}},
        {4, {0.047, 0.067, 0.082, 0.093, 0.113, 0.132, 0.158, 0.178}},
        {9999, {0.048, 0.069, 0.084, 0.096, 0.117, 0.137, 0.164, 0.184}},
    };
    const auto *above = table + 1;
    while (above->kappa <= kappa && above + 1 != std::end(table)) ++above;
    const auto *below = above - 1;
    const double f = (kappa - below->kappa) / (above->kappa - below->kappa);

    double upper = 1;
    for (std::size_t i = 0; i < std::size(levels); ++i) {
        if (U2 <= std::lerp(below->critical[i], above->critical[i], f)) return {levels[i], upper};
        upper = levels[i];
    }
    return {0, upper};
}

CircularSample circularSample(num::Values angles, const AngleConvention &convention, num::Random &random,
                              num::Context &context) {
    const int n = angles.size(), factor = angleFactor(convention.axial);
    const double period = 360.0 / factor;
    CircularSample s;
    s.convention = convention;

    const Resultant resultant = Resultant::of(angles, factor);
    s.theta = meanDirection(resultant, n, factor);
    const double half = halfWidth(angles, factor, resultant);
    s.confidence = {s.theta - half, s.theta + half};
    s.bootstrapped = meanbootstrap(angles, factor, s.theta, random, context);
    s.R = resultant.length() / n;
    s.rayleighP = rayleigh(s.R, n);
    const double likeliestKappa = vonMisesKappa(s.R);
    s.kappa = correctedKappa(likeliestKappa, n);

    for (const double angle : angles) // 360 counts as 0
        s.angles.push_back(std::fmod(reducedAngle(convention.fromXAxis(angle), period), period));
    num::TarrayD sorted = s.angles;
    for (double &angle : sorted) angle *= factor;
    num::heapsort(sorted);
    const num::TarrayD gaps = gapsOf(sorted), expected = expectedCounts(sorted, gaps, n < 40 ? 4 : 8);
    s.df = static_cast<int>(std::ranges::count_if(expected, [](double count) { return count > 0; })) - 1;
    s.chi2 = chsone(classCounts(sorted, expected.size()), expected);
    s.chi2P = num::pChiSquare(s.chi2, s.df);

    s.raoU = raoSpacing(gaps);
    s.raoP = raoProbability(s.raoU, n);
    warnOfSteps(gaps, context);
    // Their table is for the parameters of maximum likelihood.
    const double mean = std::isnan(s.theta) ? 0 : factor * convention.fromXAxis(s.theta); // kappa is 0 then
    const VonMises fitted(mean, likeliestKappa);
    s.watsonU2 = watsonStatistic(sorted, 0, fitted);
    // Equal angles are read in steps, of 90 at most: two opposite currents have no steps of 180.
    const double step = std::ranges::min(gaps) < rounding ? std::min(stepOf(gaps), 90.0) : 0;
    s.watsonP = watsonProbability(watsonStatistic(sorted, step, fitted), likeliestKappa);
    return s;
}

} // namespace spatial
