/*
 * Declares the table of commands that open this module's windows.
 */
#pragma once

#include "windows/commands.h"

namespace timeseries {

WindowCommands commands();

} // namespace timeseries
