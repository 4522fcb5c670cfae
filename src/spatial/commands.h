#pragma once

#include "windows/commands.h"

WindowCommands spatialCommands();
