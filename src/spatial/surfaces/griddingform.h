// The window of Geometry > Points with z values (2D+z) > Gridding.
#pragma once

#include "spatial/selectedpoints.h"
#include "spatial/surfaces/gridding.h"
#include "windows/shared/semivariogramtab.h"

namespace spatial {

// The presence of a surface alone decides whether the window has results, and the overrides plug
// reading, computing and clearing into the Analysis base.
class TgriddingForm : public Analysis<DataRows> {
public:
    TgriddingForm();

private:
    void addSettings();
    void addMap();

    std::optional<DataRows> read() override;
    void takeNewData() override;
    void compute() override;
    void clearResults() override;
    bool hasResults() const override { return surface != nullptr; }

    PointPattern croppingHull() const; // empty without "Crop to points"
    // A pointer to member rather than a grid, so the choice of array needs no surface and can be
    // applied to whichever one is current.
    num::TarrayDD GriddedSurface::*shownValues() const;
    void columnsplot();
    void fillnumbers();
    void fillcrossval();

    // Null means no results; const, since both holders read the same object.
    std::shared_ptr<const GriddedSurface> surface; // shared with the table

    Radios<GriddingMethod> *methodRadios;
    CountField *NNEdit, *columnEdit, *rowEdit;
    QCheckBox *crossvalCheck;
    SemivariogramTab semivariogram;
    GraphView *graph;
    QCheckBox *dataCheck, *labelsCheck, *contourCheck, *convexCheck;
    Radios<bool> *errorRadios;
    ResultGrid *numbersGrid, *crossvalGrid;
    QLabel *mseLabel;
};

} // namespace spatial
