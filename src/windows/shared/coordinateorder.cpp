#include "windows/shared/coordinateorder.h"

#include <QRegularExpression>

#include <cmath>

static double largestAngle(const num::TarrayDD &places, int column) {
    double largest = 0;
    for (const double angle : places.column(column))
        if (!num::isMissing(angle)) largest = std::max(largest, std::abs(angle));
    return largest;
}

QString longitudeFirst(const QStringList &colnames, const num::TarrayDD &places, int columnsOfEach) {
    if (colnames.size() < 2 * columnsOfEach) return {};
    static const QRegularExpression lat("lat", QRegularExpression::CaseInsensitiveOption),
        lon("lon|lng", QRegularExpression::CaseInsensitiveOption);
    const QString &first = colnames[0], &second = colnames[columnsOfEach];
    const bool byName = first.contains(lon) && second.contains(lat);
    const double angle = largestAngle(places, 1);
    const bool byValue = !first.contains(lat) && angle > 90 && angle <= 360 // else it is a slip
                      && largestAngle(places, 1 + columnsOfEach) <= 90;
    return byName || byValue ? "The columns seem to be longitude and latitude, but are read as latitude and "
                               "longitude"
                             : QString();
}
