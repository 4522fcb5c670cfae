#include "diversity/rarefaction.h"

#include "numerics/memory.h"
#include "numerics/parallel.h"
#include "numerics/rounding.h"
#include "numerics/statistics/descriptive.h"

namespace diversity {

namespace {

// The probability that n of `total` units hold none of c given ones, for c up to `largest`. Each follows from
// the one before: differences of ln Gamma would leave the variance of a large sample no digits. When n is
// small, those of the few very large c are worked out by themselves instead.
class Absence {
public:
    Absence(double total, double n, double largest) : total(total) {
        constexpr double negligible = 1e-20, mostKept = 1e5;
        const double last = n < 100 ? std::min(largest, mostKept) : largest;
        double q = 1;
        for (double c = 0; c <= last && q > negligible; ++c) {
            probabilities.push_back(q);
            q *= (total - c - n) / (total - c);
        }
        if (last < largest && q > negligible) few = n;
    }

    double operator()(double c) const {
        const auto place = static_cast<std::size_t>(static_cast<std::int64_t>(c));
        if (place < probabilities.size()) return probabilities[place];
        double q = few > 0 ? 1 : 0;
        for (double i = 0; i < few; ++i) q *= std::max(0.0, total - c - i) / (total - i);
        return q;
    }

private:
    double total, few = 0;
    std::vector<double> probabilities;
};

double expectedTaxa(const AbundanceClasses &classes, const Absence &q) {
    double sum = 0;
    for (const auto &[count, taxa] : classes) sum += taxa * (1 - q(count));
    return sum;
}

double conditionalVariance(const AbundanceClasses &classes, const Absence &q) {
    double variance = 0;
    for (auto a = classes.begin(); a != classes.end() && q(a->abundance) > 0; ++a) {
        const double qa = q(a->abundance);
        double covariances = (a->taxa - 1) * (q(2 * a->abundance) - qa * qa);
        for (auto b = classes.begin(); b != a; ++b)
            covariances += 2 * b->taxa * (q(a->abundance + b->abundance) - qa * q(b->abundance));
        variance += a->taxa * (qa * (1 - qa) + covariances);
    }
    return variance;
}

// `share` is 1 for individuals, and (H - 1)/H for H samples.
double chaoRichness(const AbundanceClasses &classes, double share) {
    const double f1 = taxaWith(classes, 1), f2 = taxaWith(classes, 2);
    return taxaIn(classes) + share * (f2 == 0 ? f1 * (f1 - 1) / 2 : f1 * f1 / (2 * f2));
}

template <class Absent>
double unconditionalVariance(const AbundanceClasses &classes, double expected, double richness,
                             const Absent &q) {
    double sum = 0;
    for (const auto &[count, taxa] : classes) sum += taxa * std::pow(1 - q(count), 2);
    return richness > 0 ? sum - expected * expected / richness : 0;
}

RarefactionPoints emptyPoints(int count) {
    return {num::TarrayD(count), num::TarrayD(count), num::TarrayD(count)};
}

RarefactionPoints rarefy(const Sample &sample, const std::vector<double> &sizes, RarefactionVariance kind,
                         num::Task &task, int block = 128) {
    const num::TarrayD counts = truncated(sample.values);
    const AbundanceClasses classes = classesOf(counts);
    const double total = num::total(counts), richness = chaoRichness(classes, 1);
    const auto end = std::ranges::upper_bound(sizes, total);
    RarefactionPoints curve = emptyPoints(static_cast<int>(end - sizes.begin()));
    std::copy(sizes.begin(), end, curve.size.begin());
    const auto setPoint = [&](int j) {
        const double n = curve.size[j];
        curve.taxa[j] = 1;
        if (n == 1) return;
        const Absence q(total, n, 2 * classes.back().abundance);
        const double expected = curve.taxa[j] = expectedTaxa(classes, q);
        double variance = 0;
        if (kind == RarefactionVariance::Conditional) variance = conditionalVariance(classes, q);
        if (kind == RarefactionVariance::Unconditional)
            variance = unconditionalVariance(classes, expected, richness,
                                             [&](double count) { return std::pow(1 - n / total, count); });
        curve.deviation[j] = variance < 1e-6 ? 0 : std::sqrt(variance);
    };
    // Small sizes, which come first, are much more work: each block gets some of them.
    const int points = curve.size.size(), blocks = 1 + points / block;
    num::inParallel(blocks, task, [&](int first) {
        for (int j = first; j <= points; j += blocks) setPoint(j);
    });
    return curve;
}

// 1, 2, ... and then in steps of a fifth, as a curve bends; but between 100 and `least` none, where the
// probabilities of absence would take minutes or fill the memory.
void addSmallSizes(std::vector<double> &sizes, double total, double least) {
    for (double n = 1; n < total; n += std::max(1.0, std::floor(n / 5)))
        if (n < 100 || n > least) sizes.push_back(n);
}

} // namespace

RarefactionCurves rarefyIndividuals(const Samples &samples, RarefactionVariance variance, bool stepByOne,
                                    num::Task &task) {
    std::vector<double> totals;
    for (const Sample &sample : samples)
        if (const double total = num::total(truncated(sample.values)); total > 0) totals.push_back(total);
    const double largest = totals.empty() ? 0 : std::ranges::max(totals);
    double step = 1;
    while (!stepByOne && step < 10'000 && largest > 1000 * step) step *= 10;

    // For each point: the curves with their drawing, and the probabilities of absence.
    const int count = static_cast<int>(samples.size());
    RarefactionCurves curves;
    if (!num::checkMemory((largest / step + count) * (10.0 * count + 200), task)) return curves;
    std::vector<double> sizes = totals;
    for (double n = 1; n <= largest; n += step) sizes.push_back(n);
    for (const double total : totals) // else the curve of a much smaller sample has no shape
        if (total < 20 * step) addSmallSizes(sizes, total, largest / 1e4);
    std::ranges::sort(sizes);
    sizes.erase(std::ranges::unique(sizes).begin(), sizes.end());
    for (const Sample &sample : samples) {
        task.beginPart(static_cast<int>(curves.size()) + 1, count);
        curves.push_back({rarefy(sample, sizes, variance, task), sample.name, {}});
    }
    return curves;
}

bool lackSmallSizes(const RarefactionCurves &curves) {
    return std::ranges::any_of(curves, [](const RarefactionCurve &curve) {
        const int points = curve.size.size();
        return points > 0 && curve.size[points] > points && curve.onlogaxes.size.empty();
    });
}

std::vector<RarefactionPoints> rarefyForLogAxes(const Samples &samples, RarefactionVariance variance,
                                                num::Task &task) {
    std::vector<RarefactionPoints> curves;
    for (const Sample &sample : samples) {
        task.beginPart(static_cast<int>(curves.size()) + 1, static_cast<int>(samples.size()));
        const double total = num::total(truncated(sample.values));
        std::vector<double> sizes;
        addSmallSizes(sizes, total, total / 1e5);
        if (total > 0) sizes.push_back(total);
        curves.push_back(rarefy(sample, sizes, variance, task, 8)); // few points, each of much work
    }
    return curves;
}

RarefactionCurve rarefySamples(const Samples &samples, num::Task &task) {
    const int count = static_cast<int>(samples.size());
    const AbundanceClasses classes = classesOf(incidences(samples));
    const double richness = chaoRichness(classes, (count - 1.0) / count);
    RarefactionCurve curve{emptyPoints(count), "Taxa", {}};
    for (int h = 1; h <= count && !task.stopAsked(); ++h) {
        const Absence q(count, h, count);
        curve.size[h] = h;
        curve.taxa[h] = expectedTaxa(classes, q);
        curve.deviation[h] =
            std::sqrt(std::max(0.0, unconditionalVariance(classes, curve.taxa[h], richness, q)));
    }
    return curve;
}

} // namespace diversity
