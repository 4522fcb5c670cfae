/*
 * Turns a table into trees with their bootstrap support. dendrogramOf() computes the distances
 * between rows, converts them to similarities and has them clustered; the one-way mode then adds
 * the cophenetic correlation and the support, the two-way mode a tree of the columns.
 * joiningTreeOf() bootstraps a neighbour joining tree, which is made from the distances
 * themselves. When the rows give no tree, both mark the task as failed and return an empty result.
 */
#include "multivariate/clustering/treeanalysis.h"

#include "multivariate/clustering/neighbourjoining.h"
#include "multivariate/clustering/treebootstrap.h"
#include "multivariate/rowdistances.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/descriptive.h"

namespace multivariate {

namespace {

constexpr std::string_view cannotCluster = "Ill conditioned data, cannot cluster";

// The similarity of a row with itself.
double leaflevelOf(num::SimilarityIndex id, const num::TarrayDD &data) {
    // The user's own similarities are the table itself, so the first cell of its diagonal tells.
    if (id == num::SimilarityIndex::UserSimilarity) return data[1][1];
    return num::entryOf(id).rule == num::SimilarityRule::OneMinus ? 1 : 0;
}

num::TarrayDD similaritiesFrom(num::TarrayDD distances, double leaflevel) {
    for (int i = 1; i <= distances.rows(); ++i)
        for (double &value : distances[i]) value = leaflevel - value;
    return distances;
}

// The clustering of the rows of one table.
class Clustering {
public:
    // The order of the members matters: leaflevel and filled are worked out from data while it
    // still has its gaps, and only then does the body fill them. options and task are references
    // and must outlive the object.
    Clustering(const num::TarrayDD &table, const ClusterOptions &options, num::Task &task)
        : data(table),
          options(options),
          task(task),
          leaflevel(leaflevelOf(options.index.id, data)),
          constrained(options.constrained && options.algorithm != ClusterAlgorithm::Ward),
          filled(options.algorithm == ClusterAlgorithm::Ward && num::hasMissing(data)) {
        if (filled && num::fillmissing(data) != 0) task.fail(cannotCluster);
    }

    std::optional<num::TarrayDD> distances(const num::TarrayDD &table) const {
        return task.failed() ? std::nullopt
                             : rowDistances(table, options.index, task.random(), task, cannotCluster);
    }

    // Leaves a failure to the caller; it also builds the bootstrap trees.
    std::optional<Tree> tree(num::TarrayDD distances, const num::Context &context) const {
        return agglomerate(similaritiesFrom(std::move(distances), leaflevel), options.algorithm, constrained,
                           leaflevel, context);
    }

    std::optional<Tree> tree(std::optional<num::TarrayDD> distances) const {
        auto result = distances ? tree(std::move(*distances), task) : std::nullopt;
        if (!result) task.fail(cannotCluster);
        return result;
    }

    num::TarrayDD data;
    const ClusterOptions &options;
    num::Task &task;
    const double leaflevel;
    const bool constrained, filled;
};

} // namespace

Dendrogram dendrogramOf(const num::TarrayDD &data, const ClusterOptions &options, num::Task &task) {
    // Also for the analyses that follow: k-means right after a dendrogram gives the same result each time.
    task.clockRandom() = num::ClockRandom(5);

    const Clustering ofRows(data, options, task);
    auto distances = ofRows.distances(data);
    // When Ward's method had gaps to fill, the tree comes from the filled table, while the
    // distances of the table as given stay for the cophenetic correlation. Otherwise they are
    // copied here, not moved, for the same reason.
    auto tree = ofRows.tree(ofRows.filled ? ofRows.distances(ofRows.data) : distances);
    if (!tree) return {};
    if (ofRows.constrained) fixconstraintree(*tree);

    Dendrogram result;
    result.rows = std::move(*tree);
    result.ofDistances = num::entryOf(options.index.id).rule == num::SimilarityRule::Negative
                      && options.index.id != num::SimilarityIndex::UserSimilarity;
    if (options.twoWay) {
        const Clustering ofColumns(num::transposed(data), options, task);
        result.columns = ofColumns.tree(ofColumns.distances(ofColumns.data));
        return result;
    }
    result.cophenetic = cophenetic(result.rows, similaritiesFrom(std::move(*distances), ofRows.leaflevel));
    const auto build = [&](num::TarrayDD resampled, const num::Context &context) {
        return ofRows.tree(std::move(resampled), context);
    };
    clusterboot(result.rows, ofRows.data, {options.bootn, options.index, build, true, cannotCluster}, task);
    return result;
}

Tree joiningTreeOf(const num::TarrayDD &data, const JoiningOptions &options, num::Task &task) {
    auto distances = rowDistances(data, options.index, task.random(), task, cannotCluster);
    auto tree = distances ? neighjoin(std::move(*distances), options.outgroup, task) : std::nullopt;
    if (!tree) {
        task.fail(cannotCluster);
        return {};
    }
    // Replicates are joined without the outgroup, so their root lies on the last branch made.
    const auto build = [](num::TarrayDD resampled, const num::Context &context) {
        return neighjoin(std::move(resampled), 0, context);
    };
    clusterboot(*tree, data,
                {options.bootn, options.index, build, false, "Ill conditioned replicate, cannot cluster"},
                task);
    return std::move(*tree);
}

} // namespace multivariate
