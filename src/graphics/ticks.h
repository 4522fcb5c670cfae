// Round numbers for axes.
#pragma once

#include <QStringList>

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

    // The ticks from first on; rounding decides whether `last` is one of them.
    std::vector<double> values() const;
};

// Significant digits that tell neighbouring ticks apart; at least five.
int tickdigits(double largest, double step);

// At least `mintick` ticks for [min, max], or fewer at whole steps; nothing for a reversed or infinite range
// or mintick below 2.
std::optional<Ticks> niceticks(int mintick, double min, double max, bool whole = false);

// Always with a point; scientific from 1E7 on, where seven digits are enough, and with more than nine
// decimals.
QString ticknumber(double value, int decimals);

// The numbers of a logarithmic axis: below 1 they can need more decimals, and all are scientific when one is
// below 1E-5 or from 1E7 on.
QStringList powernumbers(const std::vector<double> &values, int decimals);

struct AxisTick {
    double at;
    QString number;
};

// The ticks of an axis from start to end, in that order: at whole numbers when `whole`, while one is in view;
// `negated` writes each with the opposite sign.
std::vector<AxisTick> linearticks(int mintick, double start, double end, bool whole = false,
                                  bool negated = false);

// The same where a place stands for `base` raised to it: whole powers when three are in view, else 1, 2, 5
// times a power of ten, and round numbers when there are no two of those.
std::vector<AxisTick> powerticks(double base, int mintick, double start, double end, bool negated = false);

// The numbers with as many digits as tell them apart, at least three.
QStringList distinctnumbers(const std::vector<double> &ascending);

// The title of an axis that shows the decimal logarithms of what has this name.
inline QString logtitle(const QString &name) { return "log10 " + name; }

// That of an axis for several columns: "Length" for "Length (reef)" and "Length (shore)".
QString sharedtitle(const QStringList &names, const QString &withoutCommonName);
