// The box around the points of a 3D plot. One scale for all axes: the longest spans -1 to 1 in the scene.
#pragma once

#include "graphics/scene/scene3d.h"
#include "numerics/arrays.h"

#include <QStringList>

struct PlotBox {
    static constexpr double def_size = 0.04; // what the sizes of rods and marks follow from

    double cx = 0, cy = 0, cz = 0;
    double minx2 = 0, maxx2 = 0, miny2 = 0, maxy2 = 0, minz2 = 0, maxz2 = 0;
    double boundsphere_radius = 1;

    PlotBox(num::Values x, num::Values y, num::Values z);

    // Data x runs to the right, y into the depth and z up.
    QVector3D place(double x, double y, double z) const;

    int tickmarks(double extent) const; // how many ticks an axis asks for

    // The edges of the floor and the upright ones, ticks, their numbers and the axes' titles.
    void addAxes(scene3d::Group &group, const QStringList &titles) const;

private:
    std::vector<double> ticks(double low, double high) const;
};
