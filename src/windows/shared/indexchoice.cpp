#include "windows/shared/indexchoice.h"

#include "numerics/distances/distances.h"
#include "numerics/subarrays.h"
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

QString adviceForDistances(const num::TarrayDD &table, const QString &name) {
    if (!num::areDistances(table)) return {};
    return "If " + name + " holds distances already, choose \"User-supplied distance\"";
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
