// Two-way analysis of variance with replication (Sokal and Rohlf 1995). Crossed factors get sums of squares
// of type II: each factor after the other, the interaction after both.
#pragma once

#include "univariate/anova/tukey.h"

#include <optional>

namespace univariate {

// Known values with their levels of the factors A and B, which are numbered from 1 without gaps.
struct TwoFactorData {
    num::TarrayD values;
    num::TarrayI a, b;
};

struct DesignCell : SizedMean {
    int a = 0, b = 0;
};
num::Vector<DesignCell> designCells(const TwoFactorData &data); // those with values, by A and then by B

enum class TwoWayModel { fixed, random, nested }; // nested: B within A

struct VarianceComponents {
    double a = 0, b = 0, interaction = 0, error = 0;
};

struct CellComparison : TukeyComparison {
    DesignCell first, second;
};

struct TwoWayAnova {
    bool emptyCells = false; // between crossed factors: nothing below then
    bool orthogonal = true;  // else the levels' means of one crossed factor also differ by the other
    VarianceSource a, b, interaction, within, total;
    std::optional<VarianceComponents> components; // of a balanced design with random effects

    // Comparisons between plain means, for crossed factors.
    TukeyTable levelsOfA, levelsOfB;
    num::Vector<CellComparison> cells; // that share a level
};

// Fails without replication or without variance within the cells.
TwoWayAnova twoanova(const TwoFactorData &data, TwoWayModel model, num::Context &context);

} // namespace univariate
