#pragma once

#include "windows/commands.h"

namespace spatial {

WindowCommands commands();

} // namespace spatial
