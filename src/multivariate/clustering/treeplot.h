// Trees as graphs. Each routine fills an empty graph, sets its viewport and gives the least size of its
// picture.
#pragma once

#include "document/handover.h"
#include "graphics/graphmodel.h"
#include "multivariate/clustering/treeanalysis.h"

namespace multivariate {

// The leaves stand side by side at the top, below their names.
QSize plotDendrogram(grcontext &g, const Dendrogram &dendrogram, const Tmyarray &data);

// The table, turned so that each row stands above its leaf, with the tree of the columns to its right.
QSize plotTwoWay(grcontext &g, const Dendrogram &dendrogram, const Tmyarray &data);

// The root at the bottom, larger subtrees to the left.
QSize plotJoiningTree(grcontext &g, Tree tree, const Tmyarray &data);

} // namespace multivariate
