// Where bars narrower than a pixel are drawn, so that they are seen.
#pragma once

#include "graphics/graphmodel.h"
#include "numerics/interval.h"

#include <QRectF>

#include <map>
#include <vector>

// From edge to edge of a bar in pixels, along the axis on which the bars stand.
num::Interval barspan(const grcontext &g, const grobject &bar);

// Bars that touch each other are widened together, each to a pixel at most, as far as the next ones leave
// room and by half a pixel to either side: so none hides another. A transparent bar hides only those of its
// own colour.
class NarrowBars {
public:
    NarrowBars(const grcontext &g, const QRectF &room);

    num::Interval drawn(const grobject &bar) const;

private:
    struct Run {
        num::Interval touching, drawn;
    };

    const grcontext &g;
    std::map<Argb, std::vector<Run>>
        runs; // of each kind those that are widened, in the order of their places
};
