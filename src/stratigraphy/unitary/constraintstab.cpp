#include "stratigraphy/unitary/constraintstab.h"

#include "dialogs/dialogs.h"
#include "document/decodetext.h"
#include "document/readfile.h"
#include "document/savefiles.h"

namespace stratigraphy::unitary {

namespace {

const QStringList filters{"All files (*)", "Text files (*.txt)"};

} // namespace

void ConstraintsTab::addTo(AnalysisWindow &window, const QStringList &columnNames) {
    headers = columnNames;
    grid = window.addGrid();
    grid->hideHeaderColumn();
    const Effect tell = window.redraws([] { notice("These results were made before the table was loaded"); });
    window.button("Load from file", {[this, tell] {
                                         if (load()) tell.action();
                                     },
                                     true});
    window.button("Save to file", {[this] { save(); }});
}

void ConstraintsTab::fill() {
    grid->setSize(static_cast<int>(loaded.size()) + 1, static_cast<int>(headers.size()));
    int row = 0;
    for (const QStringList &cells : Constraints{headers} + loaded)
        grid->setRow(row++, {cells.begin(), cells.end()});
}

bool ConstraintsTab::load() {
    const QString path = dialogs().openFile("Load from file", {}, filters);
    if (path.isEmpty()) return false;
    const std::optional<QByteArray> bytes = readFile(path);
    if (!bytes) throw Refusal{"Could not open file"};
    loaded = readConstraints(decodeText(*bytes), static_cast<int>(headers.size()));
    fill();
    return true;
}

void ConstraintsTab::save() const {
    const QString path = chooseOutput("Save to file", {}, {filters.first()});
    if (path.isEmpty()) return;
    if (const QString failure = saveFiles(path, {{"", writeConstraints(loaded)}}); !failure.isEmpty())
        throw Refusal{"Could not save the file: " + failure};
}

} // namespace stratigraphy::unitary
