/*
 * Turns trees into lines and labels of a graph and sets the scale to fit them. The three plots
 * share addBranches, which gets the position of each node across the leaves from nodePositions and
 * leaves it to a function of the caller to map position and level to a point. Leaf names are
 * written in the order of leafOrder, which has to agree with the postorder that numbers the
 * positions. The two-way plot mixes units, so its pixel lengths along x are divided by the width
 * of a cell.
 */
#include "multivariate/clustering/treeplot.h"

#include "document/numbertext.h"
#include "graphics/charts/sidetext.h"
#include "graphics/render/drawgraph.h"
#include "graphics/viewport.h"
#include "numerics/rounding.h"

#include <QFontMetricsF>

namespace multivariate {

namespace {

// The leaves stand at 1, 2, ...; every other node midway between its children.
std::vector<double> nodePositions(const Tree &tree) {
    // Postorder reaches both children before their parent. Leaves at 1 and 2 put their parent at
    // 1.5, and joining that to a leaf at 3 puts the root at 2.25.
    std::vector<double> positions(tree.nodes.size());
    int leaves = 0;
    for (const int node : tree.postorder())
        positions[node] =
            tree[node].isLeaf() ? ++leaves : (positions[tree[node].left] + positions[tree[node].right]) / 2;
    return positions;
}

// place(position, level) is the point in the graph.
template <class Place> void addBranches(grcontext &g, const Tree &tree, Place place) {
    std::vector<bool> isFirst(tree.nodes.size());
    const std::vector<double> positions = nodePositions(tree);
    const auto line = [&](QPointF from, QPointF to) {
        addline(g, Layer::Data, blue, from.x(), from.y(), to.x(), to.y());
    };
    // Counting down from the root relies on each inner node having a higher number than its
    // children. The parent then sets isFirst before the label of the child is placed.
    for (int node = tree.root(); node >= tree.leaves; --node) {
        const auto &[left, right, level, numrep] = tree[node];
        // One line at the node's level joins the positions of the children; the two after it run
        // from there to each child's own level.
        line(place(positions[left], level), place(positions[right], level));
        for (const int child : {left, right})
            line(place(positions[child], level), place(positions[child], tree[child].level));
        isFirst[left] = true;
        if (tree.bootn == 0) continue;
        // Below the node, on the side that its parent's line doesn't reach.
        addsidetext(g, Layer::Data, black, place(positions[node], level),
                    isFirst[node] ? Side::BelowLeft : Side::BelowRight, QString::number(tree.support(node)));
    }
}

QPointF upright(double position, double level) { return {position, level}; }

std::pair<double, double> levelRange(const Tree &tree) {
    const auto [low, high] = std::ranges::minmax(tree.nodes, {}, &nodetype::level);
    return {low.level, high.level};
}

// Takes the tree's levels to the range from 0 to 1.
auto levelShare(const Tree &tree) {
    // With levels from 0.2 to 0.8, the level 0.5 gives 0.5. When all levels are equal the share is
    // 1, which avoids a division by 0.
    return [range = levelRange(tree)](double level) {
        return range.second > range.first ? (level - range.first) / (range.second - range.first) : 1;
    };
}

double widest(const QStringList &texts, const QFontMetricsF &font) {
    double width = 0;
    for (const QString &text : texts) width = std::max(width, font.horizontalAdvance(text));
    return width;
}

} // namespace

void plotDendrogram(grcontext &g, const Dendrogram &dendrogram, const Tmyarray &data) {
    const Tree &tree = dendrogram.rows;
    g.axes = true;
    // Distances are stored with a minus sign, so the axis needs their absolute values.
    g.absolutey = dendrogram.ofDistances;
    g.ylabeltext = dendrogram.ofDistances ? "Distance" : "Similarity";
    addBranches(g, tree, upright);
    autoscale(g);
    // These limits replace those of autoscale, so they must follow it. One position stays free on
    // each side of the leaves, and the top is exactly the highest level.
    g.xscalestart = 0;
    g.xscaleend = tree.leaves + 1;
    g.yscaleend = levelRange(tree).second;
    setscale(g);

    int position = 0;
    for (const int leaf : tree.leafOrder())
        addtoplabel(g, data.rowcolors[leaf + 1], ++position, tree.leaves, data.rownames[leaf]);
}

// Along x a unit is a row of the table; along y it is a pixel of the least picture.
QSize plotTwoWay(grcontext &g, const Dendrogram &dendrogram, const Tmyarray &data) {
    constexpr double treeDepth = 150, gap = 6; // pixels
    const QFontMetricsF font(graphfont(g.font, g.fontsize));
    const std::vector<int> qpermut = dendrogram.rows.leafOrder(), rpermut = dendrogram.columns->leafOrder();
    const double lineHeight = font.height() + gap;
    const double gridBottom = treeDepth + gap + widest(data.rownames, font);
    const auto lineAt = [&](double position) { return gridBottom + position * lineHeight; };
    g.axes = false;
    g.ylabeltext.clear();

    // A cell has room for at least two digits; the longest number in the table widens all cells.
    qsizetype longest = 2;
    for (int k = 1; k <= data.numrows; ++k) {
        // leafOrder counts from 0, as the names do, while arr and rowcolors count from 1.
        const int row = qpermut[k - 1] + 1;
        addtextrot(g, Layer::Over, data.rowcolors[row], k, treeDepth + gap, data.rownames[row - 1]);
        for (int j = 1; j <= data.numcolumns; ++j) {
            const double value = data.arr[row][rpermut[j - 1] + 1];
            if (num::isMissing(value)) continue;
            const QString text = generalNumber(value, 4, 1, Separator::Point);
            longest = std::max(longest, text.size());
            addtextcenter(g, Layer::Over, black, k, lineAt(j), text);
        }
    }
    const double cellWidth = static_cast<double>(longest) * font.horizontalAdvance('0') + gap;
    // The last cell ends half a unit past its centre at numrows, and the column names end there
    // after a gap and the widest name. With 10 rows, cells of 40 pixels and a widest name of 74,
    // this is 10.5 + 80 / 40 = 12.5.
    const double namesEnd = data.numrows + 0.5 + (gap + widest(data.colnames, font)) / cellWidth;
    for (int j = 1; j <= data.numcolumns; ++j)
        addtextright(g, Layer::Over, black, namesEnd, lineAt(j), data.colnames[rpermut[j - 1]]);

    // The highest level lands at treeDepth, a gap below the row names, and the lowest at 0.
    addBranches(g, dendrogram.rows, [share = levelShare(dendrogram.rows)](double position, double level) {
        return QPointF(position, treeDepth * share(level));
    });
    // Here the position runs along y and the level along x. The share is reversed, so that the
    // highest level lies next to the column names and the lowest furthest right.
    addBranches(
        g, *dendrogram.columns, [&, share = levelShare(*dendrogram.columns)](double position, double level) {
            return QPointF(namesEnd + (gap + treeDepth * (1 - share(level))) / cellWidth, lineAt(position));
        });

    g.xscalestart = 0;
    g.xscaleend = namesEnd + (treeDepth + 2 * gap) / cellWidth;
    g.yscalestart = -gap;
    g.yscaleend = lineAt(data.numcolumns + 1);
    setscale(g);
    return {num::toInt(g.xscaleend * cellWidth + 2 * sideMargin),
            num::toInt(g.yscaleend + gap + 2 * topMargin)};
}

void plotJoiningTree(grcontext &g, Tree tree, const Tmyarray &data) {
    // The tree is this function's own copy, so the swaps don't reach the caller. They leave the
    // counts valid, since a node keeps its leaves whichever child comes first; children with equal
    // counts are swapped too.
    const std::vector<int> counts = tree.leafCounts();
    for (nodetype &node : tree.nodes)
        if (!node.isLeaf() && counts[node.right] >= counts[node.left]) std::swap(node.left, node.right);
    addBranches(g, tree, upright);
    int position = 0;
    for (const int leaf : tree.leafOrder())
        addtextrot(g, Layer::Data, data.rowcolors[leaf + 1], ++position, tree[leaf].level,
                   data.rownames[leaf]);

    const auto [lowest, highest] = levelRange(tree);
    // A tree without a level above 0 gets the height 1, so that the scale still has a length.
    const double height = highest > 0 ? highest : 1;
    g.xscalestart = 1;
    g.xscaleend = tree.leaves + 1;
    // The margin below is a tenth of the height but at most 0.2: a height of 1 gives 0.1, a height
    // of 5 gives 0.2. The fifth added on top makes room for the names.
    g.yscalestart = lowest - std::min(0.2, height / 10);
    g.yscaleend = 1.2 * height;
    setscale(g);
}

QSize roomForLeaves(const grcontext &g, const Tree &tree) {
    // Each leaf gets 0.9 of the font's height, but no less than 9 pixels. At 18 pixels, 20 leaves
    // need 360 + 100 = 460. The height 0 sets no demand.
    const double letters = 0.9 * QFontMetricsF(graphfont(g.font, g.fontsize)).height();
    return {num::toInt(std::max(9.0, letters) * tree.leaves) + 100, 0};
}

} // namespace multivariate
