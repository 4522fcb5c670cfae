#include "stratigraphy/unitary/graphs.h"

#include "graphics/charts/charts.h"
#include "graphics/charts/ringnames.h"
#include "graphics/render/drawgraph.h"

#include <QFontMetricsF>

#include <numbers>

namespace stratigraphy::unitary {

namespace {

using enum TStrokeDash;

constexpr Argb purple = 0xFF800080;
constexpr double nameSpacing = 0.9; // in heights of the font

void setViewport(grcontext &g, double from, double to) {
    g.xscalestart = g.yscalestart = from;
    g.xscaleend = g.yscaleend = to;
    setscale(g);
}

void addHalves(grcontext &g, Argb color, QPointF from, QPointF to, TStrokeDash first, TStrokeDash second) {
    const QPointF middle = (from + to) / 2;
    addline(g, Layer::Data, color, from.x(), from.y(), middle.x(), middle.y(), first);
    addline(g, Layer::Data, color, middle.x(), middle.y(), to.x(), to.y(), second);
}

// Items on a circle. More relations than the eye can tell apart would take minutes to draw: a hint stands
// in their place.
class Circle {
public:
    Circle(int items, int only) : items(items), only(only) {}

    void join(int a, int b, Argb color, TStrokeDash atA = Solid, TStrokeDash atB = Solid) {
        const bool isShown = only == 0 || a == only || b == only;
        if (isShown && relations.size() <= most) relations.push_back({a, b, color, atA, atB});
    }

    void draw(grcontext &g, const QStringList &labels = {}) const {
        setViewport(g, -1.2, 1.2);
        for (int i = 1; i <= items && labels.isEmpty(); ++i) {
            const QPointF at = 1.08 * point(i) + QPointF(-0.03, 0.03);
            addtext(g, Layer::Over, black, at.x(), at.y(), QString::number(i));
        }
        if (!labels.isEmpty()) addnames(g, labels);
        if (relations.size() > most)
            addtextcenter(g, Layer::Over, black, 0, 0, "Too many lines to draw: show fewer");
        else
            for (const Relation &relation : relations) add(g, relation);
    }

private:
    static constexpr std::size_t most = 20000;
    struct Relation {
        int a, b;
        Argb color;
        TStrokeDash atA, atB;
    };

    // Beside the circle, with room for the longest and, at the top and the bottom, for half a line.
    void addnames(grcontext &g, const QStringList &labels) const {
        const QFontMetricsF font(graphfont(g.font, g.fontsize));
        std::vector<RingName> names;
        double widest = 0;
        for (int i = 1; i <= items; ++i) {
            names.push_back({labels[i - 1], 1, point(i), 1});
            widest = std::max(widest, font.horizontalAdvance(labels[i - 1]) + 5);
        }
        g.yscaleend = 1.8 / std::max(0.4, 1 - font.height() / g.height);
        g.xscaleend = 1.2 / std::max(0.4, 1 - 2 * widest / g.width);
        g.xscalestart = -g.xscaleend;
        g.yscalestart = -g.yscaleend;
        setscale(g);
        addringnames(g, names, 1, nameSpacing * font.height() / g.scaley);
    }

    QPointF point(int i) const {
        const double angle = 2 * std::numbers::pi * (i - 1) / items;
        return {std::cos(angle), std::sin(angle)};
    }
    void add(grcontext &g, const Relation &r) const {
        const QPointF a = point(r.a), b = point(r.b);
        r.atA == r.atB ? addline(g, Layer::Data, r.color, a.x(), a.y(), b.x(), b.y())
                       : addHalves(g, r.color, a, b, r.atA, r.atB);
    }

    int items, only;
    std::vector<Relation> relations;
};

void joinS3Cycles(Circle &circle, const TaxonGraph &taxa) {
    OrderGraph through(taxa.size());
    for (int lower = 1; lower <= taxa.size(); ++lower)
        for (const int upper : taxa.cooccurring[lower]) {
            const NumberSet between = taxa.order.above[lower] & taxa.order.below[upper];
            if (between.empty()) continue;
            circle.join(lower, upper, purple);
            through.above[lower] |= between;
            through.below[upper] |= between;
        }
    for (int t = 1; t <= taxa.size(); ++t)
        for (const int lower : through.below[t]) through.above[lower].add(t);
    for (int t = 1; t <= taxa.size(); ++t)
        for (const int upper : through.above[t]) circle.join(t, upper, purple, Dot, Dash);
}

// The different taxa at one end of the arcs, spread over 0..1.
num::TarrayD spread(const std::vector<contraarcT> &arcs, int contraarcT::*end, int taxa) {
    NumberSet present(taxa);
    for (const contraarcT &arc : arcs) present.add(arc.*end);
    num::TarrayD x(taxa);
    int k = 0;
    for (const int t : present) x[t] = (++k - 0.5) / present.count();
    return x;
}

} // namespace

int heightfornames(const grcontext &g, int taxa) {
    const double lines = 0.51 * taxa + 2; // on either side, with some to spare
    const double margins = g.bitmapsize.height() - g.height;
    const QFontMetricsF font(graphfont(g.font, g.fontsize));
    return static_cast<int>(margins + font.height() * (1 + nameSpacing * lines));
}

void graphcliqplot(grcontext &g, const CliqueGraph &cliques, const CliqueEdges &show) {
    const int M = cliques.BGF.rows();
    Circle circle(M, show.only);
    for (int k = 1; k <= M; ++k)
        for (int l = 1; l <= M; ++l) {
            const Superposition kind = cliques.BGF[k][l];
            if (kind == Superposition::None) continue;
            if (kind == Superposition::Hard && show.hard) circle.join(k, l, black, Dash, Solid);
            if (kind == Superposition::Simple && show.simple) circle.join(k, l, blue, Dash, Solid);
            if (kind == Superposition::Contradictory && show.contradictory)
                circle.join(k, l, red, Dash, Solid);
            if (cliques.component[k] == cliques.component[l] && show.cycles)
                circle.join(k, l, green, Dash, Solid);
        }
    circle.draw(g);
}

void graphreproplot(grcontext &g, const Biozones &biozones, bool superpositions, bool merges) {
    Circle circle(biozones.Bp.size(), 0);
    for (int i = 1; superpositions && i <= biozones.Bp.size(); ++i)
        for (const int j : biozones.Bp.above[i]) circle.join(i, j, blue, Dot, Dash);
    if (merges)
        for (const Edge merge : biozones.merges) circle.join(merge.lower, merge.upper, red);
    circle.draw(g);
}

void graphbioplot(grcontext &g, const TaxonGraph &taxa, const QStringList &names, const TaxonEdges &show) {
    const num::TarrayI component = show.cycles ? strongComponents(taxa.order) : num::TarrayI();
    Circle circle(taxa.size(), show.only);
    for (int i = 1; i <= taxa.size(); ++i)
        for (int j = 1; j <= taxa.size(); ++j) {
            if (show.cooccurrences && j < i && taxa.cooccurring[i].has(j)) circle.join(i, j, blue);
            if (taxa.BGD[i][j] <= 0) continue;
            if (show.superpositions) circle.join(i, j, red, Dot, Dash);
            if (show.cycles && component[i] == component[j]) circle.join(i, j, green, Dot, Dash);
        }
    if (show.s3) joinS3Cycles(circle, taxa);
    circle.draw(g, show.names ? names : QStringList());
}

void cumulplot(grcontext &g, const NumberSets &uas) {
    num::TarrayD x, y;
    int fads = 0, lads = 0;
    for (int u = 1; u <= uas.size(); ++u) {
        x.push_back(fads += u > 1 ? uas[u].beyond(uas[u - 1]) : uas[u].count());
        y.push_back(lads += u < uas.size() ? uas[u].beyond(uas[u + 1]) : uas[u].count());
    }
    addxypoints(g, blue, x, y);
    autoscale(g);
}

void contradictionplot(grcontext &g, const std::vector<contraarcT> &arcs, const QStringList &names,
                       bool withNames, bool withValues) {
    const int N = static_cast<int>(names.size());
    const num::TarrayD bottom = spread(arcs, &contraarcT::taxon1, N),
                       top = spread(arcs, &contraarcT::taxon2, N);
    const auto addRow = [&](const num::TarrayD &x, double y) {
        for (int t = 1, k = 0; t <= N; ++t)
            if (x[t] > 0)
                addtext(g, Layer::Over, black, x[t], y + 0.05 * (++k % 2),
                        withNames ? names[t - 1] : QString::number(t));
    };
    addRow(bottom, 0.02);
    addRow(top, 0.98);
    for (const contraarcT &arc : arcs) {
        const QPointF from(bottom[arc.taxon1], 0.1), to(top[arc.taxon2], 0.9);
        addHalves(g, blue, from, to, arc.value > 0 ? Dot : Dash, arc.value > 0 ? Dash : Dot);
        if (withValues) addtext(g, Layer::Over, red, (from.x() + to.x()) / 2, 0.5, reproducibilityText(arc));
    }
    setViewport(g, -0.2, 1.2);
}

QString reproducibilityText(const contraarcT &arc) {
    return std::abs(arc.value) == TaxonGraph::hard ? "hard" : QString::number(std::abs(arc.value));
}

} // namespace stratigraphy::unitary
