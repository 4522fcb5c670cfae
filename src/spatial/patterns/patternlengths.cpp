#include "spatial/patterns/patternlengths.h"

#include "numerics/geometry/spanningtree.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"

namespace spatial {

namespace {

class LengthTally {
public:
    LengthTally(int bins, double dmax) : bins(bins), dmax(dmax), counts(bins + 1) {}

    void add(double length) {
        constexpr double noFraction = 0x1p52; // adding it rounds, halves to even, without a call
        const double k = bins * length / dmax + 1 + noFraction - noFraction;
        ++counts[static_cast<int>(std::min(bins + 1, k))];
        sum += length;
        ++number;
    }

    // Returns the mean length.
    double write(num::MutableValues target) const {
        std::copy_n(counts.begin(), target.size(), target.begin());
        return sum / double(number);
    }

private:
    double bins, dmax;
    num::Vector<std::int64_t> counts; // the last takes what is too long
    double sum = 0;
    std::int64_t number = 0;
};

double countLengths(const PointPattern &points, PatternLengths lengths, double dmax,
                    num::MutableValues counts, const num::Context &context) {
    LengthTally tally(counts.size(), dmax);
    if (lengths == PatternLengths::TreeEdges) {
        for (const num::TreeEdge &edge : num::spanningtree(points)) tally.add(edge.d);
    } else {
        for (std::size_t i = 1; i < points.size() && !context.stopAsked(); ++i)
            for (std::size_t j = 0; j < i; ++j) tally.add(distanceBetween(points[i], points[j]));
    }
    return tally.write(counts);
}

// The data touch their box on all sides, and so must what they are compared with.
void stretch(PointPattern &points, double width, double height) {
    const PatternBox box = PatternBox::around(points);
    for (num::Point &point : points)
        point = {(point.x - box.minx) / box.width() * width, (point.y - box.miny) / box.height() * height};
}

} // namespace

LengthDistribution lengthDistribution(const PointPattern &points, PatternLengths lengths, int bins,
                                      num::Random &random, num::Context &context) {
    constexpr int replicates = 999;
    const PatternBox box = PatternBox::around(points);
    const double diagonal = distanceBetween({box.width(), box.height()}, {});
    const double dmax = diagonal / (lengths == PatternLengths::Pairs ? 2 : 8);

    LengthDistribution result;
    for (int k = 1; k <= bins; ++k) result.dist.push_back((k - 0.5) * dmax / bins);
    result.counts = num::TarrayD(bins);
    result.sbar = countLengths(points, lengths, dmax, result.counts, context);

    num::TarrayDD counts(replicates, bins);
    num::TarrayD means(replicates);
    num::repeatInParallel(replicates, 2 * std::ssize(points), random, points, context,
                          [&](int r, num::Random &own, PointPattern &pattern) {
                              scatterPoints(pattern, {0, 1, 0, 1}, own);
                              stretch(pattern, box.width(), box.height());
                              means[r] = countLengths(pattern, lengths, dmax, counts[r], context);
                          });
    constexpr int tail = 25; // 2.5%
    result.envelope = envelopeOf(counts, tail, replicates - tail);
    result.csr_sbar = num::mean(means);
    num::RepetitionCount count(std::abs(result.sbar - result.csr_sbar), 1e-12 * diagonal);
    for (const double mean : means) count.add(std::abs(mean - result.csr_sbar));
    result.p = count.p();
    return result;
}

} // namespace spatial
