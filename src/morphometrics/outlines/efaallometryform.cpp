#include "morphometrics/outlines/efaallometryform.h"

#include "morphometrics/outlines/allometry.h"

namespace morphometrics {

TefaCACForm::TefaCACForm()
    : OutlineComponentWindow("EFA Common Allometric Component",
                             {.listed = "RSC",
                              .onAxis = "Residual Shape Component",
                              .leading = "CAC",
                              .leadingOnAxis = "Common Allometric Component"}) {
    addComputeAndTabs();
}

void TefaCACForm::compute() {
    analysecoefficients([](const OutlineCoefficients &outlines, const Tmyarray &rows, num::Task &task) {
        return commonAllometry(outlines.efacoeffs, outlines.sizevec, rows.group1nums, rows.numgroups1, task);
    });
}

} // namespace morphometrics
