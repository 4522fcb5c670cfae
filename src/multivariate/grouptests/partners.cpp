#include "multivariate/grouptests/partners.h"

#include "windows/selecteddata.h"
#include "windows/workspace.h"

namespace multivariate {

// Whether these rows would fill complete tables, below each other or sorted by object, in which some objects
// have lost only a part of their rows. Sorted by object, with none whole, the others are further tables.
static bool arePartsLeftOut(const num::TarrayI &groupnums, int groups, bool tableByTable) {
    const int objects = groupnums.size() / groups;
    if (groupnums.size() != objects * groups) return false;
    std::vector<int> groupOf(groups, noGroup); // of each table
    bool anyWhole = tableByTable, anyPart = false;
    for (int object = 0; object < objects; ++object) {
        int leftOut = 0;
        for (int table = 0; table < groups; ++table) {
            const int row = tableByTable ? table * objects + object : object * groups + table;
            const int group = groupnums[row + 1];
            if (group == noGroup)
                ++leftOut;
            else if (groupOf[table] == noGroup)
                groupOf[table] = group;
            else if (groupOf[table] != group)
                return false;
        }
        anyWhole |= leftOut == 0;
        anyPart |= leftOut > 0 && leftOut < groups;
    }
    return anyWhole && anyPart;
}

// Whether the rows without a group would be further tables of the same length.
static bool areTablesLeftOut(const num::TarrayI &groupnums, int objects) {
    if (groupnums.size() % objects != 0) return false;
    for (int row = 0; row < groupnums.size(); ++row)
        if (groupnums[row + 1] != groupnums[row / objects * objects + 1]) return false;
    return true;
}

bool arePartners(const num::TarrayI &groupnums, int groups) {
    int leftOut = 0;
    std::vector<int> kept;
    std::vector<std::vector<int>> before(groups); // for each row of a group: how many are left out above it
    for (const int group : groupnums)
        if (group == noGroup) {
            ++leftOut;
        } else {
            kept.push_back(group);
            before[group - 1].push_back(leftOut);
        }
    if (leftOut < groups) return true; // too few for an object of each table: the others don't have it

    const bool tableByTable = std::ranges::is_sorted(kept);
    const bool together = std::ranges::all_of(before, [&](const auto &rows) { // the left-out rows
        return std::ranges::all_of(rows, [&](int count) { return count == 0 || count == leftOut; });
    });
    if (tableByTable && together) return true;
    if (areTablesLeftOut(groupnums, static_cast<int>(kept.size()) / groups)) return true;
    if (arePartsLeftOut(groupnums, groups, tableByTable)) return false;

    for (std::vector<int> &rows : before) {
        const int beforeFirst = rows.front();
        for (int &count : rows) count -= beforeFirst;
    }
    if (tableByTable) // a table without left-out rows doesn't have these objects
        std::erase_if(before, [](const auto &rows) { return rows.back() == 0; });
    return std::ranges::all_of(before, [&](const auto &rows) { return rows == before[0]; });
}

bool checkpartners() {
    const Document &document = workspace().document;
    QString unreadable;
    const auto array = getarray(document.sheet(), document.selection(), withGroups, unreadable);
    if (!array || arePartners(array->group1nums, array->numgroups1)) return true;
    refuse(
        "It is unknown which rows belong together. Give the group \"?\" to the same objects in each table, "
        "or remove their rows");
    return false;
}

} // namespace multivariate
