// Commas that may separate thousands, though the program reads them as decimal commas.
#pragma once

#include "document/sheet.h"

// Names the columns in which all commas may separate thousands and which don't stand in the sheet `before`.
// Empty without any, and where the comma is the user's own decimal separator.
QString thousandsWarning(const Sheet &sheet, const Sheet &before = Sheet());
