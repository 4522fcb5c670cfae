/*
 * Repeats the analysis of a tree on tables whose columns are drawn with replacement, and counts
 * for each group of the tree the replicates that contain it too. LeafSets gives every node a
 * 64-bit code for the leaves below it, so trees are compared by looking up numbers. A Replicate
 * draws its columns first and builds its tree later, on a worker thread; the counts and the
 * message of the earliest failure are written under one mutex.
 */
#include "multivariate/clustering/treebootstrap.h"

#include "multivariate/rowdistances.h"
#include "numerics/partcontext.h"
#include "numerics/resampling/repetition.h"

#include <random>

namespace multivariate {

namespace {

// Tells sets of leaves apart by 64 bits: the exclusive or of a fixed random key for each leaf.
class LeafSets {
public:
    LeafSets(int leaves, bool rooted) : keys(leaves), rooted(rooted) {
        // The generator keeps its default seed, so leaf i has the same key in every run.
        std::ranges::generate(keys, std::mt19937_64());
    }

    std::vector<std::uint64_t> of(const Tree &tree) const {
        std::vector<std::uint64_t> sets = keys;
        sets.resize(tree.nodes.size());
        for (const int node : tree.postorder())
            if (!tree[node].isLeaf()) sets[node] = sets[tree[node].left] ^ sets[tree[node].right];
        // Without a root, both sides of a split must get one code. With leaves a, b, c and d, the
        // group {a, b} has a^b and its complement c^d, which is a^b^all; the smaller number stands
        // for both.
        if (const std::uint64_t all = sets[tree.root()]; !rooted)
            for (std::uint64_t &set : sets) set = std::min(set, set ^ all);
        return sets;
    }

private:
    std::vector<std::uint64_t> keys;
    bool rooted;
};

class Replicate {
public:
    Replicate(const num::TarrayDD &data, const TreeBootstrap &bootstrap)
        : data(data), bootstrap(bootstrap), columns(data.columns()) {}

    // All that takes random numbers, which the Raup-Crick index does too.
    void draw(num::Random &random, const num::Context &whole) {
        // Column numbers start at 1 and may repeat: the draws 2, 2, 3 from three columns leave out
        // column 1, for all rows alike.
        for (int &column : columns) column = random.upTo(columns.size());
        num::PartContext context(whole);
        if (bootstrap.index.id == num::SimilarityIndex::RaupCrick) drawn = distances(random, context);
    }

    std::optional<Tree> tree(num::Context &context) {
        num::Random unused;
        // Taking the matrix also empties drawn, so a replicate that is used again can't meet the
        // matrix of an earlier draw.
        auto matrix = drawn ? std::exchange(drawn, std::nullopt) : distances(unused, context);
        return matrix ? bootstrap.build(std::move(*matrix), context) : std::nullopt;
    }

private:
    std::optional<num::TarrayDD> distances(num::Random &random, num::Context &context) const {
        num::TarrayDD resampled(data.rows(), data.columns());
        for (int i = 1; i <= data.rows(); ++i)
            for (int j = 1; j <= data.columns(); ++j) resampled[i][j] = data[i][columns[j]];
        return rowDistances(resampled, bootstrap.index, random, context);
    }

    const num::TarrayDD &data;
    const TreeBootstrap &bootstrap;
    num::TarrayI columns;
    std::optional<num::TarrayDD> drawn;
};

} // namespace

void clusterboot(Tree &tree, const num::TarrayDD &data, const TreeBootstrap &bootstrap, num::Task &task) {
    if (bootstrap.replicates < 1) return;
    const LeafSets leafSets(tree.leaves, bootstrap.rooted);
    const std::vector<std::uint64_t> groups = leafSets.of(tree);

    std::mutex counting;
    std::atomic<int> firstFailed = bootstrap.replicates + 1;
    std::string reason;
    num::repeatInParallel(
        bootstrap.replicates, Replicate(data, bootstrap), task,
        [&](Replicate &replicate) { replicate.draw(task.random(), task); },
        [&](int k, Replicate &replicate) {
            // Replicates after the earliest known failure are skipped, but those before it still
            // run, as one of them may fail too. The notice therefore comes from the lowest failing
            // k, whatever the order of the threads.
            if (k > firstFailed) return;
            num::PartContext context(task);
            const auto found = replicate.tree(context);
            auto sets = found ? leafSets.of(*found) : std::vector<std::uint64_t>();
            std::ranges::sort(sets);

            const std::lock_guard lock(counting);
            if (!found && k < firstFailed) {
                firstFailed = k;
                reason = context.message();
            }
            for (int node = tree.leaves; node < tree.size(); ++node)
                tree[node].numrep += std::ranges::binary_search(sets, groups[node]);
        });

    if (firstFailed > bootstrap.replicates) {
        // Set only when no replicate failed. While bootn is 0 the plots write no support values,
        // so the partial counts left in numrep by a failed run stay hidden.
        tree.bootn = bootstrap.replicates;
        return;
    }
    if (!reason.empty()) task.notice(reason);
    task.notice(bootstrap.failure);
}

} // namespace multivariate
