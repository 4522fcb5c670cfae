#include "univariate/commands.h"

#include "univariate/ancovaform.h"
#include "univariate/anovaform.h"
#include "univariate/combineerrorsform.h"
#include "univariate/contingencyform.h"
#include "univariate/correlationform.h"
#include "univariate/fandtform.h"
#include "univariate/intraclassform.h"
#include "univariate/mantelcochranform.h"
#include "univariate/multiplepropform.h"
#include "univariate/normalityform.h"
#include "univariate/onesampleform.h"
#include "univariate/onewayrepmeasform.h"
#include "univariate/proportionform.h"
#include "univariate/riskoddsform.h"
#include "univariate/summaryform.h"
#include "univariate/survivalform.h"
#include "univariate/twosampleform.h"
#include "univariate/twosamplepairedform.h"
#include "univariate/twowayanovaform.h"
#include "univariate/twowaynoreplicationform.h"
#include "univariate/twowayrepmeasform.h"

WindowCommands univariateCommands() {
    return {
        {"MenuUnisummary", opens<TunisummaryForm>},
        {"MenuItemOnesample", opens<TonesampleForm>},
        {"MenuTwosample", opens<TtwosampleForm>},
        {"MenuItem1", opens<TfandtForm>},
        {"MenuTwosamplePaired", opens<TtwosamplepairedForm>},
        {"MenuItemANOVAs", opens<TANOVAForm>},
        {"MenuItemRepmeas", opens<TonewayRepmeasForm>},
        {"MenuItemTwoway", opens<TtwowayANOVAForm>},
        {"MenuItemTwowayNorep", opens<TtwowaynorepForm>},
        {"twowayrepmeasMenuItem", opens<TtwowayrepmeasForm>},
        {"MenuItemANCOVA", opens<TancovaForm>},
        {"MenuItemCorr", opens<TcorrelationForm>},
        {"MenuItemIntraclass", opens<TintraclassForm>},
        {"MenuItemNormality", opens<TnormalityForm>},
        {"MenuItemContingency", opens<TcontingencyForm>},
        {"MenuItemMantelCochran", opens<TmantelcochranForm>},
        {"MenuItemRisk", opens<TriskoddsForm>},
        {"MenuItemProportion", opens<TproportionForm>},
        {"MenuItemMultipleProps", opens<TmultiplePropForm>},
        {"MenuItemSurvival", opens<TsurvivalForm>},
        {"MenuItemErrors", opens<TcombineerrorsForm>},
    };
}
