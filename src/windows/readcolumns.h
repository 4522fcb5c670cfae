// The selection as a window has read it: what it is called, and whether the sheet still holds it.
#pragma once

#include "document/selection.h"

inline constexpr auto sheetHasChanged =
    "The sheet has changed since these data were read: select them and choose the command again";

class ReadColumns {
public:
    static ReadColumns selected();
    // Of these the numbers, so many columns of type Group, and what else is named.
    static ReadColumns used(int groupColumns, const QStringList &named = {});

    bool areUnchanged() const; // wherever they are in the sheet now
    bool areInPlace() const;   // the same, and nothing before them has moved

    QStringList numbers() const; // the names of the columns that hold some
    QStringList groups() const;
    QString rows() const; // "only 4 rows, 8 to 11"; empty when the columns were read whole
    // Split where others of their kind, numbers or not, stand between two of them in the sheet.
    QList<QStringList> neighbours(const QStringList &names) const;

private:
    Sheet sheet{0, 0};
    Selection selection;
    Selection::Bounds bounds; // of the selection in that sheet
    int groupColumns = 0;
};
