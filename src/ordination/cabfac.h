// Q-mode factor analysis of samples scaled to length 1, turned by varimax (Klovan and Imbrie 1971), and the
// transfer function of Imbrie and Kipp (1971): a regression on the full quadratic form of the factors.
#pragma once

#include "numerics/arrays.h"
#include "windows/task.h"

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

// Of samples of length 1. Of equally good coefficients it takes the smallest.
TransferFunction fitTransferFunction(const num::TarrayDD &abund, num::Values env, num::TarrayDD scores,
                                     num::Context &context);

std::string tooFewSamples(int factors);

// Predicts each sample from the others outside its fold, components and all. Folds are drawn at random,
// unless `folds` is 0: then each sample is one. Empty, with a notice, when too few samples are left for a
// fold.
num::TarrayD crossValidate(const num::TarrayDD &abund, num::Values env, int factors, int folds, Task &task);
