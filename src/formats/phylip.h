// PHYLIP files of phylogenetics: a name of ten characters, then one character in each column.
#pragma once

#include "document/sheet.h"

Sheet readPhylip(QStringView text);
