// The option "Similarity index":
//
//     corrCombo = choice("Similarity index", indexItems(), recomputes());
//     const num::ChosenIndex index = askIndex(corrCombo->value(), data()); // in `compute`
#pragma once

#include "document/wording.h"
#include "numerics/distances/chosenindex.h"
#include "windows/columnroles.h"
#include "windows/typedoptions.h"

Items<num::SimilarityIndex> indexItems(const std::vector<num::SimilarityIndex> &without = {
                                           num::SimilarityIndex::Geographical});

// What the first two columns are for the geographical distance; nothing for other indices.
QList<ColumnRole> coordinateRoles(std::span<const num::ChosenIndex> indices, const QStringList &colnames);

// For "Mixed" the user is asked here, once, which index each type of columns gets. What is computed with the
// index says by itself what becomes of unknown cells.
// Its first remark, empty for other data, tells what to choose for a table of distances. `rows` are the
// numbers of the table's rows when it may have lost some, but not their columns.
num::ChosenIndex askIndex(num::SimilarityIndex id, const Tmyarray &array);
num::ChosenIndex askIndex(num::SimilarityIndex id, const QStringList &datatypes, const QStringList &colnames,
                          const num::TarrayDD &table, const num::TarrayI &rows = {},
                          const QString &name = "the table");
