// Round numbers for axes.
#pragma once

#include <QString>

#include <optional>
#include <vector>

struct Exponent {
    double mantissa; // 1 <= |mantissa| < 10, or 0
    int exponent;
};
Exponent splitexponent(double x);
double joinexponent(double mantissa, int exponent);

struct Ticks {
    double first, step, last;
    int decimals; // what the tick numbers need

    // The ticks from first up to, but without, last.
    std::vector<double> values() const;
};

// Significant digits that tell neighbouring ticks apart; at least five.
int tickdigits(double largest, double step);

// At least `mintick` ticks for [min, max]; nothing for a reversed or infinite range or mintick below 2.
std::optional<Ticks> niceticks(int mintick, double min, double max);

// Always with a point; scientific from 1E7 on, where seven digits are enough.
QString ticknumber(double value, int decimals);

// The same for a power whose exponent is the tick: it is rounded, and below 1 it can need more decimals than
// the tick does.
QString powernumber(double value, int decimals);
