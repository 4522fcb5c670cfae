// The data file that Darv wrote before it had column types and row colours as rows and columns.
#pragma once

#include "document/sheet.h"

bool isOldNative(QStringView text);
Sheet readOldNative(QStringView text);
