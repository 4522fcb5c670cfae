#include "models/commands.h"

#include "models/abundanceform.h"
#include "models/deboorform.h"
#include "models/glimform.h"
#include "models/linmodform.h"
#include "models/linmultimultiform.h"
#include "models/linmultipleform.h"
#include "models/linmultivarform.h"
#include "models/loessform.h"
#include "models/logspiralform.h"
#include "models/mixtureform.h"
#include "models/nonlinearform.h"
#include "models/polynomialform.h"
#include "models/sinusoidalform.h"
#include "models/speciespackform.h"

WindowCommands modelsCommands() {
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
