#pragma once

#include "windows/commands.h"

namespace morphometrics {

WindowCommands commands();

} // namespace morphometrics
