#include "morphometrics/outlines/outlinerows.h"

#include "document/transform.h"
#include "morphometrics/pointcolumns.h"
#include "windows/unfitselection.h"

namespace morphometrics {

std::optional<Tmyarray> getoutlines() {
    auto selected = getarray(byPlace);
    if (!selected) return std::nullopt;
    if (selected->numcolumns < 20) return refuse(unfitColumns("At least 20 columns required (10 x,y pairs)"));
    if (selected->numcolumns % 2 != 0) return refuse(unfitColumns("Even number of columns required (x/y)"));
    if (const QString gap = missingCoordinate(*selected); !gap.isEmpty()) return refuse(gap);
    showRoles({pointColumns("point", selected->colnames, 2)});
    return selected;
}

QStringList coefficientNames(int harmonics) {
    QStringList names;
    for (int k = 1; k <= harmonics; ++k)
        for (const char *term : {"cosx ", "sinx ", "cosy ", "siny "}) names.append(term + QString::number(k));
    return names;
}

} // namespace morphometrics
