// What the columns of landmarks or outlines were taken for: "landmark 1: x1 and y1; 10 landmarks in 2D".
#pragma once

#include "windows/columnroles.h"

namespace morphometrics {

struct PointColumns {
    ColumnRole first;
    QString count;
};
PointColumns pointColumns(const QString &kind, const QStringList &colnames, int dimensions);

} // namespace morphometrics
