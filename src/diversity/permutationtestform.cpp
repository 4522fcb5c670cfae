/*
 * Tests whether two samples differ in their diversity indices. read() accepts exactly two columns
 * and cuts their abundances to whole counts, compute() permutes them, and fill() writes a row per
 * index with both values and the probability.
 */
#include "diversity/permutationtestform.h"

#include "diversity/taxatable.h"
#include "windows/unfitselection.h"

namespace diversity {

namespace {

// The grid's rows from top to bottom. Their order is not that of Index, so each carries its own;
// Brillouin and Chao1 have no row.
constexpr std::pair<const char *, Index> rows[] = {
    {"Taxa S", Taxa},
    {"Individuals", Individuals},
    {"Dominance", Dominance},
    {"Shannon H", Shannon},
    {"Evenness e^H/S", Evenness},
    {"Simpson indx", Simpson},
    {"Menhinick", Menhinick},
    {"Margalef", Margalef},
    {"Equitability J", Equitability},
    {"Fisher alpha", FisherAlpha},
    {"Berger-Parker", BergerParker},
};

ResultCell cellOf(Index index, const Indices &sample) {
    // Both divide by a logarithm that is 0 here, ln 1 for a single individual or a single taxon,
    // so the cell stays blank.
    if ((index == Margalef && sample[Individuals] < 2) || (index == Equitability && sample[Taxa] < 2))
        return {};
    return {sample[index], index == Taxa || index == Individuals ? allDigits : 4};
}

} // namespace

TdivcompareForm::TdivcompareForm() : Analysis("Diversity permutation test") {
    divpermGrid = addGrid();
    unbiasCheck = check("Unbiased", recomputes());
}

std::optional<Samples> TdivcompareForm::read() {
    auto samples = getabundances({});
    if (!samples) return std::nullopt;
    if (samples->size() != 2) return refuse(unfitColumns("Two columns not selected"));
    warnOfFractions(*samples);
    // Comes after the warning, which needs to see the fractions, and before the last check, so
    // that a sample of 0.6 and 0.3 counts as empty.
    for (Sample &sample : *samples) sample.values = truncated(sample.values);
    return areInhabited(*samples) ? samples : std::nullopt;
}

void TdivcompareForm::compute() {
    run(
        [unbiased = unbiasCheck->isChecked()](const Samples &samples, num::Task &task) {
            return permuteIndices(samples[0].values, samples[1].values, unbiased, task);
        },
        [this](const PermutedIndices &result) { fill(result); });
}

void TdivcompareForm::fill(const PermutedIndices &result) {
    divpermGrid->setSize(1 + std::size(rows), 4);
    divpermGrid->setRow(0, {"", data()[0].name, data()[1].name, "Perm p(eq)"});
    int row = 0;
    // Row 0 holds the headings, so the number is raised before it is used.
    for (const auto &[caption, index] : rows)
        divpermGrid->setRow(++row, {caption, cellOf(index, result.first), cellOf(index, result.second),
                                    resultNumber(result.p[index], 4, "")});
}

} // namespace diversity
