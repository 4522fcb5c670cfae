#include "windows/columnroles.h"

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

static QString namesOf(QStringList columns) {
    columns.removeDuplicates(); // stacked groups have the same columns
    const auto named = [](const QString &name) {
        return name.trimmed().isEmpty() ? "an unnamed column" : name.simplified();
    };
    if (columns.size() < 2) return named(columns.value(0));
    return named(columns.first()) + (columns.size() == 2 ? " and " : " to ") + named(columns.last());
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
