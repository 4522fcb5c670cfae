#include "morphometrics/pointcolumns.h"

#include "document/wording.h"

namespace morphometrics {

QList<ColumnRole> pointColumns(const QString &kind, const QStringList &colnames, int dimensions) {
    const int count = static_cast<int>(colnames.size()) / dimensions;
    return {{kind + " 1", colnames.mid(0, dimensions)},
            {counted(count, kind) + " in " + QString::number(dimensions) + "D",
             colnames.mid(0, count * dimensions)}};
}

} // namespace morphometrics
