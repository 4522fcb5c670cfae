// The lines about a table that was selected with its totals or means, which count as data then. Empty when
// there are none, or when the numbers are so few or small that it may be chance.
#pragma once

#include "document/handover.h"

void warnOfTotals(const num::TarrayDD &table); // with both lines
QString totalsInLastRow(const num::TarrayDD &table);
QString totalsInLastRow(const Tcolumns &columns); // which must all reach it
QString totalsInLastColumn(const num::TarrayDD &table);
