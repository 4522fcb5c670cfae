/*
 * Parses an orbital file into rows and interpolates the orbital elements between them. The
 * constructor takes the text line by line and insists on strictly falling times, because covers()
 * compares only the first and last rows and Telor() searches by bisection. Callers ask covers()
 * first, as insola() does: outside the table Telor() would extrapolate, and it needs at least one
 * row.
 */
#include "timeseries/insolation/orbit.h"

#include "timeseries/insolation/neville.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <string>

namespace timeseries {

namespace {

constexpr std::string_view blanks = " \t\r";

// Removes the text up to the first of the separators, and that separator.
std::string_view takeUntil(std::string_view &text, std::string_view separators) {
    // Without a separator the rest of the text is taken, and std::min keeps the removal within it:
    // "ab c" gives "ab" and leaves "c", then "c" leaves nothing.
    const std::string_view taken = text.substr(0, text.find_first_of(separators));
    text.remove_prefix(std::min(taken.size() + 1, text.size()));
    return taken;
}

bool isBlank(std::string_view text) { return text.find_first_not_of(blanks) == text.npos; }

// std::from_chars knows neither a leading plus nor Fortran's D exponent, so "+1.5D-02" is
// rewritten as "1.5e-02". Trailing characters, infinities and NaN give no number.
std::optional<double> fortranNumber(std::string_view word) {
    std::string text(word.substr(word.starts_with('+')));
    std::ranges::replace_if(
        text, [](char c) { return c == 'D' || c == 'd'; }, 'e');
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value))
        return std::nullopt;
    return value;
}

// Exactly four numbers: a missing or a fifth column makes the line invalid.
std::optional<std::array<double, 4>> fourNumbers(std::string_view line) {
    std::array<double, 4> numbers;
    for (double &number : numbers) {
        // Must precede the removal of blanks, where a blank line would give npos as the length.
        if (isBlank(line)) return std::nullopt;
        line.remove_prefix(line.find_first_not_of(blanks));
        const auto value = fortranNumber(takeUntil(line, blanks));
        if (!value) return std::nullopt;
        number = *value;
    }
    if (!isBlank(line)) return std::nullopt;
    return numbers;
}

} // namespace

OrbitTable::OrbitTable(std::string_view text, num::Context &context) {
    double shortestStep = INFINITY, longestStep = 0;
    int afterLongest = 0; // the number of that line
    for (int number = 1; !text.empty(); ++number) {
        const std::string_view line = takeUntil(text, "\n");
        const auto numbers = fourNumbers(line);
        // The first line counts as data only if it holds four numbers and starts with time 0;
        // otherwise it is skipped as a heading.
        if (isBlank(line) || (number == 1 && !(numbers && numbers->front() == 0))) continue;

        const auto [kyr, e, eps, perihelion] = numbers.value_or(std::array<double, 4>{});
        // Equal times would make neville() divide by zero, and e must stay below 1 for an
        // elliptical orbit.
        if (!numbers || e < 0 || e >= 1 || (!rows.empty() && kyr * 1000 >= rows.back().years)) {
            context.fail("Invalid row in orbital file, line " + std::to_string(number));
            return;
        }
        if (!rows.empty()) {
            const double step = rows.back().years - kyr * 1000;
            if (step > longestStep) afterLongest = number;
            shortestStep = std::min(shortestStep, step);
            longestStep = std::max(longestStep, step);
        }
        // The angle itself jumps at a full turn: halfway between 6.28 and 0.01 lies 3.145, the
        // opposite direction. Cosine and sine pass smoothly through that point and can be
        // interpolated.
        rows.push_back({kyr * 1000, e, eps, std::cos(perihelion), std::sin(perihelion)});
    }
    // Times 0, -1, -2, -4 have steps 1, 1, 2, and 2 > 1.5 reports the line of -4. With fewer than
    // two rows the shortest step is still infinite and nothing is reported.
    if (longestStep > 1.5 * shortestStep) // rounded times differ by less, a lost row by more
        context.notice("The orbital file has a gap in its times before line " + std::to_string(afterLongest)
                       + ". Results near it are unreliable.");
}

bool OrbitTable::covers(double years) const {
    return !rows.empty() && years <= rows.front().years && years >= rows.back().years;
}

OrbitalElements OrbitTable::Telor(double years) const {
    constexpr int nodes = 8;
    const int size = static_cast<int>(rows.size()), count = std::min(nodes, size);
    const auto older =
        std::ranges::partition_point(rows, [years](const Row &row) { return row.years > years; });
    // Four rows lie on either side where possible. With a row each 1000 years from 0, -10500 gives
    // index 11 and first = 7, the rows -7000 to -14000. Near an end the window is pushed back
    // inside; a table of fewer than eight rows is used whole.
    const int first = std::clamp(static_cast<int>(older - rows.begin()) - nodes / 2, 0, size - count);
    const auto column = [&](double Row::*element) {
        std::array<double, nodes> values{};
        for (int i = 0; i < count; ++i) values[i] = rows[first + i].*element;
        return values;
    };
    const auto at = [&](double Row::*element) {
        return neville(column(&Row::years), column(element), count, years).y;
    };
    // atan2 needs only the ratio and the signs, so the interpolated pair need not have length 1.
    return {at(&Row::e), at(&Row::eps), std::atan2(at(&Row::sinPerihelion), at(&Row::cosPerihelion))};
}

} // namespace timeseries
