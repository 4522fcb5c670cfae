/*
 * Fits a constant plus sinusoids of known periods by linear least squares, and searches for good
 * periods beforehand when none are given. The search is greedy: each round picks the period that
 * lowers the remaining sum of squares most, then removes its waves from the residuals, so later
 * rounds depend on earlier ones. The fit then solves for all the coefficients together, using only
 * the periods. Both measure x from its smallest value, which keeps the angles small and gives the
 * phases a common origin.
 */
#include "models/curves/sinusoids.h"

#include "numerics/distributions/distributions.h"
#include "numerics/fitting/leastsquares.h"
#include "numerics/resampling/repetition.h"

#include <cmath>
#include <numbers>

namespace models {

namespace {

double angle(double elapsed, double period) { return 2 * std::numbers::pi / period * elapsed; }

// Holds what the components found so far leave of y, so that trying one more costs a few passes over it.
class PeriodSearch {
public:
    PeriodSearch(const Points &points, Phase phase)
        : n(points.size()),
          phase(phase),
          range(rangeOf(points.x)),
          elapsed(less(points.x, range.lower)),
          residuals(points.y) {
        // The constant is settled first, so the residuals start as deviations from the mean and no
        // trial is credited with the offset.
        settle(TarrayD(n, 1));
    }

    // Tries a coarse grid over all periods, then a fine one between the neighbours of the best
    // coarse trial. The chosen waves are taken out of the residuals before returning, so every
    // call changes what the next one finds.
    double search(num::Context &context) {
        constexpr int fineTrials = 1000;
        const int coarseTrials = std::max(1000, n);
        const auto coarse = [&](int i) {
            // Trials are evenly spaced in frequency, not in period, starting at one cycle over the
            // whole range. With n = 101 and 1000 trials, i = 500 gives range / 26. As coarseTrials
            // is at least n, the divisor stays above 0.5 even for i = -1, which the fine grid uses
            // when the peak is 0.
            return (range.upper - range.lower) / (1 + (n / 2.0 - 0.5) * i / coarseTrials);
        };
        const int peak = best(coarseTrials, coarse, context);
        const auto fine = [&](int j) { // the peak itself comes first
            // Putting the peak at j = 0 means the fine grid cannot do worse than the coarse one,
            // and a tie keeps the peak.
            return j == 0 ? coarse(peak)
                          : std::lerp(coarse(peak + 1), coarse(peak - 1), (j - 1.0) / fineTrials);
        };
        const double period = fine(best(fineTrials + 1, fine, context));
        Waves waves{TarrayD(n), TarrayD(n)};
        fill(waves, period);
        settle(waves.cosine);
        settle(waves.sine);
        return period;
    }

private:
    struct Waves {
        TarrayD cosine, sine;
    };

    // What is left of a wave below this sum of squares, the final fit would leave out.
    double negligible() const { return 1e-9 * n; }

    void fill(Waves &waves, double period) const {
        const double frequency = angle(1, period);
        for (int i = 1; i <= n; ++i) {
            const double at = frequency * elapsed[i], cosine = std::cos(at), sine = std::sin(at);
            // The wave that the phase rules out is filled with zeros, so gain() and settle() need
            // no special case: its squares count as negligible.
            waves.cosine[i] = phase == Phase::sines ? 0 : cosine;
            waves.sine[i] = phase == Phase::cosines ? 0 : sine;
        }
    }

    // Gram-Schmidt: makes the wave orthogonal to those already settled, scales it to unit length
    // and takes it out of the residuals. The second pass removes what rounding left after the
    // first. A wave that is nearly a combination of earlier ones is dropped, since scaling it up
    // would only magnify rounding errors.
    void settle(TarrayD wave) {
        for (int pass = 0; pass < 2; ++pass)
            for (const TarrayD &unit : settled) takeOut(wave, unit);
        const double squares = dot(wave, wave);
        if (!(squares > negligible())) return;
        for (double &value : wave) value /= std::sqrt(squares);
        takeOut(residuals, wave);
        settled.push_back(std::move(wave));
    }

    // By how much the waves would lower the sum of squares.
    double gain(const Waves &waves) const {
        const auto &[c, s] = waves;
        double cc = dot(c, c), cs = dot(c, s), ss = dot(s, s), cy = dot(c, residuals), sy = dot(s, residuals);
        // The waves' products are corrected for the settled units instead of changing the waves
        // themselves. cy and sy need no correction, because the residuals are already orthogonal
        // to every unit.
        for (const TarrayD &unit : settled) {
            const double cu = dot(c, unit), su = dot(s, unit);
            cc -= cu * cu;
            cs -= cu * su;
            ss -= su * su;
        }
        // Eliminating with the larger of the two squares avoids dividing by a wave that has nearly
        // vanished.
        if (cc < ss) {
            std::swap(cc, ss);
            std::swap(cy, sy);
        }
        if (!(cc > negligible())) return 0;
        // One elimination step on the 2 by 2 normal equations. With cc = 4, cs = 2, ss = 3, cy = 8
        // and sy = 5, ss becomes 2 and sy becomes 1, so the gain is 64 / 4 + 1 / 2 = 16.5.
        ss -= cs * cs / cc;
        sy -= cs * cy / cc;
        return cy * cy / cc + (ss > negligible() ? sy * sy / ss : 0);
    }

    // The first of the trials 0, 1, ... with the largest gain.
    template <class Period> int best(int trials, Period period, num::Context &context) const {
        TarrayD gains(trials);
        num::repeatInParallel(
            trials, Waves{TarrayD(n), TarrayD(n)}, context, [](Waves &) {},
            [&](int k, Waves &waves) {
                fill(waves, period(k - 1));
                gains[k] = gain(waves);
            });
        // The result counts from 0, matching the k - 1 passed to period above.
        return static_cast<int>(std::max_element(gains.begin(), gains.end()) - gains.begin());
    }

    const int n;
    const Phase phase;
    // Must stay declared before elapsed, whose initialiser reads range.lower: members are
    // initialised in the order of declaration.
    const num::Interval range;
    const TarrayD elapsed;
    TarrayD residuals;
    std::vector<TarrayD> settled; // orthonormal
};

} // namespace

double Sinusoid::amplitude() const { return std::hypot(cosine, sine); }
double Sinusoid::phase() const { return std::atan2(sine, cosine); }

double SinusoidFit::operator()(double x) const {
    double sum = offset;
    for (const auto &[period, cosine, sine] : components)
        sum += cosine * std::cos(angle(x - origin, period)) + sine * std::sin(angle(x - origin, period));
    return sum;
}

num::CurveSteps SinusoidFit::curvepoints(num::Interval range, int least) const {
    constexpr double eachWave = 20, most = 1e5;
    double count = least;
    for (const Sinusoid &component : components)
        count = std::max(count, eachWave * (range.upper - range.lower) / std::abs(component.period));
    // The cap is applied while the count is still a double, because a very short period could give
    // a number too large for an int.
    return num::withLogSteps(evenlySpaced(range, static_cast<int>(std::min(count, most))));
}

SinusoidFit fitSinusoids(const Points &points, Values periods, Phase phase, num::Context &context,
                         bool periodsSearched) {
    const int n = points.size(), ma = coefficientCount(periods.size(), phase);
    SinusoidFit fit;
    fit.origin = rangeOf(points.x).lower;
    // The basis order is constant, then cosine and sine for each period, skipping the one the
    // phase excludes. The loop that reads the coefficients back must keep the same order.
    const auto func = [&](double x, num::MutableValues basis) {
        int j = 0;
        basis[++j] = 1;
        for (double period : periods) {
            if (phase != Phase::sines) basis[++j] = std::cos(angle(x - fit.origin, period));
            if (phase != Phase::cosines) basis[++j] = std::sin(angle(x - fit.origin, period));
        }
    };
    const auto solved = num::svdfit<double>(points.x, points.y, ma, func, context);
    // Without a solution the fit has no components and its statistics stay unavailable.
    if (solved.a.empty()) return fit;

    int j = 0;
    fit.offset = solved.a[++j];
    for (double period : periods) {
        Sinusoid &component = fit.components.emplace_back(Sinusoid{period});
        if (phase != Phase::sines) component.cosine = solved.a[++j];
        if (phase != Phase::cosines) component.sine = solved.a[++j];
    }
    const int df = solved.rank - 1; // few different x determine fewer coefficients
    fit.chisq = solved.chisq;
    fit.akaike = akaikeDeviance(solved.chisq, points.y)
               + akaikePenalty(df + (periodsSearched ? periods.size() : 0), n);
    // When all y are equal there is no variation to explain, so r2 and p are left unavailable.
    if (allEqual(points.y)) return fit;
    fit.r2 = solved.r2;
    // The F test needs at least one residual degree of freedom. Two free components at full rank
    // give df = 4, so at least 6 points are needed for a p value.
    if (df > 0 && n > df + 1 && !num::isMissing(solved.F))
        fit.p = num::pFisher(std::max(solved.F, 0.0), df, n - df - 1);
    return fit;
}

TarrayD searchPeriods(const Points &points, int components, Phase phase, num::Context &context) {
    PeriodSearch search(points, phase);
    TarrayD periods(components);
    for (double &period : periods) period = search.search(context);
    return periods;
}

} // namespace models
