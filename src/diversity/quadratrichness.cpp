/*
 * Estimates how many taxa there are from the number of quadrats in which each was found.
 * estimatesOf() computes the four estimators from classes of taxa with equal incidence, for the
 * data and for the replicates alike. estimateRichness() adds deviations by formula for Chao2 and
 * Jackknife1, then draws whole quadrats with replacement to get a mean and a deviation for all
 * four.
 */
#include "diversity/quadratrichness.h"

#include "numerics/resampling/repetition.h"
#include "numerics/rounding.h"
#include "numerics/statistics/descriptive.h"

namespace diversity {

namespace {

constexpr int replicateCount = 1000;

// q1 and q2 are the taxa found in just one and just two quadrats. With 10 taxa, m = 5, q1 = 4 and
// q2 = 1, Chao2 is 10 + 0.8 * 12 / 4 = 12.4 and Jackknife1 is 10 + 0.8 * 4 = 13.2.
RichnessEstimates estimatesOf(const AbundanceClasses &classes, double m) {
    const double observed = taxaIn(classes), q1 = taxaWith(classes, 1), q2 = taxaWith(classes, 2),
                 r = (m - 1) / m;
    double missed = 0;
    // The chance that m draws with replacement miss the taxon: found in 1 of 5 quadrats, it is
    // 0.8^5, about 0.33.
    for (const auto &[quadrats, taxa] : classes) missed += taxa * std::pow(1 - quadrats / m, m);
    return {observed + r * q1 * (q1 - 1) / (2 * (q2 + 1)), observed + r * q1,
            observed + q1 * (2 * m - 3) / m - q2 * (m - 2) * (m - 2) / (m * (m - 1)), observed + missed};
}

double chaoVariance(const AbundanceClasses &classes, double m, double incidenceTotal, double chao) {
    const double observed = taxaIn(classes), q1 = taxaWith(classes, 1), q2 = taxaWith(classes, 2),
                 r = (m - 1) / m;
    // Without such taxa Chao2 equals the observed number and the terms below would vanish, so the
    // variance is taken from the mean incidence per taxon.
    if (q1 == 0) {
        const double missed = std::exp(-incidenceTotal / observed);
        return observed * missed * (1 - missed);
    }
    const double common =
        r * q1 * (q1 - 1) / (2 * (q2 + 1)) + q1 * std::pow(r * (2 * q1 - 1) / (2 * (q2 + 1)), 2);
    if (q2 == 0) return common - std::pow(r * q1 * q1 / 2, 2) / chao;
    return common + q2 * std::pow(r * q1 * (q1 - 1) / (2 * (q2 + 1) * (q2 + 1)), 2);
}

// Goes by the spread, over the quadrats, of the number of taxa found in that quadrat alone.
double jackknifeVariance(const num::Vector<num::TarrayI> &taxaOf, num::Values incidence) {
    num::TarrayD uniques;
    for (const num::TarrayI &taxa : taxaOf)
        uniques.push_back(static_cast<double>(
            std::ranges::count_if(taxa, [&](int taxon) { return incidence[taxon] == 1; })));
    const double m = taxaOf.size();
    return (m - 1) * (m - 1) / m * num::variance(uniques);
}

// Lists the places of the taxa present, counted from 1, so that drawing a quadrat visits just
// those instead of the whole column.
num::Vector<num::TarrayI> taxaByQuadrat(const Samples &quadrats) {
    num::Vector<num::TarrayI> taxaOf;
    for (const Sample &quadrat : quadrats) {
        num::TarrayI present;
        for (int i = 1; i <= quadrat.values.size(); ++i)
            if (quadrat.values[i] > 0) present.push_back(i);
        taxaOf.push_back(present);
    }
    return taxaOf;
}

} // namespace

QuadratRichness estimateRichness(const Samples &quadrats, num::Task &task) {
    const num::Vector<num::TarrayI> taxaOf = taxaByQuadrat(quadrats);
    const num::TarrayD incidence = incidences(quadrats);
    const AbundanceClasses classes = classesOf(incidence);
    const int m = taxaOf.size();
    QuadratRichness result;
    result.observed = num::toInt(taxaIn(classes));
    result.estimate = estimatesOf(classes, m);
    // The last two estimators have no formula here; their spread comes from the replicates.
    result.deviation = {std::sqrt(chaoVariance(classes, m, num::total(incidence), result.estimate[Chao2])),
                        std::sqrt(jackknifeVariance(taxaOf, incidence)), NAN, NAN};

    std::array<num::TarrayD, EstimatorCount> replicates;
    replicates.fill(num::TarrayD(replicateCount));
    // counts comes by value, so the tallies of one replicate do not run into the next.
    const auto resample = [&](int k, num::Random &random, num::TarrayD counts) {
        // As many quadrats are drawn as there are; one drawn twice counts its taxa twice, so no
        // count exceeds m.
        for (int slot = 1; slot <= m; ++slot)
            for (const int taxon : taxaOf[random.upTo(m)]) ++counts[taxon];
        const RichnessEstimates estimates = estimatesOf(classesOf(counts), m);
        for (std::size_t i = 0; i < EstimatorCount; ++i) replicates[i][k] = estimates[i];
    };
    num::repeatInParallel(replicateCount, m, task.random(), num::TarrayD(incidence.size()), task, resample);
    for (std::size_t i = 0; i < EstimatorCount; ++i) {
        result.replicateMean[i] = num::mean(replicates[i]);
        result.replicateDeviation[i] = num::stdev(replicates[i]);
    }
    return result;
}

} // namespace diversity
