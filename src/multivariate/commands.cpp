#include "multivariate/commands.h"

#include "multivariate/anosimform.h"
#include "multivariate/boxmform.h"
#include "multivariate/clusterform.h"
#include "multivariate/genestatform.h"
#include "multivariate/kmeansform.h"
#include "multivariate/manovaform.h"
#include "multivariate/mantelform.h"
#include "multivariate/multinormform.h"
#include "multivariate/neighjoinform.h"
#include "multivariate/pairhotelform.h"
#include "multivariate/permanovaform.h"
#include "multivariate/similarityform.h"
#include "multivariate/simperform.h"
#include "multivariate/twowayanosimform.h"
#include "multivariate/twowaypermanovaform.h"

WindowCommands multivariateCommands() {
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
