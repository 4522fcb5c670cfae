/*
 * Joins the command lists of the eleven folders into the one that main() gives to the main window.
 * A folder has to be in this sum for its commands to get there.
 */
#include "app/commands.h"

#include "diversity/commands.h"
#include "models/commands.h"
#include "morphometrics/commands.h"
#include "multivariate/commands.h"
#include "ordination/commands.h"
#include "plots/commands.h"
#include "scripting/commands.h"
#include "spatial/commands.h"
#include "stratigraphy/commands.h"
#include "timeseries/commands.h"
#include "univariate/commands.h"

WindowCommands appCommands() {
    return plots::commands() + univariate::commands() + ordination::commands() + multivariate::commands()
         + models::commands() + diversity::commands() + timeseries::commands() + spatial::commands()
         + morphometrics::commands() + stratigraphy::commands() + scripting::commands();
}
