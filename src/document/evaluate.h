// The command that replaces every selected number by the value of an expression.
#pragma once

#include "document/edit.h"
#include "document/expression.h"

struct Evaluation : EditResult {
    Evaluation(EditResult result, int values = 0) : EditResult(std::move(result)), replaced(values) {}
    int replaced; // so many values
};

// Refused as a whole when it has no result for one cell.
Evaluation evaluate(const Sheet &sheet, const Selection &selection, const QString &expression,
                    num::Generators &generators);
