// Removes the size of the specimens from distances measured on them, so that their shape remains.
#pragma once

#include "document/edit.h"

enum class SizeRemoval {
    IsometricBurnaby,  // without the first principal component
    AllometricBurnaby, // the same for logarithms
    AllometricStandard // as if column 1 had its mean everywhere
};

EditResult removeSize(const Sheet &sheet, const Tmyarray &selected, SizeRemoval method);
