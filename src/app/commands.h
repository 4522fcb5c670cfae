#pragma once

#include "windows/commands.h"

WindowCommands appCommands(); // of all folders
