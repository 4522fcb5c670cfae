// What the columns of landmarks or outlines were taken for: "10 landmarks in 2D: x1 to y10".
#pragma once

#include "windows/columnroles.h"

namespace morphometrics {

ColumnRole pointColumns(const QString &kind, const QStringList &colnames, int dimensions);

} // namespace morphometrics
