/*
 * Chooses where an axis has its ticks and how their numbers are written. Linear axes look for a
 * round step and then a start that is a multiple of it; power axes work in exponents and try whole
 * powers, then 1-2-5 steps, then linear ticks. Numbers are written for the whole axis together, so
 * that they share decimals or a notation. Both kinds return ticks in ascending order, and none if
 * the range or the wanted count allows none.
 */
#include "graphics/ticks.h"

#include "document/numbertext.h"

#include <algorithm>
#include <array>
#include <cmath>

// The mantissa's size is from 1 up to but not including 10. Zero and values too small to scale
// give 0 and exponent 0; infinities and NaN come back as the mantissa.
Exponent splitexponent(double x) {
    if (!std::isfinite(x) || std::fabs(x) < 1e-290) return {std::isfinite(x) ? 0 : x, 0};
    const int exponent = static_cast<int>(std::floor(std::log10(std::fabs(x))));
    // To 15 digits, so that 0.0003 gives 3 and not a little less.
    const double mantissa = std::nearbyint(joinexponent(x, 14 - exponent)) / 1e14;
    // The logarithm or the rounding may miss by one power: 1000 taken with exponent 2 gives 10
    // here, and so becomes 1 with exponent 3.
    if (std::fabs(mantissa) >= 10) return {mantissa / 10, exponent + 1};
    if (std::fabs(mantissa) < 1) return {mantissa * 10, exponent - 1};
    return {mantissa, exponent};
}

// Divides for negative exponents because 10000 is exact in a double and 0.0001 isn't: 3 / 10000
// gives the double closest to 0.0003.
double joinexponent(double mantissa, int exponent) {
    return exponent < 0 ? mantissa / std::pow(10.0, -exponent) : mantissa * std::pow(10.0, exponent);
}

// `last` itself is left out, unless the sum falls just short of it. A sum that should be zero but
// isn't quite is set to 0, and the limit of 1000 ends a loop whose step is too small to move `t`.
std::vector<double> Ticks::values() const {
    std::vector<double> result;
    // Any other way to add up would round differently, and so change which axes have a tick at their end.
    for (double t = first; t < last && result.size() < 1000; t += step)
        result.push_back(std::fabs(t) < 1e-6 * step ? 0 : t);
    return result;
}

namespace {

// Counts the decimals a value needs when written out: "2.5E-3" has one behind the point and
// exponent -3, so 4, as in 0.0025.
int decimalsOf(double value, int digits) {
    const QString text = generalNumber(value, digits, 1, Separator::Point);
    const qsizetype e = text.indexOf(u'E');
    const QStringView mantissa = QStringView(text).left(e < 0 ? text.size() : e);
    const qsizetype point = mantissa.indexOf(u'.');
    const qsizetype behind = point < 0 ? 0 : mantissa.size() - point - 1;
    const int exponent = e < 0 ? 0 : QStringView(text).mid(e + 1).toInt();
    return std::max(0, static_cast<int>(behind) - exponent);
}

std::vector<double> wholepowers(double base, double start, double end) {
    std::vector<double> values;
    for (double exponent = std::ceil(start); exponent <= end; ++exponent)
        values.push_back(std::pow(base, exponent));
    return values;
}

// From 3 to 40 it tries 1, 2, 5, 10, 20, 50 and keeps 5, 10, 20.
std::vector<double> onetwofive(double low, double high) {
    std::vector<double> values;
    for (int e = splitexponent(low).exponent; e <= splitexponent(high).exponent; ++e)
        for (const double mantissa : {1, 2, 5})
            if (const double value = joinexponent(mantissa, e); value >= low && value <= high)
                values.push_back(value);
    return values;
}

} // namespace

// Enough digits to tell neighbouring ticks apart: 1234 with a step of 0.5 has exponents 3 and -1,
// which makes 6.
int tickdigits(double largest, double step) {
    return std::max(5, splitexponent(largest).exponent - splitexponent(step).exponent + 2);
}

std::optional<Ticks> niceticks(int mintick, double min, double max, bool whole) {
    if (!(max >= min) || mintick <= 1 || !std::isfinite(max - min)) return std::nullopt;
    const double givenmin = min, givenmax = max;
    const int intervals = mintick - 1;

    // A range with hardly any width is stretched to zero: 5 to 5 becomes 0 to 5, -5 to -5 becomes
    // -5 to 0, and 0 to 0 becomes 0 to 1.
    if ((max - min) / (max == 0 ? 1 : std::fabs(max)) <= 1e-9) {
        if (max < 0)
            max = 0;
        else if (max == 0)
            max = 1;
        else
            min = 0;
    }

    Ticks ticks;
    const Exponent raw = splitexponent((max - min) / intervals);
    const std::array nice{1.0, 1.5, 2.0, 2.5, 5.0, 7.5, 10.0};
    // Takes the first round step that isn't too small. The search stops before 10, which is thus
    // the answer when nothing else fits. A raw step of 2.2 gives 2.5, or 5 if steps must be whole.
    const double mantissa = *std::find_if(nice.begin(), nice.end() - 1, [&](double t) {
        const double step = joinexponent(t, raw.exponent);
        return raw.mantissa - 0.0001 <= t && (!whole || step == std::trunc(step));
    });
    ticks.step = joinexponent(mantissa, raw.exponent);
    if (whole) ticks.step = std::max(ticks.step, 1.0);
    if (!(ticks.step > 0)) return std::nullopt;

    const double span = ticks.step * intervals;
    // Centres the ticks on the data, rounded to a multiple of the step. For 3 to 11 with 5
    // intervals the step is 2 and the span 10, so c is 1.5 and the ticks go from 2 to 12.
    const double c = ((min + max - span) / ticks.step + 1) / 2;
    ticks.first = (std::trunc(c - 0.0001) - (c < 0 ? 1 : 0)) * ticks.step;
    // Data on one side of zero get an axis that begins or ends at zero if the span reaches that
    // far: 1 to 9 with a span of 10 gives 0 to 10.
    if (min >= 0 && span >= max) ticks.first = 0;
    ticks.last = ticks.first + span;
    if (max <= 0 && -min <= span) {
        ticks.last = 0;
        ticks.first = -span;
    }

    ticks.decimals = 0;
    // Uses the range as given, not as stretched above, so ticks outside it don't add decimals.
    const int digits = tickdigits(std::max(std::fabs(givenmin), std::fabs(givenmax)), ticks.step);
    for (const double t : ticks.values())
        if (t >= givenmin && t <= givenmax) ticks.decimals = std::max(ticks.decimals, decimalsOf(t, digits));
    return ticks;
}

QString ticknumber(double value, int decimals) {
    const QString scientific = generalNumber(value, 7, 1, Separator::Point);
    const bool exact = std::fabs(scientific.toDouble() - value) <= 1e-12 * std::fabs(value);
    constexpr int mostDecimals = 9;
    // With so many decimals, digits are counted instead: 2.5E-10 with 11 decimals gets 11 - 10 + 1
    // = 2.
    if (decimals > mostDecimals)
        return generalNumber(value, decimals + splitexponent(value).exponent + 1, 1, Separator::Point);
    return std::fabs(value) >= 1e7 && exact ? scientific : fixedNumber(value, decimals, Separator::Point);
}

// One value outside 1E-5 to 1E7 puts all of them in scientific notation, so that an axis doesn't
// mix the two.
QStringList powernumbers(const std::vector<double> &values, int decimals) {
    const bool scientific =
        std::ranges::any_of(values, [](double value) { return value >= 1e7 || value < 1e-5; });
    QStringList numbers;
    for (const double value : values) {
        const auto [mantissa, exponent] = splitexponent(value);
        numbers << (scientific
                        ? generalNumber(mantissa, 7, 1, Separator::Point) + u'E' + QString::number(exponent)
                        : fixedNumber(value, value < 1 ? std::max(decimals, decimalsOf(value, 3)) : decimals,
                                      Separator::Point));
    }
    return numbers;
}

// With `negated` the ticks keep their places and only the numbers change sign.
std::vector<AxisTick> linearticks(int mintick, double start, double end, bool whole, bool negated) {
    const auto ticks = niceticks(mintick, start, end, whole);
    if (!ticks) return {};
    std::vector<AxisTick> result;
    for (const double t : ticks->values())
        if (t >= start && t <= end) result.push_back({t, ticknumber(negated ? -t : t, ticks->decimals)});
    // An exponent that doesn't shorten a number, as in a date such as 20230110, is used for none.
    const auto digits = [&](const AxisTick &tick) {
        return fixedNumber(negated ? -tick.at : tick.at, ticks->decimals, Separator::Point);
    };
    if (std::ranges::any_of(result, [&](const AxisTick &tick) {
            return std::fabs(tick.at) >= 1e7 && tick.number.size() >= digits(tick).size();
        }))
        for (AxisTick &tick : result) tick.number = digits(tick);
    // Zoomed in between two whole numbers, an axis would have none.
    if (whole && result.empty()) return linearticks(mintick, start, end, false, negated);
    return result;
}

// `start` and `end` are exponents of `base`, and so are the places returned. The range is widened
// by a trace so that a power right at an end isn't lost to rounding.
std::vector<AxisTick> powerticks(double base, int mintick, double start, double end, bool negated) {
    constexpr double farthest = 280; // exponents well within a double's
    const double rounding = 1e-9 * std::min(1.0, end - start);
    const double from = std::max((negated ? -end : start) - rounding, -farthest);
    const double to = std::min((negated ? -start : end) + rounding, farthest);
    if (mintick <= 1 || !(from < to)) return {};
    const double low = std::pow(base, from), high = std::pow(base, to);

    int decimals = 0;
    std::vector<double> values = wholepowers(base, from, to);
    // Exponents 0 to 1.5 of base 10 hold only 1 and 10, so 1, 2, 5, 10, 20 are used. If that too
    // leaves fewer than two, linear ticks take over.
    if (values.size() < 3) values = onetwofive(low, high);
    if (const auto round = values.size() < 2 ? niceticks(mintick, low, high) : std::nullopt) {
        values = round->values();
        std::erase_if(values, [&](double value) { return value < low || value > high; });
        decimals = round->decimals;
    }

    std::vector<AxisTick> result;
    const QStringList numbers = powernumbers(values, decimals);
    for (std::size_t i = 0; i < values.size(); ++i) {
        const double exponent = std::log10(values[i]) / std::log10(base);
        result.push_back({negated ? -exponent : exponent, numbers[static_cast<qsizetype>(i)]});
    }
    // Changing the sign turned the order round; this makes it ascending again.
    if (negated) std::ranges::reverse(result);
    return result;
}

// Adds digits until no two neighbours read the same, which is enough because the values are
// sorted: 1.001 and 1.002 need four.
QStringList distinctnumbers(const std::vector<double> &ascending) {
    const auto written = [&](int digits) {
        QStringList numbers;
        for (const double value : ascending)
            numbers.append(generalNumber(value, digits, 1, Separator::Point));
        return numbers;
    };
    for (int digits = 3; digits <= 12; ++digits)
        if (const QStringList numbers = written(digits); std::ranges::adjacent_find(numbers) == numbers.end())
            return numbers;
    return written(3); // equal but for rounding
}

// Tries the first name in full, then without its bracket: "Dose (mg)" and "Dose (g)" share "Dose".
// `names` must not be empty.
QString sharedtitle(const QStringList &names, const QString &withoutCommonName) {
    for (const QString &title : {names.first(), names.first().section(" (", 0, 0)})
        if (std::ranges::all_of(
                names, [&](const QString &name) { return name == title || name.startsWith(title + " ("); }))
            return title;
    return withoutCommonName;
}
