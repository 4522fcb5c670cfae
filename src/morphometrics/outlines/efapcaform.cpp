#include "morphometrics/outlines/efapcaform.h"

namespace morphometrics {

TefaPCAForm::TefaPCAForm() : OutlineComponentWindow("EFA PCA") {
    addGroupsOption();
    addBootstrapOption();
    addComputeAndTabs();
}

std::optional<Tmyarray> TefaPCAForm::read() {
    auto selected = OutlineComponentWindow::read();
    if (selected && selected->numcolumns > 10'000) return refuse("PCA handles maximum 10,000 columns");
    return selected;
}

void TefaPCAForm::compute() {
    analysecoefficients([options = readoptions()](const OutlineCoefficients &outlines, const Tmyarray &rows,
                                                  num::Task &task) {
        return num::analyseComponents(outlines.efacoeffs, rows.group1nums, rows.numgroups1, options,
                                      task.clockRandom(), task);
    });
}

} // namespace morphometrics
