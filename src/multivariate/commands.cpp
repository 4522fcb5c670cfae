/*
 * Ties the names of menu items to functions that open the windows of this part of the program. The
 * headers of the forms are included because opens is instantiated with each form's type. A new
 * window therefore needs its header here, unless one of these already declares it, and an entry in
 * the table.
 */
#include "multivariate/commands.h"

#include "multivariate/clustering/classicalform.h"
#include "multivariate/clustering/kmeansform.h"
#include "multivariate/clustering/neighbourjoiningform.h"
#include "multivariate/grouptests/anosimform.h"
#include "multivariate/grouptests/boxmform.h"
#include "multivariate/grouptests/manovaform.h"
#include "multivariate/grouptests/mantelform.h"
#include "multivariate/grouptests/normalityform.h"
#include "multivariate/grouptests/pairedhotellingform.h"
#include "multivariate/grouptests/permanovaform.h"
#include "multivariate/grouptests/simperform.h"
#include "multivariate/grouptests/twowayanosimform.h"
#include "multivariate/grouptests/twowaypermanovaform.h"
#include "multivariate/sequencestatsform.h"
#include "multivariate/similarityform.h"

namespace multivariate {

// The names are plain strings that the compiler can't check, and they follow no single pattern:
// MenuPairhotel lacks the Item of the others, and MenuItemtwowayANOSIMnorep has a small t. Copy
// them exactly.
WindowCommands commands() {
    return {
        {"MenuItemClassicCluster", opens<TclusterForm>},
        {"MenuItemNeighbourJoin", opens<TneighjoinForm>},
        {"MenuItemKmeans", opens<TkmeansForm>},
        {"MenuItemMultinorm", opens<TmultinormForm>},
        {"MenuItemBoxM", opens<TboxmForm>},
        {"MenuItemMANOVA", opens<TmanovaForm>},
        {"MenuItemOneANOSIM", opens<TanosimForm>},
        {"MenuItemOnePermanova", opens<TpermanovaForm>},
        {"MenuItemTwoANOSIM", opens<TtwowayanosimForm>},
        {"MenuItemtwowayANOSIMnorep", opens<TtwowayanosimNorepForm>},
        {"MenuItemTwoPermanova", opens<TtwowaypermanovaForm>},
        {"MenuItemMantel", opens<TmantelForm>},
        {"MenuItemSimper", opens<TsimperForm>},
        {"MenuPairhotel", opens<TpairhotelForm>},
        {"MenuItemSimilarity", opens<TsimilarityForm>},
        {"MenuItemGenetic", opens<TgenestatForm>},
    };
}

} // namespace multivariate
