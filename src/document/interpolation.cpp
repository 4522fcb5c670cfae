#include "document/interpolation.h"

#include "numerics/rounding.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <numbers>

// Whether a row that has got another position still holds something that was said of the former one.
static bool leavesBehind(const Sheet &before, const Sheet &after, const Tmyarray &selected, int rows) {
    const int first = selected.firstrow, positions = selected.datacolnums[1];
    QList<int> others;
    for (int column = firstDataColumn; column < before.columnCount(); ++column)
        if (!std::ranges::binary_search(selected.datacolnums, column)) others.append(column);
    for (int row = first; row < std::min(first + rows, before.rowCount()); ++row) {
        if (cellValue(before.cell(row, positions)) == cellValue(after.cell(row, positions))) continue;
        const auto isFilled = [&](int column) { return !before.cell(row, column).isEmpty(); };
        const auto differs = [&](int column) {
            return before.cell(row, column) != before.cell(first, column);
        };
        if (before.rowName(row) != defaultRowName(row) || differs(colorColumn) || differs(symbolColumn)
            || std::ranges::any_of(others, isFilled))
            return true;
    }
    return false;
}

std::optional<UnevenSeries> UnevenSeries::from(Tmyarray selected, QString &message) {
    UnevenSeries series;
    if (selected.numcolumns < 2) {
        message = "Need at least two selected columns";
        return std::nullopt;
    }
    num::TarrayDD values = selected.arr;
    if (const int empty = num::fillmissing(values)) {
        message = "No valid data in column " + selected.colnames[empty - 1];
        return std::nullopt;
    }
    message = emptyRow(selected);
    if (!message.isEmpty()) return std::nullopt;
    std::vector<int> order(static_cast<std::size_t>(values.rows()));
    for (std::size_t i = 0; i < order.size(); ++i) order[i] = static_cast<int>(i) + 1;
    std::stable_sort(order.begin(), order.end(), [&](int a, int b) { return values[a][1] < values[b][1]; });
    series.rows = num::TarrayDD(values.rows(), values.columns());
    for (int i = 1; i <= values.rows(); ++i)
        std::copy_n(values[order[static_cast<std::size_t>(i - 1)]].begin(), values.columns(),
                    series.rows[i].begin());
    if (series.range() == 0) {
        message = "Need at least two different positions";
        return std::nullopt;
    }
    series.selected = std::move(selected);
    return series;
}

bool UnevenSeries::hasEqualPositions() const {
    for (int i = 2; i <= count(); ++i)
        if (position(i) == position(i - 1)) return true;
    return false;
}

EditResult UnevenSeries::withCount(const Sheet &sheet, Interpolation method, int points) const {
    if (points < 2) return EditResult::refused("Invalid N value");
    if (!Sheet::fits(qint64(selected.firstrow) + points, sheet.columnCount()))
        return EditResult::refused(Sheet::tooLarge);
    return resampled(sheet, method, points, range() / (points - 1));
}

EditResult UnevenSeries::withSpacing(const Sheet &sheet, Interpolation method, double spacing) const {
    if (!(spacing > 0)) return EditResult::refused("Invalid numerical value");
    constexpr double rounding = 1e-9; // 0.3 has room for 3 times 0.1
    const double points = std::floor(range() / spacing + rounding) + 1;
    if (points > Sheet::maximumCells
        || !Sheet::fits(selected.firstrow + static_cast<qint64>(points), sheet.columnCount()))
        return EditResult::refused(Sheet::tooLarge);
    return resampled(sheet, method, static_cast<int>(points), spacing);
}

EditResult UnevenSeries::resampled(const Sheet &sheet, Interpolation method, int points,
                                   double spacing) const {
    const bool fitsCurve = method == Interpolation::Linear || method == Interpolation::Quadratic;
    if (fitsCurve && hasEqualPositions())
        return EditResult::refused("Two rows have the same position: use another method");
    if (method == Interpolation::Quadratic && count() < 3)
        return EditResult::refused("Quadratic interpolation needs at least three rows");

    const num::TarrayDD even = method == Interpolation::Antialiasing ? atMeanSpacing() : num::TarrayDD();
    const auto value = [&](double x, int k, int column) {
        switch (method) {
        case Interpolation::Linear:
            return linear(x, k, column);
        case Interpolation::Quadratic:
            return quadratic(x, k, column);
        case Interpolation::Antialiasing:
            return antialiased(even, x, column, spacing);
        default:
            return nearest(x, k, column);
        }
    };

    Sheet result = sheet;
    result.growRows(selected.firstrow + points, defaultRowName);
    for (int column = 1; column <= selected.numcolumns; ++column) {
        const int target = selected.datacolnums[column];
        for (int i = points; i < selected.numrows; ++i) result.setCell(selected.firstrow + i, target, {});
        int k = 1;
        for (int i = 0; i < points; ++i) {
            const double x = position(1) + i * spacing;
            while (k < count() - 1 && position(k + 1) <= x) ++k;
            result.setCell(selected.firstrow + i, target,
                           generalNumber(column == 1 ? x : value(x, k, column)));
        }
    }
    EditResult edit = overwriting(sheet, result, selected);
    if (leavesBehind(sheet, result, selected, std::max(points, selected.numrows)))
        edit.message =
            "The names, colours, symbols and other columns have stayed where they were and no longer "
            "belong to the interpolated rows";
    return edit;
}

double UnevenSeries::nearest(double x, int k, int column) const {
    const bool next = position(k + 1) <= x || position(k + 1) - x < x - position(k);
    return rows[next ? k + 1 : k][column];
}

double UnevenSeries::linear(double x, int k, int column) const {
    const double y = rows[k][column];
    return y + (rows[k + 1][column] - y) * (x - position(k)) / (position(k + 1) - position(k));
}

double UnevenSeries::quadratic(double x, int k, int column) const {
    int middle = k; // of the three points on the parabola
    if (k == 1 || (k < count() - 1 && position(k + 2) - x < x - position(k - 1))) middle = k + 1;
    const double x1 = position(middle - 1), x2 = position(middle), x3 = position(middle + 1);
    const double y1 = rows[middle - 1][column], y2 = rows[middle][column], y3 = rows[middle + 1][column];
    const double left = (y1 - y2) / (x1 - x2), right = (y3 - y2) / (x3 - x2);
    const double curvature = (right - left) / (x3 - x1);
    const double slope = right - curvature * (x3 - x2);
    return y2 + (x - x2) * (slope + curvature * (x - x2));
}

num::TarrayDD UnevenSeries::atMeanSpacing() const {
    num::TarrayDD even = rows;
    for (int i = 2, k = 1; i < count(); ++i) {
        const double x = position(1) + (i - 1) * meanSpacing();
        while (k < count() - 1 && position(k + 1) <= x) ++k;
        for (int column = 1; column <= rows.columns(); ++column) even[i][column] = linear(x, k, column);
    }
    return even;
}

// A windowed sinc filter that lets nothing through that the wider of the two spacings can't show.
double UnevenSeries::antialiased(const num::TarrayDD &even, double x, int column, double spacing) const {
    constexpr int terms = 50;
    constexpr double pi = std::numbers::pi;
    const double frequency = pi / std::max(spacing, meanSpacing());
    const int k = std::min(1 + num::toInt((x - position(1)) / meanSpacing() + 1e-9), count() - 1);
    double sum = 0, weights = 0;
    for (int t = 1; t <= terms; ++t) {
        const int m = k - terms / 2 + t;
        if (m < 1 || m > count()) continue;
        const double phase = frequency * (even[m][1] - x);
        const double hamming = 0.54 - 0.46 * std::cos(2 * pi * (t - 1) / (terms - 1));
        const double weight = std::abs(phase) < 1e-9 ? 1 : hamming * std::sin(phase) / phase;
        sum += weight * (even[m][column] - even[k][column]); // a constant stays that to the last digit
        weights += weight;
    }
    return even[k][column] + sum / weights;
}
