/*
 * Puts measurements taken at uneven positions onto an even grid and writes them over the selected
 * cells in a copy of the sheet. `from` sorts the rows by position into one list of points per
 * value column, and `samples` collects the positions of rows with a value, which set the grid's
 * start and length. `withCount` and `withSpacing` turn the user's number into points and spacing;
 * `resampled` then asks each column for its value at each grid position. The lookups rely on the
 * checks in `from`: ascending positions and a range above zero.
 */
#include "document/interpolation.h"

#include "numerics/rounding.h"
#include "numerics/statistics/rankcorrelation.h"
#include "numerics/vectors.h"

#include <algorithm>
#include <cmath>
#include <numbers>

// Whether a row that has got another position still holds something that was said of the former one.
static bool leavesBehind(const Sheet &before, const Sheet &after, const Tmyarray &selected, int rows) {
    const int first = selected.firstrow, positions = selected.datacolnums[1];
    QList<int> others;
    for (int column = firstDataColumn; column < before.columnCount(); ++column)
        if (!std::ranges::binary_search(selected.datacolnums, column)) others.append(column);
    // Rows beyond the old sheet's end are skipped, as nothing could have been said of them.
    for (int row = first; row < std::min(first + rows, before.rowCount()); ++row) {
        if (cellValue(before.cell(row, positions)) == cellValue(after.cell(row, positions))) continue;
        const auto isFilled = [&](int column) { return !before.cell(row, column).isEmpty(); };
        // A colour or symbol counts only where it differs from the first row's: one shared by the
        // whole block still fits after the positions have moved.
        const auto differs = [&](int column) {
            return before.cell(row, column) != before.cell(first, column);
        };
        if (before.rowName(row) != defaultRowName(row) || differs(colorColumn) || differs(symbolColumn)
            || std::ranges::any_of(others, isFilled))
            return true;
    }
    return false;
}

// ---- One column ----

void MeasuredColumn::add(double position, double value) {
    positions.push_back(position);
    values.push_back(value);
}

// The last grid position is a sum of steps and can land a hair past the last measurement; without
// this tolerance it would read as "?".
bool MeasuredColumn::reachesTo(double x) const {
    const double rounding = 1e-9 * range();
    return x >= start() - rounding && x <= positions[count()] + rounding;
}

bool MeasuredColumn::hasEqualPositions() const {
    return std::ranges::adjacent_find(positions) != positions.end();
}

// The index, from 1, of the last position not above x, held to 1 to count() - 1 so that k + 1
// exists too. With positions 1, 2, 4, x = 2 gives 2, and x = 4 gives 2 rather than 3. Needs at
// least two points.
int MeasuredColumn::before(double x) const {
    const auto next = std::ranges::upper_bound(positions, x) - positions.begin();
    return std::clamp(static_cast<int>(next), 1, count() - 1);
}

double MeasuredColumn::nearest(double x) const {
    const int k = before(x);
    // A tie goes to the earlier point. The first test matters where the last positions are equal:
    // for 1, 2, 2 and x = 2 both distances are 0, and the last value is taken.
    const bool next = positions[k + 1] <= x || positions[k + 1] - x < x - positions[k];
    return values[next ? k + 1 : k];
}

double MeasuredColumn::linear(double x) const {
    const int k = before(x);
    const double y = values[k];
    return y + (values[k + 1] - y) * (x - positions[k]) / (positions[k + 1] - positions[k]);
}

double MeasuredColumn::quadratic(double x) const {
    const int k = before(x);
    int middle = k; // of the three points on the parabola
    // Of the two possible third points the nearer one is used; at either end there is no choice.
    // For positions 0, 1, 3, 4 and x = 2.5, k is 2, and 4 is nearer than 0, so the middle becomes
    // the third point. With fewer than three points the indexes would run out of the arrays.
    if (k == 1 || (k < count() - 1 && positions[k + 2] - x < x - positions[k - 1])) middle = k + 1;
    const double x1 = positions[middle - 1], x2 = positions[middle], x3 = positions[middle + 1];
    const double y1 = values[middle - 1], y2 = values[middle], y3 = values[middle + 1];
    const double left = (y1 - y2) / (x1 - x2), right = (y3 - y2) / (x3 - x2);
    // The slopes of the two chords give the parabola around the middle point. For 1, 4, 16 at 1,
    // 2, 4 they are 3 and 6, so curvature is 1 and slope 4, and x = 3 gives 4 + 1 * (4 + 1) = 9.
    const double curvature = (right - left) / (x3 - x1);
    const double slope = right - curvature * (x3 - x2);
    return y2 + (x - x2) * (slope + curvature * (x - x2));
}

MeasuredColumn MeasuredColumn::atMeanSpacing() const {
    MeasuredColumn even = *this;
    // The two end points stay as measured. Those between lie below the last position, so `linear`
    // finds a gap wider than zero even where positions repeat.
    for (int i = 2; i < count(); ++i) {
        even.positions[i] = start() + (i - 1) * meanSpacing();
        even.values[i] = linear(even.positions[i]);
    }
    return even;
}

// A windowed sinc filter that lets nothing through that the wider of the two spacings can't show.
double MeasuredColumn::antialiased(double x, double spacing) const {
    constexpr int terms = 50;
    constexpr double pi = std::numbers::pi;
    const double frequency = pi / std::max(spacing, meanSpacing());
    // The index is calculated rather than searched for, which is right only for the evenly spaced
    // column that `atMeanSpacing` returns.
    const int k = std::min(1 + num::toInt((x - start()) / meanSpacing() + 1e-9), count() - 1);
    double sum = 0, weights = 0;
    for (int t = 1; t <= terms; ++t) {
        // From k - 24 to k + 25, so 25 points on either side of an x between k and k + 1. Near the
        // ends some are lacking, and dividing by the sum of the weights makes up for them.
        const int m = k - terms / 2 + t;
        if (m < 1 || m > count()) continue;
        const double phase = frequency * (positions[m] - x);
        const double hamming = 0.54 - 0.46 * std::cos(2 * pi * (t - 1) / (terms - 1));
        // At phase 0 the quotient would be 0 / 0; its limit is 1.
        const double weight = std::abs(phase) < 1e-9 ? 1 : hamming * std::sin(phase) / phase;
        sum += weight * (values[m] - values[k]); // a constant stays that to the last digit
        weights += weight;
    }
    return values[k] + sum / weights;
}

// ---- The series ----

std::optional<UnevenSeries> UnevenSeries::from(Tmyarray selected, QString &message) {
    if (selected.numcolumns < 2) {
        message = "Need at least two selected columns";
        return std::nullopt;
    }
    const num::TarrayDD &values = selected.arr;
    std::vector<int> order;
    for (int i = 1; i <= values.rows(); ++i)
        if (!num::isMissing(values[i][1])) order.push_back(i);
    // Stable, so rows with equal positions keep their order in the sheet.
    std::ranges::stable_sort(order, {}, [&](int i) { return values[i][1]; });

    UnevenSeries series;
    const num::TarrayD positions = knownvalues(values.column(1));
    // Some ages may not fit, but three of four pairs of rows do.
    series.runsDown = num::kendl1(num::evenSteps(1, positions.size()), positions).tau < -0.5;
    series.columns.resize(std::size_t(selected.numcolumns - 1));
    for (const int i : order) {
        const double position = values[i][1];
        bool isSample = false;
        for (int column = 2; column <= selected.numcolumns; ++column) {
            if (num::isMissing(values[i][column])) continue;
            series.columns[std::size_t(column - 2)].add(position, values[i][column]);
            isSample = true;
        }
        // Once per row, however many columns have a value there. The grid thus spans all columns
        // together, and a shorter one gets "?" where it doesn't reach.
        if (isSample) series.samples.add(position, position);
    }
    for (int column = 1; const MeasuredColumn &measured : series.columns) {
        // Names count from 0, so 1 is the first value column. Without any known position every
        // column is empty, and the message names the column of positions instead.
        const QString name = selected.colnames[order.empty() ? 0 : column++];
        if (measured.count() == 0)
            message = "No valid data in column " + name;
        else if (measured.range() == 0)
            message = "Need at least two different positions";
        else
            continue;
        return std::nullopt;
    }
    // Moved last, because `values` and the names above still refer to it.
    series.selected = std::move(selected);
    return series;
}

EditResult UnevenSeries::withCount(const Sheet &sheet, Interpolation method, int points) const {
    // One point would make the spacing below a division by zero.
    if (points < 2) return EditResult::refused("Invalid N value");
    if (!Sheet::fits(qint64(selected.firstrow) + points, sheet.columnCount()))
        return EditResult::refused(Sheet::tooLarge);
    return resampled(sheet, method, points, samples.range() / (points - 1));
}

EditResult UnevenSeries::withSpacing(const Sheet &sheet, Interpolation method, double spacing) const {
    // Written this way round, the test refuses NaN as well.
    if (!(spacing > 0)) return EditResult::refused("Invalid numerical value");
    constexpr double rounding = 1e-9; // 0.3 has room for 3 times 0.1
    const double points = std::floor(samples.range() / spacing + rounding) + 1;
    // Compared as a double first: a tiny spacing can give a count too large for the integer casts
    // that follow.
    if (points > Sheet::maximumCells
        || !Sheet::fits(selected.firstrow + static_cast<qint64>(points), sheet.columnCount()))
        return EditResult::refused(Sheet::tooLarge);
    return resampled(sheet, method, static_cast<int>(points), spacing);
}

EditResult UnevenSeries::resampled(const Sheet &sheet, Interpolation method, int points,
                                   double spacing) const {
    Sheet result = sheet;
    result.growRows(selected.firstrow + points, defaultRowName);
    // Empties the old rows beyond the new points, then writes the grid. Positions ascend with i,
    // so a series that runs down is filled from the bottom: of 5 points, the first goes to the
    // fifth row.
    const auto fill = [&](int column, const auto &valueAt) {
        const int target = selected.datacolnums[column];
        for (int i = points; i < selected.numrows; ++i) result.setCell(selected.firstrow + i, target, {});
        for (int i = 0; i < points; ++i) {
            const int row = selected.firstrow + (runsDown ? points - 1 - i : i);
            result.setCell(row, target, valueAt(samples.start() + i * spacing));
        }
    };
    fill(1, [](double x) { return generalNumber(x); });
    for (int column = 2; const MeasuredColumn &measured : columns) {
        const bool fitsCurve = method == Interpolation::Linear || method == Interpolation::Quadratic;
        // Refusing halfway through the columns is harmless, as only the copy has been written to.
        if (fitsCurve && measured.hasEqualPositions())
            return EditResult::refused("Two rows have the same position: use another method");
        if (method == Interpolation::Quadratic && measured.count() < 3)
            return EditResult::refused("Quadratic interpolation needs at least three rows");

        const bool filters = method == Interpolation::Antialiasing;
        const MeasuredColumn even = filters ? measured.atMeanSpacing() : MeasuredColumn();
        fill(column++, [&](double x) -> QString {
            if (!measured.reachesTo(x)) return "?";
            if (filters) return generalNumber(even.antialiased(x, spacing));
            return generalNumber(method == Interpolation::Linear      ? measured.linear(x)
                                 : method == Interpolation::Quadratic ? measured.quadratic(x)
                                                                      : measured.nearest(x));
        });
    }
    EditResult edit = overwriting(sheet, result, selected);
    // The larger count takes in both the rows added and those emptied.
    if (leavesBehind(sheet, result, selected, std::max(points, selected.numrows)))
        edit.message =
            "The names, colours, symbols and other columns have stayed where they were and no longer "
            "belong to the interpolated rows";
    return edit;
}
