/*
 * Ties the names of menu items to the windows of the models that they open. Each entry pairs a
 * name with an instance of `opens` for one form class, so a further window needs its header above
 * and a line in the table. The names are plain strings, which the compiler can't check against the
 * menu.
 */
#include "models/commands.h"

#include "models/abundanceform.h"
#include "models/curves/nonlinearform.h"
#include "models/curves/polynomialform.h"
#include "models/curves/sinusoidsform.h"
#include "models/curves/speciespackingform.h"
#include "models/curves/spiralform.h"
#include "models/linear/bivariateform.h"
#include "models/linear/glmform.h"
#include "models/linear/multipleform.h"
#include "models/linear/multivariateform.h"
#include "models/linear/multivariatemultipleform.h"
#include "models/mixtureform.h"
#include "models/smoothing/loessform.h"
#include "models/smoothing/smoothingsplineform.h"

namespace models {

// The table is built at each call and handed over by value, so the caller owns it.
WindowCommands commands() {
    return {
        {"MenuItemBivar", opens<TlinmodForm>},
        {"MenuItemMultivarReg", opens<TlinmultivarForm>},
        {"MenuItemMultiple", opens<TlinmultipleForm>},
        {"MenuItemMultimulti", opens<TlinmultimultiForm>},
        {"MenuItemGLM", opens<TglimForm>},
        {"MenuItemPolynomial", opens<TpolynomialForm>},
        {"MenuItemNonlinear", opens<TnonlinearForm>},
        {"MenuItemSinusoidal", opens<TsinusoidalForm>},
        {"MenuItemdeBoor", opens<TdeboorForm>},
        {"MenuItemLOESS", opens<TloessForm>},
        {"MenuItemAbundance", opens<TabundanceForm>},
        {"MenuItemSpeciespack", opens<TspeciespackForm>},
        {"MenuItemMixture", opens<TmixtureForm>},
        {"MenuItemSpiral", opens<TlogspiralForm>},
    };
}

} // namespace models
