#include "multivariate/commands.h"

WindowCommands multivariateCommands() { return {}; }
