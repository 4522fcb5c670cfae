#include "multivariate/similarityform.h"

#include "numerics/memory.h"
#include "numerics/partcontext.h"
#include "windows/shared/fillgaps.h"
#include "windows/shared/indexchoice.h"

namespace multivariate {

namespace {

// Similarities as such, all other indices as distances. Empty, with a notice, when the index fails.
num::TarrayDD shownMatrix(const num::TarrayDD &data, const num::ChosenIndex &index, num::Task &task) {
    const bool similarity = num::entryOf(index.id).rule == num::SimilarityRule::OneMinus
                         && index.id != num::SimilarityIndex::Mixed;
    num::PartContext part(task);
    num::TarrayDD matrix;
    if (num::checkMemory(2.0 * data.rows() * data.rows(), part)
        && index.matrix(similarity ? num::MatrixForm::Similarity : num::MatrixForm::Distance, data, matrix,
                        task.random(), part)) {
        task.takeNotices(part);
        return matrix;
    }
    task.notice(part.message());
    return {};
}

} // namespace

TsimilarityForm::TsimilarityForm() : Analysis("Similarity and distance indices") {
    simGrid = addGrid();
    placeOptionsAbove();
    corrCombo = choice("Similarity or distance index", indexItems({}), recomputes());
    showOnlyBusy();
}

std::optional<Tmyarray> TsimilarityForm::read() {
    auto array = getarray();
    if (array && array->numrows < 2) return refuse("At least 2 rows required");
    return array && checkrows(*array) ? array : std::nullopt;
}

void TsimilarityForm::compute() {
    const num::ChosenIndex index = askIndex(corrCombo->value(), data());
    fill({}); // a large matrix makes room for the next
    run([index](const Tmyarray &array, num::Task &task) { return shownMatrix(array.arr, index, task); },
        [this, index](num::TarrayDD matrix) {
            showRoles(coordinateRoles({&index, 1}, data().colnames));
            fill(std::move(matrix));
        });
}

void TsimilarityForm::fill(num::TarrayDD matrix) {
    const QStringList &names = data().rownames;
    if (!matrix.empty()) return simGrid->setTable(names, names, std::move(matrix), 8);
    simGrid->setPairs(names, [](int, int) { return ResultCell(); });
}

} // namespace multivariate
