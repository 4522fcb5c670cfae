// Distances between the rows of a data matrix. Each routine makes dist square, with one row and column
// for each row of the data; what the diagonal holds is of no account. Cells missing in either row of a pair
// are left out of that pair. False means that the context holds the reason or has asked to stop; dist is then
// not to be used.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"
#include "numerics/resampling/random.h"

namespace num {

// What two rows without a common known cell lead to.
enum class DisjointRows { Fail, GiveNaN };

// Measurements and abundances.
bool euclideandist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool gowerdist(const TarrayDD &data, TarrayDD &dist, Context &context, DisjointRows = DisjointRows::Fail);
bool chorddist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool manhattandist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool braycurtisdist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool cosinedist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool morisitadist(const TarrayDD &data, TarrayDD &dist, Context &context); // Morisita-Horn
bool horndist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool mahalanobisdist(const TarrayDD &data, TarrayDD &dist, Context &context); // divided by sqrt(columns)
bool correlationdist(const TarrayDD &data, TarrayDD &dist, Context &context); // from Pearson's r
bool rhodist(const TarrayDD &data, TarrayDD &dist, Context &context);         // from Spearman's rs

// Bray-Curtis, Morisita and Horn are undefined for negative values: fails when there are any.
bool checkAbundances(const TarrayDD &data, Context &context);

// Presence (above 0) and absence.
bool dicedist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool jaccarddist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool ochiaidist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool kulczynskidist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool simpsondist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool raupcrickdist(const TarrayDD &data, TarrayDD &dist, Random &random, Context &context);

// Nominal data and nucleotide sequences (1 = A, 2 = T, 3 = C, 4 = G).
bool hammingdist(const TarrayDD &data, TarrayDD &dist, Context &context, DisjointRows = DisjointRows::Fail);
bool jukescantordist(const TarrayDD &data, TarrayDD &dist, Context &context,
                     DisjointRows = DisjointRows::Fail);
bool kimuradist(const TarrayDD &data, TarrayDD &dist, Context &context, DisjointRows = DisjointRows::Fail);
bool tajimaneidist(const TarrayDD &data, TarrayDD &dist, Context &context, DisjointRows = DisjointRows::Fail);
bool tamuradist(const TarrayDD &data, TarrayDD &dist, Context &context);

// Metres on the WGS84 ellipsoid; column 1 is the latitude, column 2 the longitude, in degrees.
bool geodist(const TarrayDD &data, TarrayDD &dist, Context &context);

// The data are themselves a matrix of distances, with zeros on the diagonal, or of similarities s, highest
// there, turned into s[1][1] - s.
bool userdist(const TarrayDD &data, TarrayDD &dist, Context &context);
bool usersim(const TarrayDD &data, TarrayDD &dist, Context &context);

// Whether the data look like such a matrix, with both halves.
bool areDistances(const TarrayDD &data);
bool areSimilarities(const TarrayDD &data);

} // namespace num
