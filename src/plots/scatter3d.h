// The scatter, bubble and line plot in 3D.
#pragma once

#include "document/handover.h"
#include "graphics/scene/scene3d.h"

namespace plots {

// Every group of three columns gives a point per row. Four columns: the fourth gives the points' sizes.
// Points with a missing value are left out.
struct Points3d {
    num::TarrayD vecx, vecy, vecz;
    num::TarrayD width; // of the bubbles, in the scene
    num::TarrayCol colors;
    QStringList titles;

    explicit Points3d(const Tmyarray &arr);
};

// All that the plot can show: "bubbles", "sticks" and "bars" below them, "lines" between them, "axes".
std::map<QString, scene3d::Group> plotpoints(const Points3d &points);

} // namespace plots
