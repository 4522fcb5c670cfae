// The refusal of one column where values of several belong together row by row: its groups may be meant.
#pragma once

#include "windows/unfitselection.h"

namespace univariate {

inline QString stackedGroups(const QString &message) {
    const QString refusal = unfitColumns(message);
    return samplesAreGroups()
             ? refusal + ". \"Stack grouped rows into columns\" (Edit > Rearrange) gives each group a column"
             : refusal;
}

} // namespace univariate
