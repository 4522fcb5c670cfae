#include "spatial/patterns/quadratcountform.h"

#include "document/wording.h"
#include "spatial/patterns/quadrats.h"
#include "windows/resulttext.h"

namespace spatial {

TquadratcountForm::TquadratcountForm() : Analysis("Quadrat counts") {
    report = addText();
    resize(420, 280);
}

std::optional<num::TarrayD> TquadratcountForm::read() {
    const auto column = getnumbers(1, "One column not selected");
    if (!column) return std::nullopt;
    const num::TarrayD counts = knownvalues(column->columnlist.first().vec);
    if (counts.size() < 3) return refuse("At least 3 values required");
    if (std::ranges::min(counts) < 0) return refuse("Counts can not be negative");
    notice(leftOutAlone(unknownsOf(*column), CellsOf::Taxa));
    return counts;
}

void TquadratcountForm::compute() {
    run([](const num::TarrayD &counts,
           num::Task &task) { return quadratDispersion(counts, task.clockRandom(), task); },
        [this](const Dispersion &d) {
            report->setText(ResultText(150, 6)
                                .line("<b>Morisita index:</b>", d.morisita)
                                .line("<b><i>F</i>:</b>", d.F)
                                .line("<b><i>p</i> (random):</b>", d.p)
                                .line("<b><i>p</i> (permut):</b>", d.permutationP)
                                .line()
                                .line("<b>Uniform index:</b>", d.uniformIndex)
                                .line("<b>Clumped index:</b>", d.clumpedIndex)
                                .line("<b>Standardized Morisita:</b>", d.standardized));
        });
}

} // namespace spatial
