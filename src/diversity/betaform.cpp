/*
 * Shows beta diversity on two pages. The samples that read delivers go through run in compute; the
 * result is kept in beta, from which summarize fills the text and pairwise the grid.
 */
#include "diversity/betaform.h"

#include "diversity/taxatable.h"
#include "windows/resulttext.h"

namespace diversity {

TbetadivForm::TbetadivForm() : Analysis("Beta diversity") {
    addPage("Summary");
    summary = addText();
    addPage("Pairwise comparisons");
    placeOptionsAbove();
    pairGrid = addGrid();
    Items<std::size_t> indices;
    // Each item carries its position in BetaIndices, as the size is taken before it is added:
    // Whittaker gets 0.
    for (const char *name : betaIndexNames) indices.emplace_back(name, indices.size());
    indexCombo = choice("Index", indices, redraws(&TbetadivForm::pairwise));
}

std::optional<Samples> TbetadivForm::read() {
    auto samples = getabundances({}, {2, "Need at least two columns (samples)"}, asSamples);
    if (samples) showRoles({{"samples", namesOf(*samples)}}, "taken in their order");
    return samples;
}

void TbetadivForm::compute() {
    run([](const Samples &samples, num::Task &) { return std::make_shared<const BetaDiversity>(samples); },
        [this](std::shared_ptr<const BetaDiversity> result) {
            beta = std::move(result);
            summarize();
            pairwise();
        });
}

void TbetadivForm::summarize() {
    ResultText text(150);
    text << "<b>Global beta diversities</b><br><br>";
    for (std::size_t i = 0; i < betaIndexNames.size(); ++i)
        text.line(QString("<b>%1:</b>").arg(betaIndexNames[i]), beta->global()[i]);
    summary->setText(text);
}

void TbetadivForm::pairwise() {
    // The function holds its own share of the result. The diagonal is 0 even for a sample without
    // taxa, where ofPair gives NaN.
    pairGrid->setPairs(namesOf(data()), [beta = beta, index = indexCombo->value()](int i, int j) {
        return i == j ? 0 : beta->ofPair(i, j)[index];
    });
}

} // namespace diversity
