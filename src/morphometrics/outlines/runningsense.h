// Whether outlines run alike. In elliptic Fourier and Hangle analysis one that runs the other way round looks
// like another shape.
#pragma once

#include "morphometrics/outlines/hangle.h"

#include <QString>

namespace morphometrics {

// A line that names the fewer ones, else empty. Outlines that cross themselves may run either way.
QString runningOtherWay(const std::vector<NamedOutline> &outlines);

} // namespace morphometrics
