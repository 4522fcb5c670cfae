/*
 * Builds and walks binary trees held as a flat list of nodes, and writes them as text. postorder()
 * is the base: the leaf order, the subtree sizes and the Newick text follow its order, in which
 * children come before their parent, so one pass is enough.
 */
#include "multivariate/clustering/tree.h"

#include "document/numbertext.h"

#include <algorithm>

namespace multivariate {

namespace {

QString quotedIfNeeded(QString name) {
    const auto isSpecial = [](QChar c) { return c.isSpace() || QStringView(u"()[]'\",:;=").contains(c); };
    // A quote inside the name is doubled: O'Brien becomes 'O''Brien', and an empty name becomes
    // ''.
    if (!name.isEmpty() && std::none_of(name.cbegin(), name.cend(), isSpecial)) return name;
    return "'" + name.replace("'", "''") + "'";
}

} // namespace

int Tree::join(int left, int right, double level) {
    nodes.push_back({left, right, level});
    return root();
}

// Without recursion: a tree can be as deep as it has leaves.
std::vector<int> Tree::postorder() const {
    std::vector<int> order, waiting{root()};
    while (!waiting.empty()) {
        const int node = waiting.back();
        waiting.pop_back();
        order.push_back(node);
        // Right is pushed last and so taken first; node, right, left reversed gives left, right,
        // node.
        if (!nodes[node].isLeaf()) waiting.insert(waiting.end(), {nodes[node].left, nodes[node].right});
    }
    std::reverse(order.begin(), order.end());
    return order;
}

std::vector<int> Tree::leafOrder() const {
    std::vector<int> order = postorder();
    std::erase_if(order, [this](int node) { return node >= leaves; });
    return order;
}

std::vector<int> Tree::leafCounts() const {
    std::vector<int> counts(nodes.size(), 1);
    for (const int node : postorder())
        if (node >= leaves) counts[node] = counts[nodes[node].left] + counts[nodes[node].right];
    return counts;
}

// Rounds down, 2 of 3 giving 66; the long long keeps the product from overflowing int. bootn must
// not be 0.
int Tree::support(int node) const { return static_cast<int>(100LL * nodes[node].numrep / bootn); }

QString newickText(const Tree &tree, const QStringList &names, bool withSupport) {
    std::vector<QString> texts(tree.nodes.size());
    const auto branch = [&](int child, double level) {
        // The child's text is moved out as it is used, so texts does not keep a copy of each
        // subtree.
        return std::exchange(texts[child], {}) + ":"
             + generalNumber(tree[child].level - level, 4, 1, Separator::Point);
    };
    for (const int node : tree.postorder()) {
        const auto &[left, right, level, numrep] = tree[node];
        if (tree[node].isLeaf()) {
            texts[node] = quotedIfNeeded(names[node]);
            continue;
        }
        texts[node] = "(" + branch(left, level) + "," + branch(right, level) + ")";
        if (withSupport && tree.bootn > 0) texts[node] += QString::number(tree.support(node));
    }
    return texts[tree.root()] + ":0";
}

QByteArray nexusTreeFile(const Tree &tree, const QStringList &names, bool withSupport) {
    return "#NEXUS\r\nbegin trees;\r\n\r\nutree DARV_cluster=\r\n"
         + newickText(tree, names, withSupport).toUtf8() + ";\r\n\r\nend;\r\n";
}

} // namespace multivariate
