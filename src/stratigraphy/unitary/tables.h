// The tables of a complete computation. Long ones keep the result and work out their cells when looked at.
#pragma once

#include "stratigraphy/unitary/markgrid.h"
#include "stratigraphy/unitary/unitary.h"

#include <memory>

namespace stratigraphy::unitary {

using SharedResult = std::shared_ptr<const Result>;
using SharedSectionPairs = std::shared_ptr<const std::vector<SectionPair>>;

QString cliqueName(const Result &result, int clique); // its number and label

void fillsecsimgrid(ResultGrid &grid, const SharedSectionPairs &pairs, const QStringList &sectionNames);

void cooccurfillgrid(ResultGrid &grid, const SharedResult &result);
void fillvirtualedges(ResultGrid &grid, const SharedResult &result);
void filltaxfreqgrid(ResultGrid &grid, const Result &result,
                     const QStringList &dictionaryNames); // may be none
void filldiachrongrid(ResultGrid &grid, const Result &result);
void fillcontrasgrid(ResultGrid &grid, const SharedResult &result);
void fillstatsgrid(ResultGrid &grid, const Result &result);
void longestfillgrid(ResultGrid &grid, const Result &result);
void fillcherrygrid(ResultGrid &grid, const Result &result); // dead ends and islands
void fillunmergedgrid(ResultGrid &grid, const Result &result);
void fillcorrtable(ResultGrid &grid, const Result &result, const QStringList &sectionNames);
void uareprofillgrid(MarkGrid &grid, const Result &result);
void fillrealarcsgrid(ResultGrid &grid, const Result &result);

// The youngest association, or the last clique, stands at the top. `names`: of the taxa.
MarkTable uaTable(const Result &result, const QStringList &names, bool sorted, bool discontinuities);
MarkTable cliqueTable(const Result &result, const QStringList &names);
MarkTable sectionTable(const Result &result, const num::TarrayII &codes); // [association][section]: 0, 1 or 2

} // namespace stratigraphy::unitary
