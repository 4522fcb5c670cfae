#include "multivariate/tests/completecases.h"

std::optional<CompleteCases> getCompleteCases(const GroupDemands &demands) {
    const auto selected = getarray({.groups = demands.groupColumns});
    if (!selected) return std::nullopt;
    CompleteCases cases{withcompleterows(*selected)};
    cases.leftOut = selected->numrows - cases.numrows;
    if (!checkgroups(cases, demands)) return std::nullopt;
    return cases;
}

QString leftOutText(int rows) {
    return rows == 0 ? QString()
                     : "<br><b>Rows with unknown values left out:</b> " + QString::number(rows) + "<br>";
}
