/*
 * Copies chosen rows or columns into new matrices and vectors, leaving the source as it was.
 * Positions count from 1, and a list of them sets the order of the result; completeRows makes such
 * a list for rowsInOrder.
 */
#include "numerics/subarrays.h"

namespace num {

namespace {

// Every entry of rows must be a position within column. An entry listed twice is copied twice.
template <class T> Vector<T> picked(View<const T> column, const TarrayI &rows) {
    Vector<T> part(rows.size());
    for (int i = 1; i <= rows.size(); ++i) part[i] = column[rows[i]];
    return part;
}

} // namespace

TarrayDD columnsFrom(const TarrayDD &a, int first, int count) {
    TarrayDD part(a.rows(), count);
    // first counts from 1: first = 3 and count = 2 copy columns 3 and 4.
    for (int i = 1; i <= a.rows(); ++i) std::copy_n(a[i].begin() + first - 1, count, part[i].begin());
    return part;
}

TarrayDD columnsInOrder(const TarrayDD &a, const TarrayI &columns) {
    TarrayDD part(a.rows(), columns.size());
    for (int i = 1; i <= a.rows(); ++i) std::ranges::copy(picked(a[i], columns), part[i].begin());
    return part;
}

TarrayDD rowsInOrder(const TarrayDD &a, const TarrayI &rows) {
    TarrayDD part(rows.size(), a.columns());
    for (int i = 1; i <= rows.size(); ++i) std::ranges::copy(a[rows[i]], part[i].begin());
    return part;
}

TarrayD rowsInOrder(Values column, const TarrayI &rows) { return picked(column, rows); }
TarrayI rowsInOrder(View<const int> column, const TarrayI &rows) { return picked(column, rows); }

TarrayDD columnsOfRows(const TarrayDD &matrix, const TarrayI &rows) {
    // With rows 1, 3 and 5 kept, a 3 x 5 matrix becomes 3 x 3. A single number without a column
    // leaves the whole matrix as it is.
    const bool hasAll =
        std::ranges::all_of(rows, [&](int row) { return row >= 1 && row <= matrix.columns(); });
    return hasAll ? columnsInOrder(matrix, rows) : matrix;
}

TarrayI completeRows(const TarrayDD &a) {
    TarrayI rows;
    for (int i = 1; i <= a.rows(); ++i)
        if (!hasMissing(a[i])) rows.push_back(i);
    return rows;
}

} // namespace num
