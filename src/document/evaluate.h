// The command that replaces every selected number by the value of an expression.
#pragma once

#include "document/edit.h"
#include "document/expression.h"

// Refused as a whole when it has no result for one cell.
EditResult evaluate(const Sheet &sheet, const Selection &selection, const QString &expression,
                    num::Generators &generators);
