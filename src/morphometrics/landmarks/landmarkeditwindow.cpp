#include "morphometrics/landmarks/landmarkeditwindow.h"

#include "windows/selecteddata.h"
#include "windows/workspace.h"

LandmarkEditWindow::LandmarkEditWindow(const QString &caption) : EditWindow(caption) {
    actionButton("OK", &LandmarkEditWindow::compute);
}

void LandmarkEditWindow::execute() {
    auto selected = getarray(byPlace);
    if (!selected) return;
    arr = std::move(*selected);
    rememberSheet();
    show();
}

void LandmarkEditWindow::compute() {
    if (!checkSheet()) return;
    applyEdit(edited(workspace().document.sheet(), arr));
    close();
}
