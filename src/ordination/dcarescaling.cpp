/*
 * Evens out an axis by stretching segments where species vary little within samples and shrinking
 * those where they vary much. STRTCH scales the axis to a mean variance of 1, measures the
 * variance in each segment, moves the species scores accordingly and derives the sample scores
 * anew. Both score arrays are changed in place and must stay on the same scale throughout.
 */
#include "ordination/dcarescaling.h"

#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <numeric>

namespace ordination {

using num::TarrayD;

namespace {

// Running means: three passes after the gaps have been closed.
void SMOOTH(TarrayD &z) {
    const int n = z.size();
    // Counts the passes in a row that began without a gap; a gap sets it back to 0. The limit of
    // 50 ends the loop even if gaps remain.
    for (int pass = 1, clean = 0; pass <= 50 && clean < 3; ++pass) {
        const TarrayD old = z;
        const bool gaps =
            old[2] == 0 || std::any_of(old.begin() + 2, old.end(), [](double v) { return v <= 0; });
        clean = gaps ? 0 : clean + 1;
        // At the ends a value stands in for its missing neighbour, so the weights still add up to
        // 1. The values 4, 0, 0 become 3, 1, 0: gaps fill from their neighbours.
        for (int k = 1; k <= n; ++k)
            z[k] = 0.25 * old[std::max(k - 1, 1)] + 0.5 * old[k] + 0.25 * old[std::min(k + 1, n)];
    }
}

// The variance of the species within the samples of each segment. Moves the lowest sample to 0 first.
TarrayD SEGMNT(const SparseTable &table, TarrayD &x, TarrayD &y, int segments) {
    constexpr double empty = -1e-20; // of a segment without samples: a gap, but no division by 0
    const auto [lowest, highest] = std::ranges::minmax(x);
    // Both arrays move by the same amount, which keeps x the weighted averages of y.
    for (double &score : x) score -= lowest;
    for (double &score : y) score -= lowest;

    TarrayD squares(segments, empty), freedom(segments, empty);
    for (int i = 1; i <= table.samples(); ++i) {
        const double total = table.sampleTotals[i];
        double dominance = 0;
        for (const SparseTable::Cell &cell : table.cells(i))
            dominance += (cell.value / total) * (cell.value / total);
        const int k = segmentOf(x[i], (highest - lowest) / segments, segments);
        squares[k] += (table.squaredDeviations(i, x[i], y) - 2 * empty) / total;
        // Corrects for the mean being taken from the same species: two equal shares add 0.5. A
        // sample of one species would add 0, hence the cap, which leaves 0.0001.
        freedom[k] += 1 - std::min(dominance, 0.9999);
    }
    SMOOTH(squares);
    SMOOTH(freedom);
    for (int k = 1; k <= segments; ++k) squares[k] /= freedom[k];
    return squares;
}

// Makes the mean variance 1, and gives the length of the axis.
double standardise(const SparseTable &table, TarrayD &x, TarrayD &y) {
    constexpr int segments = 20;
    const TarrayD variances = SEGMNT(table, x, y, segments);
    const double unit = std::sqrt(std::abs(num::total(variances)) / segments);
    for (double &score : x) score /= unit;
    for (double &score : y) score /= unit;
    // The highest score is the length because SEGMNT has moved the lowest to 0.
    return std::ranges::max(x);
}

} // namespace

int segmentOf(double score, double length, int count) {
    // With length 1, a score of 2.5 lies in segment 3. Comparing before the cast keeps huge
    // positions out of the int, and 0 / 0, from an axis without extent, ends up in segment 1.
    const double position = score / length;
    return position >= count ? count : position > 0 ? static_cast<int>(position) + 1 : 1;
}

void STRTCH(const SparseTable &table, TarrayD &x, TarrayD &y) {
    const double length = standardise(table, x, y);
    // Five segments per unit of length, within 10 to 45: a length of 3.1 gives 15.5 and so 16
    // segments.
    const int segments = std::max(10, segmentOf(5 * length, 1, 45));

    TarrayD widths = SEGMNT(table, x, y, segments), starts(segments);
    // The added 0.2 / length keeps a segment with hardly any variance from taking over the axis.
    // At length 4, variances of 0 and 1 give widths of about 4.47 and 0.98 before they are scaled
    // to add up to the length.
    for (double &width : widths) width = 1 / std::sqrt(0.2 / length + width);
    const double sum = num::total(widths);
    for (double &width : widths) width *= length / sum;
    std::exclusive_scan(widths.begin(), widths.end(), starts.begin(), 0.0);

    const double oldWidth = length / segments;
    for (double &score : y) {
        const int k = segmentOf(score, oldWidth, segments);
        // Keeps the relative place within the segment. With an old width of 0.5, a score of 0.6
        // lies 0.2 into segment 2; if that now starts at 0.4 and is 0.7 wide, the score becomes
        // 0.54. Species beyond the ends follow the line of the first or last segment.
        score = starts[k] + widths[k] * (score / oldWidth - (k - 1));
    }
    x = table.weightedAverages(y);
    standardise(table, x, y);
}

} // namespace ordination
