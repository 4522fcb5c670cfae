#include "document/boxcox.h"

#include "numerics/fitting/minimize.h"

#include <QHash>

#include <cmath>

static double power(double logarithm, double lambda) {
    return lambda == 0 ? logarithm : std::expm1(lambda * logarithm) / lambda;
}

std::optional<BoxCox> BoxCox::from(Tcolumns selected, QString &message) {
    BoxCox result;
    std::vector<double> values;
    for (const Tcolumn &column : selected.columnlist)
        for (const double x : knownvalues(column.vec)) values.push_back(x);
    const auto [lowest, highest] = std::minmax_element(values.begin(), values.end());
    if (values.empty() || *lowest == *highest) {
        message = "Need at least two different values";
        return std::nullopt;
    }
    if (*lowest <= 0) result.added = 1 - *lowest;
    for (const double x : values) {
        result.logs.push_back(std::log(x + result.added));
        result.sumOfLogs += result.logs.back();
    }
    const double mean = result.sumOfLogs / static_cast<double>(values.size());
    for (double &x : result.logs) x -= mean;
    result.selected = std::move(selected);
    return result;
}

// Every value is divided by the geometric mean; as it stands, the formula loses all digits of the variance
// when lambda is negative and the values are large.
double BoxCox::loglikelihood(double lambda) const {
    if (std::abs(lambda) >= largestLambda) return -1e100;
    const double n = static_cast<double>(logs.size());
    double sum = 0, squares = 0;
    for (const double x : logs) sum += power(x, lambda);
    for (const double x : logs) squares += std::pow(power(x, lambda) - sum / n, 2);
    return -n / 2 * std::log(squares / (n - 1)) - sumOfLogs;
}

double BoxCox::bestLambda() const {
    const auto cost = [this](double lambda) { return -loglikelihood(lambda); };
    const num::Bracket bracket = num::mnbrak(-largestLambda, 0, cost);
    return num::brent(bracket.ax, bracket.bx, bracket.cx, 1e-6, cost).xmin;
}

EditResult BoxCox::transformed(const Sheet &sheet, double lambda) const {
    Sheet result = sheet;
    QHash<QString, QString> origins; // what each written text was before
    for (const Tcolumn &column : selected.columnlist)
        for (int i = 1; i <= column.vec.size(); ++i) {
            const double x = column.vec[i];
            if (num::isMissing(x)) continue;
            const double y = power(std::log(x + added), lambda);
            if (!std::isfinite(y)) return EditResult::refused(beyondNumbers);
            const QString before = generalNumber(x, 12), after = generalNumber(y);
            if (origins.value(after, before) != before)
                return EditResult::refused(
                    "With this lambda different values would become equal. Divide the values by a typical one first.");
            origins.insert(after, before);
            result.setCell(column.firstrow + i - 1, column.colnum, after);
        }
    return result;
}
