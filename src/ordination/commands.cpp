#include "ordination/commands.h"

#include "ordination/cabfacform.h"
#include "ordination/cabfacreconform.h"
#include "ordination/ccaform.h"
#include "ordination/correspondform.h"
#include "ordination/detrendform.h"
#include "ordination/discrimform.h"
#include "ordination/matform.h"
#include "ordination/nmdsform.h"
#include "ordination/pcaform.h"
#include "ordination/pcoform.h"
#include "ordination/plsform.h"
#include "ordination/seriationform.h"

WindowCommands ordinationCommands() {
    return {
        {"MenuItemPCA", opens<TpcaForm>},
        {"MenuItemPCoA", opens<TpcoForm>},
        {"MenuItemNMDS", opens<TnmdsForm>},
        {"MenuItemCA", opens<TcorrespondForm>},
        {"MenuItemDetrend", opens<TdetrendForm>},
        {"MenuItemCCA", opens<TccaForm>},
        {"MenuItemSeriation", opens<TseriationForm>},
        {"MenuItemDiscrim", opens<TdiscrimForm>},
        {"MenuItemPLS", opens<TplsForm>},
        {"MenuItemCABFAC", opens<TcabfacForm>},
        {"MenuItemMAT", opens<TMATForm>},
        {"MenuItemCabRecon", opens<TcabfacreconForm>},
    };
}
