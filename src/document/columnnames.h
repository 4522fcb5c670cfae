// Which names of columns the user has given.
#pragma once

#include "document/sheet.h"

// No name, or one that Darv gives to new columns: a letter, "c7", a running number, "AB" after "AA".
bool hasDefaultName(const Sheet &sheet, int column);
