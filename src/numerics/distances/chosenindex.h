// A similarity index with all that the user has said of it.
#pragma once

#include "numerics/distances/similarity.h"

namespace num {

struct ChosenIndex {
    SimilarityIndex id = SimilarityIndex::Euclidean;
    std::vector<ColumnType> types{}; // of each column, for the mixed index
    MixedIndices mixed{};
    std::vector<std::string> remarks{}; // on the data, notices with each matrix unless empty

    SimilaritySettings settings(Random &random) const { return {random, types, mixed}; }

    // indexMatrix with this index, and the remarks as notices.
    bool matrix(MatrixForm form, const TarrayDD &data, TarrayDD &result, Random &random,
                Context &context) const {
        if (!indexMatrix(id, form, data, result, settings(random), context)) return false;
        for (const std::string &remark : remarks)
            if (!remark.empty()) context.notice(remark);
        return true;
    }
};

} // namespace num
