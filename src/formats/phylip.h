// PHYLIP files of phylogenetics: a name of ten characters, then one character in each column.
#pragma once

#include "document/sheet.h"
#include "formats/outcome.h"

Sheet readPhylip(QStringView text, Notices &notices);
