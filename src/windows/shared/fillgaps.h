// For analyses that need a value in every cell. False after an error box when a column or a row has
// none at all.
#pragma once

#include "document/wording.h"

// Checks only the rows, for distances: by some indices an empty row equals every other.
bool checkrows(const Tmyarray &array, const QString &advice = pleaseRemove);

bool checkvariables(const Tmyarray &array);

// Fills unknown cells with the means of their columns, and says so in a notice.
bool fillgaps(Tmyarray &array, CellsOf cells = CellsOf::Measurements);
