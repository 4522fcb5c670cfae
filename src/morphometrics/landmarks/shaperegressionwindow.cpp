#include "morphometrics/landmarks/shaperegressionwindow.h"

#include "morphometrics/landmarks/shapespace.h"
#include "morphometrics/landmarks/superimposed.h"
#include "morphometrics/pointcolumns.h"
#include "numerics/subarrays.h"
#include "windows/appearance.h"
#include "windows/unfitselection.h"

#include <QLabel>

#include <cmath>

namespace morphometrics {

namespace {

double spinStep(double span) {
    constexpr struct {
        double above, step;
    } steps[] = {{10'000, 500}, {5000, 100}, {1000, 50},  {500, 10},   {100, 5},     {50, 1},
                 {10, 0.5},     {1, 0.1},    {0.5, 0.05}, {0.1, 0.01}, {0.05, 0.005}};
    for (const auto &[above, step] : steps)
        if (span > above) return step;
    return std::pow(10, std::floor(std::log10(span)) - 1);
}

// Enough for a hundred places within the range.
int spinDecimals(double range) {
    return static_cast<int>(std::clamp(2 - std::floor(std::log10(range)), 3.0, 30.0));
}

} // namespace

ShapeRegressionWindow::ShapeRegressionWindow(int dimensions)
    : RegressionWindow("Landmarks linear regression", dimensions + 1,
                       [dimensions](const num::TarrayDD &shapes, num::Context &context) {
                           return shapeSpaceScores(shapes, dimensions, context);
                       }),
      dimensions(dimensions) {
    addPage("Deformations");
    scoreSpin = decimalSpin("x", {0, 0, 0}, 3, redraws(&ShapeRegressionWindow::columnsplot2));
    indvarLabel = labelOf(scoreSpin);
    indvarLabel->setWordWrap(true);
    indvarLabel->setMaximumWidth(scaled(140, font()));
}

std::optional<Tmyarray> ShapeRegressionWindow::read() {
    auto selected = RegressionWindow::read();
    if (!selected) return std::nullopt;
    if ((selected->numcolumns - 1) % dimensions != 0)
        return refuse(unfitColumns(
            QString("Wrong number of columns. The independent variable, such as the size, comes first, then ")
            + (dimensions == 2 ? "x and y" : "x, y and z") + " of each landmark"));
    showRoles(QList<ColumnRole>{{"independent", {selected->colnames[0]}}}
              + pointColumns("landmark", selected->colnames.mid(1), dimensions));
    return selected;
}

void ShapeRegressionWindow::showowntabs() {
    notice(notSuperimposed(num::columnsFrom(data().arr, 2, data().numcolumns - 1), dimensions));
    const auto [minsco, maxsco] = std::ranges::minmax(regression().values.column(1));
    const double range = maxsco - minsco;
    middle = minsco + range / 2;
    indvarLabel->setText(QString(data().colnames[0]).replace('&', "&&"));
    scoreSpin->setDecimals(spinDecimals(range));
    scoreSpin->setRange(middle - 2 * range, middle + 2 * range);
    scoreSpin->setSingleStep(spinStep(4 * range));
    scoreSpin->setValue(middle);
    shownMiddle = scoreSpin->value();
    startshape();
    columnsplot2();
}

double ShapeRegressionWindow::score() const {
    return scoreSpin->value() == shownMiddle ? middle : scoreSpin->value();
}

num::TarrayD ShapeRegressionWindow::predictedshape(double x) const {
    num::TarrayD shape(regression().variables.size());
    for (int j = 1; j <= shape.size(); ++j) shape[j] = regression().predicted(j, x);
    return shape;
}

} // namespace morphometrics
