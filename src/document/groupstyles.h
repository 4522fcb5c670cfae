// The colours and symbols of rows, set group by group.
#pragma once

#include "document/edit.h"

struct GroupStyle {
    QString group, color, symbol;
};

// The style of each group of group column 1. What differs within a group shows as "Black" or "Dot".
QList<GroupStyle> groupStyles(const Sheet &sheet, const Tmyarray &selected);

// Writes this text into the attribute, colorColumn or symbolColumn, of each row of a group.
Sheet withGroupStyle(Sheet sheet, const Tmyarray &selected, int group, int attribute, const QString &text);
