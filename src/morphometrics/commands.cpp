#include "morphometrics/commands.h"

#include "morphometrics/efacacform.h"
#include "morphometrics/efacoeffform.h"
#include "morphometrics/efapcaform.h"
#include "morphometrics/hangleform.h"
#include "morphometrics/landlinreg3dform.h"
#include "morphometrics/landlinregform.h"
#include "morphometrics/landpca3dform.h"
#include "morphometrics/landpcaform.h"
#include "morphometrics/landtpsform.h"
#include "morphometrics/landtransform.h"
#include "morphometrics/procrustesform.h"

WindowCommands morphometricsCommands() {
    return {
        {"MenuItemProcrustes", opens<TprocrustesForm>},
        {"MenuItemLMtrans", opens<TlandtransForm>},
        {"MenuItemLm2dPCA", opens<TlandpcaForm>},
        {"MenuItemLm2dTPS", opens<TlandTPSForm>},
        {"MenuItemLm2dLinreg", opens<TlandlinregForm>},
        {"MenuItemLandPCA3D", opens<TlandPCA3DForm>},
        {"MenuItemLandlinreg3D", opens<Tlandlinreg3DForm>},
        {"MenuItemEFA2", opens<TefacoeffForm>},
        {"MenuItemEFAPCA", opens<TefaPCAForm>},
        {"MenuItemCAC", opens<TefaCACForm>},
        {"MenuItemHangle2", opens<ThangleForm>},
    };
}
