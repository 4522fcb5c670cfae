/*
 * Computes a density map of the selected points and draws it with optional points, labels, hulls
 * and contours. compute() takes the radius and the grid size from the fields and stores the result
 * with its grid; columnsplot and filltable work from that pair. The check boxes therefore redraw
 * without computing again.
 */
#include "spatial/patterns/kerneldensityform.h"

#include "graphics/charts/charts.h"
#include "spatial/gridmap.h"

namespace spatial {

Tkerneldens2DForm::Tkerneldens2DForm() : Analysis("Kernel density map") {
    const Effect redraw = redraws(&Tkerneldens2DForm::columnsplot);
    addPage("Plot");
    graph = addGraph();
    graph->setSquare(true);
    functionCombo = choice<DensityKernel>("Kernel function", {{"Gaussian", DensityKernel::Gaussian},
                                                              {"Paraboloid", DensityKernel::Paraboloid},
                                                              {"Triangular", DensityKernel::Triangular},
                                                              {"Uniform", DensityKernel::Uniform}});
    columnNumberBox = spin("Columns:", 10, 1000).initially(100);
    rowNumberBox = spin("Rows:", 10, 1000).initially(100);
    radiusEdit = number("Radius:", 0).complaint("Invalid value for radius");
    button("Compute", recomputes());
    dataCheck = check("Data points", redraw);
    labelsCheck = check("Labels", redraw);
    convexhullCheck = check("Convex hulls", redraw);
    contourCheck = check("Contours", redraw);
    cropCheck = check("Crop to points", redraw);
    addPage("Numbers");
    numbers = addGrid();
    numbers->hideHeaders();
}

std::optional<GroupedPoints> Tkerneldens2DForm::read() {
    const auto points = getpoints();
    if (!points) return std::nullopt;
    const Tcolumns columns = getnumbers(byPlaceWithGroups).value();
    GroupedPoints grouped{*points, {}, columns.numgroups1};
    // points->rows tells which row a point came from, so the group numbers stay in step even where
    // getpoints left rows out.
    for (const int row : points->rows) grouped.group1nums.push_back(columns.group1nums[row]);
    return grouped;
}

void Tkerneldens2DForm::takeNewData() {
    // The map is that of the radius shown, which is what gets published.
    radiusEdit->setText(generalNumber(PatternBox::around(patternOf(data())).width() / 20, 4));
    keepWithoutResults();
}

void Tkerneldens2DForm::compute() {
    const double radius = radiusEdit->value();
    // Refused before run(), as kerneldens divides by the radius.
    if (radius <= 0) throw Refusal{"Invalid radius value"};
    // Copied into both functions, so that the stored grid is the one computed on even if the boxes
    // have changed since.
    const MapGrid nodes{boundgridding(patternOf(data())), rowNumberBox->value(), columnNumberBox->value()};
    run(
        [nodes, radius, kernel = functionCombo->value()](const DataRows &rows, num::Task &task) {
            return kerneldens(patternOf(rows), nodes, kernel, radius, task);
        },
        [this, nodes](num::TarrayDD &&result) {
            // Both must change together: the plot and the table use density with the rows and
            // columns of grid.
            grid = nodes;
            density = std::move(result);
            columnsplot();
            filltable();
        });
}

void Tkerneldens2DForm::columnsplot() {
    grcontext &g = graph->begin();
    const GroupedPoints &rows = data();
    addgridmap(g, grid, density,
               cropCheck->isChecked() ? num::convexhull(rows.x(), rows.y()) : PointPattern(),
               contourCheck->isChecked());
    // This asks about the map already in g, so addgridmap must come first. Points are red on a
    // grey map and black otherwise; labels are black on a cold-hot map and red otherwise.
    if (dataCheck->isChecked()) addxypoints(g, hasGreyMap(g) ? red : black, rows.x(), rows.y());
    addlabels(g, hasColdHotMap(g) ? black : red, rows.x(), rows.y(), rows.rownames, labelsCheck->isChecked());
    if (convexhullCheck->isChecked())
        addconvexhulls(g, rows.rowcolors, rows.x(), rows.y(), rows.group1nums, rows.numgroups1);
    graph->draw();
}

void Tkerneldens2DForm::filltable() {
    // The table counts from 0 and density from 1, so cell (0, 0) shows density[1][1]. The function
    // captures density by value, not through this.
    numbers->setTable(grid.rows, grid.columns, [density = density](int row, int column) {
        return ResultCell(density[row + 1][column + 1], allDigits);
    });
}

} // namespace spatial
