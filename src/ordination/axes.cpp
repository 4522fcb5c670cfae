/*
 * Holds small steps applied to the results of an eigenanalysis: clearing and counting eigenvalues,
 * choosing signs and scales for axes, and correlating variables with scores.
 */
#include "ordination/axes.h"

#include "numerics/statistics/pearson.h"
#include "ordination/matrices.h"

#include <cmath>

namespace ordination {

using num::TarrayD;
using num::TarrayDD;

void clearRoundingNoise(TarrayD &eigenvalues, double fraction) {
    if (eigenvalues.empty()) return;
    // The first eigenvalue serves as the largest. If it is 2, the default fraction clears sizes
    // below 2e-12; if it is 0 or negative, nothing is cleared.
    const double limit = fraction * eigenvalues[1];
    for (double &value : eigenvalues)
        if (std::abs(value) < limit) value = 0;
}

int countPositive(const TarrayD &eigenvalues) {
    return static_cast<int>(
        std::count_if(eigenvalues.begin(), eigenvalues.end(), [](double value) { return value > 0; }));
}

TarrayD signsOfLargest(const TarrayDD &vectors) {
    TarrayD largest(vectors.columns());
    // Only a larger size replaces the element held, so among equally large ones the first row
    // decides the sign.
    for (int i = 1; i <= vectors.rows(); ++i)
        for (int k = 1; k <= vectors.columns(); ++k)
            if (std::abs(vectors[i][k]) > std::abs(largest[k])) largest[k] = vectors[i][k];
    for (double &element : largest) element = element < 0 ? -1 : 1;
    return largest;
}

TarrayD axisScales(const TarrayD &eigenvalues, bool principal) {
    return principal ? squareRoots(eigenvalues) : TarrayD(eigenvalues.size(), 1);
}

TarrayDD columnCorrelations(const TarrayDD &variables, const TarrayDD &scores) {
    TarrayDD result(variables.columns(), scores.columns());
    for (int e = 1; e <= variables.columns(); ++e)
        for (int k = 1; k <= scores.columns(); ++k) {
            // pearsonr leaves out incomplete pairs for each combination by itself, so the entries
            // of one table can rest on different rows.
            const double r = num::pearsonr(variables.column(e), scores.column(k));
            result[e][k] = std::isnan(r) ? 0 : r;
        }
    return result;
}

} // namespace ordination
