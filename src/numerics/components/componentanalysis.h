// Principal components, as the analyses of measurements, landmarks and outlines share them.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"
#include "numerics/resampling/random.h"

#include <string>

namespace num {

// Component k has the variance d[k], in descending order, and the coefficients in column k of V, whose sum is
// never negative; where it is 0, as for Procrustes coordinates, the largest of them is positive.
struct Components {
    TarrayD d;
    TarrayDD V;
    int numcomp() const { return d.size(); }
};

// The components of rows that are centred already. Fails when they don't vary.
Components findComponents(const TarrayDD &centred, Context &context);

void makeSumsPositive(TarrayDD &V); // turns the columns whose sum, or else largest element, is negative

// The scores of the rows. Components that vary by no more than the rounding errors of the columns get the
// variance 0 and no scores.
TarrayDD componentScores(const TarrayDD &rows, const TarrayD &roundingErrors, Components &found);

TarrayD percentages(const TarrayD &eigenvalues); // of the total variance

enum class GroupMode { Disregard, Within, Between };

// Missing values get their column's mean or are imputed iteratively, or each covariance does without them.
enum class GapMode { Mean, Iterative, Pairwise };

struct ComponentOptions {
    bool correlation = false; // else the variance-covariance matrix
    GroupMode groups = GroupMode::Disregard;
    GapMode gaps = GapMode::Mean;
    int digits = 0;            // that the data may have been rounded to
    int bootn = 0;             // bootstrap replicates; not for groups, nor for pairwise deletion
    bool bootloadings = false; // intervals of the coefficients too
};

// 95% intervals; empty without bootstrap.
struct ComponentIntervals {
    TarrayD booteiglo, booteighi;    // of the percentages of variance
    TarrayDD bootloadlo, bootloadhi; // of the coefficients
    std::string failure;             // why there are none
    bool declined = false;           // the options of the analysis are the reason
};

struct ComponentAnalysis : Components {
    TarrayDD scores;       // of all rows, whatever the groups
    TarrayD meanshape;     // the means of the variables, imputed values included
    TarrayDD correlations; // of the variables with the scores; 0 where either is constant
    ComponentIntervals intervals;
};

// The rows are objects, the columns variables, each with a known value. With less than two groups they are
// disregarded; rows of no group only get scores.
ComponentAnalysis analyseComponents(TarrayDD data, View<const int> groupnums, int ngroups,
                                    const ComponentOptions &options, ClockRandom &random, Context &context);

// The same by pairwise deletion, always on covariances and without `correlations`. Only the components of
// positive variance are kept. Where groups count, each has a known value of every variable.
ComponentAnalysis analysePairwise(const TarrayDD &data, View<const int> groupnums, int ngroups,
                                  GroupMode groups, Context &context);

// `data` are those that the components were found from.
ComponentIntervals bootstrapComponents(const TarrayDD &data, const ComponentAnalysis &components,
                                       const ComponentOptions &options, ClockRandom &random,
                                       Context &context);

} // namespace num
