#include "diversity/commands.h"

WindowCommands diversityCommands() { return {}; }
