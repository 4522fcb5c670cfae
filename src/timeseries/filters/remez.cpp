/*
 * Designs a linear-phase filter by the Remez exchange, which spreads the weighted error evenly
 * over the bands. A dense grid covers the bands, and r + 1 of its points serve as extremals. Each
 * pass fits a cosine polynomial through them, measures the error on the whole grid and takes its
 * peaks as the next extremals. When the peaks are equal in size, the polynomial is sampled to give
 * the taps, and these are tested against the original bands.
 */
#include "timeseries/filters/remez.h"

#include <cmath>
#include <numbers>

namespace timeseries {

namespace {

using std::numbers::pi;

struct GridPoint {
    double frequency, desired, weight;
    int band;
};
using Grid = std::vector<GridPoint>;
using Extremals = std::vector<int>; // positions in the grid

Grid CreateDenseGrid(int r, const std::vector<FilterBand> &bands) {
    Grid grid;
    for (int band = 0; band < std::ssize(bands); ++band) {
        const auto &[low, high, desired, weight] = bands[band];
        // Points lie 1 / (32r) apart. With r = 34 a band from 0 to 0.1 gets 109 of them, and the
        // last is then moved onto the upper edge, where the error often peaks.
        const int count = std::max(1, static_cast<int>(32 * r * (high - low) + 0.5));
        for (int i = 0; i < count; ++i) grid.push_back({low + i * 0.5 / (16 * r), desired, weight, band});
        grid.back().frequency = high;
    }
    return grid;
}

// Evenly spaced, but a band that they would skip takes the nearest: without it a constant fits them all.
Extremals InitialGuess(int r, const Grid &grid) {
    const int last = static_cast<int>(grid.size()) - 1;
    Extremals ext;
    for (int i = 0; i <= r; ++i) ext.push_back(i * last / r);
    for (int i = 1; i <= r; ++i) {
        const int skipped = grid[ext[i - 1]].band + 1;
        if (grid[ext[i]].band <= skipped) continue;
        // Works because the grid is built band by band, so the band numbers ascend.
        const auto points = std::ranges::equal_range(grid, skipped, {}, &GridPoint::band);
        const int middle = static_cast<int>(points.begin() - grid.begin() + std::ssize(points) / 2);
        // The first and last extremals never move. Between positions 30 and 60, a skipped band at
        // 40 to 44 has its middle at 42, which is nearer to 30, so that one moves.
        const bool lowerMoves = i == r || (i > 1 && middle - ext[i - 1] < ext[i] - middle);
        ext[lowerMoves ? i - 1 : i] = middle;
    }
    return ext;
}

// The cosine polynomial whose weighted errors at the extremals are delta with alternating signs, in
// barycentric form.
struct Approximation {
    // The cosines of the extremal frequencies, the values to pass through there, and the
    // barycentric weights.
    std::vector<double> x, y, ad;
    double delta = 0;

    double ComputeA(double frequency) const {
        const double xc = std::cos(2 * pi * frequency);
        double numerator = 0, denominator = 0;
        for (std::size_t i = 0; i < x.size(); ++i) {
            // Close to a node the quotient below would divide by almost 0, and the value there is
            // known anyway.
            if (std::abs(xc - x[i]) < 1e-7) return y[i];
            const double share = ad[i] / (xc - x[i]);
            numerator += share * y[i];
            denominator += share;
        }
        return numerator / denominator;
    }
};

double barycentricWeight(const std::vector<double> &x, std::size_t i) {
    // 35 nodes give a stride of 3. The factor 2 below keeps the product from shrinking; it scales
    // all weights alike and cancels in the quotients that use them.
    const std::size_t stride = (x.size() - 2) / 15 + 1; // mixes large and small factors
    double product = 1;
    for (std::size_t j = 0; j < stride; ++j)
        for (std::size_t k = j; k < x.size(); k += stride)
            if (k != i) product *= 2 * (x[i] - x[k]);
    // The product is 0 when two nodes coincide, as they do after Search has filled up a short
    // list.
    return 1 / (product == 0 ? 0.00001 : product);
}

Approximation CalcParms(const Grid &grid, const Extremals &ext) {
    const auto sign = [](std::size_t i) { return i % 2 ? -1 : 1; };
    Approximation a;
    for (const int g : ext) a.x.push_back(std::cos(2 * pi * grid[g].frequency));
    double numerator = 0, denominator = 0;
    for (std::size_t i = 0; i < ext.size(); ++i) {
        a.ad.push_back(barycentricWeight(a.x, i));
        numerator += a.ad[i] * grid[ext[i]].desired;
        denominator += sign(i) * a.ad[i] / grid[ext[i]].weight;
    }
    // Chosen so that a polynomial with r coefficients can pass through all r + 1 points.
    a.delta = numerator / denominator;
    // The weighted error becomes delta with its sign: at weight 5 and delta 0.01 the value misses
    // by 0.002.
    for (std::size_t i = 0; i < ext.size(); ++i)
        a.y.push_back(grid[ext[i]].desired - sign(i) * a.delta / grid[ext[i]].weight);
    return a;
}

std::vector<double> CalcError(const Grid &grid, const Approximation &approximation) {
    std::vector<double> E;
    for (const GridPoint &point : grid)
        E.push_back(point.weight * (point.desired - approximation.ComputeA(point.frequency)));
    return E;
}

bool isExtremal(const std::vector<double> &E, std::size_t i) {
    const double sign = E[i] > 0 ? 1 : -1, size = sign * E[i];
    // Written this way round so that an error that is not a number is refused along with 0.
    if (!(size > 0)) return false;
    if (i + 1 == E.size()) return size > sign * E[i - 1];
    // Strict on one side alone, so equal neighbours count once: in 1, 3, 3, 2 the second 3 is
    // taken.
    return size > sign * E[i + 1] && (i == 0 || size >= sign * E[i - 1]);
}

// Which to give up when there are `surplus` too many.
Extremals::iterator weakest(Extremals &found, int surplus, const std::vector<double> &E) {
    const auto smaller = [&](int a, int b) { return std::abs(E[a]) < std::abs(E[b]); };
    const auto twin =
        std::ranges::adjacent_find(found, [&](int a, int b) { return (E[a] > 0) == (E[b] > 0); });
    // Of two neighbours with the same sign the smaller goes, which brings back the alternation.
    if (twin != found.end()) return std::min_element(twin, twin + 2, smaller);
    // Dropping an end leaves the signs alternating, while dropping an inner point would leave a
    // pair of equal signs.
    if (surplus == 1) return smaller(found.back(), found.front()) ? found.end() - 1 : found.begin();
    return std::ranges::min_element(found, smaller);
}

Extremals Search(int r, const std::vector<double> &E) {
    Extremals found;
    for (int i = 0; i < std::ssize(E) && std::ssize(found) <= 2 * r; ++i)
        if (isExtremal(E, i)) found.push_back(i);
    for (int surplus = static_cast<int>(found.size()) - (r + 1); surplus > 0; --surplus)
        found.erase(weakest(found, surplus, E));
    // Cuts nothing after the loop above, but fills a short list with position 0, as CalcParms
    // needs r + 1 entries.
    found.resize(r + 1);
    return found;
}

bool Converged(const Extremals &ext, const std::vector<double> &E) {
    const auto size = [&](int g) { return std::abs(E[g]); };
    const auto [smallest, largest] = std::ranges::minmax(ext, {}, size);
    // Peaks of 0.01 and 0.009995 differ by 0.05 percent, which is still too much.
    return (size(largest) - size(smallest)) / size(largest) < 0.0001;
}

// The response of an even number of taps is this factor times a cosine polynomial.
double fixedFactor(int numtaps, double frequency) { return numtaps % 2 ? 1 : std::cos(pi * frequency); }

num::TarrayD FreqSample(int numtaps, const Approximation &approximation) {
    num::TarrayD h(numtaps);
    // Frequencies above 0 count twice, for their mirror images. With 6 taps k ends at 2, because
    // the response at 0.5 is 0. The sums rely on h starting at 0.
    for (int k = 0; k <= (numtaps - 1) / 2; ++k) {
        const double frequency = double(k) / numtaps;
        const double amplitude = approximation.ComputeA(frequency) * fixedFactor(numtaps, frequency);
        for (int n = 1; n <= numtaps; ++n)
            h[n] += (k ? 2 : 1) * amplitude * std::cos(pi * frequency * (2 * n - 1 - numtaps)) / numtaps;
    }
    return h;
}

// Works out the response from the taps themselves, so it also catches rounding in the steps
// before; a value that is not a number fails as well.
bool keepsWithin(double limit, num::Values h, const Grid &grid) {
    return std::ranges::all_of(grid, [&](const GridPoint &point) {
        double amplitude = 0;
        for (int n = 1; n <= h.size(); ++n)
            amplitude += h[n] * std::cos(pi * point.frequency * (2 * n - 1 - h.size()));
        return point.weight * std::abs(point.desired - amplitude) <= limit;
    });
}

} // namespace

FirFilter remez(int numtaps, const std::vector<FilterBand> &bands) {
    const int r = (numtaps + 1) / 2;
    const Grid wanted = CreateDenseGrid(r, bands);
    // The unchanged copy is needed for the final test. For an even number of taps, dividing the
    // target and multiplying the weight by the same factor leaves the weighted error as it was.
    Grid grid = wanted;
    for (GridPoint &point : grid) {
        point.desired /= fixedFactor(numtaps, point.frequency);
        point.weight *= fixedFactor(numtaps, point.frequency);
    }

    Extremals ext = InitialGuess(r, grid);
    bool converged = false;
    for (int pass = 1; pass <= 80 && !converged; ++pass) {
        const std::vector<double> E = CalcError(grid, CalcParms(grid, ext));
        ext = Search(r, E);
        converged = Converged(ext, E);
    }
    // The last search changed the extremals, so the fit has to be made once more.
    const Approximation best = CalcParms(grid, ext);
    const num::TarrayD h = FreqSample(numtaps, best);
    // An even number of taps has no gain at 0.5, so a pass band ending there errs by 1; the cap of
    // 0.9 makes such a design fail even when delta is large.
    return {h, !converged || !keepsWithin(std::min(0.9, 2 * std::abs(best.delta) + 1e-6), h, wanted)};
}

} // namespace timeseries
