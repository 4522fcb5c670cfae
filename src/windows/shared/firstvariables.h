// Where the user types how many of the first columns have a role of their own, only those of numbers count.
// The window names the ones taken when others may have been counted, too.
#pragma once

#include "document/handover.h"

// The columns of text in the selection that may be meant as variables. Of those in front, one holds the
// groups of the rows, and one their names.
QList<int> uncountedColumns(const Tmyarray &array);

// "Only columns of numbers count as environmental variables: Depth, pH"; empty when no other column stands
// before the last of them.
QString variablesTaken(const QString &kind, int count, const Tmyarray &array, const QList<int> &uncounted);
