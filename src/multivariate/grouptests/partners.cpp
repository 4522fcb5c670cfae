#include "multivariate/grouptests/partners.h"

#include "windows/selecteddata.h"
#include "windows/workspace.h"

namespace multivariate {

bool arePartners(const num::TarrayI &groupnums, int groups) {
    int leftOut = 0;
    std::vector<std::vector<int>> before(groups); // for each row of a group: how many are left out above it
    for (const int group : groupnums)
        if (group == noGroup)
            ++leftOut;
        else
            before[group - 1].push_back(leftOut);
    if (leftOut < groups) return true; // too few for an object of each table: the others don't have it

    for (std::vector<int> &rows : before) {
        const int beforeFirst = rows.front();
        for (int &count : rows) count -= beforeFirst;
    }
    return std::ranges::all_of(before, [&](const auto &rows) { return rows == before[0]; });
}

bool checkpartners() {
    const Document &document = workspace().document;
    QString unreadable;
    const auto array = getarray(document.sheet(), document.selection(), withGroups, unreadable);
    if (!array || arePartners(array->group1nums, array->numgroups1)) return true;
    refuse(
        "It is unknown which rows belong together. Give the group \"?\" to the same objects in each table, "
        "or remove its rows");
    return false;
}

} // namespace multivariate
