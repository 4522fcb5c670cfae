#include "ordination/cca.h"

#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "ordination/axes.h"
#include "ordination/axistest.h"
#include "ordination/correspondence.h"
#include "ordination/matrices.h"

namespace ordination {

using num::TarrayD;
using num::TarrayDD;
using num::TarrayI;

namespace {

constexpr char decompositionFailed[] = "SVD did not converge\nsvd fail";

QString refusal(const SpeciesAndEnvironment &data, const TableTotals &totals) {
    const auto kind = [](double total) { return QString(total == 0 ? "Zero" : "Negative"); };
    for (int i = 1; i <= totals.rows.size(); ++i)
        if (totals.rows[i] <= 0) return kind(totals.rows[i]) + " row total for row " + data.siteNames[i - 1];
    for (int j = 1; j <= totals.columns.size(); ++j)
        if (totals.columns[j] <= 0)
            return kind(totals.columns[j]) + " column total for column \"" + data.speciesNames[j - 1] + '"';
    for (int a = 1; a <= data.variables.columns(); ++a)
        if (num::allEqual(data.variables.column(a)))
            return "Zero standard deviation in envir. variable " + QString::number(a);
    return {};
}

// The weighted regression of the table's residuals on the variables. Sites are columns here.
class Regression {
public:
    Regression(const TarrayDD &variables, const TableResiduals &table)
        : variables(num::transposed(variables)),
          residuals(num::transposed(table.residuals)),
          roots(table.rowRoots) {}

    // The fitted values on an orthonormal basis of the variables, a row for each of these: the small matrix
    // of their products has the eigenvalues of the species' large one. Site i has the variables of site
    // order[i].
    TarrayDD fitted(const TarrayI &order, num::Context &context) const;

private:
    TarrayDD standardised(const TarrayI &order) const;

    TarrayDD variables, residuals;
    TarrayD roots;
};

TarrayDD Regression::standardised(const TarrayI &order) const {
    TarrayDD result(variables.rows(), variables.columns());
    for (int a = 1; a <= variables.rows(); ++a) {
        const num::Values x = variables[a];
        const num::MutableValues z = result[a];
        double mean = 0, variance = 0;
        for (int i = 1; i <= z.size(); ++i) mean += roots[i] * roots[i] * (x[order[i]] - x[1]);
        for (int i = 1; i <= z.size(); ++i) {
            z[i] = roots[i] * (x[order[i]] - x[1] - mean);
            variance += z[i] * z[i];
        }
        const double factor = 1 / std::sqrt(variance);
        for (double &value : z) value *= factor;
    }
    return result;
}

TarrayDD Regression::fitted(const TarrayI &order, num::Context &context) const {
    constexpr double collinear = 1e-6;
    const TarrayDD z = standardised(order);
    TarrayDD correlations = num::rowProducts(z), v;
    TarrayD w;
    if (!num::svdcmp(correlations, w, v, context)) return {};
    const double largest = std::ranges::max(w);
    for (double &value : w) value = value > collinear * largest ? 1 / std::sqrt(value) : 0;
    return num::product(scaledRows(num::transposed(v), w), num::rowProducts(z, residuals));
}

} // namespace

CanonicalCorrespondence analyseCanonically(const SpeciesAndEnvironment &data, num::Task &task) {
    const TableTotals totals(data.species);
    if (const QString reason = refusal(data, totals); !reason.isEmpty()) {
        task.fail(reason.toStdString());
        return {};
    }
    const TableResiduals table(data.species, totals);
    const int sites = data.species.rows();
    const int numaxes = std::min({data.species.columns() - 1, data.variables.columns(), sites - 1});

    num::Context decomposition;
    const TarrayDD fitted = Regression(data.variables, table).fitted(num::numbersUpTo(sites), decomposition);
    if (decomposition.failed()) {
        task.fail(decompositionFailed);
        return {};
    }
    CanonicalCorrespondence result;
    TarrayDD vectors;
    if (!num::eigenleading(num::rowProducts(fitted), numaxes, result.lambda, vectors, task)) return {};
    result.lambda.resize(numaxes);
    clearRoundingNoise(result.lambda);
    for (int k = 1; k <= numaxes; ++k)
        if (result.lambda[k] < negligibleInertia) {
            task.fail("Zero standard deviation in site scores, axis " + std::to_string(k));
            return {};
        }

    const TarrayD perRoot = reciprocals(squareRoots(result.lambda));
    TarrayDD U = scaledColumns(num::crossProducts(fitted, vectors), perRoot);
    U = scaledColumns(U, signsOfLargest(U));
    result.species = scaledRows(U, reciprocals(table.columnRoots));
    result.sites =
        scaledRows(scaledColumns(num::product(table.residuals, U), perRoot), reciprocals(table.rowRoots));
    result.correlations = columnCorrelations(data.variables, result.sites);
    return result;
}

CanonicalTest testCanonicalAxes(const SpeciesAndEnvironment &data, const TarrayD &lambda, int permutations,
                                num::Task &task) {
    const Regression regression(data.variables, TableResiduals(data.species, TableTotals(data.species)));
    const int sites = data.species.rows();
    TarrayI order = num::numbersUpTo(sites);
    const auto draw = [&] {
        for (int exchange = 1; exchange <= sites; ++exchange) {
            const int first = task.clockRandom().upTo(sites), second = task.clockRandom().upTo(sites);
            std::swap(order[first], order[second]);
        }
        return order;
    };
    const auto withTrace = [numaxes = lambda.size()](TarrayD eigenvalues) {
        eigenvalues.resize(numaxes);
        eigenvalues.push_back(num::total(eigenvalues));
        return eigenvalues;
    };
    std::atomic<bool> failed = false;
    const auto statistics = [&](const TarrayI &own) {
        num::Context context;
        TarrayD permuted;
        TarrayDD none;
        num::eigenleading(num::rowProducts(regression.fitted(own, context)), 0, permuted, none, context);
        if (context.failed()) failed = true;
        return withTrace(permuted);
    };

    constexpr double roundingError = 1e-9; // of the trace; nearly collinear variables lose six digits
    CanonicalTest test;
    test.trace = num::total(lambda);
    test.pvec = testAxes(permutations, withTrace(lambda), roundingError * test.trace, task, draw, statistics);
    if (failed) task.fail(decompositionFailed);
    test.tracep = test.pvec[lambda.size() + 1];
    test.pvec.resize(lambda.size());
    return test;
}

} // namespace ordination
