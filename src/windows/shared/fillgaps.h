// For analyses that need a value in every cell. False after an error box when a column or a row has
// none at all.
#pragma once

#include "document/handover.h"

bool checkvariables(const Tmyarray &array);
bool fillgaps(Tmyarray &array); // with the means of their columns
