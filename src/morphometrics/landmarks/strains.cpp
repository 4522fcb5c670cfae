#include "morphometrics/landmarks/strains.h"

#include <cmath>

namespace morphometrics {

std::optional<PrincipalStrains> principalStrains(const num::ThinPlateSpline::Jacobian &jacobian) {
    const auto &[a, b] = jacobian;
    const double baseline = std::hypot(a.x, a.y);
    if (!(baseline > 1e-10)) return std::nullopt;

    // The image of the unit circle is the ellipse of J J'.
    const double xx = a.x * a.x + b.x * b.x, xy = a.x * a.y + b.x * b.y, yy = a.y * a.y + b.y * b.y;
    const double major = std::sqrt((xx + yy) / 2 + std::hypot((xx - yy) / 2, xy));
    const double minor = std::abs(jacobian.determinant()) / major;
    return PrincipalStrains{major / baseline, minor / baseline, std::atan2(2 * xy, xx - yy) / 2};
}

} // namespace morphometrics
