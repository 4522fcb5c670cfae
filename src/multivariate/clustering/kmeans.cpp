/*
 * Splits rows into nc clusters by squared Euclidean distance. kmeansClusters() first checks that
 * there are enough different rows and draws nc of them as centres. It then alternates between
 * nearest(), which assigns each row, and moveCentres(), which takes the means, until a round
 * changes no assignment or a stop is asked for. Rows and clusters are numbered from 1.
 */
#include "multivariate/clustering/kmeans.h"

#include "numerics/vectors.h"

#include <cmath>

namespace multivariate {

namespace {

// Centres not yet chosen are zero, so a row of zeros never becomes one.
bool isCentre(num::Values row, const num::TarrayDD &centres) {
    for (int k = 1; k <= centres.rows(); ++k)
        if (std::ranges::equal(row, centres[k])) return true;
    return false;
}

bool hasEnoughDistinctRows(const num::TarrayDD &data, int nc) {
    num::TarrayDD distinct(nc, data.columns());
    int found = 0;
    for (int i = 1; i <= data.rows() && found < nc; ++i)
        if (!isCentre(data[i], distinct)) std::ranges::copy(data[i], distinct[++found].begin());
    return found == nc;
}

// Draws with repetition and skips a row equal to a centre already drawn. The loop can end only if
// nc distinct non-zero rows exist, so hasEnoughDistinctRows() must have passed first.
num::TarrayDD drawCentres(const num::TarrayDD &data, int nc, num::ClockRandom &random) {
    num::TarrayDD centres(nc, data.columns());
    for (int found = 0; found < nc;) {
        const num::Values row = data[random.upTo(data.rows())];
        if (!isCentre(row, centres)) std::ranges::copy(row, centres[++found].begin());
    }
    return centres;
}

// Of centres equally far the lowest number wins, as only a smaller sum replaces the best.
int nearest(num::Values row, const num::TarrayDD &centres) {
    int best = 1;
    double least = HUGE_VAL;
    for (int k = 1; k <= centres.rows(); ++k) {
        const num::Values centre = centres[k];
        double squares = 0;
        for (int j = 1; j <= row.size(); ++j) squares += (row[j] - centre[j]) * (row[j] - centre[j]);
        if (squares < least) {
            least = squares;
            best = k;
        }
    }
    return best;
}

void moveCentres(num::TarrayDD &centres, const num::TarrayDD &data, const num::TarrayI &clusters) {
    num::TarrayDD sums(centres.rows(), centres.columns());
    num::TarrayI counts(centres.rows());
    for (int i = 1; i <= data.rows(); ++i) {
        ++counts[clusters[i]];
        num::addScaled(sums[clusters[i]], 1, data[i]);
    }
    // An empty cluster is passed over, which also avoids dividing by 0; rows 2 and 4 give the
    // centre 3.
    for (int k = 1; k <= centres.rows(); ++k)
        for (int j = 1; j <= centres.columns() && counts[k] > 0; ++j) centres[k][j] = sums[k][j] / counts[k];
}

} // namespace

num::TarrayI kmeansClusters(const num::TarrayDD &data, int nc, num::ClockRandom &random,
                            num::Context &context) {
    if (data.rows() <= nc || !hasEnoughDistinctRows(data, nc)) {
        context.fail("Need more items than clusters");
        return {};
    }
    num::TarrayDD centres = drawCentres(data, nc, random);
    // previous starts empty and so differs from clusters, which lets the first round run.
    num::TarrayI clusters(data.rows()), previous;
    while (clusters != previous && !context.stopAsked()) {
        previous = clusters;
        for (int i = 1; i <= data.rows(); ++i) clusters[i] = nearest(data[i], centres);
        moveCentres(centres, data, clusters);
    }
    return clusters;
}

} // namespace multivariate
