#include "morphometrics/outlines/ellipticfourier.h"

#include "document/edit.h"
#include "morphometrics/landmarks.h"
#include "numerics/geometry/outlines.h"
#include "numerics/parallel.h"

#include <array>
#include <cmath>

namespace {

// The reason when it fails.
std::string analyseOutline(num::Values points, bool rotinv, num::MutableValues coefficients, double &size) {
    const num::OutlineSteps steps =
        num::efasetup(landmarkCoordinates(points, 2, 1), landmarkCoordinates(points, 2, 2));
    num::EllipticFourier outline;
    if (num::Context context; !num::efacoeffs(steps, coefficients.size() / 4, outline, context))
        return context.message();
    size = num::efanormalize(outline, true, rotinv, rotinv).E;
    if (!std::isfinite(size)) return beyondNumbers;
    for (int k = 1; k <= outline.harmonics(); ++k)
        std::ranges::copy(std::array{outline.a[k], outline.b[k], outline.c[k], outline.d[k]},
                          &coefficients[4 * k - 3]);
    return {};
}

} // namespace

OutlineCoefficients computefourier(const num::TarrayDD &outlines, int harmonics, bool rotinv,
                                   num::Context &context) {
    const int n = outlines.rows();
    OutlineCoefficients result{num::TarrayDD(n, 4 * harmonics), num::TarrayD(n)};
    num::Vector<std::string> failures(n);
    const bool whole = num::inParallel(n, context, [&](int i) {
        failures[i] = analyseOutline(outlines[i], rotinv, result.efacoeffs[i], result.sizevec[i]);
    });
    for (const std::string &failure : failures)
        if (!failure.empty()) context.fail(failure);
    return whole && !context.failed() ? result : OutlineCoefficients();
}

std::vector<num::Point> fourierOutline(num::Values coefficients) {
    num::EllipticFourier outline;
    outline.a = landmarkCoordinates(coefficients, 4, 1);
    outline.b = landmarkCoordinates(coefficients, 4, 2);
    outline.c = landmarkCoordinates(coefficients, 4, 3);
    outline.d = landmarkCoordinates(coefficients, 4, 4);
    return num::efareconstruct(outline, 0, 0, 100);
}
