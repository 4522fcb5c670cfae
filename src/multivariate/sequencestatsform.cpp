#include "multivariate/sequencestatsform.h"

#include "windows/notices.h"
#include "windows/shared/fillgaps.h"

namespace multivariate {

TgenestatForm::TgenestatForm() : Analysis("Genetic sequence statistics") {
    statGrid = addGrid();
    statGrid->hideHeaders();
    statGrid->setUndefined("Undefined");
    resize(420, 460);
}

std::optional<Tmyarray> TgenestatForm::read() {
    auto array = getarray(byPlace);
    return array && checkrows(*array) ? array : std::nullopt;
}

void TgenestatForm::compute() {
    run([](const Tmyarray &array, num::Task &task) { return sequenceStatistics(array.arr, task); },
        [this](const SequenceStatistics &statistics) {
            if (statistics.onlyByGaps > 0)
                notice("Sites that only gaps make polymorphic: " + QString::number(statistics.onlyByGaps));
            fill(statistics);
        });
}

void TgenestatForm::fill(const SequenceStatistics &statistics) {
    const std::pair<const char *, double> means[] = {
        {"Average gap", statistics.gaps},
        {"Average A", statistics.bases[0]},
        {"Average T or U", statistics.bases[1]},
        {"Average C", statistics.bases[2]},
        {"Average G", statistics.bases[3]},
        {"Average p dist", statistics.p},
        {"Av. Jukes-Cantor d", statistics.jukesCantor},
        {"Max Jukes-Cantor d", statistics.maxJukesCantor},
        {"Av. transitions (P)", statistics.transitions},
        {"Av. transversions (Q)", statistics.transversions},
        {"R=P/Q", statistics.transitions / statistics.transversions},
    };
    statGrid->setSize(13, 2);
    statGrid->setRow(0, {"Total length", data().numcolumns});
    statGrid->setRow(1, {"Polymorphic sites", statistics.polymorphic});
    int row = 2;
    for (const auto &[label, value] : means) statGrid->setRow(row++, {label, {value, 4}});
}

} // namespace multivariate
