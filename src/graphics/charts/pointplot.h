// Scatter plots of the sheet's rows: symbols, labels and what shows their groups.
// Points with a missing coordinate are skipped.
#pragma once

#include "graphics/graphmodel.h"

using Colors = num::View<const Argb>;
using GroupNumbers = num::View<const int>; // from 1; other numbers belong to no group

void addrowpoints(grcontext &g, Layer layer, Colors colors, num::Values x, num::Values y,
                  const QStringList &symbols);
void addlabels(grcontext &g, Argb color, num::Values x, num::Values y, const QStringList &labels,
               bool visible);

// Hulls and ellipses need more than two points; they take the colour of the group's first.
void addconvexhulls(grcontext &g, Colors colors, num::Values x, num::Values y, GroupNumbers groupnums,
                    int ngroups);
void addgroupellipses(grcontext &g, Colors colors, num::Values x, num::Values y, GroupNumbers groupnums);
void addgrouplabels(grcontext &g, num::Values x, num::Values y, GroupNumbers groupnums,
                    const QStringList &groupnames);

// The Euclidean minimum spanning tree.
void addmst(grcontext &g, num::Values x, num::Values y);

struct PointPlot {
    bool points = true;
    bool rowlabels = false;
    bool ellipses = false;
    bool convexhulls = false;
    bool grouplabels = false;
    bool spanningtree = false;
    Argb labelcolor = blue;
};

// The whole plot of one point a row; `rows` is the Tmyarray or Tcolumns that the coordinates come from.
template <class Rows>
void addpointplot(grcontext &g, num::Values x, num::Values y, const Rows &rows, const PointPlot &show) {
    if (show.points) addrowpoints(g, Layer::Data, rows.rowcolors, x, y, rows.rowsymbols);
    addlabels(g, show.labelcolor, x, y, rows.rownames, show.rowlabels);
    if (show.ellipses) addgroupellipses(g, rows.rowcolors, x, y, rows.group1nums);
    if (show.convexhulls) addconvexhulls(g, rows.rowcolors, x, y, rows.group1nums, rows.numgroups1);
    if (show.grouplabels) addgrouplabels(g, x, y, rows.group1nums, rows.group1names);
    if (show.spanningtree) addmst(g, x, y);
}
