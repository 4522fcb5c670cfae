// Commas and points that may separate thousands, though the program reads them as decimal separators.
#pragma once

#include "document/sheet.h"

// Names the columns in which all commas, or points where the user's decimal separator is a comma, may
// separate thousands, and which don't stand in the sheet `before`. Empty without any.
QString thousandsWarning(const Sheet &sheet, const Sheet &before = Sheet());
