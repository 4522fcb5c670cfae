#include "morphometrics/commands.h"

#include "morphometrics/efaallometryform.h"
#include "morphometrics/efacoefficientsform.h"
#include "morphometrics/efapcaform.h"
#include "morphometrics/hangleform.h"
#include "morphometrics/landmarkpca3dform.h"
#include "morphometrics/landmarkpcaform.h"
#include "morphometrics/landmarkregression3dform.h"
#include "morphometrics/landmarkregressionform.h"
#include "morphometrics/landmarktransformform.h"
#include "morphometrics/procrustesform.h"
#include "morphometrics/thinplateform.h"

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
