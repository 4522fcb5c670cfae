// The files of tests/data. Data that aren't there end the test, which might otherwise pass on nothing.
#pragma once

#include "numerics/arrays.h"

#include <fstream>
#include <sstream>
#include <stdexcept>
#include <string>

inline std::string testText(const std::string &name) {
    std::ostringstream text;
    text << std::ifstream(TEST_DATA "/" + name).rdbuf();
    if (text.view().find_first_not_of(" \t\r\n") == std::string::npos)
        throw std::runtime_error(TEST_DATA "/" + name + " is missing or empty");
    return text.str();
}

// Of columns of numbers, separated by blanks; a line of names is skipped.
inline num::TarrayD testColumn(const std::string &name, int column) {
    std::istringstream file(testText(name));
    num::TarrayD values;
    for (std::string line; std::getline(file, line);) {
        std::istringstream cells(line);
        double value = 0;
        for (int j = 0; j < column; ++j) cells >> value;
        if (cells) values.push_back(value);
    }
    if (values.empty())
        throw std::runtime_error(name + " has no numbers in column " + std::to_string(column));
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
