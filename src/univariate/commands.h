/*
 * Declares the function that lists this namespace's commands with their windows.
 */
#pragma once

#include "windows/commands.h"

namespace univariate {

WindowCommands commands();

} // namespace univariate
