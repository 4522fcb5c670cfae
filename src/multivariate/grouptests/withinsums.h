// Sums of distances within groups, for one grouping after another. Only the pairs within groups are visited.
#pragma once

#include "numerics/arrays.h"

namespace multivariate {

class WithinSums {
public:
    // Reads the part below the diagonal of a matrix that outlasts it. Groups are numbered up to `groups`.
    WithinSums(const num::TarrayDD &matrix, int groups) : matrix(matrix), members(groups) {}

    // The rows of each group, ascending.
    const num::Vector<num::TarrayI> &sortIntoGroups(const num::TarrayI &labels);
    double total(const num::TarrayI &labels);
    double perMember(const num::TarrayI &labels); // each group's sum divided by its size

private:
    double sumAmong(const num::TarrayI &rows) const;

    const num::TarrayDD &matrix;
    num::Vector<num::TarrayI> members;
};

// The sum of the elements below the diagonal, divided by the number of rows.
double totalSquares(const num::TarrayDD &squaredDistances);

// True for a sum of squares that only rounding keeps from being 0.
inline bool vanishesBeside(double squares, double total) { return squares <= 1e-24 * total; }

// ANOSIM's R of ranked distances, for any order of the labels that it is made with.
class AnosimStatistic {
public:
    AnosimStatistic(const num::TarrayDD &ranks, const num::TarrayI &labels, int groups);

    double operator()(const num::TarrayI &labels);

    int nw = 0, nb = 0; // pairs within and between groups
    double ranktotal;

private:
    WithinSums sums;
};

} // namespace multivariate
