/*
 * Builds a tree from pairwise distances by joining two clusters at a time. Joining keeps a
 * shrinking matrix with the sums of its rows; each round neighbours() picks a pair and join()
 * merges it, using the divergence that neighbours() has just computed. neighjoin() runs this to
 * the end, moves the root if an outgroup is given, and only then turns the branch lengths into
 * levels.
 */
#include "multivariate/clustering/neighbourjoining.h"

#include "numerics/vectors.h"

#include <array>
#include <cmath>
#include <ranges>

namespace multivariate {

namespace {

// The smallest x[k] - y[k], several at a time, which need not wait for each other.
double smallestDifference(const double *x, const double *y, int n) {
    constexpr int width = 4;
    std::array<double, width> least;
    least.fill(HUGE_VAL);
    int k = 0;
    for (; k + width <= n; k += width)
#pragma GCC unroll width
        for (int lane = 0; lane < width; ++lane)
            least[lane] = std::min(x[k + lane] - y[k + lane], least[lane]);
    for (; k < n; ++k) least[0] = std::min(least[0], x[k] - y[k]);
    return std::ranges::min(least);
}

// The n clusters left have the first n rows of the matrix, of which the part below the diagonal is kept up.
class Joining {
public:
    // The members are initialised in the order of their declaration: tree and lengths read the
    // size of distances before matrix takes it over, and n reads it from matrix afterwards. A tree
    // of n leaves has 2n - 1 nodes.
    explicit Joining(num::TarrayDD distances)
        : tree(distances.rows()),
          lengths(2 * distances.rows() - 1),
          matrix(std::move(distances)),
          n(matrix.rows()),
          nodes(n),
          sums(n),
          divergence(n),
          leastQ(n) {
        for (int i = 1; i <= n; ++i) {
            nodes[i] = i - 1;
            for (int j = 1; j < i; ++j) {
                sums[i] += matrix[i][j];
                sums[j] += matrix[i][j];
                // Values of Q closer than 1e-12 of the largest distance count as tied.
                rounding = std::max(rounding, 1e-12 * std::abs(matrix[i][j]));
            }
        }
    }

    bool run(const num::Context &context) {
        while (n > 2) {
            if (context.stopAsked()) return false;
            const auto [i, j] = neighbours();
            join(i, j);
        }
        lengths[nodes[1]] = lengths[nodes[2]] = matrix[2][1] / 2;
        tree.join(std::min(nodes[1], nodes[2]), std::max(nodes[1], nodes[2]), 0);
        return true;
    }

    Tree tree;
    std::vector<double> lengths; // of the branch from each node to its parent

private:
    double &distance(int i, int j) { return i > j ? matrix[i][j] : matrix[j][i]; }

    // The pair with the smallest Q, the younger cluster first. Of tied pairs the oldest wins.
    std::pair<int, int> neighbours() {
        // Q of a pair is its distance less both divergences. With rows 2 to 4 being (5), (7, 8)
        // and (8, 9, 9), the divergences are 10, 11, 12 and 13; the pairs 2, 1 and 4, 3 both get
        // -16, and 2, 1 wins as the older.
        for (int i = 1; i <= n; ++i) divergence[i] = static_cast<double>(sums[i]) / (n - 2);
        double least = HUGE_VAL;
        for (int i = 2; i <= n; ++i) {
            leastQ[i] = smallestDifference(matrix[i].begin(), divergence.begin(), i - 1) - divergence[i];
            least = std::min(least, leastQ[i]);
        }
        std::pair<int, int> best, bestNodes{tree.size(), 0};
        for (int i = 2; i <= n; ++i) {
            // The younger node of a pair is at least nodes[i], so a row beyond the best pair's
            // younger node cannot win.
            if (leastQ[i] > least + rounding || nodes[i] > bestNodes.first) continue;
            for (int j = 1; j < i; ++j) {
                if (matrix[i][j] - divergence[j] - divergence[i] > least + rounding) continue;
                const auto [younger, older] = nodes[i] > nodes[j] ? std::pair(i, j) : std::pair(j, i);
                if (std::pair(nodes[younger], nodes[older]) >= bestNodes) continue;
                best = {younger, older};
                bestNodes = {nodes[younger], nodes[older]};
            }
        }
        return best;
    }

    void join(int i, int j) {
        const double apart = distance(i, j), whole = std::max(apart, 0.0);
        // In the example of neighbours(), row 2 gets (5 + 11 - 10) / 2 = 3 and row 1 the other 2.
        // The clamp keeps both within 0 and the whole distance.
        lengths[nodes[i]] = std::clamp((apart + divergence[i] - divergence[j]) / 2, 0.0, whole);
        lengths[nodes[j]] = whole - lengths[nodes[i]];

        const int kept = std::min(i, j), freed = std::max(i, j);
        nodes[kept] = tree.join(nodes[i], nodes[j], 0);
        sums[kept] = 0;
        for (int k = 1; k <= n; ++k) {
            if (k == i || k == j) continue;
            const double toI = distance(i, k), toJ = distance(j, k), joined = (toI + toJ - apart) / 2;
            sums[k] = sums[k] + joined - toI - toJ;
            sums[kept] += joined;
            distance(kept, k) = joined;
        }
        // The last cluster moves into the freed place, so the clusters left still fill the first
        // rows when n drops.
        for (int k = 1; k < n; ++k) distance(freed, k) = matrix[n][k];
        nodes[freed] = nodes[n];
        sums[freed] = sums[n];
        --n;
    }

    num::TarrayDD matrix;
    int n;
    num::TarrayI nodes;
    num::TarrayE sums; // updated join by join, for which they need the longer digits
    num::TarrayD divergence, leastQ;
    double rounding = 0;
};

// Turns the branches between the leaf and the root round; the root's own two become one.
void reroot(Tree &tree, std::vector<double> &lengths, int leaf) {
    std::vector<int> parent(tree.nodes.size());
    for (int node = tree.leaves; node < tree.size(); ++node)
        parent[tree[node].left] = parent[tree[node].right] = node;
    const auto sister = [&](int node) { return tree[parent[node]].left + tree[parent[node]].right - node; };

    std::vector<int> path{leaf};
    while (parent[path.back()] != tree.root()) path.push_back(parent[path.back()]);
    // The two branches at the old root are halves of one, so doubling gives its whole length.
    lengths[path.back()] *= 2;
    path.push_back(sister(path.back()));

    // Goes from the old root down to the leaf, because each step needs the old children and the
    // old length of path[k - 1]. That node takes its former parent as a child, or at the top the
    // old root's other child.
    for (std::size_t k = path.size() - 1; k >= 2; --k) {
        tree[path[k - 1]] = {sister(path[k - 2]), path[k]};
        lengths[path[k]] = lengths[path[k - 1]];
    }
    tree[tree.root()] = {leaf, path[1]};
    lengths[leaf] /= 2;
    lengths[path[1]] = lengths[leaf];
}

} // namespace

std::optional<Tree> neighjoin(num::TarrayDD distances, int outgroup, const num::Context &context) {
    if (!num::allFinite(num::allValues(distances))) return std::nullopt;
    Joining joining(std::move(distances));
    if (!joining.run(context)) return std::nullopt;
    Tree &tree = joining.tree;
    if (outgroup > 0) reroot(tree, joining.lengths, outgroup - 1);

    // Parents must get their level before their children; node numbers do not give that order once
    // reroot() has turned branches round.
    const std::vector<int> order = tree.postorder();
    for (const int node : order | std::views::reverse)
        if (!tree[node].isLeaf())
            for (const int child : {tree[node].left, tree[node].right})
                tree[child].level = tree[node].level + joining.lengths[child];
    return std::move(tree);
}

} // namespace multivariate
