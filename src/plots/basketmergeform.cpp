/*
 * Draws basket entries into a new graph. A single entry keeps its own axis limits, logarithms and
 * colour range, while merged entries get axes fitted to all their objects and a colour range that
 * spans theirs.
 */
#include "plots/basketmergeform.h"

#include "graphics/copygraph.h"

#include <algorithm>

namespace plots {

TbasketmergeForm::TbasketmergeForm() : AnalysisWindow("Merged basket graphics"), PaintBox1(addGraph()) {}

void TbasketmergeForm::showOne(const grcontext &entry) {
    grcontext &g = PaintBox1->newgraph();
    appendobjects(g, entry.grobjects);
    g.xscalestart = entry.xscalestart;
    g.xscaleend = entry.xscaleend;
    g.yscalestart = entry.yscalestart;
    g.yscaleend = entry.yscaleend;
    g.logx = entry.logx;
    g.logy = entry.logy;
    g.ellipselevel = entry.ellipselevel;
    g.symbolsize = entry.symbolsize;
    g.colorscheme = entry.colorscheme;
    g.colorscalemin = entry.colorscalemin;
    g.colorscalemax = entry.colorscalemax;
    setscale(g);
    PaintBox1->draw();
    show();
}

void TbasketmergeForm::showAll(const std::vector<grcontext> &basket) {
    grcontext &g = PaintBox1->newgraph();
    for (const grcontext &entry : basket) {
        appendobjects(g, entry.grobjects);
        // Equal limits mean that there is no colour range, so such an entry must not widen the
        // common one.
        if (entry.colorscalemin == entry.colorscalemax) continue;
        // Decided before either limit changes. Ranges of 2 to 5 and 3 to 9 merge into 2 to 9.
        const bool first = g.colorscalemin == g.colorscalemax;
        g.colorscalemin = first ? entry.colorscalemin : std::min(g.colorscalemin, entry.colorscalemin);
        g.colorscalemax = first ? entry.colorscalemax : std::max(g.colorscalemax, entry.colorscalemax);
    }
    autoscale(g);
    PaintBox1->draw();
    show();
}

} // namespace plots
