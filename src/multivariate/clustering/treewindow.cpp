/*
 * Holds what windows with a tree have in common: reading at least two rows, checking whether a
 * bootstrap is possible, showing the tree and saving it as Nexus. The derived window fills the
 * graph and then calls showTree, which keeps the tree for saveNexus and sets the least size before
 * drawing.
 */
#include "multivariate/clustering/treewindow.h"

#include "dialogs/dialogs.h"
#include "document/savefiles.h"
#include "multivariate/clustering/treeplot.h"
#include "multivariate/rowdistances.h"
#include "windows/shared/fillgaps.h"
#include "windows/shared/scrolledgraph.h"

namespace multivariate {

TreeWindow::TreeWindow(const QString &caption, bool savesSupport)
    : Analysis(caption), savesSupport(savesSupport) {
    graph = scrolled(addGraph());
    graph->graph().frame = false;
    resize(1000, 600);
    // A drawing in another font than the tree was laid out for calls fitFont. showTree records the
    // current font before it draws, which keeps this handler from calling itself without end.
    connect(graph, &GraphView::drawn, this, [this] {
        const grcontext &g = graph->graph();
        if (!g.grobjects.empty() && font != std::pair(g.font, g.fontsize)) fitFont();
    });
}

void TreeWindow::addTreeOptions() {
    // Zero and negative numbers are accepted and mean no bootstrap, as checkBootstrap passes
    // anything below 1.
    bootEdit = count("Boot N:", 0).range(std::numeric_limits<int>::min(), maximumCount);
    button("Compute", recomputes());
    button("Save Nexus", redraws(&TreeWindow::saveNexus));
}

std::optional<Tmyarray> TreeWindow::read() {
    auto array = getarray();
    if (array && array->numrows < 2) return refuse("At least 2 rows required");
    return array && checkrows(*array) ? array : std::nullopt;
}

void TreeWindow::refuseBootstrap(const QString &message) {
    bootEdit->setValue(0);
    throw Refusal{message};
}

void TreeWindow::checkBootstrap(int bootn) {
    if (bootn < 1) return;
    if (data().numrows > 4095) refuseBootstrap("Maximum 4095 rows in bootstrap mode");
    if (isUserSupplied(corrCombo->value()))
        refuseBootstrap("Can not bootstrap a user-defined distance matrix");
}

void TreeWindow::showTree(Tree shownTree) {
    const QSize leastSize = roomForLeaves(graph->graph(), shownTree);
    showTree(std::move(shownTree), leastSize);
}

void TreeWindow::showTree(Tree shownTree, QSize leastSize) {
    tree = std::move(shownTree);
    font = {graph->graph().font, graph->graph().fontsize};
    // Qt accepts no minimum size above QWIDGETSIZE_MAX, which a tree with very many leaves could
    // exceed.
    graph->setMinimumSize(leastSize.boundedTo({QWIDGETSIZE_MAX, QWIDGETSIZE_MAX}));
    graph->draw();
}

void TreeWindow::saveNexus() {
    const QString path = chooseOutput("Save Nexus");
    if (path.isEmpty()) return;
    const QString failure = saveFiles(path, {{"", nexusTreeFile(tree, data().rownames, savesSupport)}});
    if (!failure.isEmpty()) dialogs().error(failure);
}

} // namespace multivariate
