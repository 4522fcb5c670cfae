/*
 * Links the names of menu items to the windows of the time series module. The result is a table
 * built anew at each call, in which an entry pairs a name with the instance of `opens` for one
 * form class. No form is named anywhere else here, so a further window needs its header above and
 * an entry below.
 */
#include "timeseries/commands.h"

#include "timeseries/arma/armaform.h"
#include "timeseries/correlation/autoassociationform.h"
#include "timeseries/correlation/autocorrelationform.h"
#include "timeseries/correlation/crosscorrelationform.h"
#include "timeseries/correlation/mantelcorrelogramform.h"
#include "timeseries/datesform.h"
#include "timeseries/filters/firfilterform.h"
#include "timeseries/filters/smoothersform.h"
#include "timeseries/insolation/insolationform.h"
#include "timeseries/mannkendallform.h"
#include "timeseries/markovform.h"
#include "timeseries/pointeventsform.h"
#include "timeseries/runsform.h"
#include "timeseries/spectral/eventspectrumform.h"
#include "timeseries/spectral/multitaperform.h"
#include "timeseries/spectral/periodogramform.h"
#include "timeseries/spectral/redfitform.h"
#include "timeseries/spectral/shorttimefourierform.h"
#include "timeseries/spectral/walshform.h"
#include "timeseries/spectral/waveletform.h"
#include "timeseries/spectral/waveletunequalform.h"

namespace timeseries {

// The compiler checks the form types but not the keys, which are plain strings: a misspelt one
// still builds. Names of keys and classes need not resemble each other, as with MenuItemSimple and
// TspectralForm, so go by the pairing when looking for the window behind an item.
WindowCommands commands() {
    return {
        {"MenuItemSimple", opens<TspectralForm>},
        {"MenuItemRedfit", opens<TredfitForm>},
        {"MenuItemMultitaper", opens<TmultitaperForm>},
        {"MenuItemWalsh", opens<TwalshForm>},
        {"MenuItemSTFT", opens<TstftForm>},
        {"MenuItemWavelets", opens<TwaveletForm>},
        {"MenuItemWaveletUnequal", opens<TwaveletUnequalForm>},
        {"MenuItemPointSpectrum", opens<TpointspectrumForm>},
        {"MenuItemAutocorr", opens<TautocorrForm>},
        {"MenuItemAutoassoc", opens<TautoassocForm>},
        {"MenuItemCrosscorr", opens<TcrosscorrForm>},
        {"MenuItemMantelcorr", opens<TmantelcorrForm>},
        {"MenuItemRuns", opens<TrunsForm>},
        {"MenuItemMannKendall", opens<TmannkendallForm>},
        {"MenuItemPointevents", opens<TpointeventsForm>},
        {"MenuItemMarkov", opens<TmarkovForm>},
        {"MenuItemARMA", opens<TarmaForm>},
        {"MenuItemSmooth", opens<TsmoothForm>},
        {"MenuItemFilter", opens<TfilterForm>},
        {"MenuItemInsolation", opens<TinsolationForm>},
        {"MenuItemTimetrans", opens<TtimetransForm>},
    };
}

} // namespace timeseries
