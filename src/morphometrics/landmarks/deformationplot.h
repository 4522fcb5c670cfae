// The picture of one 2D shape deformed into another, with the options of its thin-plate spline grid.
#pragma once

#include "graphics/charts/tpsgrid.h"
#include "windows/analysiswindow.h"

namespace morphometrics {

struct DeformationLook {
    std::optional<Argb> vectors{}; // their colour
    bool mayShade = true;
    bool strains = false;
    bool extendX = false, extendY = false; // the grid, by half
};

class DeformationPlot {
public:
    void addTo(AnalysisWindow &window, const Effect &redraw, const QString &gridCaption);
    bool showsGrid() const { return splineCheck->isChecked(); }

    void startAround(num::Values shape); // for new data: the grid covers this shape from now on
    void startPair() { warned = false; } // a spline that can't be made is reported once for each start

    void draw(num::Values source, num::Values target, const DeformationLook &look);

private:
    GraphView *graph = nullptr;
    QCheckBox *splineCheck = nullptr, *jacobiCheck = nullptr;
    QSpinBox *gridlinesSpin = nullptr;
    GridArea area{};
    bool warned = false;
};

} // namespace morphometrics
