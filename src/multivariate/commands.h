#pragma once

#include "windows/commands.h"

WindowCommands multivariateCommands();
