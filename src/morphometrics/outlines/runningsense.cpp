#include "morphometrics/outlines/runningsense.h"

#include "document/wording.h"
#include "numerics/geometry/polygonarea.h"

namespace morphometrics {

// 1 for counterclockwise, 0 where parts that run either way nearly cancel, as in a figure of eight.
static int senseOf(const Outline &points) {
    num::TarrayD x, y;
    for (const num::Point &point : points) {
        x.push_back(point.x);
        y.push_back(point.y);
    }
    const double area = num::signedArea(points);
    if (!(std::abs(area) > 0.2 * num::signedArea(num::convexhull(x, y)))) return 0;
    return area > 0 ? 1 : -1;
}

QString runningOtherWay(const std::vector<NamedOutline> &outlines) {
    QStringList clockwise, counterclockwise;
    for (const auto &[name, points] : outlines)
        if (const int sense = senseOf(points); sense != 0)
            (sense > 0 ? counterclockwise : clockwise).append(QString::fromStdString(name));
    const QStringList &fewer = clockwise.size() <= counterclockwise.size() ? clockwise : counterclockwise;
    if (fewer.isEmpty()) return {};
    return QString(
               "In %1 of %2 outlines the points run the other way round: %3. Reverse them with the script in "
               "Help, or flip mirror images")
        .arg(fewer.size())
        .arg(outlines.size())
        .arg(listed(fewer));
}

} // namespace morphometrics
