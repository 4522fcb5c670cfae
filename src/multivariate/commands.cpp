#include "multivariate/commands.h"

#include "multivariate/clustering/classicalform.h"
#include "multivariate/clustering/kmeansform.h"
#include "multivariate/clustering/neighbourjoiningform.h"
#include "multivariate/sequencestatsform.h"
#include "multivariate/similarityform.h"
#include "multivariate/tests/anosimform.h"
#include "multivariate/tests/boxmform.h"
#include "multivariate/tests/manovaform.h"
#include "multivariate/tests/mantelform.h"
#include "multivariate/tests/normalityform.h"
#include "multivariate/tests/pairedhotellingform.h"
#include "multivariate/tests/permanovaform.h"
#include "multivariate/tests/simperform.h"
#include "multivariate/tests/twowayanosimform.h"
#include "multivariate/tests/twowaypermanovaform.h"

namespace multivariate {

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
