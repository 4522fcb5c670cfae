/*
 * Declares the table that links the stratigraphic menu items to windows.
 */
#pragma once

#include "windows/commands.h"

namespace stratigraphy {

WindowCommands commands();

} // namespace stratigraphy
