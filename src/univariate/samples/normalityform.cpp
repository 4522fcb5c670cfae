#include "univariate/samples/normalityform.h"

#include "windows/shared/pairwisetable.h"

namespace univariate {

TnormalityForm::TnormalityForm() : Analysis("Tests for normal distribution") {
    normGrid = addGrid();
    normGrid->setUndefined("N/A");
    permEdit = count("Monte Carlo N:", 9999);
    recomputeButton();
}

void TnormalityForm::compute() {
    run(
        [simulations = permEdit->value()](const Samples &samples, num::Task &task) {
            Results results;
            for (const Sample &sample : samples) {
                task.beginPart(static_cast<int>(results.size()) + 1, static_cast<int>(samples.size()));
                results.push_back(testNormality(sample.values, simulations, task));
            }
            return results;
        },
        [this](const Results &results) { fill(results); });
}

void TnormalityForm::fill(const Results &results) {
    static const QStringList captions{"",
                                      "N",
                                      "Shapiro-Wilk W",
                                      "  p(normal)",
                                      "Anderson-Darling A",
                                      "  p(normal)",
                                      "  p(Monte Carlo)",
                                      "Jarque-Bera JB",
                                      "  p(normal)",
                                      "  p(Monte Carlo)"};
    normGrid->setSize(10, 1 + static_cast<int>(results.size()));
    for (int row = 1; row < 10; ++row) normGrid->setCell(row, 0, captions[row]);
    for (std::size_t i = 0; i < results.size(); ++i) {
        const int column = static_cast<int>(i) + 1;
        normGrid->setCell(0, column, data()[i].name);
        if (!results[i]) continue;
        const auto &[n, sw, jb, ad] = *results[i];
        normGrid->setCell(1, column, n);
        int row = 1;
        for (double value : {sw.w, sw.pw, ad.a2, ad.p, ad.pmc, jb.jb, jb.p, jb.pmc}) {
            normGrid->setCell(++row, column, value, 4);
            if (captions[row].startsWith("  p") && value < num::significanceLevel)
                normGrid->setCellColor(row, column, significantColor);
        }
    }
}

} // namespace univariate
