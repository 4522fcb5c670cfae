#include "morphometrics/outlines/hanglespectrum.h"

#include <cmath>

namespace morphometrics {

namespace {

struct Curve {
    std::vector<Complex> points;
    Complex byCosine, bySine; // how its end moves when a first harmonic is added to the angles
};

Complex firstHarmonic(int sample) { return std::polar(1.0, sample * sampleStep); }

// Goes from the origin at unit speed, with an angle that changes evenly over each step.
Curve trace(const std::vector<double> &angles) {
    Curve curve{std::vector<Complex>(NPTS + 1), 0, 0};
    for (int j = 1; j <= NPTS; ++j) {
        const Complex direction = std::polar(1.0, (angles[j - 1] + angles[j]) / 2);
        const double h = (angles[j] - angles[j - 1]) / 2;
        const double F = h == 0 ? 1 : std::sin(h) / h, G = h == 0 ? 0 : (std::cos(h) - F) / h;
        curve.points[j] = curve.points[j - 1] + sampleStep * F * direction;

        const Complex before = firstHarmonic(j - 1), after = firstHarmonic(j);
        const auto change = [&](double from, double to) {
            return sampleStep / 2 * direction * Complex((to - from) * G, (from + to) * F);
        };
        curve.byCosine += change(before.real(), after.real());
        curve.bySine += change(before.imag(), after.imag());
    }
    return curve;
}

std::vector<double> anglesOf(const Spectrum &spectrum, int modes) {
    std::vector<double> angles(NPTS + 1);
    for (int j = 0; j <= NPTS; ++j) {
        const Spectrum here = shifted(spectrum, j * sampleStep);
        angles[j] = j * sampleStep;
        for (int k = lowestFrequency; k < lowestFrequency + modes; ++k) angles[j] += 2 * here[k].real();
    }
    return angles;
}

Outline centred(const std::vector<Complex> &points) {
    Complex centre;
    for (int j = 0; j < NPTS; ++j) centre += points[j] / double(NPTS);
    Outline outline;
    for (int j = 0; j <= NPTS; ++j) {
        const Complex point = points[j % NPTS] - centre;
        outline.push_back({point.real(), point.imag()});
    }
    return outline;
}

double cross(Complex a, Complex b) { return a.real() * b.imag() - a.imag() * b.real(); }

} // namespace

Spectrum shifted(Spectrum spectrum, double angle) {
    const Complex turn = std::polar(1.0, angle);
    Complex power = turn;
    for (int k = lowestFrequency; k <= highestFrequency; ++k) {
        power *= turn;
        spectrum[k] *= power;
    }
    return spectrum;
}

double squaredDistance(const Spectrum &a, const Spectrum &b) {
    double sum = 0;
    for (int k = lowestFrequency; k <= highestFrequency; ++k) sum += std::norm(a[k] - b[k]);
    return sum;
}

// Newton's method on the gap between the two ends, with damped steps.
Outline reconstruct(const Spectrum &spectrum, int modes) {
    std::vector<double> angles = anglesOf(spectrum, modes);
    for (int step = 1; step <= maximumSteps; ++step) {
        const Curve curve = trace(angles);
        const Complex gap = curve.points.back();
        if (std::abs(gap) <= negligibleGap) return centred(curve.points);

        const double determinant = cross(curve.byCosine, curve.bySine);
        if (determinant == 0) break;
        const double a = cross(curve.bySine, gap) / determinant, b = cross(gap, curve.byCosine) / determinant;
        const double damping =
            std::min(1.0, std::abs(gap) / (std::numbers::pi * (a * a + b * b) + 2 * std::abs(a * b)));
        for (int j = 0; j <= NPTS; ++j)
            angles[j] += damping * (a * firstHarmonic(j).real() + b * firstHarmonic(j).imag());
    }
    return {};
}

} // namespace morphometrics
