#include "diversity/commands.h"

#include "diversity/betadivform.h"
#include "diversity/distinctform.h"
#include "diversity/divcompareform.h"
#include "diversity/diversityform.h"
#include "diversity/divfamilyform.h"
#include "diversity/divttestform.h"
#include "diversity/quadratform.h"
#include "diversity/rarefactform.h"
#include "diversity/samprarefactform.h"
#include "diversity/sheform.h"

WindowCommands diversityCommands() {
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
