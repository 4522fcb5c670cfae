#include "morphometrics/landmarks/turnedlandmarks.h"

#include "document/transform.h"
#include "morphometrics/landmarks.h"

#include <cmath>
#include <complex>
#include <numbers>

namespace morphometrics {

namespace {

// Exact for right angles.
std::complex<double> turnBy(double degrees) {
    const std::complex<double> turn = std::polar(1.0, std::fmod(degrees, 360) * std::numbers::pi / 180);
    if (std::fmod(degrees, 90) != 0) return turn;
    return {std::round(turn.real()), std::round(turn.imag())};
}

} // namespace

EditResult turnedLandmarks(const Sheet &sheet, const Tmyarray &selected, double degrees, LandmarkFlip flip) {
    if (const QString message = unfilledLandmark(selected, 2); !message.isEmpty())
        return EditResult::refused(message);
    if (const QString gap = missingCoordinate(selected); !gap.isEmpty()) return EditResult::refused(gap);

    const int landmarks = selected.numcolumns / 2;
    const auto point = [&](int i, int l) {
        return std::complex(selected.arr[i][2 * l - 1], selected.arr[i][2 * l]);
    };
    std::complex<double> centre;
    for (int i = 1; i <= selected.numrows; ++i)
        for (int l = 1; l <= landmarks; ++l) centre += point(i, l);
    centre /= selected.numrows * landmarks;

    const std::complex<double> turn = turnBy(degrees);
    num::TarrayDD result(selected.numrows, selected.numcolumns);
    for (int i = 1; i <= selected.numrows; ++i)
        for (int l = 1; l <= landmarks; ++l) {
            const std::complex<double> turned = (point(i, l) - centre) * turn;
            result[i][2 * l - 1] = flip == LandmarkFlip::LeftRight ? -turned.real() : turned.real();
            result[i][2 * l] = flip == LandmarkFlip::TopBottom ? -turned.imag() : turned.imag();
        }
    return writeBack(sheet, selected, result, coordinateDigits);
}

} // namespace morphometrics
