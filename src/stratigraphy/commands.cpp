#include "stratigraphy/commands.h"

WindowCommands stratigraphyCommands() { return {}; }
