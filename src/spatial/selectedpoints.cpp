#include "spatial/selectedpoints.h"

namespace spatial {

namespace {

std::optional<DataRows> pairsOr(const QString &notTwo) {
    return getpairs(notTwo, "Equal number of values in the two columns required",
                    {2, "More than one value pair must be given"});
}

} // namespace

std::optional<DataRows> getanglepairs() { return pairsOr("Two columns not selected"); }

std::optional<DataRows> getpoints() { return pairsOr("Two columns must be selected"); }

std::optional<DataRows> getpointswitharea() {
    auto points = getpoints();
    if (points && !std::isnormal(PatternBox::around(patternOf(*points)).area())) return refuse("Zero area");
    return points;
}

} // namespace spatial
