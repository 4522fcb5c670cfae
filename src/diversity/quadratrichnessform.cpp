#include "diversity/quadratrichnessform.h"

#include "diversity/quadratrichness.h"
#include "diversity/taxatable.h"
#include "windows/resulttext.h"

namespace diversity {

namespace {

QString heading(const QString &title) { return "<b>" + title + ind(200) + "Standard devs:</b><br><br>"; }

QString estimatesText(const RichnessEstimates &values, const RichnessEstimates &deviations) {
    constexpr const char *names[EstimatorCount] = {"Chao 2", "Jackknife 1", "Jackknife 2", "Bootstrap"};
    ResultText text(100, 6);
    for (std::size_t i = 0; i < EstimatorCount; ++i)
        text << "<b>" << names[i] << ":</b>" << ind(100) << values[i] << ind(200) << deviations[i] << "<br>";
    return text;
}

QString reportOf(const QuadratRichness &richness) {
    ResultText text;
    text << heading("Original data set:");
    text.line("<b>Observed S:</b>", richness.observed)
        .line(estimatesText(richness.estimate, richness.deviation));
    return text << heading("Bootstrap replicates, means:")
                << estimatesText(richness.replicateMean, richness.replicateDeviation);
}

} // namespace

TquadratForm::TquadratForm() : Analysis("Quadrat richness") { report = addText(); }

std::optional<Samples> TquadratForm::read() {
    return getabundances({}, {2, "At least two columns (samples) required"}, asSamples);
}

void TquadratForm::compute() {
    run(estimateRichness, [this](const QuadratRichness &richness) { report->setText(reportOf(richness)); });
}

} // namespace diversity
