#include "morphometrics/pointcolumns.h"

#include "document/wording.h"

namespace morphometrics {

ColumnRole pointColumns(const QString &kind, const QStringList &colnames, int dimensions) {
    const int count = static_cast<int>(colnames.size()) / dimensions;
    return {counted(count, kind) + " in " + QString::number(dimensions) + "D",
            colnames.mid(0, count * dimensions)};
}

} // namespace morphometrics
