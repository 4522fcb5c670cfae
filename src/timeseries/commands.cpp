#include "timeseries/commands.h"

WindowCommands timeseriesCommands() { return {}; }
