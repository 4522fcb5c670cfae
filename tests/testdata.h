// Data sets in tests/data: columns of numbers, separated by blanks; a line of names is skipped.
#pragma once

#include "numerics/arrays.h"

#include <fstream>
#include <sstream>
#include <string>

inline num::TarrayD testColumn(const std::string &name, int column) {
    std::ifstream file(std::string(TEST_DATA "/") + name);
    num::TarrayD values;
    for (std::string line; std::getline(file, line);) {
        std::istringstream cells(line);
        double value = 0;
        for (int j = 0; j < column; ++j) cells >> value;
        if (cells) values.push_back(value);
    }
    return values;
}

inline num::TarrayDD testMatrix(const std::string &name, int columns) {
    num::TarrayDD matrix(testColumn(name, 1).size(), columns);
    for (int j = 1; j <= columns; ++j) {
        const num::TarrayD column = testColumn(name, j);
        for (int i = 1; i <= matrix.rows(); ++i) matrix[i][j] = column[i];
    }
    return matrix;
}
