// The conventions that the ordinations share for their axes.
#pragma once

#include "numerics/arrays.h"

inline constexpr char degenerateMatrix[] = "Degenerate input matrix for eigenanalysis - aborting";

// Sets to 0 the eigenvalues, in descending order, whose size is below this fraction of the first.
void clearRoundingNoise(num::TarrayD &eigenvalues, double fraction = 1e-12);

int countPositive(const num::TarrayD &eigenvalues);

// For each column 1 or -1: the sign of its element of largest size.
num::TarrayD signsOfLargest(const num::TarrayDD &vectors);

num::TarrayD squareRoots(num::TarrayD values); // 0 for a negative one
num::TarrayD reciprocals(num::TarrayD values); // 0 for 0

// What takes standard coordinates to principal ones, the roots of the eigenvalues; or ones.
num::TarrayD axisScales(const num::TarrayD &eigenvalues, bool principal);

// With each column, or each row, multiplied by its factor.
num::TarrayDD scaledColumns(num::TarrayDD a, const num::TarrayD &factors);
num::TarrayDD scaledRows(num::TarrayDD a, const num::TarrayD &factors);

num::TarrayDD columnsFrom(const num::TarrayDD &a, int first, int count);
num::TarrayDD rowsInOrder(const num::TarrayDD &a, const num::TarrayI &rows); // only these
num::TarrayDD stacked(const num::TarrayDD &upper, const num::TarrayDD &lower);

// A row for each variable, a column for each axis; over the rows where the variable is known, and 0 when
// either is constant there.
num::TarrayDD columnCorrelations(const num::TarrayDD &variables, const num::TarrayDD &scores);

num::TarrayI sheetOrder(int count); // 1, 2, ...

double dotProduct(num::Values x, num::Values y);
