#include "diversity/samplerarefactionform.h"

#include "diversity/taxatable.h"

namespace diversity {

TsamprarefactForm::TsamprarefactForm() : RarefactionWindow("Sample rarefaction", "Samples") {
    confCheck = check("95% confidence", redraws([this] { columnsplot(); })).checked();
    addNumbersPage("Samples", 5);
}

std::optional<Samples> TsamprarefactForm::read() {
    const AtLeast two{2, "Need at least two rows (taxa) and two columns (samples)"};
    return getabundances(two, two, asSamples);
}

void TsamprarefactForm::compute() {
    run(rarefySamples, [this](const RarefactionCurve &curve) { showCurves({curve}); });
}

} // namespace diversity
