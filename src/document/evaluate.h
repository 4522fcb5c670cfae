// The command that replaces every selected number by the value of an expression.
#pragma once

#include "document/edit.h"
#include "document/expression.h"

struct Evaluation {
    EditResult edit;
    bool complete = false; // if not, the last cell written holds "Error"
};

Evaluation evaluate(const Sheet &sheet, const Selection &selection, const QString &expression,
                    num::Generators &generators);
