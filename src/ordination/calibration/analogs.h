// The modern analog technique (Overpeck, Webb and Prentice 1985): a sample gets the mean environmental value
// of the modern samples most like it. Dissimilarities are those of proportions, over the taxa known in both.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace ordination {

enum class AnalogMeasure {
    Manhattan,
    SquaredEuclidean,
    SquaredCosine,
    Canberra,
    SquaredStandardised, // by the taxon's deviation among the modern samples, not its variance
    SquaredChord,
    SquaredChi2,
    BrayCurtis
};

// A row for every sample, a column for each of the first `modern` (at least 2). Fails when two of these have
// no taxon known in both.
num::TarrayDD analogDissimilarities(num::TarrayDD proportions, int modern, AnalogMeasure measure,
                                    num::Context &context);

// What a tenth of the pairs of modern samples don't exceed; 0 with fewer than ten pairs.
double compute_threshold(const num::TarrayDD &dissimilarities);

enum class AnalogWeights { Equal, InverseDissimilarity, InverseRank };

struct AnalogRule {
    AnalogWeights weights = AnalogWeights::Equal;
    double dist_threshold = 0; // the nearest analog counts even beyond it
    int nretain = 5;           // analogs at most
    bool jumps = false;        // the first analog farther than the one before by jump_threshold is the last
    double jump_threshold = 0; // percent
};

// A value for every sample; each modern one is left out of its own. Of equally near analogs the earlier
// counts first.
num::TarrayD reconstructByAnalogs(const num::TarrayDD &dissimilarities, num::Values env,
                                  const AnalogRule &rule);

// Whether even the modern sample nearest to this one is beyond the threshold.
bool lacksAnalog(const num::TarrayDD &dissimilarities, int sample, double threshold);

} // namespace ordination
