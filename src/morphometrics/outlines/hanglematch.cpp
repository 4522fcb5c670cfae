#include "morphometrics/outlines/hanglematch.h"

#include "numerics/memory.h"
#include "numerics/parallel.h"

#include <cmath>
#include <span>

namespace morphometrics {

namespace {

using std::numbers::pi;

void add(Spectrum &sum, const Spectrum &term, double weight) {
    for (int k = lowestFrequency; k <= highestFrequency; ++k) sum[k] += weight * term[k];
}

// ---- Hmatch ----

struct Sliding {
    Spectrum original, current;
    int shift = 0; // in samples

    Spectrum at(int samples) const { return shifted(original, samples % NPTS * sampleStep); }

    // Goes back, then forth, as long as that brings it closer. True when it has moved.
    bool approach(const Spectrum &target) {
        const int before = shift;
        double distance = squaredDistance(current, target);
        for (const int step : {-1, 1})
            for (;;) {
                const Spectrum next = at(shift + step);
                const double nextDistance = squaredDistance(next, target);
                if (!(nextDistance < distance)) break;
                current = next;
                distance = nextDistance;
                shift += step;
            }
        return shift != before;
    }
};

bool matchingPass(std::span<Sliding> outlines) {
    Spectrum sum{};
    for (const Sliding &outline : outlines) add(sum, outline.current, 1);
    bool moved = false;
    for (auto outline = outlines.rbegin(); outline != outlines.rend(); ++outline) {
        add(sum, outline->current, -1);
        Spectrum others{};
        add(others, sum, 1.0 / static_cast<double>(outlines.size() - 1));
        moved |= outline->approach(others);
        add(sum, outline->current, 1);
    }
    return moved;
}

void removeMeanShift(std::span<Sliding> outlines) {
    int sum = 0;
    for (const Sliding &outline : outlines) sum += outline.shift;
    const int mean = sum / static_cast<int>(outlines.size());
    if (mean == 0) return;
    for (Sliding &outline : outlines) {
        outline.shift -= mean;
        outline.current = outline.at(outline.shift);
    }
}

// ---- Htree ----

struct Match {
    double distance = HUGE_VAL;
    double angle = 0; // by which the second is shifted
};

// Goes down to the nearest minimum of the distance, in steps that the bound on its third derivative keeps
// from passing it. `products` are conj(a) b.
double nearestMinimum(const Spectrum &products, double bound, double angle) {
    for (double previousSlope = 0;;) {
        const Spectrum terms = shifted(products, angle);
        double slope = 0, curvature = 0;
        for (int k = lowestFrequency; k <= highestFrequency; ++k) {
            slope += 2 * k * terms[k].imag();
            curvature += 2 * k * k * terms[k].real();
        }
        if (slope == 0 || (previousSlope != 0 && (slope < 0) != (previousSlope < 0))) return angle;
        const double reach =
            std::abs(curvature) + std::sqrt(curvature * curvature + 2 * std::abs(slope) * bound);
        const double next =
            angle - (curvature >= 0 ? 2 * slope / reach : std::copysign(reach / bound, slope));
        if (!(slope < 0 ? next > angle : next < angle)) return angle;
        angle = next;
        previousSlope = slope;
    }
}

// The best match over all starting points.
Match DIST(const Spectrum &a, const Spectrum &b) {
    constexpr int starts = 2 * NCOEFF - 1; // two for each wave of the highest frequency
    Spectrum products{};
    double bound = 0;
    for (int k = lowestFrequency; k <= highestFrequency; ++k) {
        products[k] = std::conj(a[k]) * b[k];
        bound += 2 * k * k * k * std::abs(products[k]);
    }
    Match best;
    for (int start = 0; start < starts; ++start) {
        const double angle = nearestMinimum(products, bound, 2 * pi * start / starts);
        const double distance = std::sqrt(squaredDistance(a, shifted(b, angle)));
        if (distance < best.distance) best = {distance, angle};
    }
    if (best.angle > pi) best.angle -= 2 * pi;
    return best;
}

// The weighted mean of two that match when b is shifted by the angle. The lighter one moves the more.
Spectrum CMEAN(const Spectrum &a, const Spectrum &b, double angle, double wa, double wb) {
    Spectrum mean{};
    add(mean, shifted(a, -wb * angle), wa);
    add(mean, shifted(b, wa * angle), wb);
    return mean;
}

class MatchTree {
public:
    explicit MatchTree(const std::vector<Spectrum> &spectra)
        : angles(spectra.size()), matches(spectra.size() * (spectra.size() - 1) / 2) {
        for (const Spectrum &spectrum : spectra) {
            const int number = static_cast<int>(clusters.size());
            clusters.push_back({spectrum, {number}});
            existing.push_back(number);
        }
    }

    bool matchAll(num::Context &context) {
        const int n = static_cast<int>(clusters.size());
        return num::inParallel(n, context, [&](int k) {
            const int b = n - k; // the longest jobs first
            for (int a = 0; a < b; ++a) update(a, b);
        });
    }

    bool joinClosest(num::Context &context) {
        const auto [a, b] = closestPair();
        join(a, b);
        return num::inParallel(static_cast<int>(existing.size()), context, [this, a = a](int k) {
            if (const int other = existing[k - 1]; other != a) update(std::min(a, other), std::max(a, other));
        });
    }

    std::vector<double> angles; // by which each outline has been shifted

private:
    struct Cluster {
        Spectrum mean;
        std::vector<int> members;
    };

    Match &match(int a, int b) { return matches[static_cast<std::size_t>(b) * (b - 1) / 2 + a]; } // a < b
    void update(int a, int b) { match(a, b) = DIST(clusters[a].mean, clusters[b].mean); }

    // Of equally close pairs it is the last.
    std::pair<int, int> closestPair() {
        std::pair best{existing[0], existing[1]};
        for (const int b : existing)
            for (auto a = existing.begin(); *a < b; ++a)
                if (match(*a, b).distance <= match(best.first, best.second).distance) best = {*a, b};
        return best;
    }

    void join(int a, int b) {
        Cluster &first = clusters[a], &second = clusters[b];
        const double size = static_cast<double>(first.members.size() + second.members.size());
        const double wa = first.members.size() / size, wb = second.members.size() / size;
        const double angle = match(a, b).angle;
        first.mean = CMEAN(first.mean, second.mean, angle, wa, wb);
        for (const int outline : first.members) angles[outline] -= wb * angle;
        for (const int outline : second.members) angles[outline] += wa * angle;
        first.members.insert(first.members.end(), second.members.begin(), second.members.end());
        second.members = std::vector<int>();
        std::erase(existing, b);
    }

    std::vector<Cluster> clusters;
    std::vector<int> existing; // ascending
    std::vector<Match> matches;
};

} // namespace

void HMATCH(std::vector<Spectrum> &spectra, num::Context &context) {
    constexpr int maximumPasses = 1000; // rounding might keep equally good matches changing places
    std::vector<Sliding> outlines;
    for (const Spectrum &spectrum : spectra) {
        outlines.push_back({spectrum, spectrum});
        if (outlines.size() == 1) continue;
        for (int pass = 1; pass <= maximumPasses; ++pass)
            if (context.stopAsked() || !matchingPass(outlines)) break;
        removeMeanShift(outlines);
    }
    std::ranges::transform(outlines, spectra.begin(), &Sliding::current);
}

void HTREE(std::vector<Spectrum> &spectra, num::Context &context) {
    const std::size_t n = spectra.size();
    if (!num::checkMemory(static_cast<double>(n * n), context)) return;
    MatchTree tree(spectra);
    if (!tree.matchAll(context)) return;
    for (std::size_t joined = 1; joined < n; ++joined)
        if (!tree.joinClosest(context)) return;
    for (std::size_t i = 0; i < n; ++i) spectra[i] = shifted(spectra[i], tree.angles[i]);
}

} // namespace morphometrics
