/*
 * Asks for the number of clusters, runs k-means on the selected table and lists the cluster of
 * each row. read() gathers the input; compute() passes it to kmeansClusters() and fills the grid
 * from the result.
 */
#include "multivariate/clustering/kmeansform.h"

#include "multivariate/clustering/kmeans.h"
#include "windows/question.h"
#include "windows/shared/fillgaps.h"

namespace multivariate {

TkmeansForm::TkmeansForm() : Analysis("K-means clustering") {
    kmeansGrid = addGrid();
    kmeansGrid->hideHeaderColumn();
    showOnlyBusy();
    resize(420, 560);
}

std::optional<KmeansInput> TkmeansForm::read() {
    auto array = getarray();
    // kmeansClusters() needs complete data, so the gaps are dealt with before the number is asked
    // for.
    if (!array || !fillgaps(*array)) return std::nullopt;
    const auto nc = askInteger("K-means clustering", "Number of clusters");
    if (!nc || *nc < 2 || *nc > 100) return std::nullopt;
    notice(dominantColumn(array->colnames, array->arr));
    return KmeansInput{std::move(*array), *nc};
}

void TkmeansForm::compute() {
    run([](const KmeansInput &input,
           num::Task &task) { return kmeansClusters(input.array.arr, input.nc, task.clockRandom(), task); },
        [this](const num::TarrayI &clusters) {
            // Row 0 is the heading; the names count from 0 but the clusters from 1, hence
            // names[row - 1] beside clusters[row].
            kmeansGrid->setTable(
                clusters.size() + 1, 2, [clusters, names = data().array.rownames](int row, int column) {
                    if (row == 0) return ResultCell(column == 0 ? "Item" : "Cluster");
                    return column == 0 ? ResultCell(names[row - 1]) : ResultCell(clusters[row]);
                });
        });
}

} // namespace multivariate
