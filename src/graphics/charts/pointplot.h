// Scatter plots of the sheet's rows: symbols, labels and what shows their groups.
// Points with a missing coordinate are skipped.
#pragma once

#include "graphics/graphmodel.h"

using Colors = num::View<const Argb>;
using GroupNumbers = num::View<const int>; // from 1; other numbers belong to no group

void addrowpoints(grcontext &g, num::Values x, num::Values y, int tag, const QStringList &symbols,
                  Colors colors);
void addlabels(grcontext &g, num::Values x, num::Values y, Argb color, const QStringList &labels,
               bool visible);
// Point 1 gets label number `offset`, counted from 0.
void addlabelsfrom(grcontext &g, num::Values x, num::Values y, Argb color, const QStringList &labels,
                   int offset, bool visible);

// Hulls and ellipses need more than two points; they take the colour of the group's first.
void addconvexhulls(grcontext &g, num::Values x, num::Values y, GroupNumbers groupnums, int ngroups,
                    Colors colors);
void addgroupellipses(grcontext &g, num::Values x, num::Values y, GroupNumbers groupnums, Colors colors);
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
    if (show.points) addrowpoints(g, x, y, 1, rows.rowsymbols, rows.rowcolors);
    addlabels(g, x, y, show.labelcolor, rows.rownames, show.rowlabels);
    if (show.ellipses) addgroupellipses(g, x, y, rows.group1nums, rows.rowcolors);
    if (show.convexhulls) addconvexhulls(g, x, y, rows.group1nums, rows.numgroups1, rows.rowcolors);
    if (show.grouplabels) addgrouplabels(g, x, y, rows.group1nums, rows.group1names);
    if (show.spanningtree) addmst(g, x, y);
}
