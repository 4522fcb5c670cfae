/*
 * Folds event times at 500 trial periods and measures how strongly they gather at one phase.
 * eventSpectrum() first turns the times into shares of the span, so that real and simulated series
 * go through the same meanResultant(). The observed series gives length and direction at each
 * period. Simulated series of the same size then give a distribution of lengths for each period,
 * whose 95% point is the level. The periods must be complete before the simulations start, as
 * these read them.
 */
#include "timeseries/spectral/eventspectrum.h"

#include "numerics/resampling/repetition.h"
#include "numerics/sorting.h"
#include "timeseries/series.h"

#include <array>
#include <complex>
#include <numbers>

namespace timeseries {

namespace {

using Complex = std::complex<double>;

constexpr int specN = 500; // trial periods
constexpr int simulations = 1000;
constexpr double fullTurn = 2 * std::numbers::pi;

// Phases that are equal on paper differ by less, in turns.
constexpr double tolerance = 1e-9 / fullTurn;

constexpr int sectors = 1024;
const auto sectorStarts = [] {
    std::array<Complex, sectors> starts;
    for (int i = 0; i < sectors; ++i) starts[i] = std::polar(1.0, fullTurn * i / sectors);
    return starts;
}();

// As exact as sin and cos, and several times as fast. For less than a turn.
Complex pointOnCircle(double turns) {
    // The table covers whole sectors, which leaves an angle of at most 2 pi / 1024, about 0.006.
    // There the first terms left out of the two series are below double precision. A quarter turn
    // gives sector 256 and a remainder of 0.
    const int sector = std::min(static_cast<int>(turns * sectors), sectors - 1);
    const double a = (turns * sectors - sector) * (fullTurn / sectors), square = a * a;
    const double c = 1 - square * (0.5 - square * (1.0 / 24));
    const double s = a * (1 - square * (1.0 / 6 - square * (1.0 / 120)));
    const Complex &start = sectorStarts[sector];
    return {start.real() * c - start.imag() * s, start.imag() * c + start.real() * s};
}

// A value that rounding put just below a whole number counts as that number: 2.99999999999 gives
// 3. The caller must then raise the slightly negative phase to 0.
int wholeTurns(double turns) { return static_cast<int>(turns + tolerance); }

// The times are shares of the span, which holds the given number of cycles.
Complex meanResultant(num::Values times, double cycles, bool wrapping) {
    const int whole = wholeTurns(cycles);
    const double limit = cycles - whole - tolerance;
    // With 3.4 cycles, phases below 0.4 are passed four times and the others three times, so the
    // former weigh 3/4. A whole number of cycles makes the limit negative, and all phases weigh 1.
    const double weightBelow[] = {1, wrapping ? whole / (whole + 1.0) : 1};
    Complex sum;
    double weights = 0;
    for (const double time : times) {
        const double phase = std::max(0.0, time * cycles - wholeTurns(time * cycles));
        const double weight = weightBelow[phase < limit];
        sum += weight * pointOnCircle(phase);
        weights += weight;
    }
    return sum / weights;
}

// For shape 1 the events are uniform over the span and stay unsorted, as the resultant does not
// depend on their order. Other shapes add up gamma intervals from 0.
void simulate(num::TarrayD &times, int shape, num::Random &random) {
    if (shape == 1) {
        for (double &time : times) time = random.ran1();
        return;
    }
    times[1] = 0;
    for (int i = 2; i <= times.size(); ++i) times[i] = times[i - 1] + random.gamdev(shape);
    // The divisor is the last element, which is itself divided last. Another order would change it
    // too early.
    for (double &time : times) time /= times[times.size()];
}

} // namespace

EventSpectrum eventSpectrum(num::Values times, const EventSpectrumOptions &options, num::Task &task) {
    const int n = times.size();
    const double span = times[n] - times[1], interval = meanEventInterval(times, task);
    if (task.failed()) return {};
    num::TarrayD shares(times);
    for (double &time : shares) time = (time - times[1]) / span;

    EventSpectrum result;
    for (int k = 1; k <= specN; ++k) {
        // k = 500 gives a third of the span, and k = 1 is already one step above the mean
        // interval.
        const double period = k * ((span / 3 - interval) / specN) + interval;
        const Complex mean = meanResultant(shares, span / period, options.wrapping);
        result.periodvec.push_back(period);
        result.Rvec.push_back(std::abs(mean));
        // The angle lies within half a turn of 0, so the time may precede the first event. A
        // quarter turn at period 10 gives 2.5 after it.
        result.phasevec.push_back(std::arg(mean) / fullTurn * period + times[1]);
    }

    num::TarrayDD simulated(specN, simulations);
    // Has to match what simulate() draws: one number per event for shape 1, else as many as the
    // shape for each interval.
    const int draws = options.shape == 1 ? n : (n - 1) * options.shape;
    num::repeatInParallel(
        simulations, draws, task.random(), shares, task, [&](int s, num::Random &random, num::TarrayD &own) {
            simulate(own, options.shape, random);
            for (int k = 1; k <= specN; ++k)
                simulated[k][s] = std::abs(meanResultant(own, span / result.periodvec[k], options.wrapping));
        });
    // Takes the 950th smallest of the 1000 lengths, for each period by itself.
    for (int k = 1; k <= specN; ++k)
        result.sigvec.push_back(num::select(simulations * 95 / 100, simulated[k]));
    return result;
}

} // namespace timeseries
