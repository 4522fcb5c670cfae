#include "morphometrics/commands.h"

WindowCommands morphometricsCommands() { return {}; }
