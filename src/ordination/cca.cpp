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

// A row for each variable, which has mean 0 and length 1 when sites count by their totals.
TarrayDD standardised(const TarrayDD &variables, const TarrayD &roots) {
    TarrayDD result = num::transposed(variables);
    for (int a = 1; a <= result.rows(); ++a) {
        const num::MutableValues z = result[a];
        const double first = z[1];
        double mean = 0, variance = 0;
        for (int i = 1; i <= z.size(); ++i) mean += roots[i] * roots[i] * (z[i] - first);
        for (int i = 1; i <= z.size(); ++i) {
            z[i] = roots[i] * (z[i] - first - mean);
            variance += z[i] * z[i];
        }
        const double factor = 1 / std::sqrt(variance);
        for (double &value : z) value *= factor;
    }
    return result;
}

// What makes an orthonormal basis of rows that are no longer than 1; it has fewer where some are collinear.
TarrayDD toBasis(const TarrayDD &z, num::Context &context) {
    constexpr double collinear = 1e-6;
    TarrayD w;
    TarrayDD v;
    if (!num::eigenleading(num::rowProducts(z), z.rows(), w, v, context)) return {};
    w.resize(std::ranges::count_if(w, [&](double value) { return value > collinear * std::max(w[1], 1.0); }));
    return scaledRows(num::transposed(num::columnsFrom(v, 1, w.size())), reciprocals(squareRoots(w)));
}

// Standardised variables, a row for each, and their products with the residuals of the species.
struct Constraints {
    TarrayDD variables, products;

    // The fitted values on an orthonormal basis of the variables, a row for each of these: the small matrix
    // of their products has the eigenvalues of the species' large one.
    TarrayDD fitted(num::Context &context) const {
        return num::product(toBasis(variables, context), products);
    }

    // Drops the first variable, and from the others what they share with axis k.
    void takeOut(const Constraints &axes, int k) {
        Constraints left{TarrayDD(variables.rows() - 1, variables.columns()),
                         TarrayDD(products.rows() - 1, products.columns())};
        for (int i = 1; i < variables.rows(); ++i) {
            const double share = num::dot(variables[i + 1], axes.variables[k]);
            std::ranges::copy(variables[i + 1], left.variables[i].begin());
            std::ranges::copy(products[i + 1], left.products[i].begin());
            num::addScaled(left.variables[i], -share, axes.variables[k]);
            num::addScaled(left.products[i], -share, axes.products[k]);
        }
        *this = std::move(left);
    }
};

Constraints constraints(const TarrayDD &variables, const TableResiduals &table) {
    const TarrayDD z = standardised(variables, table.rowRoots);
    return {z, num::product(z, table.residuals)};
}

// The variables' combinations that are the axes, of length 1.
Constraints axesOf(const Constraints &all, num::Context &context) {
    const TarrayDD basis = toBasis(all.variables, context);
    TarrayD lambda;
    TarrayDD vectors;
    num::eigenleading(num::rowProducts(num::product(basis, all.products)), basis.rows(), lambda, vectors,
                      context);
    const TarrayDD factors = num::crossProducts(vectors, basis);
    return {num::product(factors, all.variables), num::product(factors, all.products)};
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
    const TarrayDD fitted = constraints(data.variables, table).fitted(decomposition);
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
    const TableResiduals table(data.species, TableTotals(data.species));
    num::Context decomposition;
    const Constraints axes = axesOf(constraints(data.variables, table), decomposition);
    if (decomposition.failed()) {
        task.fail(decompositionFailed);
        return {};
    }
    const TarrayDD scores = scaledRows(num::transposed(axes.variables), reciprocals(table.rowRoots));

    const int sites = data.species.rows();
    TarrayI order = num::numbersUpTo(sites);
    const auto draw = [&] {
        for (int exchange = 1; exchange <= sites; ++exchange) {
            const int first = task.clockRandom().upTo(sites), second = task.clockRandom().upTo(sites);
            std::swap(order[first], order[second]);
        }
        return order;
    };
    std::atomic<bool> failed = false;
    // Of each axis the first eigenvalue while those before it stay with their sites, and then the trace.
    const auto statistics = [&](const TarrayI &own) {
        num::Context context;
        Constraints permuted = constraints(num::rowsInOrder(scores, own), table);
        TarrayD found(lambda.size() + 1), eigenvalues;
        TarrayDD none;
        for (int k = 1; k <= lambda.size(); ++k) {
            num::eigenleading(num::rowProducts(permuted.fitted(context)), 0, eigenvalues, none, context);
            if (context.failed()) {
                failed = true;
                return TarrayD();
            }
            if (k == 1) found[lambda.size() + 1] = num::total(eigenvalues);
            if (!eigenvalues.empty()) found[k] = eigenvalues[1];
            permuted.takeOut(axes, k);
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
