// The colours and symbols of rows, set group by group.
#pragma once

#include "document/edit.h"

struct GroupStyle {
    QString group, color, symbol;
};

// The style of each group of group column 1. What differs within a group shows as "Black" or "Dot".
QList<GroupStyle> groupStyles(const Sheet &sheet, const Tmyarray &selected);

// Gives the groups these styles; rows without a group keep theirs.
Sheet withGroupStyles(Sheet sheet, const Tmyarray &selected, const QList<GroupStyle> &styles);
