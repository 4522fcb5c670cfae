/*
 * Reads the similarity index, the root and the number of replicates from the window, has
 * joiningTreeOf() make the tree and draws it. The list of possible roots follows the data, but is
 * renewed only when a tree for new data arrives.
 */
#include "multivariate/clustering/neighbourjoiningform.h"

#include "multivariate/clustering/treeplot.h"
#include "windows/shared/indexchoice.h"

namespace multivariate {

namespace {

Items<int> rootItems(const QStringList &rownames) {
    Items<int> items = numberedItems(rownames);
    items.insert(items.begin(), {"Final branch", 0});
    return items;
}

} // namespace

TneighjoinForm::TneighjoinForm() : TreeWindow("Neighbour joining clustering", false) {
    graph->graph().axes = false;
    rootCombo = choice("Root", rootItems({}));
    corrCombo = choice("Similarity index", indexItems());
    addTreeOptions();
}

void TneighjoinForm::compute() {
    const int bootn = bootEdit->value();
    checkBootstrap(bootn);
    if (bootn > 0 && corrCombo->value() == num::SimilarityIndex::Mixed)
        refuseBootstrap("Can not bootstrap in mixed-distance mode");

    // With new data the list still holds the rows of the earlier table, so its choice is dropped
    // and the final branch is used for this run.
    const bool newRows = hasNewData();
    const JoiningOptions options{askIndex(corrCombo->value(), data()), newRows ? 0 : rootCombo->value(),
                                 bootn};
    run([options](const Tmyarray &array, num::Task &task) { return joiningTreeOf(array.arr, options, task); },
        [this, newRows](const Tree &joined) {
            if (newRows) rootCombo->setItems(rootItems(data().rownames));
            plotJoiningTree(graph->begin(), joined, data());
            showTree(joined);
        });
}

} // namespace multivariate
