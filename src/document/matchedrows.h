// Whether what belongs together, such as the rows of one subject, shares a row when the data get another
// shape. Labels tell it. Each gives a warning with what to do, or nothing.
#pragma once

#include "document/handover.h"

// For groups put side by side: their first rows, their second ones ...
QString mispairedGroups(const Sheet &sheet, const Tmyarray &selected);

// For every `size` rows or columns, with these labels, put into one row.
QString mixedSets(const QStringList &labels, int size, const QString &what);
