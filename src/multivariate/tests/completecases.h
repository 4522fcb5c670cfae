// The rows without missing values, for the tests that rest on covariances.
#pragma once

#include "windows/selecteddata.h"

struct CompleteCases : Tmyarray {
    int leftOut = 0;
};

// The demands are made of the rows that are left.
std::optional<CompleteCases> getCompleteCases(const GroupDemands &demands);

// The end of a result text; empty when no row is left out.
QString leftOutText(int rows);
