// A binary tree over rows or columns, as clustering and neighbour joining make it.
#pragma once

#include <QByteArray>
#include <QStringList>

#include <vector>

namespace multivariate {

struct nodetype {
    int left = -1, right = -1; // none for a leaf
    double level = 0;          // grows from the root to the leaves, by the lengths of the branches
    int numrep = 0;            // bootstrap replicates that have the node's group

    bool isLeaf() const { return left < 0; }
};

struct Tree {
    Tree() = default;
    explicit Tree(int leaves, double level = 0) : nodes(leaves, {.level = level}), leaves(leaves) {}

    nodetype &operator[](int node) { return nodes[node]; }
    const nodetype &operator[](int node) const { return nodes[node]; }
    int size() const { return static_cast<int>(nodes.size()); }
    int root() const { return size() - 1; }

    int join(int left, int right, double level); // gives the new node
    std::vector<int> postorder() const;          // left subtree, right subtree, node
    std::vector<int> leafOrder() const;          // from left to right
    std::vector<int> leafCounts() const;         // of each node's subtree
    int support(int node) const;                 // whole percent

    std::vector<nodetype> nodes; // node i is the leaf of row i + 1; the inner nodes follow, the root last
    int leaves = 0;
    int bootn = 0; // replicates counted; none: no support values
};

// The tree in Newick's notation, without the closing semicolon, and as a NEXUS file.
QString newickText(const Tree &tree, const QStringList &names, bool withSupport);
QByteArray nexusTreeFile(const Tree &tree, const QStringList &names, bool withSupport);

} // namespace multivariate
