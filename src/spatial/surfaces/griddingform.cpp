/*
 * Lets the user choose a gridding method, computes the surface and shows it as a map, a table of
 * nodes and a cross-validation. New data clear the old results and give the semivariogram tab a
 * new source of classes. compute collects the settings into GriddingOptions, runs gridSurface and
 * stores the result in `surface`, which the plot and both tables then read. Options of the map
 * only show that result again. The neighbourhood applies to inverse distance alone, and the
 * semivariogram to kriging.
 */
#include "spatial/surfaces/griddingform.h"

#include "graphics/charts/charts.h"
#include "spatial/gridmap.h"

#include <QLabel>

namespace spatial {

TgriddingForm::TgriddingForm() : Analysis("Gridding (spatial interpolation)") {
    addSettings();
    semivariogram.addTo(*this, methodRadios->is(GriddingMethod::Kriging));
    addMap();
    addPage("Numbers");
    numbersGrid = addGrid();
    addPage("Cross validation");
    crossvalGrid = addGrid();
    mseLabel = value("Mean squared error:");

    option(crossvalCheck).onlyFor({crossvalGrid});
    for (QWidget *size : {columnEdit, rowEdit}) option(size).onlyFor({graph, numbersGrid});
}

void TgriddingForm::addSettings() {
    using enum GriddingMethod;
    constexpr int mostNodes = 2000; // along a side
    addPage("Settings");
    methodRadios = radios<GriddingMethod>("Algorithm", {{"Inverse distance weighting", InverseDistance},
                                                        {"Thin-plate spline", ThinPlateSpline},
                                                        {"Multiquadric", Multiquadric},
                                                        {"Kriging", Kriging}});
    NNEdit = count("Neighbourhood:", 10)
                 .complaint("Invalid neighbourhood value")
                 .enabledWhen(methodRadios->is(InverseDistance));
    crossvalCheck = check("Cross-validate (jackknife)");
    group("Matrix size", [this] {
        columnEdit = count("Columns:", 100).range(2, mostNodes);
        rowEdit = count("Rows:", 100).range(2, mostNodes);
    });
    button("Compute", recomputes());
}

void TgriddingForm::addMap() {
    const Effect redraw = redraws(&TgriddingForm::columnsplot);
    // Cropping and the choice of map change the table of nodes as well as the plot; the other
    // options change the plot alone.
    const Effect redrawAndRefill = redraws([this] {
        columnsplot();
        fillnumbers();
    });
    addPage("Plot");
    graph = addGraph();
    graph->setSquare(true);
    dataCheck = check("Data points", redraw);
    labelsCheck = check("Labels", redraw);
    contourCheck = check("Contours", redraw);
    convexCheck = check("Crop to points", redrawAndRefill);
    errorRadios =
        radios<bool>("Map", {{"Values", false}, {"Std. error", true}}, redrawAndRefill).enabledWhen([this] {
            // Before the first result the choice stays open; after it, only a surface with
            // standard errors offers them.
            return !surface || !surface->varians.empty();
        });
}

std::optional<DataRows> TgriddingForm::read() {
    return getpointswithz("Three columns required (x, y, z)", {3, "At least 3 rows required"});
}

void TgriddingForm::takeNewData() {
    keepWithoutResults();
    clearResults();
    // With 6 points the field allows 1 to 6 and starts at 6; with 50 it starts at 10. The range is
    // set first, so that the value fits the new data.
    NNEdit->setRange(1, data().size());
    NNEdit->setValue(std::min(data().size(), 10));
    // Takes its own copy of the rows, and so does not depend on what the window holds when the
    // classes are asked for.
    semivariogram.setSource([rows = data()](int numbins, num::Context &context) {
        return residualSemivariogram(patternOf(rows), rows.z(), numbins, context);
    });
}

// The semivariogram is input, and stays.
void TgriddingForm::clearResults() {
    surface.reset();
    graph->clear();
    for (ResultGrid *grid : {numbersGrid, crossvalGrid}) grid->setSize(0, 0);
    mseLabel->setText("N/A");
}

void TgriddingForm::compute() {
    GriddingOptions options{methodRadios->value(), rowEdit->value(), columnEdit->value(),
                            crossvalCheck->isChecked()};
    if (options.method == GriddingMethod::InverseDistance) options.neighbours = NNEdit->value();
    // gridSurface makes the same check. Doing it here, with a context that is thrown away, allows
    // a message that names a way out.
    if (num::Context memory; !checkMatrix(data().size(), options.method, memory))
        throw Refusal{"These are too many points for this method, whose matrix takes more than half of the "
                      "computer's memory: use inverse distance weighting"};
    if (options.method == GriddingMethod::Kriging) options.model = semivariogram.model();
    // The first function works only on the rows and a copy of the options, not on the fields of
    // the window. Whether the model was a guess is also settled now, so fitting it in the meantime
    // does not change the notice.
    run(
        [options](const DataRows &rows, num::Task &task) {
            if (options.method == GriddingMethod::Kriging && options.model.nugget < 0)
                task.notice(
                    "The nugget is negative, so the map and its errors can be far off: set it to 0 or more");
            return gridSurface(patternOf(rows), rows.z(), options, task);
        },
        [this, guessed = options.method == GriddingMethod::Kriging
                      && semivariogram.isGuess()](GriddedSurface &&result) {
            // Shared and constant, because the cells of the numbers table hold on to it even after
            // clearResults or a newer result lets go of it here.
            surface = std::make_shared<const GriddedSurface>(std::move(result));
            // Must come before drawing: shownValues would otherwise pick the standard errors,
            // which are empty for this method.
            if (surface->varians.empty()) errorRadios->setValue(false);
            columnsplot();
            fillnumbers();
            fillcrossval();
            noticeOn(graph, guessed ? "The semivariogram was not fitted: press \"Optimize\" on its tab, then "
                                      "\"Compute\""
                                    : "");
        });
}

// Used by both the map and the table, so that they crop alike. An empty pattern stands for no
// cropping.
PointPattern TgriddingForm::croppingHull() const {
    return convexCheck->isChecked() ? num::convexhull(data().x(), data().y()) : PointPattern();
}

// A pointer to the member, so that the choice can be kept and applied to a surface without copying
// its values.
num::TarrayDD GriddedSurface::*TgriddingForm::shownValues() const {
    return errorRadios->value() ? &GriddedSurface::varians : &GriddedSurface::grd;
}

void TgriddingForm::columnsplot() {
    grcontext &g = graph->begin();
    addgridmap(g, surface->grid, *surface.*shownValues(), croppingHull(), contourCheck->isChecked());
    // Asked only after addgridmap, as the answer depends on what has been added to g.
    const Argb color = hasGreyMap(g) ? red : black;
    if (dataCheck->isChecked()) addxypoints(g, color, data().x(), data().y());
    addlabels(g, color, data().x(), data().y(), data().rownames, labelsCheck->isChecked());
    graph->draw();
}

void TgriddingForm::fillnumbers() {
    // The cells keep the surface, the choice of values and the hull as they are now, so a change
    // of any of these needs a new call. Row 0 and column 0 carry the coordinates, which makes the
    // other indices match the nodes, counted from 1.
    numbersGrid->setTable(surface->grid.rows + 1, surface->grid.columns + 1,
                          [surface = surface, values = shownValues(),
                           hull = croppingHull()](int row, int column) -> ResultCell {
                              const MapGrid &grid = surface->grid;
                              if (row == 0 && column == 0) return {};
                              if (row == 0 || column == 0)
                                  return {row == 0 ? grid.x(column) : grid.y(row), allDigits};
                              if (!grid.showsWithin(hull, row, column)) return "?";
                              return {(*surface.*values)[row][column], allDigits};
                          });
}

void TgriddingForm::fillcrossval() {
    const QStringList headings{"", "x", "y", "z", "Cross val", "Difference"};
    crossvalGrid->setTable(
        data().size() + 1, static_cast<int>(headings.size()),
        [headings, rows = data(), estimates = surface->arrzjack](int p, int column) -> ResultCell {
            if (p == 0) return headings[column];
            if (column == 0) return rows.rownames[p - 1];
            if (column <= 3) return {rows.columns[column - 1][p], allDigits};
            if (estimates.empty()) return {};
            return {column == 4 ? estimates[p] : rows.z()[p] - estimates[p], allDigits};
        });
    mseLabel->setText(surface->arrzjack.empty() ? "N/A" : resultNumber(surface->meanSquaredError));
}

} // namespace spatial
