/*
 * Shows the indices of the selected samples as a table and as a plot. The work goes in two runs:
 * compute() gets the values alone and shows them, then addLimits() resamples and shows everything
 * again with limits. Both end in showEstimates(), which stores the estimates before the grid and
 * the plot read them. The plot's controls redraw from the stored estimates without computing.
 * Estimates and data() are matched by position.
 */
#include "diversity/indicesform.h"

#include "diversity/taxatable.h"
#include "graphics/charts/charts.h"
#include "graphics/viewport.h"

namespace diversity {

namespace {

// The indices' names, in the order of Index.
constexpr struct {
    // The label in the grid, the entry in the plot's list and the title of the y axis. Index
    // values are used as subscripts, so a new index needs its line at the same place here.
    const char *row, *item, *axis;
} captions[IndexCount] = {
    {"Taxa_S", "Taxa S", "S"},
    {"Individuals", "Individuals", "N"},
    {"Dominance_D", "Dominance D", "D"},
    {"Simpson_1-D", "Simpson 1-D", "1-D"},
    {"Shannon_H", "Shannon H", "H"},
    {"Evenness_e^H/S", "Evenness", "exp(H)/S"},
    {"Brillouin", "Brillouin", "Brillouin"},
    {"Menhinick", "Menhinick", "Menhinick"},
    {"Margalef", "Margalef", "Margalef"},
    {"Equitability_J", "Equitabiliy", "J"},
    {"Fisher_alpha", "Fisher's alpha", "alpha"},
    {"Berger-Parker", "Berger-Parker", "Berger"},
    {"Chao-1", "Chao-1", "Chao-1"},
};

// Takes the value, the lower or the upper limits as indices, while sample is the whole estimate
// they belong to.
ResultCell cellOf(Index index, const Indices &indices, const IndexEstimates &sample) {
    // The test is on the sample's own number of taxa, not on that in indices, so the limits are
    // left blank together with the value.
    if (index == Equitability && sample.value[Taxa] < 2) return {};
    // Percentile limits or fractional abundances need not be whole; 12.5 is shown as 12.
    if (index == Taxa || index == Individuals) return {std::trunc(indices[index]), allDigits};
    return {indices[index], 4};
}

} // namespace

TdiversityForm::TdiversityForm() : Analysis("Alpha diversity indices") {
    addPage("Numbers");
    divGrid = addGrid();
    bootCombo = choice<LimitType>(
        "Bootstrap type:", {{"Percentiles", LimitType::Percentiles}, {"Centered", LimitType::Centered}});
    bootEdit = count("Bootstrap N:", 9999);
    unbiasCheck = check("Unbiased");
    recomputeButton();

    addPage("Plot", Detach::Yes);
    graph = addGraph();
    const Effect replot = redraws(&TdiversityForm::columnsplot);
    Items<Index> indices;
    // The entries carry the Index itself, so the chosen value serves directly as a subscript into
    // captions and the estimates.
    for (const Index index : allIndices) indices.emplace_back(captions[index].item, index);
    indexCombo = choice("Index", indices, replot);
    flipCheck = check("Flip axes", replot);
    fenceCheck = check("Connecting line", replot);
    errorCheck = check("Error bars", replot).checked();
}

std::optional<Samples> TdiversityForm::read() {
    const auto columns = getnumbers();
    if (!columns) return std::nullopt;
    const Samples samples = abundancesOf(*columns);
    // Samples without taxa are turned away here, which keeps the condition that the estimating
    // functions set.
    return areInhabited(samples) ? std::optional(samples) : std::nullopt;
}

void TdiversityForm::compute() {
    // Copied once and handed to both runs, so the limits match the values even if the controls are
    // changed in between.
    const LimitOptions options{bootEdit->value(), bootCombo->value(), unbiasCheck->isChecked()};
    run(
        [options](const Samples &samples, num::Task &task) {
            warnOfInvalidLimits(samples, task);
            return indicesWithoutLimits(samples, options.unbiased);
        },
        [this, options](std::vector<IndexEstimates> &&result) {
            showEstimates(std::move(result), false);
            // The limits wait for a second run, so the values can be read while the replicates are
            // still being drawn.
            afterwards([this, options] { addLimits(options); });
        });
}

void TdiversityForm::addLimits(const LimitOptions &options) {
    run([options](const Samples &samples,
                  num::Task &task) { return estimateIndices(samples, options, task); },
        [this](std::vector<IndexEstimates> &&result) { showEstimates(std::move(result), true); });
}

void TdiversityForm::showEstimates(std::vector<IndexEstimates> found, bool withLimits) {
    estimates = std::move(found);
    fillgrid(withLimits);
    columnsplot();
}

void TdiversityForm::fillgrid(bool withLimits) {
    // One column of captions, then three per sample: the third sample (i = 2) starts at column 1 +
    // 3 * 2 = 7.
    divGrid->setSize(1 + IndexCount, 1 + 3 * static_cast<int>(estimates.size()));
    for (const Index index : allIndices) divGrid->setCell(index + 1, 0, captions[index].row);
    for (std::size_t i = 0; i < estimates.size(); ++i) {
        const IndexEstimates &sample = estimates[i];
        const int column = 1 + 3 * static_cast<int>(i);
        divGrid->setRow(0, {data()[i].name, "Lower", "Upper"}, column);
        for (const Index index : allIndices) {
            const QList<ResultCell> cells{cellOf(index, sample.value, sample),
                                          cellOf(index, sample.lower, sample),
                                          cellOf(index, sample.upper, sample)};
            // Before the limits are known just the value is written, as the others are NaN; the
            // columns are reserved already, so nothing moves later.
            divGrid->setRow(index + 1, withLimits ? cells : cells.first(1), column);
        }
    }
}

void TdiversityForm::columnsplot() {
    const Index index = indexCombo->value();
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    g.xlabels = true;
    g.xlabelstringlist = namesOf(data());
    g.M = static_cast<int>(estimates.size());
    g.ylabeltext = captions[index].axis;

    num::TarrayD values;
    for (const IndexEstimates &sample : estimates) {
        const double value = sample.value[index], lower = sample.lower[index], upper = sample.upper[index];
        // An undefined value still takes a place, which keeps the later samples above their names.
        // Equitability becomes 0, as it does in the replicates.
        values.push_back(std::isfinite(value) ? value : index == Equitability ? 0 : num::missing);
        // NaN limits fail the comparison, so the first showing has no bars. After push_back() the
        // size is this sample's position, counted from 1.
        if (errorCheck->isChecked() && lower < upper) addvertbarline(g, black, values.size(), lower, upper);
    }
    addindexpoints(g, black, values);
    if (fenceCheck->isChecked()) addindexline(g, black, values);
    autoscale(g);
    // Leaves a free unit at both ends: three samples stand at 1, 2 and 3 on an axis from 0 to 4.
    setlinearx(g, 0, g.M + 1);
    graph->draw();
}

} // namespace diversity
