/*
 * Declares the function that supplies the menu commands of the models.
 */
#pragma once

#include "windows/commands.h"

namespace models {

WindowCommands commands();

} // namespace models
