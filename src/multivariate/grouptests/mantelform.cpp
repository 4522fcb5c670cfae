#include "multivariate/grouptests/mantelform.h"

#include "multivariate/grouptests/mantel.h"
#include "multivariate/grouptests/partners.h"
#include "multivariate/rowdistances.h"
#include "numerics/subarrays.h"
#include "windows/resulttext.h"
#include "windows/shared/fillgaps.h"
#include "windows/shared/indexchoice.h"

namespace multivariate {

TmantelForm::TmantelForm() : Analysis("Mantel test") {
    result = addText();
    NEdit = count("Permutation N:", 9999).range(0, maximumCount);
    corrCombos[0] = choice("Similarity index 1", indexItems({}));
    corrCombos[1] = choice("Similarity index 2", indexItems({}));
    corrCombos[2] =
        choice("Similarity index 3", indexItems({num::SimilarityIndex::Tamura})).enabledWhen([this] {
            return data().tables.size() == 3;
        });
    button("Compute", recomputes());
}

static void showTables(const MantelBlocks &blocks, const QList<ColumnRole> &coordinates = {}) {
    QList<ColumnRole> roles{{pairedInOrder + QString("; table 1"), {blocks.names[0]}},
                            {"table 2", {blocks.names[1]}},
                            {"held constant", blocks.names.mid(2)}};
    showRoles(roles + coordinates + QList<ColumnRole>{{"data", blocks.colnames}});
}

std::optional<MantelBlocks> TmantelForm::read() {
    const auto array = getgrouped(
        {.rows = {6, "At least 6 rows required"}, .otherGroupColumns = "One group column required"});
    if (!array || !checkrows(*array, "please mark as group \"?\" in every table")) return std::nullopt;
    if (array->numgroups1 != 2 && array->numgroups1 != 3)
        return refuse(unfitGroups("Two or three groups required", *array));

    MantelBlocks blocks{{}, {}, array->group1names, array->colnames, array->datatypes};
    for (int group = 1; group <= array->numgroups1; ++group) {
        blocks.rows.push_back(num::rowsInOrder(array->datarownums, rowsOfGroups(array->group1nums, {group})));
        blocks.tables.push_back(mantelBlock(array->arr, array->group1nums, group));
        if (blocks.tables.back().rows() != blocks.tables.front().rows())
            return refuse(unfitGroups("The groups must have equal numbers of rows", *array));
    }
    if (!checkpartners()) return std::nullopt;
    showTables(blocks);
    return blocks;
}

// The places of a table's rows in a user's matrix, as the tables stand below each other.
static num::TarrayI objectsOf(const MantelBlocks &blocks, std::size_t table) {
    num::TarrayI objects = blocks.rows[table];
    const int above = objects[1] - blocks.rows[0][1];
    for (int &object : objects) object -= above;
    return objects;
}

// With a row that was left out of a user's matrix goes its column.
static std::vector<num::TarrayDD> tablesFor(const std::vector<num::ChosenIndex> &indices,
                                            const MantelBlocks &blocks) {
    std::vector<num::TarrayDD> tables = blocks.tables;
    for (std::size_t k = 0; k < tables.size(); ++k)
        if (isUserSupplied(indices[k].id)) tables[k] = num::columnsOfRows(tables[k], objectsOf(blocks, k));
    return tables;
}

void TmantelForm::compute() {
    const int permutations = NEdit->value();
    std::vector<num::ChosenIndex> indices;
    for (const num::TarrayDD &table : data().tables) {
        const std::size_t k = indices.size();
        indices.push_back(askIndex(corrCombos[k]->value(), data().datatypes.first(table.columns()),
                                   data().colnames.first(table.columns()), table,
                                   adviceForDistances(num::columnsOfRows(table, objectsOf(data(), k)),
                                                      "table " + QString::number(k + 1))));
    }

    run([=](const MantelBlocks &blocks,
            num::Task &task) { return mantelTest(tablesFor(indices, blocks), indices, permutations, task); },
        [this, permutations, indices](const PermutationTest &test) {
            showTables(data(), coordinateRoles(indices, data().colnames));
            const bool partial = indices.size() == 3;
            result->setText(
                ResultText(200, 4)
                    .line("<b>Mantel test</b><br>")
                    .line("<b>Permutation <i>N</i>:</b>", permutations)
                    .line(partial ? "<b>Partial correlation <i>R</i>:</b>" : "<b>Correlation <i>R</i>:</b>",
                          test.statistic)
                    .line("<b><i>p</i> (uncorr; onetailed):</b>", test.p));
        });
}

} // namespace multivariate
