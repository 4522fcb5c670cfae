// Data sets in tests/data: columns of numbers, separated by blanks.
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
        values.push_back(value);
    }
    return values;
}
