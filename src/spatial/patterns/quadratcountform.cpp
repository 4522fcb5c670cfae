#include "spatial/patterns/quadratcountform.h"

#include "spatial/patterns/quadrats.h"
#include "windows/resulttext.h"

namespace spatial {

TquadratcountForm::TquadratcountForm() : Analysis("Quadrat counts") {
    report = addText();
    resize(420, 280);
}

std::optional<DataRows> TquadratcountForm::read() {
    auto counts = getonecolumn("One column not selected", {3, "At least 3 values required"});
    if (counts && std::ranges::min(counts->x()) < 0) return refuse("Counts can not be negative");
    return counts;
}

void TquadratcountForm::compute() {
    run([](const DataRows &counts,
           num::Task &task) { return quadratDispersion(counts.x(), task.clockRandom(), task); },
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
