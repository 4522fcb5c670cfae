/*
 * Declares the table of menu items and windows for diversity.
 */
#pragma once

#include "windows/commands.h"

namespace diversity {

WindowCommands commands();

} // namespace diversity
