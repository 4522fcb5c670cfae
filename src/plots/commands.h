#pragma once

#include "windows/commands.h"

namespace plots {

WindowCommands commands();

} // namespace plots
