/*
 * Pairs the names of ten menu items with the windows they open, one window class for each. The
 * names are plain strings, which the compiler can't check against the menu, whereas a wrong class
 * name won't compile. A new window takes its header and one more line here.
 */
#include "diversity/commands.h"

#include "diversity/betaform.h"
#include "diversity/distinctnessform.h"
#include "diversity/indicesform.h"
#include "diversity/individualrarefactionform.h"
#include "diversity/permutationtestform.h"
#include "diversity/profilesform.h"
#include "diversity/quadratrichnessform.h"
#include "diversity/samplerarefactionform.h"
#include "diversity/sheform.h"
#include "diversity/ttestform.h"

namespace diversity {

WindowCommands commands() {
    return {
        {"MenuItemDivind", opens<TdiversityForm>},
        {"MenuItemQuadrat", opens<TquadratForm>},
        {"MenuItemBeta", opens<TbetadivForm>},
        {"MenuItemDistinct", opens<TdistinctForm>},
        {"MenuItemRarefactInd", opens<TrarefactForm>},
        {"MenuItemMaotau", opens<TsamprarefactForm>},
        {"MenuItemSHE", opens<TsheForm>},
        {"MenuItemComparediv", opens<TdivcompareForm>},
        {"MenuItemDiversityT", opens<TdivttestForm>},
        {"MenuItemDivprofiles", opens<TdivfamilyForm>},
    };
}

} // namespace diversity
