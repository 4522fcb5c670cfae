#include "sheet/sizeremovalform.h"

#include "windows/selecteddata.h"
#include "windows/workspace.h"

TremsizedistForm::TremsizedistForm() : EditWindow("Remove size from distances") {
    group("Method", [this] {
        const Effect effect{bound(&TremsizedistForm::nameColumns)};
        RadioIsoBurnaby = radio("Isometric Burnaby", effect);
        RadioAlloBurnaby = radio("Allometric Burnaby", effect);
        RadioAlloStandard = radio("Allometric vs. standard", effect);
    });
    RadioAlloStandard->setToolTip("The first column is the measure of size");
    actionButton("OK", &TremsizedistForm::compute);
}

void TremsizedistForm::execute() {
    auto selected = getarray(byPlace);
    if (!selected) return;
    arr = std::move(selected);
    rememberSheet();
    nameColumns();
    show();
}

void TremsizedistForm::nameColumns() {
    const int sizes = method() == SizeRemoval::AllometricStandard ? 1 : 0;
    setRoles({{"size", arr->colnames.mid(0, sizes)}, {"distances", arr->colnames.mid(sizes)}});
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
