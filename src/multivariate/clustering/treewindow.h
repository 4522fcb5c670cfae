// What the two windows that show a tree share: the scrolled graph, the index, the bootstrap and the tree
// file.
#pragma once

#include "multivariate/clustering/tree.h"
#include "numerics/distances/chosenindex.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace multivariate {

class TreeWindow : public Analysis<Tmyarray> {
protected:
    TreeWindow(const QString &caption, bool savesSupport);

    void addTreeOptions(); // below the window's own
    std::optional<Tmyarray> read() override;

    [[noreturn]] void refuseBootstrap(const QString &message); // "Boot N:" becomes 0
    void checkBootstrap(int bootn);

    // Shows the tree once the graph has been filled with it.
    void showTree(Tree shownTree);
    void showTree(Tree shownTree, QSize leastSize);
    virtual void fitFont() { showTree(tree); } // when the graph has got another

    GraphView *graph;
    Choice<num::SimilarityIndex> *corrCombo = nullptr;
    CountField *bootEdit = nullptr;

private:
    void saveNexus();

    Tree tree;
    std::pair<QString, double> font; // that the tree is laid out for
    bool savesSupport;
};

} // namespace multivariate
