/*
 * Checks tree building against reference values for R's hclust and ape, against small tables
 * worked by hand, and against a slow clustering written out here. The helpers reduce a tree to
 * what can be compared: its Newick text, its total branch length, the path between two rows and
 * the set of rows below each node. Nodes are numbered from 0 with the leaves first, while rows and
 * matrix cells count from 1, so row r is node r - 1. A branch is as long as the difference in
 * level between its two ends.
 */
#include "multivariate/clustering/neighbourjoining.h"
#include "multivariate/clustering/treeanalysis.h"
#include "multivariate/designs.h"
#include "multivariate/rowdistances.h"
#include "numerics/statistics/descriptive.h"

#include "harness/darv.h"

#include <gtest/gtest.h>

#include <set>

using namespace multivariate;
using enum ClusterAlgorithm;
using num::SimilarityIndex;

namespace {

QString newick(const Tree &tree) {
    QStringList names;
    for (int leaf = 1; leaf <= tree.leaves; ++leaf) names.append(QString::number(leaf));
    return newickText(tree, names, true);
}

Dendrogram clustered(const num::TarrayDD &data, const ClusterOptions &options) {
    // A new Task for each call restarts the random draws, which the bootstrap comparison depends
    // on.
    num::Task task;
    const Dendrogram result = dendrogramOf(data, options, task);
    EXPECT_EQ(task.message(), "");
    return result;
}

double totalLength(const Tree &tree) {
    double sum = 0;
    // Only differences of level count, so it doesn't matter whether the leaves or the root lie at
    // 0. Two leaves at 0 joined at -5 add 0 + 0 + 10.
    for (const nodetype &node : tree.nodes)
        if (!node.isLeaf()) sum += tree[node.left].level + tree[node.right].level - 2 * node.level;
    return sum;
}

std::vector<std::set<int>> rowsOfNodes(const Tree &tree) {
    std::vector<std::set<int>> rows(tree.size());
    // Postorder reaches both children before their parent, so their sets are complete when they
    // are merged.
    for (const int node : tree.postorder()) {
        if (tree[node].isLeaf()) {
            rows[node] = {node + 1};
            continue;
        }
        rows[node] = rows[tree[node].left];
        rows[node].insert(rows[tree[node].right].begin(), rows[tree[node].right].end());
    }
    return rows;
}

double pathLength(const Tree &tree, int a, int b) {
    const auto rows = rowsOfNodes(tree);
    // The first node in postorder that holds both rows is their lowest common one, as the others
    // that hold both are its ancestors and come later.
    for (const int node : tree.postorder())
        if (rows[node].contains(a) && rows[node].contains(b))
            return tree[a - 1].level + tree[b - 1].level - 2 * tree[node].level;
    return NAN;
}

// The passes of reciprocal partners with nothing kept between them: every linkage comes from the rows.
Tree plainlyClustered(const num::TarrayDD &data, ClusterAlgorithm algorithm, bool constrained) {
    // rows runs parallel to the nodes of the tree: rows[k] lists the rows below node k, so each
    // join must add exactly one entry. list holds the nodes that still have to be joined.
    Tree tree(data.rows());
    std::vector<std::vector<int>> rows;
    std::vector<int> list;
    for (int row = 1; row <= data.rows(); ++row) rows.push_back({row}), list.push_back(row - 1);
    const auto squared = [&](int i, int j) {
        return std::pow(data[i][1] - data[j][1], 2) + std::pow(data[i][2] - data[j][2], 2);
    };
    const auto sum = [&](int a, int b, auto term) {
        double total = 0;
        for (const int i : rows[a])
            for (const int j : rows[b]) total += term(squared(i, j));
        return total;
    };
    // Each pair is counted twice, hence the 2. The result is the sum of squares around the
    // cluster's mean: for values 0 and 10 it is 200 / 2 / 2 = 50 = 25 + 25.
    const auto within = [&](int a) { return sum(a, a, std::identity()) / 2 / rows[a].size(); };
    const auto apart = [&](int a, int b) {
        const double na = rows[a].size(), nb = rows[b].size();
        double least = HUGE_VAL;
        // Computing the mean also fills least, so this must run before least is returned for
        // single linkage.
        const double mean =
            sum(a, b, [&](double d2) { return least = std::min(least, std::sqrt(d2)), std::sqrt(d2); }) / na
            / nb;
        if (algorithm != Ward) return algorithm == PairedGroup ? mean : least;
        // Ward's criterion is how much the sum of squares within clusters grows by the join. For
        // single rows at 0 and 10 that is 100 / 2 - 0 - 0 = 50.
        return (na * within(a) + nb * within(b) + sum(a, b, std::identity())) / (na + nb) - within(a)
             - within(b);
    };
    while (list.size() > 1) {
        const int n = list.size();
        std::vector<int> partner(n), next = list, appended;
        std::vector<double> best(n, HUGE_VAL);
        // A candidate has to be closer by more than 1e-9 to replace the partner found so far, so
        // among ties the lowest position wins whatever the rounding. Constrained clusters look
        // only at their neighbours in the list.
        for (int i = 0; i < n; ++i)
            for (int j = 0; j < n; ++j)
                if (j != i && (!constrained || std::abs(i - j) == 1)
                    && apart(list[i], list[j]) < best[i] - 1e-9)
                    best[i] = apart(list[i], list[j]), partner[i] = j;
        // Starting at 1 doesn't lose position 0: a pair with it is reached from the other partner,
        // and the new cluster then takes that later slot.
        for (int i = algorithm == Ward ? 0 : 1; i < n; ++i) {
            const int j = partner[i], a = list[i], b = list[j];
            // Skips clusters already joined in this pass, and partners that have a closer one of
            // their own. Distances are compared, not partner[j] with i, so a tie can still be
            // joined.
            if (next[i] != a || next[j] != b || best[j] < best[i] - 1e-9) continue;
            rows.push_back(rows[a]);
            rows.back().insert(rows.back().end(), rows[b].begin(), rows[b].end());
            // The merged rows are pushed before this, so tree.size(), read before the join, is the
            // index of the new cluster in rows. Levels are negated heights.
            next[i] = tree.join(a, b, algorithm == Ward ? -std::sqrt(within(tree.size())) : -best[i]);
            next[j] = -1;
            // Ward's new clusters go to the end of the list, the others stay in their slot. This
            // order decides later ties, and in constrained mode it keeps neighbours adjacent.
            if (algorithm == Ward) appended.push_back(std::exchange(next[i], -1));
        }
        std::erase(list = next, -1);
        list.insert(list.end(), appended.begin(), appended.end());
    }
    if (constrained) fixconstraintree(tree);
    return tree;
}

TEST(Dendrogram, MatchesHclust) {
    const struct {
        ClusterAlgorithm algorithm;
        double root, sumOfHeights, cophenetic;
    } cases[] = {{PairedGroup, 152.3139993808, 1217.5118685089, 0.7658983177},
                 {SingleLinkage, 38.52791196, 774.3924962404, 0.5702505325},
                 {Ward, 596.496288002, 2166.446829539, 0.761455708}};
    for (const auto &[algorithm, root, sumOfHeights, cophenetic] : cases) {
        const Dendrogram result = clustered(testMatrix("usarrests.txt", 4), {algorithm});
        double sum = 0;
        // Leaves lie at level 0 and add nothing, so this is the sum of the join heights.
        for (const nodetype &node : result.rows.nodes) sum -= node.level;
        EXPECT_NEAR(-result.rows[result.rows.root()].level, root, 1e-8);
        EXPECT_NEAR(sum, sumOfHeights, 1e-8);
        EXPECT_NEAR(result.cophenetic, cophenetic, 1e-9);
    }
    // Ward's height is the root of the sum of squares within the cluster: sqrt(0.5) = 0.7071 for 4
    // and 5, sqrt(4.667) = 2.16 with 7 added, and sqrt(28.75) = 5.362 for all four.
    EXPECT_EQ(newick(clustered({{4}, {11}, {7}, {5}}, {Ward}).rows),
              "(2:5.362,(3:2.16,(1:0.7071,4:0.7071):1.453):3.202):0");
    // Two rows have one distance, which leaves no correlation to compute.
    EXPECT_TRUE(std::isnan(clustered({{1}, {2}}, {}).cophenetic));
}

TEST(Dendrogram, KeptPartnersChangeNothingAlsoAmongTiesAndAtAnyScale) {
    num::Random random;
    for (int trial = 0; trial < 24; ++trial) {
        num::TarrayDD data(24, 2), tiny = data;
        // Multiples of 0.1 from a short range give many ties: in the first trial each column has
        // two possible values, so 24 rows share at most four points.
        for (int k = 0; k < 48; ++k) tiny.data()[k] = 1e-13 * (data.data()[k] = 0.1 * random.upTo(2 + trial));
        for (const ClusterOptions &options : {ClusterOptions{PairedGroup},
                                              {SingleLinkage},
                                              {Ward},
                                              {PairedGroup, {}, true},
                                              {SingleLinkage, {}, true}}) {
            const Tree expected = plainlyClustered(data, options.algorithm, options.constrained);
            const Tree tree = clustered(data, options).rows;
            ASSERT_EQ(rowsOfNodes(tree), rowsOfNodes(expected)) << trial << " " << int(options.algorithm);
            EXPECT_EQ(tree.leafOrder(), expected.leafOrder());
            EXPECT_NEAR(totalLength(tree), totalLength(expected), 1e-9);
            // The expected order comes from the unscaled data, because at 1e-13 the tolerance of
            // 1e-9 in plainlyClustered would take all distances for ties.
            EXPECT_EQ(clustered(tiny, options).rows.leafOrder(), expected.leafOrder());
        }
    }
}

TEST(Dendrogram, ConstrainedKeepsTheRowsInOrderAndWardIgnoresIt) {
    const num::TarrayDD data{{0}, {10}, {1}, {12}};
    // Rows 2 and 3 join at 9. Row 1 is then only 1 away from them and row 4 only 2, which would
    // put those joins inside the first, so they are raised to 9 with inner branches of 0.
    EXPECT_EQ(newick(clustered(data, {SingleLinkage, {}, true}).rows), "((1:9,(2:9,3:9):0):0,4:9):0");
    EXPECT_EQ(newick(clustered(data, {Ward, {}, true}).rows), newick(clustered(data, {Ward}).rows));
}

TEST(Dendrogram, AUsersSimilaritiesAreItsLevels) {
    const Dendrogram result = clustered({{100, 80, 40}, {80, 100, 50}, {40, 50, 100}},
                                        {PairedGroup, {SimilarityIndex::UserSimilarity}});
    EXPECT_FALSE(result.ofDistances);
    EXPECT_EQ(result.rows[0].level, 100);
    EXPECT_EQ(result.rows[3].level, 80);
    // The mean of 40 and 50. Similarities are kept as positive levels that fall from the leaves'
    // 100 towards the root.
    EXPECT_EQ(result.rows[4].level, 45);
}

// Raup-Crick draws between the columns of one replicate and the next; Ward's means go with their columns.
TEST(Dendrogram, TheBootstrapIsThatOfOneReplicateAfterAnother) {
    num::TarrayDD gaps = block(dune(), 1, 7, 1, 12), filled;
    gaps[2][2] = gaps[5][7] = num::missing;
    ASSERT_EQ(num::fillmissing(filled = gaps), 0);
    for (ClusterOptions options : {ClusterOptions{Ward}, {PairedGroup, {SimilarityIndex::RaupCrick}}}) {
        const num::TarrayDD &source = options.algorithm == Ward ? filled : gaps;
        num::Task task;
        // The same task serves this tree and all replicates below, so the draws follow one another
        // as in a single bootstrapped run.
        Tree expected = dendrogramOf(gaps, options, task).rows;
        const auto groups = rowsOfNodes(expected);
        for (expected.bootn = 0; expected.bootn < 20; ++expected.bootn) {
            num::TarrayDD resampled = source;
            for (int j = 1; j <= source.columns(); ++j)
                for (int i = 1, from = task.random().upTo(source.columns()); i <= source.rows(); ++i)
                    resampled[i][j] = source[i][from];
            const auto found = rowsOfNodes(dendrogramOf(resampled, options, task).rows);
            // A set of rows occurs at most once in a tree, so each replicate adds 0 or 1.
            for (int node = 0; node < expected.size(); ++node)
                expected[node].numrep += std::ranges::count(found, groups[node]);
        }
        options.bootn = 20;
        EXPECT_EQ(newick(clustered(gaps, options).rows), newick(expected));
    }
}

TEST(Dendrogram, AFailingReplicateLeavesNoSupport) {
    num::Task task;
    // A replicate that draws the second column twice, one in four on average, leaves row 1 with no
    // known value.
    const Tree tree = dendrogramOf({{1, num::missing}, {2, 5}, {4, 1}}, {.bootn = 100}, task).rows;
    EXPECT_FALSE(task.failed());
    EXPECT_EQ(tree.bootn, 0);
    EXPECT_EQ(
        task.notices(),
        (std::vector<std::string>{
            "Matrix contains pairs of rows with no common known values. An empty cell is unknown, not 0",
            "Ill conditioned data, cannot cluster"}));
}

TEST(NeighbourJoining, MatchesApeWhereverTheRootIs) {
    for (int outgroup = 0; outgroup <= 20; ++outgroup) {
        num::Task task;
        const Tree tree = joiningTreeOf(dune(), {{SimilarityIndex::BrayCurtis}, outgroup}, task);
        EXPECT_NEAR(totalLength(tree), 4.428476231032, 1e-10);
        EXPECT_NEAR(pathLength(tree, 1, 17), 0.9348479029, 1e-9);
        EXPECT_NEAR(pathLength(tree, 1, 20), 0.9134234369, 1e-9);
        if (outgroup == 0) continue;
        EXPECT_EQ(tree[tree.root()].left, outgroup - 1);
        // The root halves the branch of the outgroup, so both its children lie at the same level.
        EXPECT_DOUBLE_EQ(tree[outgroup - 1].level, tree[tree[tree.root()].right].level);
    }
}

TEST(NeighbourJoining, TiesAndNegativeBranches) {
    const auto joined = [](const num::TarrayDD &distances) {
        return newick(*neighjoin(distances, 0, num::Task()));
    };
    EXPECT_EQ(joined({{0, 3}, {3, 0}}), "(1:1.5,2:1.5):0");
    EXPECT_EQ(joined({{0, 0.2, 0.3}, {0.2, 0, 0.4}, {0.3, 0.4, 0}}), "(3:0.125,(2:0.15,1:0.05):0.125):0");
    // The plain formula gives row 2 a branch of (1 + 4 - 9) / 2 = -2. It becomes 0 and row 1 takes
    // the whole distance of 1, while row 3's (9 + 4 - 1) / 2 = 6 is halved by the root.
    EXPECT_EQ(joined({{0, 1, 9}, {1, 0, 4}, {9, 4, 0}}), "(3:3,(2:0,1:1):3):0");
    EXPECT_EQ(joined({{0, 2, 2, 2, 2}, {2, 0, 2, 2, 2}, {2, 2, 0, 2, 2}, {2, 2, 2, 0, 2}, {2, 2, 2, 2, 0}}),
              "((4:1,3:1):0,((2:1,1:1):0,5:1):0):0");
}

TEST(NeighbourJoining, SupportIsThatOfSplits) {
    num::Task task;
    // Rooting on row 1 makes each other node stand for the side of a split without row 1, so equal
    // splits have equal sets of rows in every replicate.
    const Tree tree = joiningTreeOf(dune(), {{SimilarityIndex::BrayCurtis}, 1, 1000}, task);
    const auto rows = rowsOfNodes(tree);
    // ape's boot.phylo, 5000 replicates.
    const std::pair<std::set<int>, double> expected[] = {
        {{14, 15, 16, 20}, 85}, {{17, 19}, 70}, {{5, 7}, 34}};
    for (const auto &[group, percent] : expected)
        EXPECT_NEAR(tree.support(std::ranges::find(rows, group) - rows.begin()), percent, 5);
    EXPECT_EQ(tree.support(tree.root()), 100);
    // This node holds all rows but the outgroup, a split that any tree of these rows contains.
    EXPECT_EQ(tree.support(tree[tree.root()].right), 100);
}

TEST(TreeFile, QuotesTheNamesThatNeedIt) {
    Tree tree(4, 1);
    const int left = tree.join(0, 1, 0.8), right = tree.join(2, 3, 0.5);
    tree.join(left, right, 0.45);
    tree.bootn = 3;
    tree[left].numrep = 2;
    // Leaves lie at level 1, so a join at 0.8 gives branches of 0.2. Two replicates of three are
    // 66 percent, cut off and not rounded. A quote within a name is doubled, and an empty name
    // becomes a pair of quotes.
    EXPECT_EQ(nexusTreeFile(tree, {"Å_1", "B,c", "it's", ""}, true),
              "#NEXUS\r\nbegin trees;\r\n\r\nutree DARV_cluster=\r\n"
              "((Å_1:0.2,'B,c':0.2)66:0.35,('it''s':0.5,'':0.5)0:0.05)0:0;\r\n\r\nend;\r\n");
}

} // namespace
