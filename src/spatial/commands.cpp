#include "spatial/commands.h"

#include "spatial/circoneform.h"
#include "spatial/circtwoform.h"
#include "spatial/circularcorrelationform.h"
#include "spatial/coordtransform.h"
#include "spatial/googlemapsform.h"
#include "spatial/griddingform.h"
#include "spatial/kerneldensityform.h"
#include "spatial/neighbourform.h"
#include "spatial/patternlengthsform.h"
#include "spatial/pointalignform.h"
#include "spatial/quadratcountform.h"
#include "spatial/ripleyform.h"
#include "spatial/spatautocorrform.h"
#include "spatial/sphericalform.h"

WindowCommands spatialCommands() {
    return {
        {"MenuItemCircOne", opens<TcirconeForm>},
        {"MenuItemCircTwo", opens<TcircTwoForm>},
        {"MenuItemCircCorr", opens<TcircCorrForm>},
        {"MenuItemSpherical", opens<TsphericalForm>},
        {"MenuItemNeighbour", opens<TneighbourForm>},
        {"MenuItemRipley", opens<TripleyForm>},
        {"MenuItemCorrlength", opens<TcorrlengthForm>},
        {"MenuItemMST", opens<TmstForm>},
        {"MenuItemKerneldens", opens<Tkerneldens2DForm>},
        {"MenuItemPointalign", opens<TpointalignForm>},
        {"MenuItemQuadratcounts", opens<TquadratcountForm>},
        {"MenuItemSpatautocorr", opens<TspatautocorrForm>},
        {"MenuItemGridding", opens<TgriddingForm>},
        {"MenuItemCoordtrans", opens<TcoordtransForm>},
        {"MenuItemGoogleMaps", opens<TgooglemapsForm>, starts<TgooglemapsForm>},
    };
}
