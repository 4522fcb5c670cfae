/*
 * Carries what the columns were taken for to the line that a window shows. The showRoles calls
 * hand their roles to the current NoticeTaker; rolesLine turns such roles and the columns read
 * into one text, and OneLineLabel cuts its text to the width it has.
 */
#include "windows/columnroles.h"

#include "document/wording.h"
#include "windows/notices.h"
#include "windows/textview.h"

void showRoles(const QList<ColumnRole> &roles, const QString &remark) {
    // Without a current taker that accepts roles, the call does nothing.
    if (const NoticeTaker *taker = NoticeTaker::current(); taker && taker->takeRoles)
        taker->takeRoles({roles, remark});
}

void showRoles(const QStringList &roles, const QStringList &columns, const QString &remark) {
    QList<ColumnRole> each;
    for (qsizetype i = 0; i < std::min(roles.size(), columns.size()); ++i)
        each.append({roles[i], {columns[i]}});
    showRoles(each, remark);
}

void showRolesInSets(const QStringList &roles, const QStringList &colnames) {
    // Whole sets are added, so x, y for three columns gives x, y, x, y; showRoles drops the
    // surplus.
    QStringList each;
    while (each.size() < colnames.size()) each += roles;
    showRoles(each, colnames);
}

void showRolesInSets(const QStringList &roles, const Tcolumns &columns) {
    QStringList names;
    for (const Tcolumn &column : columns.columnlist) names.append(column.name);
    showRolesInSets(roles, names);
}

// "a", "a and b", "a to d", "a, c and f to h"
static QString namesOf(const QStringList &columns, const ReadColumns &read) {
    QStringList parts;
    for (const QStringList &run : read.neighbours(columns)) {
        const QString first = named(run.first().simplified()), last = named(run.last().simplified());
        if (run.size() > 2)
            parts.append(first + " to " + last);
        else
            parts += run.size() == 2 ? QStringList{first, last} : QStringList{first};
    }
    // takeLast needs at least one part; rolesLine skips roles without names.
    const QString last = parts.takeLast();
    return parts.isEmpty() ? last : parts.join(", ") + " and " + last;
}

QString rolesLine(const QList<ColumnRole> &roles, const QString &remark, const ReadColumns &read) {
    QList<ColumnRole> all = roles;
    if (all.isEmpty()) all.append({"data", read.numbers()});
    QStringList groups = read.groups();
    // A role called "groups" empties this list, and its entry is then skipped below; other roles
    // strike out just the columns they name.
    for (const ColumnRole &role : roles)
        groups.removeIf(
            [&](const QString &name) { return role.role == "groups" || role.columns.contains(name); });
    all.append({"groups", groups});

    QStringList columns;
    for (const auto &[role, names] : all)
        if (!names.isEmpty()) columns.append(role + ": " + namesOf(names, read));
    QStringList parts{columns.join(", "), read.rows(), remark};
    parts.removeAll(QString());
    return parts.join("; ");
}

OneLineLabel::OneLineLabel() {
    setTextFormat(Qt::PlainText);
    // Ignored keeps a long text from widening the window.
    setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    hide();
}

void OneLineLabel::setLine(const QString &line) {
    if (line == whole) return;
    whole = line;
    setVisible(!line.isEmpty());
    fit();
}

void OneLineLabel::resizeEvent(QResizeEvent *event) {
    QLabel::resizeEvent(event);
    fit();
}

void OneLineLabel::fit() {
    // Starts from the whole line, not from the text shown, so that a wider label regains what was
    // cut.
    const QString fitting = fontMetrics().elidedText(whole, Qt::ElideRight, width());
    setText(fitting);
    setToolTip(fitting == whole ? QString() : plainToolTip(whole));
}
