#include "windows/columnroles.h"

#include "document/wording.h"
#include "windows/notices.h"
#include "windows/textview.h"

void showRoles(const QList<ColumnRole> &roles, const QString &remark) {
    if (const NoticeTaker *taker = NoticeTaker::current(); taker && taker->takeRoles)
        taker->takeRoles(rolesLine(roles, remark));
}

void showRoles(const QStringList &roles, const QStringList &columns, const QString &remark) {
    QList<ColumnRole> each;
    for (qsizetype i = 0; i < std::min(roles.size(), columns.size()); ++i)
        each.append({roles[i], {columns[i]}});
    showRoles(each, remark);
}

void showRolesInSets(const QStringList &roles, const QStringList &colnames) {
    QStringList each, names;
    for (qsizetype i = 0; i < colnames.size(); i += roles.size()) {
        const QStringList set = colnames.mid(i, roles.size());
        if (i > 0 && set == names.first(roles.size())) continue; // stacked groups have the same columns
        each += roles;
        names += set;
    }
    showRoles(each, names);
}

void showRolesInSets(const QStringList &roles, const Tcolumns &columns) {
    QStringList names;
    for (const Tcolumn &column : columns.columnlist) names.append(column.name);
    showRolesInSets(roles, names);
}

static QString namesOf(QStringList columns) {
    columns.removeDuplicates(); // stacked groups have the same columns
    const QString first = named(columns.first().simplified());
    if (columns.size() == 1) return first;
    return first + (columns.size() == 2 ? " and " : " to ") + named(columns.last().simplified());
}

QString rolesLine(const QList<ColumnRole> &roles, const QString &remark) {
    QStringList parts;
    for (const auto &[role, columns] : roles)
        if (!columns.isEmpty()) parts.append(role + ": " + namesOf(columns));
    const QString line = parts.join(", ");
    return line.isEmpty() || remark.isEmpty() ? line + remark : line + "; " + remark;
}

RolesLabel::RolesLabel() {
    setTextFormat(Qt::PlainText);
    setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    hide();
}

void RolesLabel::setLine(const QString &line) {
    if (line == whole) return;
    whole = line;
    setVisible(!line.isEmpty());
    fit();
}

void RolesLabel::resizeEvent(QResizeEvent *event) {
    QLabel::resizeEvent(event);
    fit();
}

void RolesLabel::fit() {
    const QString fitting = fontMetrics().elidedText(whole, Qt::ElideRight, width());
    setText(fitting);
    setToolTip(fitting == whole ? QString() : plainToolTip(whole));
}
