#include "morphometrics/outlines/outlinerows.h"

#include "document/transform.h"
#include "morphometrics/outlines/runningsense.h"
#include "morphometrics/pointcolumns.h"
#include "windows/notices.h"
#include "windows/unfitselection.h"

namespace morphometrics {

static std::vector<NamedOutline> outlinesOf(const Tmyarray &rows) {
    std::vector<NamedOutline> outlines;
    for (int i = 1; i <= rows.numrows; ++i) {
        Outline points;
        for (int y = 2; y <= rows.numcolumns; y += 2) points.push_back({rows.arr[i][y - 1], rows.arr[i][y]});
        outlines.push_back({rows.rownames[i - 1].toStdString(), std::move(points)});
    }
    return outlines;
}

std::optional<Tmyarray> getoutlines() {
    auto selected = getarray(byPlace);
    if (!selected) return std::nullopt;
    if (selected->numcolumns < 20) return refuse(unfitColumns("At least 20 columns required (10 x,y pairs)"));
    if (selected->numcolumns % 2 != 0) return refuse(unfitColumns("Even number of columns required (x/y)"));
    if (const QString gap = missingCoordinate(*selected); !gap.isEmpty())
        return refuse(gap + ". All outlines need equally many points");
    notice(runningOtherWay(outlinesOf(*selected)));
    showRoles(pointColumns("point", selected->colnames, 2));
    return selected;
}

QStringList coefficientNames(int harmonics) {
    QStringList names;
    for (int k = 1; k <= harmonics; ++k)
        for (const char *term : {"cosx ", "sinx ", "cosy ", "siny "}) names.append(term + QString::number(k));
    return names;
}

} // namespace morphometrics
