// Arithmetic expressions on the cells of the sheet: parsed once, then evaluated for one cell after another.
#pragma once

#include "document/sheet.h"
#include "numerics/resampling/random.h"

#include <array>
#include <optional>
#include <vector>

class Expression {
public:
    // What an expression can name. Random and Normal are drawn anew wherever they stand.
    enum Variable { X, L, R, U, D, I, J, N, Mean, Stdev, Min, Max, Integral, Sum, Random, Normal };

    struct Cell {
        std::array<double, Random> variables{};
        int row = 0; // from which %name takes the value of another column
    };

    Expression(const QString &text, const Sheet &sheet);

    bool isValid() const { return valid; }
    const QString &message() const { return error; } // why not, if there is more to say

    const std::optional<QString> &unknownColumn() const { return unknown; } // a %name that no column has

    // Nothing when an operation has no result, such as a division by zero.
    std::optional<double> evaluate(const Cell &cell, num::Generators &generators) const;

    enum class Operation {
        Number,
        Variable,
        Column,
        Negate,
        Add,
        Subtract,
        Multiply,
        Divide,
        Power,
        Modulo,
        Abs,
        Atan,
        Asin,
        Cos,
        Exp,
        Ln,
        Round,
        Sin,
        Sqrt,
        Sqr,
        Trunc
    };
    struct Step {
        Operation operation;
        long double number = 0;
        int index = 0; // a Variable or a grid column
    };

private:
    std::vector<Step> steps; // operands come before their operation
    QString error;
    std::optional<QString> unknown;
    bool valid = false;
    Sheet sheet;
};
