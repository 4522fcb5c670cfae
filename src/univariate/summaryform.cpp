/*
 * Lets the user choose bootstrap options, has the samples summarized and lays the summaries out as
 * a grid with a block of columns for each sample. The constructor builds the controls; compute
 * reads them once, hands them by value to the work and passes the result to fill. The same options
 * decide whether limits are calculated and whether fill makes room for them, so the two agree.
 */
#include "univariate/summaryform.h"

#include "document/numbertext.h"

namespace univariate {

TunisummaryForm::TunisummaryForm() : Analysis("Univariate statistics") {
    univarGrid = addGrid();
    bootCheck = check("Bootstrap", recomputes());
    bootnEdit = count("Bootstrap N:", 9999).enabledWhen(bootCheck);
    using enum BootstrapType;
    bootComb = choice<BootstrapType>("Bootstrap type:",
                                     {{"Simple", Simple}, {"Percentile", Percentile}, {"BCa", BCa}})
                   .enabledWhen(bootCheck);
    recomputeButton();
    resize(1060, 560); // for eight samples
}

void TunisummaryForm::compute() {
    SummaryOptions options;
    // Unticked, the options keep their default of 0 replicates, which means no limits here and in
    // summarize.
    if (bootCheck->isChecked()) options = {bootnEdit->value(), bootComb->value()};
    run([options](const Samples &samples, num::Task &task) { return summarize(samples, options, task); },
        [this, options](const std::vector<Summary> &summaries) { fill(summaries, options.replicates > 0); });
}

// Rows 0 to 3 hold the name, N, min and max; rows 4 to 15 follow the table below, so rows[row - 4]
// is the figure of a grid row.
void TunisummaryForm::fill(const std::vector<Summary> &summaries, bool withLimits) {
    static const struct {
        const char *caption;
        Estimate Summary::*estimate;
        bool isLocation = false; // has the digits that the standard error asks for
    } rows[] = {
        {"Sum", &Summary::sum},
        {"Mean", &Summary::mean, true},
        {"Std. error", &Summary::stderror},
        {"Variance", &Summary::variance},
        {"Stand. dev", &Summary::stdev},
        {"Median", &Summary::median, true},
        {"25 prcntil", &Summary::percentile25, true},
        {"75 prcntil", &Summary::percentile75, true},
        {"Skewness", &Summary::skewness},
        {"Kurtosis", &Summary::kurtosis},
        {"Geom. mean", &Summary::geomean, true},
        {"Coeff. var", &Summary::cv},
    };
    const int width = withLimits ? 3 : 1; // columns for a sample
    // The extra column holds the captions: two samples with limits take 1 + 3 * 2 = 7 columns.
    univarGrid->setSize(16, 1 + width * static_cast<int>(summaries.size()));
    univarGrid->setCell(1, 0, "N");
    univarGrid->setCell(2, 0, "Min");
    univarGrid->setCell(3, 0, "Max");
    for (int row = 4; row < 16; ++row) univarGrid->setCell(row, 0, rows[row - 4].caption);

    const auto text = [](double value, int digits) {
        return std::isfinite(value) ? generalNumber(value, digits, 2) : "NA";
    };
    int column = 0;
    const auto addColumn = [&](const QString &name, const Summary &summary, double Estimate::*part) {
        univarGrid->setCell(0, ++column, name);
        univarGrid->setCell(1, column, QString::number(summary.n));
        for (int row = 4; row < 16; ++row) {
            const double value = summary.*rows[row - 4].estimate.*part;
            // The digits of a location depend on the standard error itself, in the limit columns
            // too, not on that error's own limits.
            const int digits =
                rows[row - 4].isLocation ? estimateDigits(value, summary.stderror.value, 7) : 7;
            univarGrid->setCell(row, column, text(value, digits));
        }
    };
    for (std::size_t i = 0; i < summaries.size(); ++i) {
        addColumn(data()[i].name, summaries[i], &Estimate::value);
        // Column still points at the sample's value column here; the next addColumn moves it on,
        // so min and max must be written before the limits.
        univarGrid->setCell(2, column, text(summaries[i].min, allDigits));
        univarGrid->setCell(3, column, text(summaries[i].max, allDigits));
        if (!withLimits) continue;
        addColumn("Lower conf.", summaries[i], &Estimate::lower);
        addColumn("Upper conf.", summaries[i], &Estimate::upper);
    }
}

} // namespace univariate
