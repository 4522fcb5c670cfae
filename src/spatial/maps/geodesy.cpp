/*
 * Converts places between latitude and longitude and two metric grids, with degrees at the
 * interface and radians within. For UTM the latitude is first made conformal, then projected from
 * a sphere, then corrected by a series in complex numbers, whose real part runs north and
 * imaginary part east; the way back takes the inverse steps in reverse order. RT90 instead uses
 * short power series in the distance from its one meridian, built on the length of the meridian
 * arc.
 */
#include "spatial/maps/geodesy.h"

#include "numerics/fitting/polynomial.h"
#include "spatial/directional/directions.h"
#include "spatial/maps/clenshaw.h"

#include <array>

namespace spatial {

namespace {

using num::poly;

// Added on the way to UTM and subtracted on the way back; they keep coordinates positive west of a
// zone's central meridian and south of the equator.
constexpr double falseEasting = 500'000, southernNorthing = 10'000'000;

struct Ellipsoid {
    Ellipsoid(double a, double inverseFlattening) {
        // The third flattening, f / (2 - f) with f = 1 / inverseFlattening; about 0.001679 for
        // WGS84.
        const double n = 1 / (2 * inverseFlattening - 1);
        // UTM's scale of 0.9996 on the central meridian is included here, so no other step may
        // apply it again.
        radius = 0.9996 * a / (1 + n) * poly(n * n, {1, 1.0 / 4, 1.0 / 64});
        // In all four series entry k belongs to the sine of 2(k + 1) times the angle, the order
        // clenshawSin() expects. Each polynomial in n lists its constant term first and stops at
        // the fourth power.
        toConformal = {poly(n, {0, -2, 2.0 / 3, 4.0 / 3, -82.0 / 45}),
                       poly(n, {0, 0, 5.0 / 3, -16.0 / 15, -13.0 / 9}),
                       poly(n, {0, 0, 0, -26.0 / 15, 34.0 / 21}), poly(n, {0, 0, 0, 0, 1237.0 / 630})};
        toGeodetic = {poly(n, {0, 2, -2.0 / 3, -2, 116.0 / 45}),
                      poly(n, {0, 0, 7.0 / 3, -8.0 / 5, -227.0 / 45}),
                      poly(n, {0, 0, 0, 56.0 / 15, -136.0 / 35}), poly(n, {0, 0, 0, 0, 4279.0 / 630})};
        forward = {poly(n, {0, 1.0 / 2, -2.0 / 3, 5.0 / 16, 41.0 / 180}),
                   poly(n, {0, 0, 13.0 / 48, -3.0 / 5, 557.0 / 1440}),
                   poly(n, {0, 0, 0, 61.0 / 240, -103.0 / 140}), poly(n, {0, 0, 0, 0, 49561.0 / 161280})};
        inverse = {poly(n, {0, 1.0 / 2, -2.0 / 3, 37.0 / 96, -1.0 / 360}),
                   poly(n, {0, 0, 1.0 / 48, 1.0 / 15, -437.0 / 1440}),
                   poly(n, {0, 0, 0, 17.0 / 480, -37.0 / 840}), poly(n, {0, 0, 0, 0, 4397.0 / 161280})};
    }

    double radius;                                 // of the rectifying sphere, at the scale of the meridian
    std::array<double, 4> toConformal, toGeodetic; // the series of the latitude
    std::array<double, 4> forward, inverse;        // those of the projection
};

const Ellipsoid &ellipsoidOf(Datum datum) {
    // Indexed by the value of the enum, so the order must be that of Datum. Each entry is the
    // equatorial radius in metres and the inverse flattening.
    static const Ellipsoid all[] = {
        {6378388, 297}, {6378137, 298.257223563}, {6378206.4, 294.9786982}, {6378137, 298.257222101}};
    return all[static_cast<int>(datum)];
}

int zoneOf(const LatLon &place, Datum datum) {
    const auto within = [&place](double south, double north, double west, double east) {
        return south < place.lat && place.lat < north && west < place.lon && place.lon < east;
    };
    if (datum != Datum::NAD27 && within(56, 64, 3, 12)) return 32; // Norway
    if (datum == Datum::ED50 || datum == Datum::WGS84) {           // Svalbard
        if (within(72, 84, 0, 9)) return 31;
        if (within(72, 84, 9, 21)) return 33;
        if (within(72, 84, 21, 33)) return 35;
        if (within(72, 84, 33, 42)) return 37;
    }
    // Expects a reduced longitude: -180 gives 6 / 6 = zone 1. Just below 180 the sum can round up
    // to 366, which would make zone 61 without the limit.
    return std::min(static_cast<int>((place.lon + 186) / 6), 60);
}

double centralMeridian(int zone) { return 6 * zone - 183; }

namespace rt90 {
constexpr double polarCurvature = 6398786.8478911603,
                 secondEccentricity2 = 0.00671921874158154; // Bessel 1841
// Inside this file a plain falseEasting is that of UTM, so RT90 code must write rt90:: before it.
constexpr double meridian = 15.808277777777779, falseEasting = 1'500'000;
} // namespace rt90

// Metres from the equator to phi, which is in radians. At 45 degrees cos 2 phi is 0, which leaves
// 5,000,427.9 - 15,988.6 = 4,984,439.3.
double besselMeridianArc(double phi) {
    return 111120.619607403 * phi / radiansPerDegree
         - std::sin(2 * phi)
               * poly(std::cos(2 * phi),
                      {15988.6165685108, -33.4598159509944, 0.0871254230857056, -0.000237760430025504});
}

// The latitude at which the meridian has this length.
double besselFootpoint(double arc) {
    // The factor is 1 / 111120.6196, the inverse of the linear term in besselMeridianArc().
    const double phi = arc * 8.9992298777047026e-06 * radiansPerDegree;
    return phi
         + std::sin(2 * phi)
               * poly(std::cos(2 * phi),
                      {0.0025112658398856202, 7.3575728939208996e-06, 2.95217897705328e-08});
}

} // namespace

double reducedLongitude(double lon) {
    // Both ends can come out of remainder(): 180 gives 180, but 540 gives -180. The next line
    // makes them one.
    const double rest = std::remainder(lon, 360);
    return rest == 180 ? -180 : rest;
}

UtmPosition latLonToUTM(LatLon place, Datum datum) {
    // Has to precede zoneOf() and lambda, which both count on the reduced value: 190 becomes -170,
    // in zone 2.
    place.lon = reducedLongitude(place.lon);
    const Ellipsoid &ellipsoid = ellipsoidOf(datum);
    const int zone = zoneOf(place, datum);
    const double phi = place.lat * radiansPerDegree;
    const double lambda = (place.lon - centralMeridian(zone)) * radiansPerDegree;
    const double chi = phi + clenshawSin(ellipsoid.toConformal, 2 * phi);
    // The transverse Mercator projection of the sphere. On the central meridian lambda is 0, and
    // the result is chi with no eastward part.
    const std::complex onSphere(std::atan2(std::sin(chi), std::cos(chi) * std::cos(lambda)),
                                std::atanh(std::cos(chi) * std::sin(lambda)));
    const std::complex grid = ellipsoid.radius * (onSphere + clenshawSin(ellipsoid.forward, 2.0 * onSphere));
    // The equator counts as north, with northing 0.
    const bool south = place.lat < 0;
    return {{grid.imag() + falseEasting, grid.real() + (south ? southernNorthing : 0)}, zone, south};
}

LatLon UTMToLatLon(const UtmPosition &position, Datum datum) {
    const Ellipsoid &ellipsoid = ellipsoidOf(datum);
    const std::complex grid = std::complex(position.northing - (position.south ? southernNorthing : 0),
                                           position.easting - falseEasting)
                            / ellipsoid.radius;
    // From here on the steps of latLonToUTM() are undone, last one first.
    const std::complex onSphere = grid - clenshawSin(ellipsoid.inverse, 2.0 * grid);
    const double lambda = std::atan2(std::sinh(onSphere.imag()), std::cos(onSphere.real()));
    const double chi = std::asin(std::sin(onSphere.real()) / std::cosh(onSphere.imag()));
    // Near the date line the sum can pass 180 degrees, so the longitude is reduced again.
    return {(chi + clenshawSin(ellipsoid.toGeodetic, 2 * chi)) / radiansPerDegree,
            reducedLongitude(centralMeridian(position.zone) + lambda / radiansPerDegree)};
}

bool isInRT90(const LatLon &place) {
    return place.lat >= 55 && place.lat <= 70 && place.lon >= 10 && place.lon <= 25;
}

GridPosition latLonToRT90(const LatLon &place) {
    if (!isInRT90(place)) return {};
    const double phi = place.lat * radiansPerDegree, t = std::tan(phi), t2 = t * t;
    const double eta2 = rt90::secondEccentricity2 * std::pow(std::cos(phi), 2);
    const double N = rt90::polarCurvature / std::sqrt(1 + eta2);
    // On the meridian l is 0, so the easting is exactly 1,500,000 and the northing is the bare
    // arc.
    const double l = (place.lon - rt90::meridian) * radiansPerDegree * std::cos(phi);
    return {rt90::falseEasting + N * l * poly(l * l, {1, (1 - t2 + eta2) / 6, (5 - 18 * t2 + t2 * t2) / 120}),
            besselMeridianArc(phi) + N * t * poly(l * l, {0, 0.5, (5 - t2 + 9 * eta2) / 24})};
}

LatLon RT90ToLatLon(const GridPosition &position) {
    // The latitude at which the meridian has this northing; the series below correct it for the
    // distance from the meridian.
    const double foot = besselFootpoint(position.northing), t = std::tan(foot), t2 = t * t;
    const double eta2 = rt90::secondEccentricity2 * std::pow(std::cos(foot), 2);
    // The easting from the meridian over the radius of curvature N at the foot, the counterpart of
    // l above.
    const double q = (position.easting - rt90::falseEasting) * std::sqrt(1 + eta2) / rt90::polarCurvature;
    const double phi = foot - t * poly(q * q, {0, (1 + eta2) / 2, -(5 + 3 * t2 + 6 * eta2 * (1 - t2)) / 24});
    const double lambda =
        q / std::cos(foot) * poly(q * q, {1, -(1 + 2 * t2 + eta2) / 6, (5 + 28 * t2 + 24 * t2 * t2) / 120});
    return {phi / radiansPerDegree, rt90::meridian + lambda / radiansPerDegree};
}

} // namespace spatial
