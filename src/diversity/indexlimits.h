// The diversity indices with 95% limits, from multinomial samples of as many individuals as the truncated
// counts hold: the replicates' percentiles, or an interval as wide around the sample's own value.
#pragma once

#include "diversity/abundances.h"
#include "diversity/indices.h"
#include "numerics/task.h"

namespace diversity {

enum class LimitType { Percentiles, Centered };

struct LimitOptions {
    int replicates = 9999;
    LimitType type = LimitType::Percentiles;
    bool unbiased = false;
};

struct IndexEstimates {
    Indices value, lower, upper;
};

// Every sample has a taxon.
std::vector<IndexEstimates> indicesWithoutLimits(const Samples &samples, bool unbiased); // they are NaN
std::vector<IndexEstimates> estimateIndices(const Samples &samples, const LimitOptions &options,
                                            num::Task &task);

} // namespace diversity
