// The sheet for other programs, with its attributes, in files that Darv doesn't read back whole.
#pragma once

#include "document/sheet.h"

QByteArray writeText(const Sheet &sheet);     // columns padded with blanks
QByteArray writeRichText(const Sheet &sheet); // a table
