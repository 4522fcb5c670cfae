/*
 * Copies a graph but empties its labels, zeroes its size and scale factors, and takes the frame
 * colour from a default graph. Appended objects follow those already there.
 */
#include "graphics/copygraph.h"

grcontext copygraph(const grcontext &g) {
    const grcontext fresh;
    grcontext copy = g;
    copy.xlabelstringlist.clear();
    copy.ylabelstringlist.clear();
    copy.legendstringlist.clear();
    copy.legendcolors = {};
    copy.ternarylabel1 = copy.ternarylabel2 = copy.ternarylabel3 = {};
    copy.framecol = fresh.framecol;
    copy.height = copy.width = copy.scalex = copy.scaley = copy.doublescalefact = 0;
    return copy;
}

void appendobjects(grcontext &g, const std::vector<grobject> &objects) {
    g.grobjects.insert(g.grobjects.end(), objects.begin(), objects.end());
}
