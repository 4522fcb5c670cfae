// Q-mode factor analysis of samples scaled to length 1, turned by varimax (Klovan and Imbrie 1971), and the
// transfer function of Imbrie and Kipp (1971): a regression on the full quadratic form of the factors.
#pragma once

#include "numerics/arrays.h"
#include "numerics/task.h"

#include <memory>

namespace ordination {

inline constexpr int mostFactors = 10;

num::TarrayDD unitRows(num::TarrayDD abundances); // a row of zeros stays so

// The principal components of the samples about the origin: the first ten at most, down to an eigenvalue of
// 0.0001.
struct SpeciesComponents {
    num::TarrayDD abund; // the samples, of length 1
    num::TarrayD lambda;
    num::TarrayDD Fpca; // species by components
};
SpeciesComponents findSpeciesComponents(const num::TarrayDD &abundances, num::Context &context);

// Species by factors: the first components, turned. Samples of length 1 times these are their loadings.
num::TarrayDD varimaxScores(const SpeciesComponents &components, int factors);

// The intercept, the squares, the products of pairs and the loadings themselves.
constexpr int coefficientCount(int factors) { return (factors * factors + 3 * factors) / 2 + 1; }

struct TransferFunction {
    num::TarrayDD scores; // species by factors
    num::TarrayD b;       // empty when there were fewer samples than coefficients

    num::TarrayD predict(const num::TarrayDD &abund) const; // missing for a sample of zeros
};

struct FactorModel {
    std::shared_ptr<const SpeciesComponents> components;
    TransferFunction function;
    num::TarrayDD loadings; // samples by factors
    num::TarrayD fitted;    // empty without coefficients

    int factors() const { return function.scores.columns(); }
};

// There are no more factors than components. `env` may be empty; too few samples for its regression give a
// notice. Of equally good coefficients the smallest are taken.
FactorModel fitFactors(std::shared_ptr<const SpeciesComponents> components, num::Values env, int factors,
                       num::Context &context);

inline constexpr int leaveOneOut = 0; // in place of a number of folds

// Predicts each sample, of length 1, from those outside its fold, components and all. The folds are drawn at
// random. Empty, with a notice, when too few samples are left for a fold.
num::TarrayD crossValidate(const num::TarrayDD &abund, num::Values env, int factors, int folds,
                           num::Task &task);

} // namespace ordination
