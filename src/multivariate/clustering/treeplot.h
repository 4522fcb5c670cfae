// Trees as graphs. Each routine fills an empty graph and sets its viewport.
#pragma once

#include "document/handover.h"
#include "graphics/graphmodel.h"
#include "multivariate/clustering/treeanalysis.h"

namespace multivariate {

// The leaves stand side by side at the top, below their names.
void plotDendrogram(grcontext &g, const Dendrogram &dendrogram, const Tmyarray &data);

// The table, turned so that each row stands above its leaf, with the tree of the columns to its right. Gives
// the least size of its picture.
QSize plotTwoWay(grcontext &g, const Dendrogram &dendrogram, const Tmyarray &data);

// The root at the bottom, larger subtrees to the left.
void plotJoiningTree(grcontext &g, Tree tree, const Tmyarray &data);

// The least size of a picture of one tree, in which the names of its leaves stay apart.
QSize roomForLeaves(const grcontext &g, const Tree &tree);

} // namespace multivariate
