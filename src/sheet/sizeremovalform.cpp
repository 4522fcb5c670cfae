#include "sheet/sizeremovalform.h"

#include "windows/selecteddata.h"
#include "windows/workspace.h"

TremsizedistForm::TremsizedistForm() : EditWindow("Remove size from distances") {
    group("Method", [this] {
        RadioIsoBurnaby = radio("Isometric Burnaby");
        RadioAlloBurnaby = radio("Allometric Burnaby");
        RadioAlloStandard = radio("Allometric vs. standard");
    });
    RadioAlloStandard->setToolTip("The first column is the measure of size");
    actionButton("OK", &TremsizedistForm::compute);
}

void TremsizedistForm::execute() {
    auto selected = getarray(byPlace);
    if (!selected) return;
    arr = std::move(selected);
    rememberSheet();
    show();
}

SizeRemoval TremsizedistForm::method() const {
    if (RadioAlloBurnaby->isChecked()) return SizeRemoval::AllometricBurnaby;
    if (RadioAlloStandard->isChecked()) return SizeRemoval::AllometricStandard;
    return SizeRemoval::IsometricBurnaby;
}

void TremsizedistForm::compute() {
    if (!checkSheet()) return;
    applyEdit(removeSize(workspace().document.sheet(), *arr, method()));
    close();
}
