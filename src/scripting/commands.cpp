#include "scripting/commands.h"

WindowCommands scriptingCommands() { return {}; }
