#include "document/transform.h"

#include "document/refusals.h"
#include "numerics/fitting/linefit.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>

namespace {

using num::isMissing;
using num::TarrayD;
using num::TarrayDD;

// `change` replaces the numbers and returns why it can't; those it sets to missing stay in the sheet.
template <class Change>
EditResult transformed(const Sheet &sheet, const Selection &selection, Change change, ColumnUse use = {}) {
    QString message;
    const auto selected = getarray(sheet, selection, use, message);
    if (!selected) return EditResult::refused(message);
    TarrayDD numbers = selected->arr;
    message = change(numbers, *selected);
    if (!message.isEmpty()) return EditResult::refused(message);
    EditResult result = writeBack(sheet, *selected, numbers);
    if (result.sheet) result.message = lettersAsNumbers(sheet, selection);
    return result;
}

// For changes that can't fail and see one row at a time.
template <class Change>
EditResult transformedRows(const Sheet &sheet, const Selection &selection, Change change) {
    return transformed(sheet, selection, [change](TarrayDD &numbers, const Tmyarray &) {
        for (int i = 1; i <= numbers.rows(); ++i) change(numbers[i]);
        return QString();
    });
}

void divideKnown(num::MutableValues row, double divisor) {
    if (divisor == 0) return;
    for (double &x : row)
        if (!isMissing(x)) x = std::isfinite(divisor) ? x / divisor : divisor;
}

} // namespace

EditResult logTransform(const Sheet &sheet, const Selection &selection) {
    return transformed(sheet, selection, [&sheet](TarrayDD &numbers, const Tmyarray &selected) {
        for (int i = 1; i <= numbers.rows(); ++i)
            for (double &x : numbers[i])
                if (!isMissing(x)) x = std::log10(x);
        return noLogarithm(sheet, selected);
    });
}

EditResult subtractMean(const Sheet &sheet, const Selection &selection) {
    return transformed(sheet, selection, [](TarrayDD &numbers, const Tmyarray &) {
        for (int k = 1; k <= numbers.columns(); ++k) {
            const double mean = num::mean(numbers.column(k));
            for (int i = 1; i <= numbers.rows(); ++i)
                if (double &x = numbers[i][k]; !isMissing(x)) x -= mean;
        }
        return QString();
    });
}

EditResult convertToRanks(const Sheet &sheet, const Selection &selection) {
    return transformed(sheet, selection, [](TarrayDD &numbers, const Tmyarray &) {
        for (int k = 1; k <= numbers.columns(); ++k) {
            const TarrayD rank = num::ranks(knownvalues(numbers.column(k))).rank;
            int next = 0;
            for (int i = 1; i <= numbers.rows(); ++i)
                if (double &x = numbers[i][k]; !isMissing(x)) x = rank[++next];
        }
        return QString();
    });
}

EditResult rowPercentage(const Sheet &sheet, const Selection &selection) {
    return transformedRows(sheet, selection,
                           [](num::MutableValues row) { divideKnown(row, num::total(row) / 100); });
}

EditResult normalizeRowLength(const Sheet &sheet, const Selection &selection) {
    return transformedRows(sheet, selection, [](num::MutableValues row) {
        double length = 0;
        for (const double x : row)
            if (!isMissing(x)) length = std::hypot(length, x);
        divideKnown(row, length);
    });
}

EditResult removeTrend(const Sheet &sheet, const Selection &selection) {
    QString message;
    const auto selected = getarray(sheet, selection, byPlace, message);
    if (!selected) return EditResult::refused(message);
    if (selected->numcolumns > 2) return EditResult::refused("Must select one or two columns");
    if (selected->numrows < 3) return EditResult::refused("More than two values must be given");

    const int output = selected->numcolumns;
    const TarrayD y = selected->arr.column(output);
    TarrayD x = selected->arr.column(1);
    if (output == 1)
        for (int i = 1; i <= x.size(); ++i) x[i] = i;
    if (num::stdev(x) == 0) return EditResult::refused("Zero standard deviation on X");
    if (num::stdev(y) == 0) return EditResult::refused("Zero standard deviation on Y");
    if (!std::isfinite(num::stdev(x) + num::stdev(y))) return EditResult::refused(beyondNumbers);
    const auto line = num::linfit(x, y);
    if (!line) return EditResult::refused("Zero standard deviation on X"); // where y is known

    Sheet result = sheet;
    for (int i = 1; i <= y.size(); ++i) {
        const bool known = !isMissing(x[i]) && !isMissing(y[i]);
        const double residual = y[i] - (line->b * x[i] + line->a);
        if (known && !std::isfinite(residual)) return EditResult::refused(beyondNumbers);
        result.setCell(selected->firstrow + i - 1, selected->datacolnums[output],
                       known ? generalNumber(residual) : "?");
    }
    return {std::move(result), lettersAsNumbers(sheet, selection)};
}

QString unfilledLandmark(const Tmyarray &selected, int dimensions) {
    if (selected.numcolumns % dimensions == 0) return {};
    return "Wrong number of columns. A size column must not be selected";
}

QString missingCoordinate(const Tmyarray &selected) {
    for (int i = 1; i <= selected.numrows; ++i)
        if (num::hasMissing(selected.arr[i])) return "Missing coordinate in row " + selected.rownames[i - 1];
    return {};
}

EditResult booksteinFitting(const Sheet &sheet, const Selection &selection) {
    const auto fit = [](TarrayDD &numbers, const Tmyarray &selected) -> QString {
        if (numbers.columns() < 4) return "Must select at least two landmarks (four columns)";
        if (QString message = unfilledLandmark(selected, 2); !message.isEmpty()) return message;
        if (QString gap = missingCoordinate(selected); !gap.isEmpty()) return gap;
        for (int i = 1; i <= numbers.rows(); ++i) {
            const auto row = numbers[i];
            const double x1 = row[1], y1 = row[2], dx = row[3] - x1, dy = row[4] - y1;
            const double length = dx * dx + dy * dy;
            if (!std::isfinite(length)) return beyondNumbers;
            if (length == 0) return "The first two landmarks coincide in row " + selected.rownames[i - 1];
            for (int k = 1; k < numbers.columns(); k += 2) {
                const double x = row[k] - x1, y = row[k + 1] - y1;
                row[k] = (dx * x + dy * y) / length;
                row[k + 1] = (dx * y - dy * x) / length;
            }
        }
        return {};
    };
    return transformed(sheet, selection, fit, byPlace);
}
