/*
 * Builds the list that links command names to the windows of this namespace. Every entry pairs a
 * string with opens instantiated for one form class, so the class is fixed at compile time while
 * the name is plain text that the compiler cannot check. The form headers are included to supply
 * those class types. A new window takes two changes here, its header above and its pair in the
 * list.
 */
#include "univariate/commands.h"

#include "univariate/anova/ancovaform.h"
#include "univariate/anova/anovaform.h"
#include "univariate/anova/repeatedmeasuresform.h"
#include "univariate/anova/twowayanovaform.h"
#include "univariate/anova/twowaynoreplicationform.h"
#include "univariate/anova/twowayrepeatedmeasuresform.h"
#include "univariate/combineerrorsform.h"
#include "univariate/correlation/correlationform.h"
#include "univariate/correlation/intraclassform.h"
#include "univariate/counts/contingencyform.h"
#include "univariate/counts/mantelcochranform.h"
#include "univariate/counts/multipleproportionsform.h"
#include "univariate/counts/proportionform.h"
#include "univariate/counts/riskoddsform.h"
#include "univariate/samples/fandtform.h"
#include "univariate/samples/normalityform.h"
#include "univariate/samples/onesampleform.h"
#include "univariate/samples/twosampleform.h"
#include "univariate/samples/twosamplepairedform.h"
#include "univariate/summaryform.h"
#include "univariate/survivalform.h"

namespace univariate {

WindowCommands commands() {
    // The names follow no common pattern, so they cannot be derived from the class: MenuItem1
    // opens TfandtForm, and twowayrepmeasMenuItem puts its parts the other way round from
    // MenuItemTwoway. Each name occurs once.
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

} // namespace univariate
