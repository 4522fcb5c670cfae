// How far the user's table reaches in the sheet.
#pragma once

#include "document/sheet.h"

// The last row and column with data or with a name of the user's own.
Sheet::Extent tableExtent(const Sheet &sheet);
