#pragma once

#include "windows/commands.h"

WindowCommands univariateCommands();
