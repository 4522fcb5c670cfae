// Numbers as Pascal's output routines write them: halves are rounded away from zero. The separator is the
// locale's.
#pragma once

#include "scripting/engine/value.h"

namespace scripting {

// The text of Write's x:width:decimals; negative decimals are none.
QString writtenText(const Value &value, Integer width = 0, Integer decimals = -1);

// %[-][width][.precision] and one of d, s, f, e, g.
QString formatValues(const QString &pattern, const Array &values);

// Digits "0" that always stand and "#" that may, a point among them, any text around them.
QString formatFloat(const QString &pattern, double number);

} // namespace scripting
