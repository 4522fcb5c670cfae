#include "spatial/commands.h"

#include "spatial/directional/circularcorrelationform.h"
#include "spatial/directional/circularonesampleform.h"
#include "spatial/directional/circulartwosamplesform.h"
#include "spatial/directional/sphericalform.h"
#include "spatial/maps/coordinatesform.h"
#include "spatial/maps/webmapform.h"
#include "spatial/patterns/alignmentsform.h"
#include "spatial/patterns/kerneldensityform.h"
#include "spatial/patterns/nearestneighboursform.h"
#include "spatial/patterns/patternlengthsform.h"
#include "spatial/patterns/quadratcountform.h"
#include "spatial/patterns/ripleyform.h"
#include "spatial/surfaces/autocorrelationform.h"
#include "spatial/surfaces/griddingform.h"

namespace spatial {

WindowCommands commands() {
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

} // namespace spatial
