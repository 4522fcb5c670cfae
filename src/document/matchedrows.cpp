#include "document/matchedrows.h"

#include "document/numbertext.h"
#include "document/refusals.h"
#include "document/wording.h"

#include <QHash>
#include <QSet>

namespace {

bool differ(const QString &a, const QString &b) {
    const auto isKnown = [](const QString &label) { return !label.isEmpty() && label != "?"; };
    return a != b && isKnown(a) && isKnown(b);
}

QString shareRow(const QString &what, const QString &a, const QString &b) {
    return what + ' ' + a + " and " + b + " share a row now. ";
}

struct Groups {
    QString name;                          // of their column
    std::vector<std::vector<int>> members; // the grid rows of each
    qsizetype rows = 0;                    // in all
};

// Nothing when the column doesn't tell which rows belong together. It does when each label is in a group only
// once, and most are in most groups.
std::optional<QString> mispairedBy(const Sheet &sheet, int column, const Groups &groups) {
    const bool isName = column == rowNameColumn;
    const QString key = isName ? "name" : nameOrPlace(sheet, column);
    const qsizetype count = std::ssize(groups.members), mostLabels = 4 * groups.rows / (3 * count);
    QHash<QStringView, std::size_t> lastGroups; // with these labels, counted from 1
    lastGroups.reserve(mostLabels);
    QString message;
    for (std::size_t group = 0; group < groups.members.size(); ++group)
        for (std::size_t i = 0; i < groups.members[group].size(); ++i) {
            const QString &label = sheet.cell(groups.members[group][i], column);
            if (std::exchange(lastGroups[label], group + 1) == group + 1) return {};
            if (lastGroups.size() > mostLabels) return {};
            if (group == 0 || i >= groups.members[group - 1].size() || !message.isEmpty()) continue;
            const QString &neighbour = sheet.cell(groups.members[group - 1][i], column);
            if (differ(neighbour, label)) message = shareRow(isName ? "Rows" : key, neighbour, label);
        }
    if (message.isEmpty()) return message;
    message += "To pair by " + key + ", undo this, ";
    if (const auto missing = static_cast<int>(lastGroups.size() * count - groups.rows); missing > 0)
        message += "add rows with \"?\" for " + counted(missing, "missing pair") + " of " + key + " and "
                 + groups.name + ", ";
    return message + (isName ? "copy the names into a column, sort by that" : "sort by " + key)
         + " and stack again";
}

} // namespace

QString mispairedGroups(const Sheet &sheet, const Tmyarray &selected) {
    if (selected.numgroups1 < 2) return {};
    Groups groups{selected.group1name, std::vector<std::vector<int>>(selected.numgroups1)};
    for (int i = 1; i <= selected.numrows; ++i) {
        if (selected.group1nums[i] == noGroup) continue;
        groups.members[selected.group1nums[i] - 1].push_back(selected.firstrow + i - 1);
        ++groups.rows;
    }
    QString message;
    const int last = sheet.used().column;
    for (int column = rowNameColumn; column <= last; ++column) {
        if (selected.numcolumns == 1 && column == selected.datacolnums[1]) continue; // the values themselves
        const auto found = mispairedBy(sheet, column, groups);
        if (found && found->isEmpty()) return {}; // they are paired by this one
        if (found && message.isEmpty()) message = *found;
    }
    return message;
}

// They tell it when equal ones stand together, about `size` of each.
QString mixedSets(const QStringList &labels, int size, const QString &what) {
    const auto isZero = [](const QString &label) { return readNumber(label) == 0; };
    if (std::ranges::count_if(labels, isZero) > size) return {}; // they count a rare species
    const qsizetype mostLabels = 3 * labels.size() / (2 * size);
    QSet<QStringView> earlier;
    earlier.reserve(mostLabels);
    QString mixed;
    for (int i = 0; i < labels.size(); ++i) {
        if (i > 0 && !differ(labels[i - 1], labels[i])) continue;
        if (earlier.contains(labels[i])) return {};
        earlier.insert(labels[i]);
        if (earlier.size() > mostLabels) return {};
        if (i % size != 0 && mixed.isEmpty()) mixed = shareRow(what, labels[i - 1], labels[i]);
    }
    if (mixed.isEmpty()) return {};
    return mixed + "Where values are missing, undo this and insert \"?\" in their place";
}
