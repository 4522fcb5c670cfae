// From a table to its tree, with the support of each group when the columns are resampled (Felsenstein 1985).
#pragma once

#include "multivariate/clustering/agglomeration.h"
#include "numerics/distances/chosenindex.h"
#include "numerics/task.h"

namespace multivariate {

struct ClusterOptions {
    ClusterAlgorithm algorithm = ClusterAlgorithm::PairedGroup;
    num::ChosenIndex index = {}; // Euclidean for Ward's method
    bool constrained = false;
    bool twoWay = false;
    int bootn = 0;
};

// Levels are similarities, or distances with a minus sign.
struct Dendrogram {
    Tree rows;
    std::optional<Tree> columns; // in two-way mode
    bool ofDistances = false;
    double cophenetic = 0; // not in two-way mode
};

// For Ward's method every column has a known value; their mean stands in for the others.
Dendrogram dendrogramOf(const num::TarrayDD &data, const ClusterOptions &options, num::Task &task);

struct JoiningOptions {
    num::ChosenIndex index = {};
    int outgroup = 0; // a row, or none
    int bootn = 0;
};

// A group is supported by any branch of a replicate that parts its rows from the rest.
Tree joiningTreeOf(const num::TarrayDD &data, const JoiningOptions &options, num::Task &task);

} // namespace multivariate
