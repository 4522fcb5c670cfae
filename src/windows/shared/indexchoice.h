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

// What to choose for a table of distances, which other indices take for variables; empty for other data.
QString adviceForDistances(const num::TarrayDD &table, const QString &name = "the table");
QString adviceForDistances(const Tmyarray &array); // may lack the rows of the group "?"

// For "Mixed" the user is asked here, once, which index each type of columns gets. What is computed with the
// index says by itself what becomes of unknown cells.
num::ChosenIndex askIndex(num::SimilarityIndex id, const Tmyarray &array);
num::ChosenIndex askIndex(num::SimilarityIndex id, const QStringList &datatypes, const QStringList &colnames,
                          const num::TarrayDD &table, const QString &forDistances = {});
