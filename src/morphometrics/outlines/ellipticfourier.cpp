#include "morphometrics/outlines/ellipticfourier.h"

#include "document/edit.h"
#include "morphometrics/landmarks.h"
#include "morphometrics/outlines/uncertainaxes.h"
#include "numerics/components/componentanalysis.h"
#include "numerics/geometry/outlines.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/parallel.h"
#include "numerics/statistics/centring.h"
#include "numerics/subarrays.h"

#include <array>
#include <cmath>
#include <complex>

namespace morphometrics {

namespace {

// Returns the reason when an outline has no coefficients, else nothing.
std::string analyseOutline(num::Values points, bool rotinv, num::MutableValues coefficients,
                           num::EfaNormalization &taken) {
    const num::OutlineSteps steps =
        num::efasetup(landmarkCoordinates(points, 2, 1), landmarkCoordinates(points, 2, 2));
    num::EllipticFourier outline;
    if (num::Context context; !num::efacoeffs(steps, coefficients.size() / 4, outline, context))
        return context.message();
    taken = num::efanormalize(outline, true, rotinv, rotinv);
    if (!std::isfinite(taken.E)) return beyondNumbers;
    if (rotinv) outline.b[1] = outline.c[1] = 0; // as they are but for rounding errors
    for (int k = 1; k <= outline.harmonics(); ++k)
        std::ranges::copy(std::array{outline.a[k], outline.b[k], outline.c[k], outline.d[k]},
                          &coefficients[4 * k - 3]);
    return {};
}

bool isEven(int coefficient) { return (coefficient - 1) / 4 % 2 == 1; } // one of an even harmonic

void turnToOtherEnd(num::MutableValues coefficients) {
    for (int j = 1; j <= coefficients.size(); ++j)
        if (isEven(j)) coefficients[j] = -coefficients[j];
}

double variation(num::TarrayDD rows) {
    num::centre(rows);
    double sum = 0;
    for (int i = 1; i <= rows.rows(); ++i)
        for (const double x : rows[i]) sum += x * x;
    return sum;
}

// Whether the outlines start anywhere along their first ellipses, so that the nearer end of it was met by
// chance. Nearly round ellipses have no ends that could be told apart.
bool startAnywhere(const num::Vector<num::EfaNormalization> &taken, const num::TarrayDD &coefficients) {
    constexpr double likeStarts = 0.5, nearlyRound = 0.85;
    std::complex<double> direction = 0; // of the starts, alike at both ends
    double roundness = 0;               // minor to major axes
    for (int i = 1; i <= taken.size(); ++i) {
        direction += std::polar(1.0, 2 * taken[i].theta);
        roundness += std::abs(coefficients[i][4]);
    }
    return std::abs(direction) < likeStarts * taken.size() && roundness <= nearlyRound * taken.size();
}

// An outline can start at either end of its first ellipse, which decides the signs of all its even harmonics.
// Those unlike the first outline are turned: always where the starts say nothing about the ends, else where
// that leaves no more than a tenth of the variation of these harmonics. Where it leaves more, the outlines
// themselves may differ from end to end.
void startAtLikeEnds(num::TarrayDD &coefficients, bool always) {
    num::TarrayDD even = coefficients;
    for (int i = 1; i <= even.rows(); ++i)
        for (int j = 1; j <= even.columns(); ++j)
            if (!isEven(j)) even[i][j] = 0;
    num::Context context;
    const num::Components found = num::findComponents(even, context); // not centred: the first is their axis
    if (found.numcomp() == 0) return;
    const num::TarrayDD scores = num::product(even, found.V);

    num::TarrayDD turned = even;
    const auto isUnlikeFirst = [&](int i) { return scores[i][1] * scores[1][1] < 0; };
    for (int i = 2; i <= even.rows(); ++i)
        if (isUnlikeFirst(i)) turnToOtherEnd(turned[i]);
    if (!always && variation(turned) > variation(even) / 10) return;
    for (int i = 2; i <= even.rows(); ++i)
        if (isUnlikeFirst(i)) turnToOtherEnd(coefficients[i]);
}

} // namespace

OutlineCoefficients computefourier(const num::TarrayDD &outlines, int harmonics, bool rotinv,
                                   num::Context &context) {
    const int n = outlines.rows();
    OutlineCoefficients result{num::TarrayDD(n, 4 * harmonics), num::TarrayD(n)};
    num::Vector<num::EfaNormalization> taken(n);
    num::Vector<std::string> failures(n);
    const bool whole = num::inParallel(n, context, [&](int i) {
        failures[i] = analyseOutline(outlines[i], rotinv, result.efacoeffs[i], taken[i]);
        result.sizevec[i] = taken[i].E;
    });
    for (const std::string &failure : failures)
        if (!failure.empty()) context.fail(failure);
    if (!whole || context.failed()) return {};
    if (rotinv) {
        startAtLikeEnds(result.efacoeffs, startAnywhere(taken, result.efacoeffs));
        if (haveUncertainAxes(result.efacoeffs))
            context.notice(
                "The longest axis, by which \"Invariant to rotation+start\" turns the outlines, is "
                "uncertain. Without this option, "
                + turnsAlike);
    }
    return result;
}

bool varyMostlyInRotation(const num::TarrayDD &coefficients, const num::TarrayDD &outlines,
                          num::Context &context) {
    constexpr int harmonics = 4; // hold nearly all of it
    const num::TarrayDD shapes = computefourier(outlines, harmonics, true, context).efacoeffs;
    return !shapes.empty()
        && variation(shapes) < variation(num::columnsFrom(coefficients, 1, 4 * harmonics)) / 5;
}

std::vector<num::Point> fourierOutline(num::Values coefficients) {
    num::EllipticFourier outline;
    outline.a = landmarkCoordinates(coefficients, 4, 1);
    outline.b = landmarkCoordinates(coefficients, 4, 2);
    outline.c = landmarkCoordinates(coefficients, 4, 3);
    outline.d = landmarkCoordinates(coefficients, 4, 4);
    return num::efareconstruct(outline, 0, 0, 100);
}

} // namespace morphometrics
