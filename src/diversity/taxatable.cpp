#include "diversity/taxatable.h"

#include "document/wording.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "windows/columnroles.h"
#include "windows/notices.h"
#include "windows/shared/totals.h"
#include "windows/unfitselection.h"

namespace diversity {

static Sample sampleOf(const QString &name, num::TarrayD values) {
    for (double &x : values)
        if (num::isMissing(x) || x < 0) x = 0;
    return {name, std::move(values)};
}

static void sayWhatColumnsAre() {
    notice(
        "Each column is a sample. If yours are rows: Edit > Rearrange > Transpose, then select only the taxa");
}

static void sayWhatCounts(const num::TarrayDD &table) {
    notice(countedAsAbsent(num::allValues(table)));
    warnOfTotals(table);
}

Samples abundancesOf(const Tmyarray &array) {
    sayWhatColumnsAre();
    notice(countedAsZero(unknownsOf(array)));
    sayWhatCounts(array.arr);
    Samples samples;
    for (int j = 1; j <= array.numcolumns; ++j)
        samples.push_back(sampleOf(array.colnames[j - 1], array.arr.column(j)));
    return samples;
}

Samples abundancesOf(const Tcolumns &columns) {
    sayWhatColumnsAre();
    notice(countedAsZero(unknownsOf(columns)));
    sayWhatCounts(valuesbyrow(columns, columns.columnlist));
    Samples samples;
    for (const Tcolumn &column : columns.columnlist)
        samples.push_back(sampleOf(column.name, knownvalues(column.vec)));
    return samples;
}

std::optional<Tmyarray> gettaxatable(const AtLeast &taxa, const AtLeast &samples, ColumnUse use) {
    auto array = getarray(use);
    if (!array) return std::nullopt;
    if (array->numcolumns < samples.count) return refuse(unfitColumns(samples.message));
    if (array->numrows < taxa.count) return refuse(taxa.message);
    return array;
}

std::optional<Samples> getabundances(const AtLeast &taxa, const AtLeast &samples, ColumnUse use) {
    auto array = gettaxatable(taxa, samples, use);
    if (!array) return std::nullopt;
    QStringList empty;
    for (int j = 1; j <= array->numcolumns; ++j) {
        if (!std::ranges::all_of(array->arr.column(j), num::isMissing)) continue;
        empty.append(array->colnames[j - 1]);
        for (int i = 1; i <= array->numrows; ++i) array->arr[i][j] = 0;
    }
    if (!empty.isEmpty()) notice("Columns without a value count as samples: " + listed(empty));
    showRoles({{"data", array->colnames}});
    return abundancesOf(*array);
}

bool areCountable(const Samples &samples) {
    if (std::ranges::all_of(samples,
                            [](const Sample &sample) { return num::total(sample.values) <= mostCounted; }))
        return true;
    refuse("Too many individuals in a column");
    return false;
}

bool areInhabited(const Samples &samples) {
    if (std::ranges::all_of(samples, [](const Sample &sample) { return num::total(sample.values) > 0; }))
        return areCountable(samples);
    refuse("A column contains all zero or negative values");
    return false;
}

void warnOfFractions(const Samples &samples) {
    notice(seemPercentages(samples));
    if (std::ranges::none_of(samples, hasFractions)) return;
    int lost = 0;
    QStringList losing;
    for (const auto &[name, abundances] : samples) {
        const auto below1 = std::ranges::count_if(abundances, [](double x) { return x > 0 && x < 1; });
        if (below1 > 0) losing.append(name);
        lost += static_cast<int>(below1);
    }
    QString line = "Fractions are cut off";
    if (lost > 0)
        line += QString(", which turns %1 below 1 in %2 into absent taxa")
                    .arg(counted(lost, "value"), listed(losing));
    notice(line);
}

} // namespace diversity
