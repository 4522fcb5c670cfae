// What the windows of elliptic Fourier analysis read, and how they name what they compute.
#pragma once

#include "windows/selecteddata.h"

namespace morphometrics {

// Rows of equally many points, at least ten, all known.
std::optional<Tmyarray> getoutlines();

QStringList coefficientNames(int harmonics);

} // namespace morphometrics
