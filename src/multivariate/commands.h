/*
 * Declares the table that links multivariate menu items to their windows.
 */
#pragma once

#include "windows/commands.h"

namespace multivariate {

WindowCommands commands();

} // namespace multivariate
