// Counts how often the groups of a tree come back when the columns are drawn with replacement.
#pragma once

#include "multivariate/clustering/tree.h"
#include "numerics/distances/chosenindex.h"
#include "numerics/task.h"

#include <functional>

namespace multivariate {

struct TreeBootstrap {
    using Builder = std::function<std::optional<Tree>(num::TarrayDD distances, const num::Context &)>;

    int replicates;
    const num::ChosenIndex &index;
    Builder build; // called on many threads
    bool rooted;   // else a group and all the other rows are the same split
    std::string_view failure;
};

// A replicate that fails leaves the tree without support values, and `failure` as a notice.
void clusterboot(Tree &tree, const num::TarrayDD &data, const TreeBootstrap &bootstrap, num::Task &task);

} // namespace multivariate
