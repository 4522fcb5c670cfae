#include "plots/scatter3dform.h"

#include "windows/selecteddata.h"
#include "windows/unfitselection.h"

namespace plots {

Tplot3dForm::Tplot3dForm() : Analysis("3D plot"), Viewport3D1(addScene({.middle = 0.4})) {
    const Effect changed = redraws(&Tplot3dForm::showparts);
    sizeTrack = slider("Bubble/bar size (%):", {10, 500, 100}, changed);
    typeComboBox = choice<PlotType>(
        "Type:", {{"Bubbles", Bubbles}, {"Bubbles+sticks", BubblesAndSticks}, {"Bars", Bars}}, changed);
    linesCheck = check("Lines", changed);
}

std::optional<Points3d> Tplot3dForm::read() {
    const auto arr = getarray(byPlace);
    if (!arr) return std::nullopt;
    if (arr->numrows < 2 || (arr->numcolumns % 3 != 0 && arr->numcolumns != 4))
        return refuse(unfitColumns("Need at least 2 rows, and either a multiple of 3 or exactly 4 columns"));
    Points3d points(*arr);
    if (points.vecx.empty()) return refuse("No point has all its values");
    showRolesInSets(arr->numcolumns == 4 ? QStringList{"x", "y", "z", "size"} : QStringList{"x", "y", "z"},
                    arr->colnames);
    return points;
}

void Tplot3dForm::compute() {
    run([](const Points3d &points, num::Task &) { return plotpoints(points); },
        [this](std::map<QString, scene3d::Group> groups) {
            Viewport3D1->change().groups = std::move(groups);
            showparts();
        });
}

void Tplot3dForm::showparts() {
    auto &groups = Viewport3D1->change().groups;
    const PlotType type = typeComboBox->value();
    groups["bubbles"].visible = type != Bars;
    groups["sticks"].visible = type == BubblesAndSticks;
    groups["bars"].visible = type == Bars;
    groups["lines"].visible = linesCheck->isChecked();
    groups["bubbles"].size = groups["bars"].size = static_cast<float>(sizeTrack->value() / 100);
}

} // namespace plots
