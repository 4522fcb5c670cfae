#include "timeseries/insolation/insolation.h"

#include "numerics/parallel.h"
#include "timeseries/insolation/neville.h"

#include <atomic>
#include <numbers>

namespace timeseries {

namespace {

using std::numbers::pi;

constexpr double solarConstant = 1368, degree = pi / 180;

struct Integral {
    double value;
    bool converged = true;
};

// Romberg's method: the trapezoidal rule with ever more points, extrapolated to a step of 0.
template <class Function> Integral QROMB(double a, double b, Function F) {
    constexpr int order = 5, passes = 20;
    std::array<double, order> squaredSteps{}, sums{};
    double sum = (b - a) * (F(a) + F(b)) / 2;
    NevilleValue limit{};
    for (int pass = 1, points = 1; pass <= passes; ++pass, points *= 2) {
        std::shift_left(sums.begin(), sums.end(), 1);
        std::shift_left(squaredSteps.begin(), squaredSteps.end(), 1);
        sums.back() = sum;
        squaredSteps.back() = 1 / (double(points) * points);
        if (pass >= order) {
            limit = neville(squaredSteps, sums, order, 0);
            if (std::abs(limit.change) <= 1e-6 * std::abs(limit.y)) return {limit.y};
        }
        const double step = (b - a) / points;
        double middles = 0;
        for (int i = 0; i < points; ++i) middles += F(a + (i + 0.5) * step);
        sum = (sum + step * middles) / 2;
    }
    return {limit.y, false};
}

// The Sun as it is seen from a latitude in one year. Angles are in radians.
struct Sun {
    double e, eps; // the eccentricity of the orbit, the obliquity
    double pibar;  // its longitude at the perihelion
    double phi;    // the latitude

    // The mean insolation of the day on which the true longitude is wd.
    double cwj(double wd) const {
        const double rho = (1 - e * e) / (1 + e * std::cos(wd - pibar)); // distance, in semi-major axes
        const double delta = std::asin(std::sin(eps) * std::sin(wd));    // declination
        const double sunset =
            std::acos(std::clamp(-std::tan(phi) * std::tan(delta), -1.0, 1.0)); // hour angle
        // The sine of the altitude, integrated over the hour angle from noon to sunset.
        const double height =
            sunset * std::sin(phi) * std::sin(delta) + std::cos(phi) * std::cos(delta) * std::sin(sunset);
        return solarConstant * std::max(0.0, height) / (pi * rho * rho);
    }

    // From the true (vrai) longitude hl to the mean (moyen) one hlm, and nearly back. v and M are the true
    // and the mean anomaly.
    double vraimoy(double hl) const {
        const double v = hl - pibar, beta = std::sqrt(1 - e * e);
        return hl - 2 * (e / 2 + e * e * e / 8) * (1 + beta) * std::sin(v)
             - e * e / 4 * (0.5 + beta) * std::sin(2 * v) + e * e * e * (1.0 / 3 + beta) * std::sin(3 * v);
    }
    double moyvrai(double hlm) const {
        const double M = hlm - pibar;
        return hlm + (2 * e - e * e * e / 4) * std::sin(M) + 1.25 * e * e * std::sin(2 * M)
             + 13.0 / 12 * e * e * e * std::sin(3 * M);
    }

    // The mean insolation of a day (jour), by its true longitude in degrees, and by its mean longitude since
    // the vernal equinox, which runs with the calendar.
    double wjour(double date) const { return cwj(date * degree); }
    double wjcal(double datecal) const { return cwj(moyvrai(vraimoy(0) + datecal * degree)); }

    // The mean insolation of a month (mois), 1 to 12; the fourth begins at the vernal equinox.
    Integral wmcal(int mois) const {
        constexpr double month = 30 * degree;
        const double start = vraimoy(0) + (mois - 4) * month;
        return QROMB(start, start + month, [this](double hlm) { return cwj(moyvrai(hlm)) / month; });
    }

    // The annual mean on the whole Earth.
    double wam() const { return solarConstant / (4 * std::sqrt(1 - e * e)); }
};

Integral insolationOf(const OrbitalElements &orbit, const InsolationOptions &options) {
    const Sun sun{orbit.e, orbit.eps, orbit.pibarh + pi, options.latitude * degree};
    switch (options.kind) {
    case InsolationKind::TrueLongitude:
        return {sun.wjour(options.longitude)};
    case InsolationKind::MeanLongitude:
        return {sun.wjcal(options.longitude)};
    case InsolationKind::Month:
        return sun.wmcal(options.month);
    case InsolationKind::Annual:
        break;
    }
    return {sun.wam()};
}

double yearsOf(double myr) { return std::round(myr * 1e9) / 1000 + 0.0; } // -2.01 is a whole number of years

} // namespace

InsolationSeries insola(const OrbitTable &orbit, const InsolationOptions &options, num::Context &context) {
    const double start = yearsOf(std::min(options.start, options.end)),
                 end = yearsOf(std::max(options.start, options.end));
    const double rows = std::floor((end - start) / options.step + 1 + 1e-6);
    if (rows > 10'000'000) context.fail("At most 10 million rows can be computed");
    if (!orbit.covers(start) || !orbit.covers(end)) context.fail("Time outside the rows of the orbital file");
    if (context.failed()) return {};

    const int n = static_cast<int>(rows);
    InsolationSeries result{num::TarrayD(n), num::TarrayD(n)};
    std::atomic<bool> converged = true;
    num::inParallelBlocks(n, 256, context, [&](int first, int last) {
        for (int i = first; i <= last; ++i) {
            const double years = std::min(start + (i - 1) * options.step, end);
            const Integral w = insolationOf(orbit.Telor(years), options);
            result.kyr[i] = years / 1000;
            result.w[i] = w.value;
            if (!w.converged) converged = false;
        }
    });
    if (!converged) context.notice("Too many steps");
    return result;
}

} // namespace timeseries
