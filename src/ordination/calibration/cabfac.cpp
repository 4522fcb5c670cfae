/*
 * Reduces samples of length 1 to a few factors and regresses an environmental variable on a
 * quadratic form of their loadings. findSpeciesComponents gives the components that fitFactors
 * turns by varimax and passes on to fitTransferFunction; predict rebuilds the same terms for other
 * samples. crossValidate repeats the extraction and the regression for each fold in parallel,
 * starting from cross products that are computed once. An empty b means that there is no
 * regression, and callers must check it before they predict.
 */
#include "ordination/calibration/cabfac.h"

#include "numerics/components/rotation.h"
#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/memory.h"
#include "numerics/parallel.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"

#include <cmath>

namespace ordination {

using num::TarrayD;
using num::TarrayDD;
using num::TarrayI;

namespace {

// The eigenvalues must be in descending order, so that the number of large ones is also the number
// of leading components to keep.
int retained(const TarrayD &eigenvalues, int most) {
    constexpr double smallest = 0.0001; // a sample adds 1 to their sum
    return static_cast<int>(
        std::ranges::count_if(eigenvalues.head(most), [](double value) { return value >= smallest; }));
}

// A row for each coefficient, a column for each sample.
TarrayDD quadraticTerms(const TarrayDD &abund, const TarrayDD &scores) {
    // The loadings, factors by samples. The order in which terms are added fixes the meaning of
    // each coefficient, and fitting and predicting share it through this function. Two factors
    // give 1, f1², f2², f1f2, f1, f2: the 6 of coefficientCount(2).
    const TarrayDD f = num::rowProducts(num::transposed(scores), abund);
    const TarrayD ones(abund.rows(), 1);
    TarrayDD terms(coefficientCount(f.rows()), abund.rows());
    int term = 0;
    const auto add = [&](num::Values x, num::Values y) {
        std::ranges::transform(x, y, terms[++term].begin(), std::multiplies());
    };
    add(ones, ones);
    for (int i = 1; i <= f.rows(); ++i) add(f[i], f[i]);
    for (int i = 1; i <= f.rows(); ++i)
        for (int j = i + 1; j <= f.rows(); ++j) add(f[i], f[j]);
    for (int i = 1; i <= f.rows(); ++i) add(f[i], ones);
    return terms;
}

// With as many factors as species the squares add up to 1, and only singular values can solve it.
TarrayD leastSquares(const TarrayDD &terms, num::Values y, num::Context &context) {
    TarrayDD normal = num::rowProducts(terms), b(terms.rows(), 1);
    for (int c = 1; c <= terms.rows(); ++c) b[c][1] = num::dot(terms[c], y);
    // The normal equations are tried first. Their failure is expected for dependent terms, so it
    // goes to a context of its own and doesn't fail the caller's.
    if (num::Context quiet; num::Gauss(normal, b, quiet)) return b.column(1);

    TarrayDD u = num::transposed(terms), v;
    TarrayD w;
    if (!num::svdcmp(u, w, v, context)) return {};
    // Singular values this small against the largest come from dependent terms. Set to 0 they are
    // left out of the solution, which yields the smallest of the equally good coefficients instead
    // of huge ones that cancel.
    const double limit = 1e-10 * std::ranges::max(w);
    std::ranges::replace_if(
        w, [limit](double value) { return value < limit; }, 0.0);
    return num::svbksb(u, w, v, y);
}

TransferFunction fitTransferFunction(const TarrayDD &abund, num::Values env, TarrayDD scores,
                                     num::Context &context) {
    // The scores are kept even when b stays empty, so that the caller can still tell how many
    // factors were too many.
    TransferFunction function{std::move(scores), {}};
    if (abund.rows() >= coefficientCount(function.scores.columns()))
        function.b = leastSquares(quadraticTerms(abund, function.scores), env, context);
    return function;
}

std::string tooFewSamples(int factors) {
    return "Too few samples for a transfer function: " + std::to_string(factors)
         + (factors == 1 ? " factor needs " : " factors need ") + std::to_string(coefficientCount(factors));
}

struct Fold {
    TarrayI tested, training;
};

// Fold f of `folds` is a run of `order`.
Fold foldOf(const TarrayI &order, int f, int folds) {
    // Ten samples in 3 folds start at 1, 4 and 7, which makes folds of 3, 3 and 4. The end of the
    // last fold is set outright, so rounding can't lose a sample. With more folds than samples
    // some are empty.
    const auto bound = [&](int k) {
        return k > folds ? order.size() + 1 : static_cast<int>(double(order.size()) / folds * (k - 1) + 1);
    };
    const int first = bound(f), end = bound(f + 1);
    Fold fold;
    for (int p = 1; p <= order.size(); ++p)
        (p >= first && p < end ? fold.tested : fold.training).push_back(order[p]);
    return fold;
}

// A full quadratic form predicts the same however its factors are turned, so a fold needs no varimax.
TransferFunction fitFold(const TarrayDD &abund, num::Values env, TarrayDD products, const Fold &fold,
                         int factors, num::Context &context) {
    // Subtracting the tested samples' own products leaves the cross products of the training
    // samples, without summing over all of these again. This changes products, which is therefore
    // a copy for each fold.
    for (const int i : fold.tested)
        for (int j = 1; j <= abund.columns(); ++j) num::addScaled(products[j], -abund[i][j], abund[i]);
    TarrayD lambda, known;
    TarrayDD vectors;
    if (!num::eigenleading(std::move(products), factors, lambda, vectors, context)) return {};
    for (const int i : fold.training) known.push_back(env[i]);
    return fitTransferFunction(num::rowsInOrder(abund, fold.training), known,
                               num::columnsFrom(vectors, 1, retained(lambda, factors)), context);
}

} // namespace

TarrayDD unitRows(TarrayDD abundances) {
    for (int i = 1; i <= abundances.rows(); ++i) {
        long double squares = 0;
        for (const long double value : abundances[i]) squares += value * value;
        // A row of zeros has no length to divide by. Other rows are divided by theirs: 3 and 4
        // become 0.6 and 0.8.
        if (squares == 0) continue;
        const long double length = std::sqrt(squares);
        for (double &value : abundances[i]) value = static_cast<double>(value / length);
    }
    return abundances;
}

// The cross products are taken without subtracting means, which makes the components those about
// the origin. After a failure lambda is empty, and fitFactors then returns an empty model.
SpeciesComponents findSpeciesComponents(const TarrayDD &abundances, num::Context &context) {
    if (!num::checkMemory(3.0 * abundances.columns() * abundances.columns(), context)) return {};
    SpeciesComponents result;
    result.abund = unitRows(abundances);
    if (!num::eigensym(num::crossProducts(result.abund), result.lambda, result.Fpca, context)) return {};
    // Sorting has to come before the cut, as both retained and columnsFrom take the leading
    // components. Eigenvalues and vectors are cut to the same number.
    num::eigsrt(result.lambda, result.Fpca);
    result.lambda.resize(retained(result.lambda, mostFactors));
    result.Fpca = num::columnsFrom(result.Fpca, 1, result.lambda.size());
    return result;
}

TarrayDD varimaxScores(const SpeciesComponents &components, int factors) {
    // varimax finds the turn from the loadings, but the turn is applied to the species vectors.
    // Samples times turned vectors equal the turned loadings, so new samples can be projected the
    // same way. factors must not exceed the number of components.
    const TarrayDD vectors = num::columnsFrom(components.Fpca, 1, factors);
    const TarrayDD unturned = num::product(components.abund, vectors);
    num::TarrayEE loadings(unturned.rows(), factors);
    std::copy_n(unturned.data(), std::size_t(unturned.rows()) * factors, loadings.data());
    const num::TarrayEE T = num::varimax(factors, loadings).T;
    TarrayDD turn(factors, factors);
    std::copy_n(T.data(), factors * factors, turn.data());
    return num::product(vectors, turn);
}

TarrayD TransferFunction::predict(const TarrayDD &abund) const {
    const TarrayDD terms = num::transposed(quadraticTerms(abund, scores));
    TarrayD values(abund.rows());
    // With all loadings 0 a sample of zeros would get the bare intercept, which looks like an
    // estimate; it is marked missing instead.
    for (int i = 1; i <= abund.rows(); ++i)
        values[i] = num::dot(abund[i], abund[i]) > 0 ? num::dot(terms[i], b) : num::missing;
    return values;
}

FactorModel fitFactors(std::shared_ptr<const SpeciesComponents> components, num::Values env, int factors,
                       num::Context &context) {
    if (components->lambda.empty()) return {};
    const TarrayDD &abund = components->abund;
    FactorModel model;
    model.components = components;
    model.function.scores = varimaxScores(*components, std::min(factors, components->lambda.size()));
    model.loadings = num::product(abund, model.function.scores);
    // Without an environmental variable the factor analysis stands alone, with scores and loadings
    // but no coefficients.
    if (env.size() == 0) return model;
    model.function = fitTransferFunction(abund, env, model.function.scores, context);
    // Coefficients can be absent for two reasons: too few samples, which deserves a notice, or a
    // failed decomposition, which the context already reports.
    if (!model.function.b.empty())
        model.fitted = model.function.predict(abund);
    else if (!context.failed())
        context.notice(tooFewSamples(model.factors()));
    return model;
}

TarrayD crossValidate(const TarrayDD &abund, num::Values env, int factors, int folds, num::Task &task) {
    TarrayI order = num::numbersUpTo(abund.rows());
    num::shuffle(order, task.random(), 2);
    // The shuffled order is replaced here, so fold f tests just sample f.
    if (folds == leaveOneOut) {
        folds = abund.rows();
        order = num::numbersUpTo(folds);
    }

    const TarrayDD products = num::crossProducts(abund);
    TarrayD predicted(abund.rows());
    // One slot for each fold, and a context of its own below, so parallel folds don't write to the
    // same message. The predictions need no lock either, as a sample is tested in one fold only.
    num::Vector<std::string> failures(folds);
    num::inParallel(folds, task, [&](int f) {
        const Fold fold = foldOf(order, f, folds);
        // Happens with more folds than samples; there is nothing to predict, and it isn't a
        // failure.
        if (fold.tested.empty()) return;
        num::Context context;
        const TransferFunction function = fitFold(abund, env, products, fold, factors, context);
        if (function.b.empty()) {
            context.fail(tooFewSamples(function.scores.columns()) + " outside each fold");
            failures[f] = context.message();
            return;
        }
        const TarrayD values = function.predict(num::rowsInOrder(abund, fold.tested));
        for (int k = 1; k <= values.size(); ++k) predicted[fold.tested[k]] = values[k];
    });
    // Takes the first failed fold by number, not by time, so the notice doesn't depend on how the
    // threads ran. A single failed fold discards the predictions of the others.
    const auto failure = std::ranges::find_if_not(failures, &std::string::empty);
    if (failure == failures.end()) return predicted;
    task.notice(*failure);
    return {};
}

} // namespace ordination
