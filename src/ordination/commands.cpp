/*
 * Binds each ordination menu item, by its name as a string, to the command that opens makes for
 * one window class, and returns the whole table by value. The compiler can't check the names, so a
 * misspelt one still builds. A new window needs its header included here and an entry of its own.
 */
#include "ordination/commands.h"

#include "ordination/calibration/analogsform.h"
#include "ordination/calibration/cabfacform.h"
#include "ordination/calibration/reconstructionform.h"
#include "ordination/ccaform.h"
#include "ordination/correspondenceform.h"
#include "ordination/dcaform.h"
#include "ordination/discriminantform.h"
#include "ordination/nmdsform.h"
#include "ordination/pcaform.h"
#include "ordination/pcoaform.h"
#include "ordination/plsform.h"
#include "ordination/seriationform.h"

namespace ordination {

WindowCommands commands() {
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

} // namespace ordination
