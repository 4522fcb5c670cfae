#include "ordination/calibration/reconstructionform.h"

#include "dialogs/dialogs.h"
#include "ordination/calibration/cabfacfile.h"
#include "ordination/selectedtable.h"

#include <QFile>

namespace ordination {

TcabfacreconForm::TcabfacreconForm() : Analysis("Reconstruction from CABFAC") {
    showOnlyBusy();
    grid = addGrid();
    grid->hideHeaders();
    grid->setUndefined("");
    resize(420, 560);
}

std::optional<SamplesToReconstruct> TcabfacreconForm::read() {
    const DialogOwner owner(*this);
    auto table = getfilledtable(1, 1, CellsOf::Taxa, byPlace);
    const QString path = table ? dialogs().openFile("Open transfer function", {}, {}) : QString();
    if (path.isEmpty()) return std::nullopt;
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) return refuse("Could not open file");
    showRoles({{"in the order of the file's species", table->colnames}});
    return SamplesToReconstruct{std::move(*table), file.readAll()};
}

void TcabfacreconForm::compute() {
    run(
        [](const SamplesToReconstruct &samples, num::Task &task) {
            const TransferFunction function = readTransferFunction(samples.file, task);
            if (function.scores.rows() == samples.numcolumns) return function.predict(unitRows(samples.arr));
            task.fail("Unequal number of species in spreadsheet and transfer function");
            return num::TarrayD();
        },
        [this](const num::TarrayD &values) {
            grid->setSize(values.size(), 2);
            for (int i = 1; i <= values.size(); ++i)
                grid->setRow(i - 1, {data().rownames[i - 1], {values[i], seriesDigits}});
        });
}

} // namespace ordination
