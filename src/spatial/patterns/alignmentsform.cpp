/*
 * Runs findAlignments on the selected points and shows the result as a plot and a table. New data
 * set the radius and alpha anew and are computed at once. compute() gives run() the work and a
 * second function, which fills both pages from the same result.
 */
#include "spatial/patterns/alignmentsform.h"

#include "graphics/charts/charts.h"
#include "graphics/viewport.h"
#include "spatial/directional/directions.h"

namespace spatial {

TpointalignForm::TpointalignForm() : Analysis("Point alignments") {
    addPage("Plot");
    graph = addGraph();
    graph->setSquare(true);
    radiusEdit = number("Radius:", 0).complaint("Invalid value for radius");
    alphaEdit = number("Alpha:", 0).complaint("Invalid value for alpha");
    dispersionCheck = check("Dispersion filter");
    button("Compute", recomputes());
    addPage("Numbers");
    numbers = addGrid();
    numbers->hideHeaderColumn();
}

void TpointalignForm::takeNewData() {
    graph->graph().xlabeltext = data().colnames[0];
    graph->graph().ylabeltext = data().colnames[1];
    radiusEdit->setValue(PatternBox::around(patternOf(data())).width() / 10, 6);
    alphaEdit->setValue(AlignmentOptions().alpha);
    compute();
}

void TpointalignForm::compute() {
    // Both functions copy the options, so the lines are drawn with the radius of the test even if
    // the field has changed since.
    const AlignmentOptions options{radiusEdit->value(), alphaEdit->value(), dispersionCheck->isChecked()};
    run([options](const DataRows &rows,
                  num::Task &task) { return findAlignments(patternOf(rows), options, task); },
        [this, options](const std::vector<PointAlignment> &alignments) {
            columnsplot(alignments, options.radius);
            filltable(alignments);
        });
}

void TpointalignForm::columnsplot(const std::vector<PointAlignment> &alignments, double radius) {
    grcontext &g = graph->begin();
    for (const auto &[point, direction] : alignments) {
        // The line is two radii long and centred on the point: radius 2 and direction 0 at (5, 5)
        // give (3, 5) to (7, 5).
        const auto [dx, dy] = Resultant::of(direction);
        addline(g, Layer::Ground, blue, point.x - radius * dx, point.y - radius * dy, point.x + radius * dx,
                point.y + radius * dy);
    }
    addxypoints(g, black, data().x(), data().y());
    scalewithmargin(g, 0.02);
    // Without equal scales the lines would not show their true angles.
    equalscales(g);
    graph->draw();
}

void TpointalignForm::filltable(const std::vector<PointAlignment> &alignments) {
    // One row more for the heading, which also stands when nothing was found.
    numbers->setSize(static_cast<int>(alignments.size()) + 1, 3);
    numbers->setRow(0, {"x", "y", "Angle"});
    for (int row = 0; const auto &[point, direction] : alignments)
        numbers->setRow(++row, {{point.x, allDigits}, {point.y, allDigits}, direction});
}

} // namespace spatial
