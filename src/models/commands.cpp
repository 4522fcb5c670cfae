#include "models/commands.h"

WindowCommands modelsCommands() { return {}; }
