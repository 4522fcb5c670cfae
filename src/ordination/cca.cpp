#include "ordination/cca.h"

#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/subarrays.h"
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

// A row for each variable, which has mean 0 and length 1 when sites count by their totals. Site i has the
// variables of site order[i].
TarrayDD standardised(const TarrayDD &variables, const TarrayD &roots, const TarrayI &order) {
    TarrayDD result(variables.columns(), variables.rows());
    for (int a = 1; a <= variables.columns(); ++a) {
        const num::MutableValues z = result[a];
        const auto x = [&](int i) { return variables[order[i]][a] - variables[1][a]; };
        double mean = 0, variance = 0;
        for (int i = 1; i <= z.size(); ++i) mean += roots[i] * roots[i] * x(i);
        for (int i = 1; i <= z.size(); ++i) {
            z[i] = roots[i] * (x(i) - mean);
            variance += z[i] * z[i];
        }
        const double factor = 1 / std::sqrt(variance);
        for (double &value : z) value *= factor;
    }
    return result;
}

// What makes an orthonormal basis of these rows, which is smaller where some are collinear.
TarrayDD toBasis(const TarrayDD &z, num::Context &context) {
    constexpr double collinear = 1e-6;
    TarrayD w;
    TarrayDD v;
    if (!num::eigenleading(num::rowProducts(z), z.rows(), w, v, context)) return {};
    w.resize(std::ranges::count_if(w, [&](double value) { return value > collinear * w[1]; }));
    return scaledRows(num::transposed(num::columnsFrom(v, 1, w.size())), reciprocals(squareRoots(w)));
}

// The regression of a table's residuals on standardised variables. Sites are columns here.
struct Regression {
    Regression(TarrayDD variables, const TarrayDD &residuals)
        : variables(std::move(variables)), products(num::rowProducts(this->variables, residuals)) {}

    // The fitted values on an orthonormal basis of the variables, a row for each of these: the small matrix
    // of their products has the eigenvalues of the species' large one.
    TarrayDD fitted(num::Context &context) const {
        return num::product(toBasis(variables, context), products);
    }

    // The site scores of all axes, which span what the variables do.
    TarrayDD axes(num::Context &context) const {
        const TarrayDD basis = toBasis(variables, context);
        TarrayD lambda;
        TarrayDD vectors;
        num::eigenleading(num::rowProducts(num::product(basis, products)), basis.rows(), lambda, vectors,
                          context);
        return num::product(num::crossProducts(vectors, basis), variables);
    }

    // Puts axis k in the place of variable k, and leaves the others only what it doesn't explain.
    void fix(int k, const Regression &onAxes) {
        std::ranges::copy(onAxes.variables[k], variables[k].begin());
        std::ranges::copy(onAxes.products[k], products[k].begin());
        for (int j = 1; j <= variables.rows(); ++j)
            num::addScaled(products[j], -num::dot(variables[j], onAxes.variables[k]), onAxes.products[k]);
    }

    TarrayDD variables, products; // with the residuals
};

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
    const TarrayDD fitted = Regression(standardised(data.variables, table.rowRoots, num::numbersUpTo(sites)),
                                       num::transposed(table.residuals))
                                .fitted(decomposition);
    if (decomposition.failed()) {
        task.fail(decompositionFailed);
        return {};
    }
    CanonicalCorrespondence result;
    TarrayDD vectors;
    if (!num::eigenleading(num::rowProducts(fitted), std::min(numaxes, fitted.rows()), result.lambda, vectors,
                           task))
        return {};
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
    const int sites = data.species.rows();
    TarrayI order = num::numbersUpTo(sites);
    const TableResiduals table(data.species, TableTotals(data.species));
    const TarrayDD residuals = num::transposed(table.residuals);
    const Regression onAxes(
        Regression(standardised(data.variables, table.rowRoots, order), residuals).axes(task), residuals);
    if (task.failed()) return {};
    const TarrayDD scores = scaledRows(num::transposed(onAxes.variables), reciprocals(table.rowRoots));
    const auto draw = [&] {
        for (int exchange = 1; exchange <= sites; ++exchange) {
            const int first = task.clockRandom().upTo(sites), second = task.clockRandom().upTo(sites);
            std::swap(order[first], order[second]);
        }
        return order;
    };
    std::atomic<bool> failed = false;
    // Of each axis the first eigenvalue, while those before it stay with their sites and are taken out of the
    // table (Legendre et al. 2011); then the trace.
    const auto statistics = [&](const TarrayI &own) {
        num::Context context;
        Regression permuted(standardised(scores, table.rowRoots, own), residuals);
        TarrayD found(lambda.size() + 1), eigenvalues;
        TarrayDD none;
        for (int k = 1; k <= lambda.size(); ++k) {
            num::eigenleading(num::rowProducts(permuted.fitted(context)), 0, eigenvalues, none, context);
            if (context.failed()) {
                failed = true;
                return TarrayD();
            }
            found[k] = eigenvalues[1];
            if (k == 1) found[lambda.size() + 1] = num::total(eigenvalues);
            permuted.fix(k, onAxes);
        }
        return found;
    };

    constexpr double roundingError = 1e-9; // of the trace; nearly collinear variables lose six digits
    CanonicalTest test;
    test.trace = num::total(lambda);
    TarrayD observed = lambda;
    observed.push_back(test.trace);
    test.pvec = testAxes(permutations, observed, roundingError * test.trace, task, draw, statistics);
    if (failed) task.fail(decompositionFailed);
    test.tracep = test.pvec[lambda.size() + 1];
    test.pvec.resize(lambda.size());
    return test;
}

} // namespace ordination
