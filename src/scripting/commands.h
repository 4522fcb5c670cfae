/*
 * Declares the list of commands for the scripting windows.
 */
#pragma once

#include "windows/commands.h"

namespace scripting {

WindowCommands commands();

} // namespace scripting
