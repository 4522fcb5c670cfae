#include "numerics/distances/distances.h"

#include "numerics/distances/pairs.h"

#include <cmath>
#include <limits>
#include <numbers>

namespace num {

namespace {

// Vincenty's inverse formula on the WGS84 ellipsoid, angles in radians. NaN where it does not converge,
// which happens for nearly antipodal points.
double vincenty(double latitude1, double longitude1, double latitude2, double longitude2) {
    constexpr double a = 6378137, b = 6356752.3142, f = 1 / 298.257223563;
    const double L = longitude2 - longitude1;
    const double U1 = std::atan((1 - f) * std::tan(latitude1)), U2 = std::atan((1 - f) * std::tan(latitude2));
    const double sinU1 = std::sin(U1), cosU1 = std::cos(U1), sinU2 = std::sin(U2), cosU2 = std::cos(U2);

    double lambda = L;
    for (int iteration = 1; iteration < 100; ++iteration) {
        const double sinLambda = std::sin(lambda), cosLambda = std::cos(lambda);
        const double sinSigma = std::hypot(cosU2 * sinLambda, cosU1 * sinU2 - sinU1 * cosU2 * cosLambda);
        if (sinSigma == 0) return 0;
        const double cosSigma = sinU1 * sinU2 + cosU1 * cosU2 * cosLambda;
        const double sigma = std::atan2(sinSigma, cosSigma);
        const double sinAlpha = cosU1 * cosU2 * sinLambda / sinSigma;
        const double cos2Alpha = 1 - sinAlpha * sinAlpha;
        const double cos2SigmaM = cos2Alpha == 0 ? 0 : cosSigma - 2 * sinU1 * sinU2 / cos2Alpha;
        const double middle = 2 * cos2SigmaM * cos2SigmaM - 1;
        const double C = f / 16 * cos2Alpha * (4 + f * (4 - 3 * cos2Alpha));
        const double before = lambda;
        lambda = L + (1 - C) * f * sinAlpha * (sigma + C * sinSigma * (cos2SigmaM + C * cosSigma * middle));
        if (std::abs(lambda - before) > 1e-12) continue;

        const double u2 = cos2Alpha * (a * a - b * b) / (b * b);
        const double A = 1 + u2 / 16384 * (4096 + u2 * (-768 + u2 * (320 - 175 * u2)));
        const double B = u2 / 1024 * (256 + u2 * (-128 + u2 * (74 - 47 * u2)));
        const double last =
            B / 6 * cos2SigmaM * (4 * sinSigma * sinSigma - 3) * (4 * cos2SigmaM * cos2SigmaM - 3);
        return b * A * (sigma - B * sinSigma * (cos2SigmaM + B / 4 * (cosSigma * middle - last)));
    }
    return std::numeric_limits<double>::quiet_NaN();
}

} // namespace

bool geodist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    if (data.columns() < 2) {
        context.fail("Two columns required: latitude and longitude");
        return false;
    }
    constexpr double radians = std::numbers::pi / 180;
    bool known = true, onEarth = true, converged = true;
    const bool filled = fillPairs(data.rows(), dist, context, [&](int i, int j) {
        const Values x = data[i], y = data[j];
        known = known && !isMissing(x[1]) && !isMissing(x[2]);
        onEarth = onEarth && std::abs(x[1]) <= 90;
        const double d = vincenty(x[1] * radians, x[2] * radians, y[1] * radians, y[2] * radians);
        converged = converged && !std::isnan(d);
        return d;
    });
    if (!known)
        context.fail("Latitudes and longitudes can not contain unknown values");
    else if (!onEarth)
        context.fail("Latitudes lie between -90 and 90, and are read from the first column");
    else if (!converged)
        context.fail("Geographical distance can not be computed between nearly opposite points of the Earth");
    return filled && known && onEarth && converged;
}

} // namespace num
