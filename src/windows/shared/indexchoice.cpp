#include "windows/shared/indexchoice.h"

#include "numerics/distances/distances.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"
#include "windows/shared/coordinateorder.h"
#include "windows/shared/mixeddistform.h"

Items<num::SimilarityIndex> indexItems(const std::vector<num::SimilarityIndex> &without) {
    Items<num::SimilarityIndex> items;
    for (const num::SimilarityIndexEntry &entry : num::similarityIndices())
        if (std::ranges::count(without, entry.id) == 0) items.emplace_back(indexName(entry.id), entry.id);
    return items;
}

QList<ColumnRole> coordinateRoles(std::span<const num::ChosenIndex> indices, const QStringList &colnames) {
    if (std::ranges::count(indices, num::SimilarityIndex::Geographical, &num::ChosenIndex::id) == 0)
        return {};
    return {{"latitude", colnames.mid(0, 1)}, {"longitude", colnames.mid(1, 1)}};
}

// Nucleotides are numbers from 1 to 4, and long sequences hold them all.
static bool mayBeSequences(const num::TarrayDD &table) {
    constexpr int fewestSites = 100;
    if (table.columns() < fewestSites) return false;
    const num::Values values = num::allValues(table);
    auto others = values.size() - std::ranges::count(values, num::missing);
    for (const int base : {1, 2, 3, 4}) {
        const auto count = std::ranges::count(values, base);
        if (count == 0) return false;
        others -= count;
    }
    return others == 0;
}

QString adviceForDistances(const num::TarrayDD &table, const QString &name) {
    if (num::areDistances(table))
        return "If " + name + " holds distances already, choose \"User-supplied distance\"";
    if (num::areSimilarities(table))
        return "If " + name + " holds similarities already, choose \"User-supplied similarity\"";
    return {};
}

QString adviceForDistances(const Tmyarray &array) {
    const bool wasSquare = array.numcolumns == array.numrows + array.ungrouped;
    return wasSquare ? adviceForDistances(num::columnsOfRows(array.arr, array.datarownums)) : QString();
}

num::ChosenIndex askIndex(num::SimilarityIndex id, const Tmyarray &array) {
    return askIndex(id, array.datatypes, array.colnames, array.arr, adviceForDistances(array));
}

num::ChosenIndex askIndex(num::SimilarityIndex id, const QStringList &datatypes, const QStringList &colnames,
                          const num::TarrayDD &table, const QString &forDistances) {
    num::ChosenIndex index{id, columntypes(datatypes)};
    if (id == num::SimilarityIndex::Mixed) index.mixed = TmixeddistForm(index.types).ask();
    const num::SimilarityOf kind = num::entryOf(id).kind;
    if (kind == num::SimilarityOf::Matrix) return index;
    index.remarks = {forDistances.toStdString()};
    if (kind == num::SimilarityOf::Sequences) return index; // have gaps
    if (mayBeSequences(table))
        index.remarks.push_back(
            "If the table holds sequences, choose \"Kimura\" or another of their distances");
    const bool ofTaxa = kind == num::SimilarityOf::Taxa;
    const QString gaps =
        leftOutOfPairs(unknownsOf(colnames, table), ofTaxa ? CellsOf::Taxa : CellsOf::Measurements);
    const QString weights = ofTaxa                                ? rowsWithoutTaxa(table)
                          : id == num::SimilarityIndex::Euclidean ? dominantColumn(colnames, table)
                                                                  : QString();
    const QString order =
        id == num::SimilarityIndex::Geographical ? longitudeFirst(colnames, table) : QString();
    for (const QString &remark : {gaps, weights, order}) index.remarks.push_back(remark.toStdString());
    return index;
}
