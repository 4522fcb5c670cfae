#include "morphometrics/outlines/efacoefficientsform.h"

#include "morphometrics/outlines/outlinerows.h"
#include "morphometrics/shapegraph.h"

namespace morphometrics {

static constexpr int harmonics = 30;

TefacoeffForm::TefacoeffForm() : Analysis("Elliptic Fourier shape coefficients") {
    addPage("Coefficients");
    coeffGrid = addGrid();
    rotCheck = check("Invariant to rotation+start", recomputes());

    addPage("Shapes");
    graph = addOutlineGraph(*this);
    shapeCombo = choice<int>("Shape:", {}, redraws(&TefacoeffForm::drawshape));
    modesSpin = spin("Modes:", 1, harmonics, redraws(&TefacoeffForm::drawshape)).initially(5);
}

std::optional<Tmyarray> TefacoeffForm::read() { return getoutlines(); }

void TefacoeffForm::compute() {
    const bool isNew = hasNewData(), rotinv = rotCheck->isChecked();
    run([rotinv](const Tmyarray &outlines,
                 num::Task &task) { return computefourier(outlines.arr, harmonics, rotinv, task); },
        [this, isNew](OutlineCoefficients &&result) {
            found = std::move(result);
            if (isNew) shapeCombo->setItems(numberedItems(data().rownames));
            filltable();
            drawshape();
        });
}

void TefacoeffForm::filltable() {
    num::TarrayDD table(data().numrows, 1 + 4 * harmonics);
    for (int i = 1; i <= table.rows(); ++i) {
        table[i][1] = found.sizevec[i];
        std::ranges::copy(found.efacoeffs[i], &table[i][2]);
    }
    coeffGrid->setTable(data().rownames, QStringList("Size") + coefficientNames(harmonics), std::move(table),
                        6);
}

void TefacoeffForm::drawshape() {
    drawOutline(*graph, fourierOutline(found.efacoeffs[shapeCombo->value()].head(4 * modesSpin->value())));
}

} // namespace morphometrics
