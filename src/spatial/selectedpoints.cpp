/*
 * Reads the selection as points, with or without z, and passes on nothing when a check fails. The
 * readers build on one another: pairsOr checks the two columns, getpoints shows their roles, and
 * getpointswitharea also tests the box.
 */
#include "spatial/selectedpoints.h"

#include "windows/columnroles.h"

namespace spatial {

namespace {

std::optional<DataRows> pairsOr(const QString &notTwo) {
    return getpairs(notTwo, "Equal number of values in the two columns required",
                    {2, "More than one value pair must be given"});
}

} // namespace

std::optional<DataRows> getanglepairs() { return pairsOr("Two columns not selected"); }

std::optional<DataRows> getpoints() {
    auto points = pairsOr("Two columns must be selected");
    if (points) showRoles({"x", "y"}, points->colnames);
    return points;
}

std::optional<DataRows> getpointswitharea() {
    auto points = getpoints();
    // isnormal turns down an area of 0, and also one that is infinite, not a number or too small
    // for full precision.
    if (points && !std::isnormal(PatternBox::around(patternOf(*points)).area())) return refuse("Zero area");
    return points;
}

std::optional<DataRows> getpointswithz(const QString &notThree, const AtLeast &rows) {
    auto points = gettriples(notThree, rows);
    if (points) showRoles({"x", "y", "z"}, points->colnames);
    return points;
}

} // namespace spatial
