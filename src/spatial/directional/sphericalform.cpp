/*
 * Runs the window for spherical data: it reads two columns of angles, has sphstat compute the
 * statistics and draws the stereonet. Control goes from read to compute, whose result is stored in
 * `sample` before the labels and the plot are made from it. Options that change the result compute
 * anew; the others just redraw from the stored sample.
 */
#include "spatial/directional/sphericalform.h"

#include "spatial/directional/directions.h"
#include "spatial/directional/roseplot.h"
#include "spatial/directional/stereonet.h"
#include "spatial/gridmap.h"

#include <QLabel>

namespace spatial {

namespace {

// One decimal, but no more than three significant digits.
QString angleText(double angle) { return fixedNumber(std::abs(angle) < 100 ? angle : std::round(angle), 1); }

QStringList rolesIn(OrientationFormat format) {
    switch (format) {
    case OrientationFormat::TrendPlunge:
        return {"trend", "plunge"};
    case OrientationFormat::AzimuthDip:
        return {"dip azimuth", "dip"};
    case OrientationFormat::StrikeDip:
        return {"strike", "dip"};
    }
    return {};
}

} // namespace

TsphericalForm::TsphericalForm() : Analysis("Spherical data / stereoplot") {
    // Labels, mean and planes need nothing beyond the stored sample. Contours and map do
    // recompute, because the density is left out unless one of them is ticked; so does the
    // projection, which places the nodes of the density grid.
    const Effect redraw = redraws(&TsphericalForm::columnsplot);
    graph = addGraph();
    graph->setSquare(true);
    formatCombo = choice<OrientationFormat>("Data format",
                                            {{"Trend, plunge", OrientationFormat::TrendPlunge},
                                             {"Dip azim, dip", OrientationFormat::AzimuthDip},
                                             {"Strike, dip (rhr)", OrientationFormat::StrikeDip}},
                                            recomputes());
    projectCombo = choice<NetProjection>("Projection",
                                         {{"Equal area (Schmidt)", NetProjection::EqualArea},
                                          {"Equal angle (Wulff)", NetProjection::EqualAngle}},
                                         recomputes());
    smoothCombo = choice<KambSmoothing>("Smoothing",
                                        {{"Inverse area", KambSmoothing::InverseArea},
                                         {"Inv. area squared", KambSmoothing::InverseAreaSquared},
                                         {"Exponential", KambSmoothing::Exponential}},
                                        recomputes());
    labelsCheck = check("Labels", redraw);
    contourCheck = check("Contours", recomputes());
    mapCheck = check("Density map", recomputes());
    meanCheck = check("Mean", redraw);
    planeCheck = check("Planes", redraw);
    meanLabel = value("Mean:");
    group("Bingham test:", [this] {
        sLabel = value("S:");
        ssLabel = value("S*:");
        pLabel = value("p(unif.):");
    });
}

std::optional<DataRows> TsphericalForm::read() {
    auto rows = getanglepairs();
    // Stops at the first angle beyond 90 either way; 90 itself passes. A second column with 120 is
    // refused, as happens when the columns are swapped. Values count from 1, row names from 0.
    for (int i = 1; rows && i <= rows->size(); ++i)
        if (const double angle = rows->y()[i]; std::abs(angle) > 90)
            return refuse(generalNumber(angle) + " in row " + rows->rownames[i - 1]
                          + " is no plunge or dip: trends, azimuths or strikes come first, then plunges or "
                            "dips up to 90");
    if (rows) warnOfUnusedGroups();
    return rows;
}

void TsphericalForm::compute() {
    SphericalOptions options{formatCombo->value(), projectCombo->value()};
    if (contourCheck->isChecked() || mapCheck->isChecked()) options.smoothing = smoothCombo->value();
    // Asked before the run and captured, so that the second function knows what this run was
    // started for.
    const bool newData = hasNewData();
    run(
        [options](const DataRows &rows, num::Task &task) {
            // This function works from its own copy of the options and the rows it is given, and
            // touches neither the controls nor the window's sample.
            warnOfRadians({rows.x(), rows.y()}, task);
            return sphstat(rows.x(), rows.y(), options, task);
        },
        [this, newData](SphericalSample &&result) {
            sample = std::move(result);
            // New data get a new graph with the default style and title; a run after a change of
            // options keeps the present graph.
            if (newData) {
                grcontext &g = graph->newgraph();
                setroundstyle(g);
                g.framecol = white;
                g.title = "Stereoplot";
            }
            showRoles(rolesIn(sample.options.format), data().colnames);
            showStatistics();
            columnsplot();
        });
}

void TsphericalForm::showStatistics() {
    // The mean is shown in the format of the data: a normal with trend 120 and plunge -60 reads as
    // strike 30 and dip 30. The format comes from the sample, not the combo box, so it fits the
    // numbers shown.
    const AnglePair mean = sample.mean.as(sample.options.format);
    meanLabel->setText(angleText(mean.first) + "; " + angleText(mean.second));
    sLabel->setText(resultNumber(sample.test.S, 4));
    ssLabel->setText(resultNumber(sample.test.corrected, 4));
    pLabel->setText(resultNumber(sample.test.p, 4));
}

void TsphericalForm::columnsplot() {
    grcontext &g = graph->begin();
    const NetProjection projection = sample.options.projection;
    DrawNetFrame(g);
    // Item i of the sample belongs to row i of the data, as sphstat keeps the order. Colours count
    // from 1, symbols and names from 0. Planes replace the points and carry no labels.
    for (int i = 0; i < data().size(); ++i) {
        const Argb color = data().rowcolors[i + 1];
        if (planeCheck->isChecked())
            addnetarc(g, color, greatCircle(sample.data[i], projection));
        else
            addnetpoint(g, color, SphereProject(sample.data[i], projection), data().rowsymbols[i],
                        data().rownames[i], labelsCheck->isChecked());
    }
    // On a grey map black would be hard to see, so the mean turns red and the contours blue.
    const bool onGrey = mapCheck->isChecked() && hasGreyMap(g);
    if (meanCheck->isChecked()) addnetcross(g, onGrey ? red : black, SphereProject(sample.mean, projection));
    // Set on each redraw, off as well as on, so that no scale remains from a map that was shown
    // before.
    g.colorscale = mapCheck->isChecked() && !sample.density.empty();
    if (!sample.density.empty()) {
        if (mapCheck->isChecked()) mapGrid(g, sample.density);
        if (contourCheck->isChecked()) ContourGrid(g, sample.density, onGrey ? blue : black);
    }
    // The view reaches 112.5 either way, which leaves room around the frame's ticks, that end at
    // 93.
    setroundview(g, netRadius);
    graph->draw();
}

} // namespace spatial
