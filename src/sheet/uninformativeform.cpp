#include "sheet/uninformativeform.h"

#include "document/rowscolumns.h"
#include "windows/workspace.h"

TremovenodataForm::TremovenodataForm() : EditWindow("Remove uninformative rows/columns") {
    group("Remove:", [this] {
        allzerorowCheck = check("All-zero rows");
        allmissrowCheck = check("All-missing rows");
        singletonrowCheck = check("Singleton rows");
        constantrowCheck = check("Constant rows");
        allzerocolumnCheck = check("All-zero columns");
        allmisscolumnCheck = check("All-missing columns");
        singletoncolumnCheck = check("Singleton columns");
        constantcolumnCheck = check("Constant columns");
    });
    singletonrowCheck->setToolTip("Only one value other than zero");
    singletoncolumnCheck->setToolTip("Only one value other than zero");
    actionButton("Remove", &TremovenodataForm::compute);
}

void TremovenodataForm::compute() {
    Document &document = workspace().document;
    document.endEdits();
    const Uninformative rows{allzerorowCheck->isChecked(), allmissrowCheck->isChecked(),
                             singletonrowCheck->isChecked(), constantrowCheck->isChecked()};
    const Uninformative columns{allzerocolumnCheck->isChecked(), allmisscolumnCheck->isChecked(),
                                singletoncolumnCheck->isChecked(), constantcolumnCheck->isChecked()};
    document.setFirstVisible({typeRow, colorColumn});
    document.commit(removeUninformative(document.sheet(), rows, columns));
    close();
}
