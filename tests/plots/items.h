// What a graph holds.
#pragma once

#include "graphics/graphmodel.h"

#include <QStringList>

using Points = std::vector<std::pair<double, double>>;

inline Points pointsOf(const grcontext &g, otype kind) {
    Points points;
    for (const grobject &item : g.grobjects)
        if (item.otyp == kind) points.emplace_back(item.x2, item.y2);
    return points;
}

inline int count(const grcontext &g, otype kind) { return static_cast<int>(pointsOf(g, kind).size()); }

// Lines and rectangles by their corners.
using Boxes = std::vector<std::array<double, 4>>;

inline Boxes boxesOf(const grcontext &g, otype kind) {
    Boxes boxes;
    for (const grobject &item : g.grobjects)
        if (item.otyp == kind) boxes.push_back({item.x1, item.y1, item.x2, item.y2});
    return boxes;
}

inline QStringList textsOf(const grcontext &g, otype kind = otype::Txt) {
    QStringList texts;
    for (const grobject &item : g.grobjects)
        if (item.otyp == kind && (item.visible || kind == otype::TxtRot)) texts << item.detail().text;
    return texts;
}
