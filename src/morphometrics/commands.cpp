#include "morphometrics/commands.h"

#include "morphometrics/landmarks/landmarkpca3dform.h"
#include "morphometrics/landmarks/landmarkpcaform.h"
#include "morphometrics/landmarks/landmarkregression3dform.h"
#include "morphometrics/landmarks/landmarkregressionform.h"
#include "morphometrics/landmarks/landmarktransformform.h"
#include "morphometrics/landmarks/procrustesform.h"
#include "morphometrics/landmarks/thinplateform.h"
#include "morphometrics/outlines/efaallometryform.h"
#include "morphometrics/outlines/efacoefficientsform.h"
#include "morphometrics/outlines/efapcaform.h"
#include "morphometrics/outlines/hangleform.h"

namespace morphometrics {

WindowCommands commands() {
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

} // namespace morphometrics
