#include "morphometrics/outlines/hangle.h"

#include "morphometrics/outlines/hanglematch.h"
#include "morphometrics/outlines/tangentangles.h"
#include "numerics/parallel.h"
#include "numerics/statistics/fourier.h"

#include <cmath>

namespace morphometrics {

namespace {

struct Fitted {
    Spectrum spectrum{};
    const char *failure = nullptr; // before the name of the row
    bool duplicatewarning = false, exceededwarning = false, simpleLoop = true, startKept = false;
};

Outline withoutDuplicates(Outline points) {
    points.erase(std::unique(points.begin(), points.end()), points.end());
    if (points.size() > 1 && points.back() == points.front()) points.pop_back();
    return points;
}

bool hasThreeVertices(const Outline &vertices) {
    return vertices.size() >= 3 && std::ranges::any_of(vertices, [&](const num::Point &vertex) {
               return vertex != vertices[0] && vertex != vertices[1];
           });
}

// Smooths. Outlines of very many points get more passes than are asked for.
void SUBADJ(Outline &vertices, int leastPasses) {
    const std::size_t n = vertices.size();
    const double density = static_cast<double>(n) / NPTS;
    const int passes = leastPasses == 0 ? 0 : std::max(leastPasses, static_cast<int>(2 * density * density));
    for (int pass = 1; pass <= passes; ++pass) {
        const Outline old = vertices;
        for (std::size_t i = 0; i < n; ++i) {
            const num::Point &before = old[(i + n - 1) % n], &after = old[(i + 1) % n];
            vertices[i] = {(old[i].x + (before.x + after.x) / 2) / 2,
                           (old[i].y + (before.y + after.y) / 2) / 2};
        }
    }
}

// A chord that is mere rounding is empty, too.
bool hasEmptyChord(const Outline &vertices) {
    num::Point before = vertices.back();
    for (const num::Point &vertex : vertices) {
        if (std::hypot(vertex.x - before.x, vertex.y - before.y) <= 1e-15 * std::hypot(vertex.x, vertex.y))
            return true;
        before = vertex;
    }
    return false;
}

Spectrum spectrumOf(const TangentAngles &tangents) {
    const int sense = tangents.winding == -1 ? -1 : 1;
    num::TarrayD pairs(2 * NPTS);
    for (int j = 0; j < NPTS; ++j) pairs[2 * j + 1] = sense * tangents.angles[j] - j * sampleStep;
    num::cfftmt(pairs, NPTS, -1); // with four1 the rotation of the outline would show in the sixth decimal
    Spectrum spectrum{};
    for (int k = lowestFrequency; k <= highestFrequency; ++k)
        spectrum[k] = {pairs[2 * k + 1] / NPTS, pairs[2 * k + 2] / NPTS};
    return spectrum;
}

// Starts where that harmonic has no cosine term and a negative sine term. False when it is 0 but for
// rounding, as in a symmetric outline.
bool SUBPOS(Spectrum &spectrum, int frequency) {
    const Complex z = spectrum[frequency];
    if (std::abs(z) < 1e-9) return false;
    spectrum = shifted(spectrum, std::atan2(-z.real(), -z.imag()) / frequency);
    spectrum[frequency] = {0, -std::abs(z)};
    return true;
}

int startingFrequency(Start start) {
    switch (start) {
    case Start::Harmonic2:
        return 2;
    case Start::Harmonic3:
        return 3;
    case Start::Harmonic4:
        return 4;
    case Start::Htree:
        return 5;
    default:
        return 0;
    }
}

// One outline, from its points to its spectrum.
Fitted SUBFIT(const Outline &points, int smoothings, int frequency) {
    Outline vertices = withoutDuplicates(points);
    if (!hasThreeVertices(vertices)) return {.failure = "Fewer than 3 distinct points in row "};
    SUBADJ(vertices, smoothings);
    if (hasEmptyChord(vertices)) return {.failure = "Consecutive points identical after smoothing in row "};

    const TangentAngles tangents = tangentAngles(vertices);
    Fitted fitted{.spectrum = spectrumOf(tangents),
                  .duplicatewarning = vertices.size() < points.size(),
                  .exceededwarning = tangents.sharpCorner,
                  .simpleLoop = std::abs(tangents.winding) == 1};
    if (!std::isfinite(squaredDistance(fitted.spectrum, {})))
        return {.failure = "The values are too large to compute with in row "};
    fitted.startKept = frequency > 0 && !SUBPOS(fitted.spectrum, frequency);
    return fitted;
}

void report(const std::vector<Fitted> &fits, const std::vector<NamedOutline> &outlines,
            num::Context &context) {
    const auto firstName = [&](auto property) {
        return outlines[std::ranges::find_if(fits, property) - fits.begin()].name;
    };
    const auto failed = [](const Fitted &fit) { return fit.failure != nullptr; };
    if (const auto fit = std::ranges::find_if(fits, failed); fit != fits.end())
        return context.fail(fit->failure + firstName(failed));

    if (std::ranges::any_of(fits, &Fitted::duplicatewarning))
        context.notice("Warning: Have discarded duplicate of point");
    if (std::ranges::any_of(fits, &Fitted::exceededwarning))
        context.notice("Warning: Angle between segments exceed 90 degrees, row "
                       + firstName(&Fitted::exceededwarning));
    if (!std::ranges::all_of(fits, &Fitted::simpleLoop))
        context.notice("Error: Approach will fail as this is not a simple loop");
    if (std::ranges::any_of(fits, &Fitted::startKept))
        context.notice("Warning: Have kept initital starting point because coefficient to be used iz zero");
}

} // namespace

std::vector<Spectrum> analyse(const std::vector<NamedOutline> &outlines, int smoothings, Start start,
                              num::Context &context) {
    std::vector<Fitted> fits(outlines.size());
    const auto fit = [&](int row) {
        fits[row - 1] = SUBFIT(outlines[row - 1].points, smoothings, startingFrequency(start));
    };
    if (!num::inParallel(static_cast<int>(fits.size()), context, fit)) return {};
    report(fits, outlines, context);
    if (context.failed()) return {};

    std::vector<Spectrum> spectra(fits.size());
    std::ranges::transform(fits, spectra.begin(), &Fitted::spectrum);
    if (start == Start::Hmatch) HMATCH(spectra, context);
    if (start == Start::Htree) HTREE(spectra, context);
    return spectra;
}

} // namespace morphometrics
