// Between a script's arrays and the numerical library's. Routines read each dimension from 1 to its upper
// bound, whatever the lower one is, and make arrays that start at 1.
#pragma once

#include "numerics/arrays.h"
#include "scripting/engine/value.h"

namespace scripting {

int rowsOf(const Array &array); // of a vector: its elements
int columnsOf(const Array &array);

num::TarrayD numbersOf(const Array &vector, int count);
num::TarrayD numbersOf(const Array &vector);
num::TarrayDD numbersOf(const Array &matrix, int rows, int columns);

template <class ElementAt> Array vectorOf(Integer size, ElementAt elementAt) {
    Array vector({{1, size}}, {});
    for (int i = 1; i <= size; ++i) vector.at(i) = elementAt(i);
    return vector;
}

template <class ElementAt> Array matrixOf(int rows, int columns, ElementAt elementAt) {
    Array matrix({{1, rows}, {1, columns}}, {});
    for (int i = 1; i <= rows && columns > 0; ++i)
        for (int j = 1; j <= columns; ++j) matrix.at(i, j) = elementAt(i, j);
    return matrix;
}

Array vectorOf(const num::TarrayD &numbers);
Array matrixOf(const num::TarrayDD &numbers);

} // namespace scripting
