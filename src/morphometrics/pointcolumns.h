// What the columns of landmarks or outlines were taken for: "landmark 1: x1 and y1, 10 landmarks in 2D: x1
// to y10".
#pragma once

#include "windows/columnroles.h"

namespace morphometrics {

QList<ColumnRole> pointColumns(const QString &kind, const QStringList &colnames, int dimensions);

} // namespace morphometrics
