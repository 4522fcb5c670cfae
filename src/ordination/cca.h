// Canonical correspondence analysis (ter Braak 1986) in the matrix form of Legendre and Legendre (1998). Site
// scores are weighted averages of the species; their correlations with the variables are unweighted.
#pragma once

#include "numerics/arrays.h"
#include "numerics/task.h"

#include <QStringList>

namespace ordination {

struct SpeciesAndEnvironment {
    num::TarrayDD variables, species; // a row for each site; none of the values is missing
    QStringList siteNames, speciesNames;
};

struct CanonicalCorrespondence {
    num::TarrayD lambda; // descending
    // Times the roots of the eigenvalues: the sites in scaling type 1, the species in type 2.
    num::TarrayDD species, sites;
    num::TarrayDD correlations; // of the variables with the site scores
};

CanonicalCorrespondence analyseCanonically(const SpeciesAndEnvironment &data, num::Task &task);

struct CanonicalTest {
    double trace = 0, tracep = 0;
    num::TarrayD pvec; // of each axis, after those before it (Legendre et al. 2011)
};

// Permutes the sites' variables. `lambda` is that of the analysis of these data.
CanonicalTest testCanonicalAxes(const SpeciesAndEnvironment &data, const num::TarrayD &lambda,
                                int permutations, num::Task &task);

} // namespace ordination
