/*
 * Copies numbers between script Arrays and the numerical library's arrays, with elements indexed
 * from 1 on both sides.
 */
#include "scripting/library/numericarrays.h"

namespace scripting {

// A negative upper bound counts as no rows, so callers never see a negative size.
int rowsOf(const Array &array) { return static_cast<int>(std::max<Integer>(0, array.bounds(1).high)); }

int columnsOf(const Array &array) {
    if (array.dimensions() == 1) fail("Expected a matrix but found a vector");
    return static_cast<int>(std::max<Integer>(0, array.bounds(2).high));
}

// The caller sets the count, which lets lineFit read y to the length of x.
num::TarrayD numbersOf(const Array &vector, int count) {
    num::TarrayD numbers;
    for (int i = 1; i <= count; ++i) numbers.push_back(vector.at(i).toDouble());
    return numbers;
}

num::TarrayD numbersOf(const Array &vector) { return numbersOf(vector, rowsOf(vector)); }

num::TarrayDD numbersOf(const Array &matrix, int rows, int columns) {
    // Empty matrices stop here, so routines that get their matrix this way have at least one row
    // and column.
    if (rows == 0 || columns == 0) fail("The matrix is empty");
    checkRoom(double(rows) * columns * sizeof(double));
    num::TarrayDD numbers(rows, columns);
    for (int i = 1; i <= rows; ++i)
        for (int j = 1; j <= columns; ++j) numbers[i][j] = matrix.at(i, j).toDouble();
    return numbers;
}

Array vectorOf(const num::TarrayD &numbers) {
    return vectorOf(numbers.size(), [&](int i) { return numbers[i]; });
}

Array matrixOf(const num::TarrayDD &numbers) {
    return matrixOf(numbers.rows(), numbers.columns(), [&](int i, int j) { return numbers[i][j]; });
}

} // namespace scripting
