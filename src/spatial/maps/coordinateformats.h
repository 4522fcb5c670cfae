// The ways in which the columns of a row can give a place on the earth.
#pragma once

#include "numerics/arrays.h"
#include "spatial/maps/geodesy.h"

#include <QStringList>

#include <functional>
#include <optional>

namespace spatial {

struct CoordinateFormat {
    QString name;
    QStringList roles, columns; // each role takes equally many columns
    std::function<std::optional<LatLon>(num::Values row)> read;
    std::function<QStringList(const LatLon &)> write;
    QString limits;                                  // the reason why rows can't be converted from or to it
    std::function<bool(const LatLon &)> covers = {}; // without it, the whole earth
    QString oldDatum = {}; // one whose latitudes and longitudes are not those of WGS84
};
const std::vector<CoordinateFormat> &coordinateFormats();

// No cells for a row with a missing value, or that is no place on the earth.
QStringList convertCoordinates(num::Values row, const CoordinateFormat &from, const CoordinateFormat &to);

// The limits that keep a row without missing values from being converted; empty when it can be.
QString limitsExceeded(num::Values row, const CoordinateFormat &from, const CoordinateFormat &to);

} // namespace spatial
