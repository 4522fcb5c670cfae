/*
 * Splits the mean dissimilarity, or cosine similarity, between rows of different groups into a
 * share for each column. simperContributions feeds each pair of rows to Contributions, which adds
 * up the terms by column, then divides by the number of pairs and sorts. Unsuitable abundances or
 * a request to stop give an empty result.
 */
#include "multivariate/grouptests/simper.h"

#include "multivariate/rowdistances.h"
#include "numerics/distances/distances.h"
#include "numerics/sorting.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

#include <cmath>

namespace multivariate {

namespace {

class Contributions {
public:
    Contributions(const num::TarrayDD &data, SimperMeasure measure)
        : sums(data.columns()), data(data), measure(measure) {
        // Totals and norms are computed once for each row, as a row takes part in many pairs.
        for (int i = 1; i <= data.rows(); ++i) {
            totals.push_back(num::total(data[i]));
            norms.push_back(std::sqrt(num::dot(data[i], data[i])));
        }
    }

    void add(int j, int k) {
        // A pair counts even if its measure is undefined and adds nothing, as with two rows of
        // zeros under Bray-Curtis. It then lowers the mean like a pair with value 0.
        ++pairs;
        const auto addEach = [this, x = data[j], y = data[k]](auto contribution) {
            for (int i = 1; i <= sums.size(); ++i) sums[i] += contribution(x[i], y[i]);
        };
        // For the rows (1, 3) and (3, 1), percent is 100 / 8 = 12.5, and each column adds 2 * 12.5
        // = 25, in all 50. The inverse of a zero norm is infinite, but is used only when
        // haveDirections holds.
        const double percent = 100 / (totals[j] + totals[k]), a = 1 / norms[j], b = 1 / norms[k];
        const bool haveDirections = norms[j] > 0 && norms[k] > 0;
        if (measure == SimperMeasure::BrayCurtis && std::isfinite(percent))
            addEach([=](double x, double y) { return std::abs(x - y) * percent; });
        else if (measure == SimperMeasure::Euclidean)
            addEach([](double x, double y) { return (x - y) * (x - y); });
        else if (measure == SimperMeasure::Cosine && haveDirections)
            addEach([=](double x, double y) { return x * a * (y * b); });
        else if (measure == SimperMeasure::Chord && haveDirections)
            addEach([=](double x, double y) { return (x * a - y * b) * (x * a - y * b); });
    }

    num::TarrayD sums;
    double pairs = 0;

private:
    const num::TarrayDD &data;
    SimperMeasure measure;
    num::TarrayD totals, norms; // of the rows
};

} // namespace

Simper simperContributions(const num::TarrayDD &data, const num::TarrayI &groupnums,
                           const num::TarrayI &groups, SimperMeasure measure, num::Context &context) {
    if (measure == SimperMeasure::BrayCurtis && !num::checkAbundances(data, context)) return {};
    Contributions contributions(data, measure);
    num::TarrayI earlier; // the rows of the groups done
    for (const int group : groups) {
        const num::TarrayI rows = rowsOfGroups(groupnums, {group});
        for (const int j : rows) {
            if (context.stopAsked()) return {};
            // Pairing with earlier groups only takes each pair once and none within a group:
            // groups of 2, 3 and 4 rows give 3 * 2 + 4 * 5 = 26 pairs.
            for (const int k : earlier) contributions.add(j, k);
        }
        for (const int row : rows) earlier.push_back(row);
    }

    Simper result;
    // Sized by the highest group number, so that a group's number is its row.
    result.means = num::groupMeans(data, groupnums, std::ranges::max(groupnums));
    for (int i = 1; i <= data.columns(); ++i) {
        result.columns.push_back(i);
        result.contributions.push_back(-contributions.sums[i] / contributions.pairs);
    }
    num::sort2(result.contributions, result.columns); // negated, for the largest to come first
    for (double &contribution : result.contributions) {
        contribution = -contribution;
        result.total += contribution;
    }
    return result;
}

} // namespace multivariate
