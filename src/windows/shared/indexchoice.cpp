#include "windows/shared/indexchoice.h"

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

num::ChosenIndex askIndex(num::SimilarityIndex id, const Tmyarray &array) {
    return askIndex(id, array.datatypes, array.colnames, array.arr);
}

num::ChosenIndex askIndex(num::SimilarityIndex id, const QStringList &datatypes, const QStringList &colnames,
                          const num::TarrayDD &table) {
    num::ChosenIndex index{id, columntypes(datatypes)};
    if (id == num::SimilarityIndex::Mixed) index.mixed = TmixeddistForm(index.types).ask();
    const num::SimilarityOf kind = num::entryOf(id).kind;
    if (kind == num::SimilarityOf::Sequences || kind == num::SimilarityOf::Matrix)
        return index; // have gaps, or none
    const bool ofTaxa = kind == num::SimilarityOf::Taxa;
    const QString gaps =
        leftOutOfPairs(unknownsOf(colnames, table), ofTaxa ? CellsOf::Taxa : CellsOf::Measurements);
    const QString weights = ofTaxa                                ? rowsWithoutTaxa(table)
                          : id == num::SimilarityIndex::Euclidean ? dominantColumn(colnames, table)
                                                                  : QString();
    const QString order =
        id == num::SimilarityIndex::Geographical ? longitudeFirst(colnames, table) : QString();
    index.remarks = {gaps.toStdString(), weights.toStdString(), order.toStdString()};
    return index;
}
