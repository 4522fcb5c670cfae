#include "multivariate/clustering/agglomeration.h"

#include "numerics/resampling/repetition.h"
#include "numerics/vectors.h"

#include <cmath>

namespace multivariate {

namespace {

constexpr double lowest = -HUGE_VAL;

// Merges in passes: in each, all clusters that are each other's best partners. No linkage is ever above both
// of those it is made of, so that most clusters keep their partners from pass to pass.
//
// Without the constraint, this holds for each cluster of the list after findPartners:
// - `best` is its highest linkage, and `partner` the first in the list whose linkage ties with that;
// - apart from one that is `best`, none of its linkages is above `runnerUp`. That is only a bound: merging
//   can lower the linkages, but never lifts one above it unless the best is part of the merger.
// So a merged partner is followed by its successor while their linkage stays clearly above `runnerUp`. An
// unmerged partner stays, unless a new cluster ties with it and stands before it. New clusters, and those
// that can't follow their partner, search the list.
class Agglomeration {
public:
    Agglomeration(num::TarrayDD similarities, ClusterAlgorithm algorithm, bool constrained, double leaflevel)
        : linkage(std::move(similarities)),
          algorithm(algorithm),
          constrained(constrained),
          clusters(linkage.rows()),
          tree(linkage.rows(), leaflevel) {
        for (int c = 1; c <= clusters.size(); ++c) {
            clusters[c].node = c - 1;
            list.push_back(c);
            if (algorithm == ClusterAlgorithm::Ward)
                for (double &value : linkage[c]) value *= -value / 2;
            else
                noise = std::max(noise, num::roundingError(linkage[c]));
        }
    }

    std::optional<Tree> run(const num::Context &context) {
        for (int c = 1; c <= clusters.size(); ++c)
            if (!num::allFinite(linkage[c])) return std::nullopt;
        std::vector<int> merged = list;
        while (list.size() > 1) {
            findPartners(merged);
            merged = mergeMutualPairs();
            if (merged.empty() || context.stopAsked()) return std::nullopt;
        }
        return std::move(tree);
    }

private:
    struct Cluster {
        int node = 0;
        int place = 0; // in the list
        double size = 1;
        double squares = 0; // about its centre, for Ward's method
        int partner = 0;    // 0: to be sought
        double best = HUGE_VAL;
        double runnerUp = 0;
        int successor = 0; // after a merger itself or its partner, whichever keeps its row; else 0
    };

    bool ties(double value, double best) const { return value >= best - 1e-10 * std::abs(best) - noise; }

    void findPartners(const std::vector<int> &merged) {
        for (std::size_t place = 0; place < list.size(); ++place) clusters[list[place]].place = int(place);
        for (const int c : merged) clusters[c].partner = 0;
        for (const int c : list) {
            if (constrained)
                chooseNeighbour(c);
            else if (!followPartner(c, merged))
                seekPartner(c);
        }
        for (const int c : merged) clusters[c].successor = 0;
    }

    void chooseNeighbour(int c) {
        Cluster &cluster = clusters[c];
        const int before = cluster.place > 0 ? list[cluster.place - 1] : 0;
        const int after = c != list.back() ? list[cluster.place + 1] : 0;
        cluster.best = std::max(before ? linkage[c][before] : lowest, after ? linkage[c][after] : lowest);
        cluster.partner = before && ties(linkage[c][before], cluster.best) ? before : after;
    }

    // False when the partner can't be told without looking at all clusters.
    bool followPartner(int c, const std::vector<int> &merged) {
        Cluster &cluster = clusters[c];
        if (!cluster.partner) return false;
        if (const int successor = clusters[cluster.partner].successor) {
            if (ties(cluster.runnerUp, linkage[c][successor])) return false;
            cluster.partner = successor;
            cluster.best = linkage[c][successor];
        } else if (ties(cluster.runnerUp, cluster.best)) {
            for (const int other : merged)
                if (clusters[other].place < clusters[cluster.partner].place
                    && ties(linkage[c][other], cluster.best))
                    cluster.partner = other;
        }
        return true;
    }

    void seekPartner(int c) {
        Cluster &cluster = clusters[c];
        const num::Values row = linkage[c];
        const auto firstTie = [&] {
            const auto found = std::find_if(list.begin(), list.end(), [&](int other) {
                return other != c && ties(row[other], cluster.best);
            });
            return found == list.end() ? 0 : *found;
        };
        // Among many equal rows the former best linkage is still there, and is soon found.
        if (cluster.partner && (cluster.partner = firstTie())) {
            cluster.runnerUp = cluster.best;
            return;
        }
        double best = lowest, runnerUp = lowest;
        for (const int other : list) {
            if (other == c || row[other] <= runnerUp) continue;
            runnerUp = std::min(best, row[other]);
            best = std::max(best, row[other]);
        }
        cluster.best = best;
        cluster.runnerUp = runnerUp;
        cluster.partner = firstTie();
    }

    // Which cluster searches, and where the new one stands, decide the order of the leaves and of ties.
    std::vector<int> mergeMutualPairs() {
        const bool ward = algorithm == ClusterAlgorithm::Ward;
        std::vector<int> merged;
        for (std::size_t place = ward ? 0 : 1; place < list.size(); ++place) {
            const int c = list[place], partner = clusters[c].partner;
            if (clusters[c].successor || clusters[partner].successor) continue;
            if (!ties(clusters[c].best, clusters[partner].best)) continue;
            merge(c, partner);
            merged.push_back(c);
        }
        std::erase_if(list,
                      [&](int c) { return clusters[c].successor && (ward || clusters[c].successor != c); });
        if (ward) list.insert(list.end(), merged.begin(), merged.end());
        return merged;
    }

    // The new cluster gets the row and column of a.
    void merge(int a, int b) {
        Cluster &kept = clusters[a], &gone = clusters[b];
        double level = linkage[a][b];
        for (const int c : list)
            if (c != a && c != b) linkage[c][a] = linkage[a][c] = mergedLinkage(a, b, c);
        if (algorithm == ClusterAlgorithm::Ward) {
            kept.squares += gone.squares - std::min(level, 0.0);
            level = -std::sqrt(kept.squares);
        }
        kept.node = tree.join(kept.node, gone.node, level);
        kept.size += gone.size;
        kept.successor = gone.successor = a;
    }

    // Ward's linkage is minus the increase of the sum of squares.
    double mergedLinkage(int a, int b, int c) const {
        const double ac = linkage[a][c], bc = linkage[b][c];
        const double na = clusters[a].size, nb = clusters[b].size, nc = clusters[c].size;
        if (algorithm == ClusterAlgorithm::SingleLinkage) return std::max(ac, bc);
        if (algorithm == ClusterAlgorithm::PairedGroup) return ac + (bc - ac) * nb / (na + nb);
        return ((na + nc) * ac + (nb + nc) * bc - nc * linkage[a][b]) / (na + nb + nc);
    }

    num::TarrayDD linkage; // between clusters; the higher, the more alike
    ClusterAlgorithm algorithm;
    bool constrained;
    double noise = 0;              // linkages that differ by no more than this are equal
    num::Vector<Cluster> clusters; // by their rows of the linkages
    std::vector<int> list;         // those of this pass
    Tree tree;
};

} // namespace

std::optional<Tree> agglomerate(num::TarrayDD similarities, ClusterAlgorithm algorithm, bool constrained,
                                double leaflevel, const num::Context &context) {
    return Agglomeration(std::move(similarities), algorithm, constrained, leaflevel).run(context);
}

void fixconstraintree(Tree &tree) {
    std::vector<int> firstLeaf(tree.nodes.size());
    for (const int index : tree.postorder()) {
        nodetype &node = tree[index];
        firstLeaf[index] = index;
        if (node.isLeaf()) continue;
        node.level = std::min({node.level, tree[node.left].level, tree[node.right].level});
        if (firstLeaf[node.left] > firstLeaf[node.right]) std::swap(node.left, node.right);
        firstLeaf[index] = firstLeaf[node.left];
    }
}

double cophenetic(const Tree &tree, const num::TarrayDD &similarities) {
    const std::vector<int> counts = tree.leafCounts();
    const auto pairsMeetingAt = [&](const nodetype &node) {
        return 1.0 * counts[node.left] * counts[node.right];
    };
    const double pairs = tree.leaves * (tree.leaves - 1.0) / 2;
    double meanSimilarity = 0, meanLevel = 0;
    for (int i = 2; i <= tree.leaves; ++i)
        for (const double value : similarities[i].head(i - 1)) meanSimilarity += value;
    meanSimilarity /= pairs;
    for (int node = tree.leaves; node < tree.size(); ++node)
        meanLevel += tree[node].level * pairsMeetingAt(tree[node]) / pairs;

    double sxx = 0, syy = 0, sxy = 0;
    std::vector<int> rows; // of the leaves passed; those of a node's two children are the last ones
    for (const int index : tree.postorder()) {
        const nodetype &node = tree[index];
        if (node.isLeaf()) {
            rows.push_back(index + 1);
            continue;
        }
        const auto right = rows.end() - counts[node.right];
        double sum = 0;
        for (auto i = right - counts[node.left]; i != right; ++i)
            for (auto j = right; j != rows.end(); ++j) {
                const double x = similarities[*i][*j] - meanSimilarity;
                sum += x;
                sxx += x * x;
            }
        const double y = node.level - meanLevel;
        sxy += y * sum;
        syy += y * y * pairsMeetingAt(node);
    }
    const auto varies = [pairs](double squares, double mean) {
        return std::sqrt(squares / pairs) > 1e-10 * std::abs(mean);
    };
    return varies(sxx, meanSimilarity) && varies(syy, meanLevel) ? sxy / std::sqrt(sxx) / std::sqrt(syy)
                                                                 : NAN;
}

} // namespace multivariate
