// The names around a pie or ring.
#pragma once

#include "graphics/graphmodel.h"

#include <QPointF>

struct RingName {
    QString text;
    double weight;     // the lightest go first where there is no room for all
    QPointF direction; // of length 1, from the middle of the ring
    double rim;        // where the named part ends in this direction
};

// The ring's middle is the origin, and the view shows 1.8 times its radius above and below. The names stand
// beside it in rows at least `line` apart, joined to what they name.
void addringnames(grcontext &g, const std::vector<RingName> &names, double radius, double line);
