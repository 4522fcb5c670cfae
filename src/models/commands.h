#pragma once

#include "windows/commands.h"

WindowCommands modelsCommands();
