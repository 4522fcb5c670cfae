// Scatter plots of the sheet's rows: symbols, labels and what shows their groups.
// Points with a missing coordinate are skipped; with `flip` every point (x, y) is drawn at (y, x).
#pragma once

#include "graphics/graphmodel.h"

using Colors = num::View<const Argb>;
using GroupNumbers = num::View<const int>; // from 1; other numbers belong to no group

void addrowpoints(grcontext &g, num::Values x, num::Values y, int tag, const QStringList &symbols,
                  Colors colors, bool flip = false);
void addlabels(grcontext &g, num::Values x, num::Values y, Argb color, const QStringList &labels,
               bool visible, bool flip = false);
// Point 1 gets label number `offset`, counted from 0.
void addlabelsfrom(grcontext &g, num::Values x, num::Values y, Argb color, const QStringList &labels,
                   int offset, bool visible, bool flip = false);

// Hulls and ellipses need more than two points; they take the colour of the group's first.
void addconvexhulls(grcontext &g, num::Values x, num::Values y, GroupNumbers groupnums, int ngroups,
                    Colors colors, bool flip = false);
void addgroupellipses(grcontext &g, num::Values x, num::Values y, GroupNumbers groupnums, Colors colors,
                      bool flip = false);
void addgrouplabels(grcontext &g, num::Values x, num::Values y, GroupNumbers groupnums,
                    const QStringList &groupnames, bool flip = false);

// The Euclidean minimum spanning tree.
void addmst(grcontext &g, num::Values x, num::Values y, bool flip = false);

struct PointPlot {
    bool points = true;
    bool rowlabels = false;
    bool ellipses = false;
    bool convexhulls = false;
    bool grouplabels = false;
    bool spanningtree = false;
    Argb labelcolor = blue;
    bool flip = false;
};

// The whole plot of one point a row; `rows` is the Tmyarray or Tcolumns that the coordinates come from.
template <class Rows>
void addpointplot(grcontext &g, num::Values x, num::Values y, const Rows &rows, const PointPlot &show) {
    const bool flip = show.flip;
    if (show.points) addrowpoints(g, x, y, 1, rows.rowsymbols, rows.rowcolors, flip);
    addlabels(g, x, y, show.labelcolor, rows.rownames, show.rowlabels, flip);
    if (show.ellipses) addgroupellipses(g, x, y, rows.group1nums, rows.rowcolors, flip);
    if (show.convexhulls) addconvexhulls(g, x, y, rows.group1nums, rows.numgroups1, rows.rowcolors, flip);
    if (show.grouplabels) addgrouplabels(g, x, y, rows.group1nums, rows.group1names, flip);
    if (show.spanningtree) addmst(g, x, y, flip);
}
