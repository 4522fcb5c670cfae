#include "timeseries/commands.h"

#include "timeseries/armaform.h"
#include "timeseries/autoassocform.h"
#include "timeseries/autocorrform.h"
#include "timeseries/crosscorrform.h"
#include "timeseries/filterform.h"
#include "timeseries/insolationform.h"
#include "timeseries/mannkendallform.h"
#include "timeseries/mantelcorrform.h"
#include "timeseries/markovform.h"
#include "timeseries/multitaperform.h"
#include "timeseries/pointeventsform.h"
#include "timeseries/pointspectrumform.h"
#include "timeseries/redfitform.h"
#include "timeseries/runsform.h"
#include "timeseries/smoothform.h"
#include "timeseries/spectralform.h"
#include "timeseries/stftform.h"
#include "timeseries/timetransform.h"
#include "timeseries/walshform.h"
#include "timeseries/waveletform.h"
#include "timeseries/waveletunequalform.h"

WindowCommands timeseriesCommands() {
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
