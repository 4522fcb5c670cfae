#include "morphometrics/landmarks/landmarkeditwindow.h"

#include "morphometrics/pointcolumns.h"
#include "windows/selecteddata.h"
#include "windows/workspace.h"

namespace morphometrics {

// The same data cells, but nothing whole: a column that is added beside them stays out.
static Selection withoutNewColumns(const Selection &selection, const Sheet &sheet) {
    using enum Selection::Mode;
    if (selection.mode == All) return Selection::ofColumns(sheet, selection.dataColumns(sheet));
    if (selection.mode == Columns || selection.right < firstDataColumn) return selection;
    return Selection::cells(selection.top, std::max(selection.left, firstDataColumn), selection.bottom,
                            selection.right);
}

LandmarkEditWindow::LandmarkEditWindow(const QString &caption) : EditWindow(caption) {
    actionButton("OK", &LandmarkEditWindow::compute);
}

void LandmarkEditWindow::execute() {
    auto selected = getarray(byPlace);
    if (!selected) return;
    arr = std::move(*selected);
    rememberSheet();
    prepareFor(arr.colnames);
    showroles();
    show();
}

void LandmarkEditWindow::showroles() { setRoles(pointColumns("landmark", arr.colnames, dimensionality())); }

void LandmarkEditWindow::compute() {
    if (!checkSheet()) return;
    Document &document = workspace().document;
    const EditResult result = edited(document.sheet(), arr);
    if (result.sheet && result.sheet->columnCount() > document.sheet().columnCount())
        document.select(withoutNewColumns(document.selection(), document.sheet()));
    applyEdit(result);
    close();
}

} // namespace morphometrics
