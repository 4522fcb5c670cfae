// Reads the selected table of taxa by samples. Nothing, or false, after an error box when it can't be used.
#pragma once

#include "diversity/abundances.h"
#include "windows/selecteddata.h"

namespace diversity {

// Unknown values and those below 0 are absent taxa, as the window says.
Samples abundancesOf(const Tmyarray &array);
Samples abundancesOf(const Tcolumns &columns);

std::optional<Tmyarray> gettaxatable(const AtLeast &taxa, const AtLeast &samples = {}, ColumnUse use = {});

// The window names samples without any value, which may be spacers.
std::optional<Samples> getabundances(const AtLeast &taxa, const AtLeast &samples = {}, ColumnUse use = {});

bool areCountable(const Samples &samples);
bool areInhabited(const Samples &samples); // and countable

// For windows that count individuals, and cut off the fractions of abundances.
void warnOfFractions(const Samples &samples);

} // namespace diversity
