// A data file that begins with "." and is only read: its cells are parted by blanks or TABs, and a numbered
// prefix of a name gives the column's type, or the row's colour and symbol.
#pragma once

#include "document/sheet.h"
#include "formats/outcome.h"

bool isOldNative(QStringView text);
Sheet readOldNative(QStringView text, Notices &notices);
