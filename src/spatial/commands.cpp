#include "spatial/commands.h"

WindowCommands spatialCommands() { return {}; }
