// The line on the columns of windows that take two of them for each group: "x: a and c, y: b and d".
#pragma once

#include "windows/columnroles.h"
#include "windows/selecteddata.h"

namespace univariate {

inline void showGroupRoles(const QString &first, const QString &second, const num::Vector<DataRows> &groups) {
    ColumnRole roles[] = {{first, {}}, {second, {}}};
    for (const DataRows &group : groups)
        for (int i : {0, 1}) roles[i].columns.append(group.colnames[i]);
    for (ColumnRole &role : roles) role.columns.removeDuplicates(); // all groups may have one x
    showRoles({roles[0], roles[1]});
}

} // namespace univariate
