// The colours of the units of the international geological time scale.
#pragma once

#include "document/argb.h"

#include <QString>

namespace stratigraphy {

// White for any other name, also for one in other letter case.
Argb zonecolor(const QString &name);

} // namespace stratigraphy
