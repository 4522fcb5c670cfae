// What the writers share.
#pragma once

#include "document/tableextent.h"
#include "formats/outcome.h"

// The last row and column with data; throws Unwritable when there are none.
Sheet::Extent dataExtent(const Sheet &sheet);

// The number with all its digits and a point, whatever the user's locale.
QString writtenNumber(double value);

// The text of these lines, each with its end.
QByteArray joinLines(const QStringList &lines);

// A name that is read back as one field: "_" for each of `splitting`. An empty name becomes the number.
QString fieldName(const QString &name, const char *splitting, int number);
