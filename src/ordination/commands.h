/*
 * Declares the one function that hands out the ordination menu's commands.
 */
#pragma once

#include "windows/commands.h"

namespace ordination {

WindowCommands commands();

} // namespace ordination
