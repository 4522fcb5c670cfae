// The line that says which data a window shows, and what the columns were taken for: "data: a to d, groups:
// site", "x: brainwt, y: bodywt".
#pragma once

#include "document/handover.h"
#include "windows/readcolumns.h"

#include <QLabel>

struct ColumnRole {
    QString role;
    QStringList columns; // of neighbours the first and the last are named
};

struct ColumnRoles {
    QList<ColumnRole> columns; // none: they all are "data"
    QString remark = {};       // what else their order decides, such as `inRowOrder`
};

// Shows them on the window that reads the selection or shows its results at this moment, in the place of the
// former ones.
void showRoles(const QList<ColumnRole> &roles, const QString &remark = {});
void showRoles(const QStringList &roles, const QStringList &columns, const QString &remark = {}); // one each
// Each set of columns has these roles: "x: A, y: B, x: C, y: D".
void showRolesInSets(const QStringList &roles, const QStringList &columns);
void showRolesInSets(const QStringList &roles, const Tcolumns &columns);

// For a `OneLineLabel`. The Group columns that were used follow by themselves, unless a role is "groups".
QString rolesLine(const QList<ColumnRole> &roles, const QString &remark = {}, const ReadColumns &read = {});

// Remarks of several windows.
inline constexpr auto inRowOrder = "rows are taken in their order";
inline constexpr auto pairedInOrder = "rows are paired in their order";
inline constexpr auto timeRunsDown = "time runs from the first row to the last";

// One line of text, however narrow the window; what has no room is in the tool tip.
class OneLineLabel : public QLabel {
    Q_OBJECT

public:
    OneLineLabel();

    void setLine(const QString &line);
    const QString &line() const { return whole; }

private:
    void resizeEvent(QResizeEvent *event) override;
    void fit();

    QString whole;
};
