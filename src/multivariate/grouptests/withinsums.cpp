#include "multivariate/grouptests/withinsums.h"

namespace multivariate {

const num::Vector<num::TarrayI> &WithinSums::sortIntoGroups(const num::TarrayI &labels) {
    for (num::TarrayI &rows : members) rows.resize(0);
    for (int row = 1; row <= labels.size(); ++row) members[labels[row]].push_back(row);
    return members;
}

// Two rows at a time, whose sums need not wait for each other.
double WithinSums::sumAmong(const num::TarrayI &rows) const {
    double sum = 0;
    for (int a = rows.size(); a >= 2; a -= 2) {
        const num::Values last = matrix[rows[a]], previous = matrix[rows[a - 1]];
        double ofLast = last[rows[a - 1]], ofPrevious = 0;
        for (const int row : rows.head(a - 2)) {
            ofLast += last[row];
            ofPrevious += previous[row];
        }
        sum += ofLast + ofPrevious;
    }
    return sum;
}

double WithinSums::total(const num::TarrayI &labels) {
    double sum = 0;
    for (const num::TarrayI &rows : sortIntoGroups(labels)) sum += sumAmong(rows);
    return sum;
}

double WithinSums::perMember(const num::TarrayI &labels) {
    double sum = 0;
    for (const num::TarrayI &rows : sortIntoGroups(labels))
        if (!rows.empty()) sum += sumAmong(rows) / rows.size();
    return sum;
}

double totalSquares(const num::TarrayDD &squaredDistances) {
    return WithinSums(squaredDistances, 1).perMember(num::TarrayI(squaredDistances.rows(), 1));
}

AnosimStatistic::AnosimStatistic(const num::TarrayDD &ranks, const num::TarrayI &labels, int groups)
    : sums(ranks, groups) {
    const auto pairsOf = [](int rows) { return static_cast<int>(rows * (rows - 1LL) / 2); };
    for (const num::TarrayI &rows : sums.sortIntoGroups(labels)) nw += pairsOf(rows.size());
    const int pairs = pairsOf(labels.size());
    nb = pairs - nw;
    ranktotal = pairs * (pairs + 1.0) / 2;
}

double AnosimStatistic::operator()(const num::TarrayI &labels) {
    const double within = sums.total(labels);
    return ((ranktotal - within) / nb - within / nw) / ((nw + nb) / 2.0);
}

} // namespace multivariate
