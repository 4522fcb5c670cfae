/*
 * Tests the peaks of a spectrum against red noise fitted to the same series. redfit() estimates
 * tau from the segments, sends the data and, on request, simulated noise through the same Wosa,
 * and derives the theoretical spectrum and its chi2 levels from tau and the area of the data's
 * spectrum. With simulations, correctBias then divides the power by the ratio of simulated to
 * theoretical power and reads the Monte Carlo levels. It needs power and gredth filled in first,
 * and runsAbout takes the power it has corrected.
 */
#include "timeseries/spectral/redfit.h"

#include "numerics/distributions/quantiles.h"
#include "numerics/memory.h"
#include "numerics/parallel.h"
#include "numerics/rounding.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "timeseries/spectral/persistence.h"

#include <complex>
#include <numbers>

namespace timeseries {

namespace {

constexpr int simulations = 1000;

// Noise of variance 1 and the persistence tau at the times t.
class RedNoise {
public:
    RedNoise(num::Values t, double tau) : kept(t.size()), fresh(t.size(), 1) {
        for (int i = 2; i <= t.size(); ++i) {
            // A longer gap keeps less of the value before. The squares of the two shares add up to
            // 1, which holds the variance at 1 whatever the step: a step of tau keeps 0.368 and
            // adds 0.930 of a deviate.
            kept[i] = std::exp(-(t[i] - t[i - 1]) / tau);
            fresh[i] = std::sqrt(1 - kept[i] * kept[i]);
        }
    }

    num::TarrayD makear1(num::ClockRandom &random) const {
        num::TarrayD red(kept.size());
        // Nothing precedes the first value, so it is a pure deviate with fresh[1] = 1. The series
        // thus has its full variance from the start and needs no run-in.
        double value = 0;
        for (int i = 1; i <= red.size(); ++i) red[i] = value = kept[i] * value + fresh[i] * random.gasdev();
        return red;
    }

private:
    num::TarrayD kept, fresh; // shares of the value before, and of a new deviate
};

void scaleToArea(num::MutableValues spectrum, double area) {
    const double factor = area / num::total(spectrum);
    for (double &power : spectrum) power *= factor;
}

num::TarrayD theoreticalSpectrum(double rho, int nout, double area) {
    // The frequencies run evenly from 0 at k = 1 to the highest at k = nout, so nout must be at
    // least 2. For rho = 0.5 the values fall from 3 to 1/3 before they are scaled.
    num::TarrayD spectrum(nout);
    for (int k = 1; k <= nout; ++k)
        spectrum[k] =
            (1 - rho * rho) / (1 - 2 * rho * std::cos(std::numbers::pi * (k - 1) / (nout - 1)) + rho * rho);
    scaleToArea(spectrum, area);
    return spectrum;
}

// The expected power of noise with the persistence tau, at the times t and the highest frequency.
double highestPower(num::Values t, double tau, double avgdt) {
    // `before` gathers the covariances of a value with its predecessors, each turned by the phase
    // of its lag. Carrying it from step to step makes one pass do for the double sum over pairs.
    std::complex<double> before = 0, covariances = 0;
    for (int i = 2; i <= t.size(); ++i) {
        const double step = t[i] - t[i - 1];
        before = (1.0 + before) * std::polar(std::exp(-step / tau), std::numbers::pi * step / avgdt);
        covariances += before;
    }
    return 1 + 2 * covariances.real() / t.size();
}

// p is the probability of exceeding the level, so the 95% level takes p = 0.05. The spectrum comes
// by value: gredth must stay unscaled for the next level.
num::TarrayD chi2Level(num::TarrayD spectrum, double dof, double p, num::Context &context) {
    const double factor = num::GETCHI2(dof, p, context) / dof;
    for (double &power : spectrum) power *= factor;
    return spectrum;
}

// The rows of `spectra` from the second on are the simulated ones.
void correctBias(num::TarrayDD &spectra, Redfit &result, num::Context &context) {
    const int nout = spectra.columns();
    const double area = num::total(spectra[1]);
    // gredth has the area of the data's spectrum too. Unless the simulated rows get it before they
    // are averaged, corr would also measure the overall strength of the noise.
    for (int row = 2; row <= spectra.rows(); ++row) scaleToArea(spectra[row], area);
    result.ci.fill(num::TarrayD(nout));
    num::inParallel(nout, context, [&](int k) {
        num::TarrayD column = spectra.column(k);
        // Entry 1 of the column is the data, so the view starts after it. Sorting reorders this
        // copy and leaves the spectra alone.
        const num::MutableValues simulated(column.begin() + 1, simulations);
        const double corr = num::mean(simulated) / result.gredth[k];
        if (corr == 0) return; // frequency 0 without a taper: no series has power there
        std::sort(simulated.begin(), simulated.end());
        result.power[k] /= corr;
        // In ascending order the 95% level is simulated value 950 of 1000. It is divided by corr
        // as the power is, so the two remain comparable.
        for (std::size_t i = 0; i < redfitPercents.size(); ++i)
            result.ci[i][k] = simulated[simulations * redfitPercents[i] / 100] / corr;
    });
}

Redfit::Runs runsAbout(num::Values power, num::Values background) {
    // A run ends where the power changes sides, and a value equal to the background counts as a
    // side of its own. For 128 values root is 8, and the interval is 53 to 76.
    int count = 1;
    for (int k = 2; k <= power.size(); ++k)
        count += (power[k] <=> background[k]) != (power[k - 1] <=> background[k - 1]);
    const double root = std::sqrt(power.size() / 2.0);
    return {count, num::roundToInt(std::pow(1.0088719 * root - 0.79557086, 2)),
            num::roundToInt(std::pow(0.9955133 * root + 0.75751462, 2))};
}

} // namespace

const char *redfitRefusal(const TimeSeries &series) {
    if (series.t.size() > 6000) return "Max N=6000 for REDFIT ";
    // Only neighbours are compared, so the times must be in order for this to find duplicates.
    if (std::ranges::adjacent_find(series.t) != series.t.end()) return "Duplicate time values not supported";
    return nullptr;
}

Redfit redfit(const TimeSeries &series, const RedfitOptions &options, num::Task &task) {
    const Wosa wosa(series.t, options.window, options.ofac, options.n50);
    // gettau needs segments of at least 5 values. The failure takes effect at the check below,
    // before segments are cut.
    if (wosa.nseg < 5) task.fail(tooFewValuesInSeries);
    const num::TarrayD x = detrendedValues(series, task);
    const int rows = options.mctest ? 1 + simulations : 1;
    if (task.failed() || !num::checkMemory(double(rows) * (2 * x.size() + wosa.nfreq), task)) return {};

    Redfit result;
    std::vector<TimeSeries> segments;
    for (int number = 1; number <= wosa.n50; ++number) segments.push_back(wosa.segment(x, number));
    result.tau = gettau(segments, wosa.avgdt, task);
    if (task.failed()) return {};

    const RedNoise noise(series.t, result.tau);
    // Row 1 is the data. Later rows are new noise at the same times, so uneven spacing distorts
    // their spectra in the way it distorts that of the data.
    const auto dataThenNoise = [&](int row) { return row == 1 ? x : noise.makear1(task.clockRandom()); };
    num::TarrayDD spectra = wosa.spectr(rows, dataThenNoise, task);
    if (task.stopAsked()) return {};

    result.freq = num::evenSteps(0, wosa.nfreq, wosa.df);
    // A copy, as correctBias changes the power while it still reads the rows of spectra.
    result.power = num::TarrayD(spectra[1]);
    result.gredth =
        theoreticalSpectrum(std::exp(-wosa.avgdt / result.tau), wosa.nfreq, num::total(spectra[1]));
    for (std::size_t i = 0; i < redfitPercents.size(); ++i)
        result.chi2[i] = chi2Level(result.gredth, wosa.getdof(), 1 - redfitPercents[i] / 100.0, task);
    // With p = 1 / nseg about one in nseg values passes by chance: 100 values to a segment make
    // this the 99% level.
    result.chi2.back() = chi2Level(result.gredth, wosa.getdof(), 1.0 / wosa.nseg, task);
    result.falseAlarm = 100 * (1 - 1.0 / wosa.nseg);
    result.bandwidth = wosa.winbw();
    if (!options.mctest) {
        // The yardstick has the same tau, number of values and average spacing, so the ratio shows
        // the effect of uneven steps alone.
        const num::TarrayD even = num::evenSteps(0, series.t.size(), wosa.avgdt);
        // From 1.3 on, twice as many false peaks pass the 99% level there.
        if (highestPower(series.t, result.tau, wosa.avgdt) > 1.3 * highestPower(even, result.tau, wosa.avgdt))
            task.notice("Uneven steps make the power at high frequencies too large: Monte Carlo corrects it");
        return result;
    }

    correctBias(spectra, result, task);
    // A taper, oversampling or overlapping segments would tie neighbouring values together, and
    // the interval for the runs holds for independent ones.
    if (options.window == WosaWindow::Rectangle && options.ofac == 1 && options.n50 == 1)
        result.runs = runsAbout(result.power, result.gredth);
    return result;
}

} // namespace timeseries
