/*
 * Holds the table of coordinate formats and converts rows of numbers between them. Each format
 * reads a row into latitude and longitude in degrees and writes such a place as cells, so any two
 * formats work together by way of LatLon. Both public functions read through placeOf(), so the
 * cells and the reason for their absence rest on the same test.
 */
#include "spatial/maps/coordinateformats.h"

#include "document/numbertext.h"

#include <cmath>

namespace spatial {

namespace {

// Degrees, minutes and seconds, as far as given; negative when any part is, be it "-0".
double joinedAngle(num::Values parts) {
    double sum = 0, unit = 1;
    bool negative = false;
    for (const double part : parts) {
        // 10, 30 and 36 add up to 10 + 0.5 + 0.01 = 10.51. Sizes are added and the sign is put on
        // last, so the minutes lead away from 0 in a negative angle too.
        sum += std::abs(part) / unit;
        negative = negative || std::signbit(part);
        unit *= 60;
    }
    return negative ? -sum : sum;
}

// Into 2 or 3 parts, of which the last has so many digits. The first that isn't 0 carries the sign.
QStringList splitAngle(double angle, int count, int digits) {
    constexpr long long perDegree = 3'600'000'000; // whole millionths of a second hide the rounding errors
    // Millionths of a second in one unit of the last part: 60,000,000 for minutes, 1,000,000 for
    // seconds.
    const long long perUnit = perDegree / (count == 2 ? 60 : 3600);
    const long long total = std::llround(std::abs(angle) * perDegree);
    // Counts the unit above the last one: degrees for 2 parts, minutes for 3.
    long long whole = total / (60 * perUnit);
    QString last = generalNumber(double(total % (60 * perUnit)) / double(perUnit), digits);
    // Rounding can lift the last part to a full 60, which has to be carried: 10° 59' with seconds
    // that round to 60 has 659 whole minutes, which become 660 and give 11, 0, 0.
    if (last == "60") {
        last = "0";
        ++whole;
    }
    QStringList parts{QString::number(whole), last};
    if (count == 3) parts = {QString::number(whole / 60), QString::number(whole % 60), last};

    const auto first =
        std::find_if(parts.begin(), parts.end(), [](const QString &part) { return part != "0"; });
    // -0.5 in 3 parts is 0, 30, 0, so the 30 gets the minus; joinedAngle() takes a sign on any
    // part for the whole angle.
    if (angle < 0 && first != parts.end()) first->prepend('-');
    return parts;
}

CoordinateFormat geographic(const QString &name, const QStringList &units, int digits) {
    const int count = static_cast<int>(units.size());
    QStringList columns;
    for (const char *axis : {"Lat ", "Lon "})
        for (const QString &unit : units) columns << axis + unit;
    // Captured by value, like the rest here, because the functions in the result outlive this
    // call.
    const auto parts = [=](double angle) {
        return count == 1 ? QStringList{generalNumber(angle, digits)} : splitAngle(angle, count, digits);
    };
    return {name,
            {"latitude", "longitude"},
            columns,
            [=](num::Values row) {
                return LatLon{joinedAngle(row.head(count)), joinedAngle({row.begin() + count, count})};
            },
            [=](const LatLon &place) { return parts(place.lat) + parts(place.lon); },
            "latitudes lie between -90 and 90"};
}

QStringList metres(const GridPosition &position) {
    return {fixedNumber(position.easting, 2), fixedNumber(position.northing, 2)};
}

CoordinateFormat utm(const QString &name, Datum datum, const QString &oldDatum = {}) {
    return {name,
            {"easting", "northing", "zone"},
            {"Easting (m)", "Northing (m)", "Zone"},
            [datum](num::Values row) -> std::optional<LatLon> {
                // The sign gives the hemisphere: -33 is zone 33 south. Fractions are dropped, so
                // 60.7 passes as 60 and 0.7 is refused as 0.
                const double zone = std::abs(std::trunc(row[3]));
                if (zone < 1 || zone > 60) return {};
                return UTMToLatLon({{row[1], row[2]}, static_cast<int>(zone), row[3] < 0}, datum);
            },
            [datum](const LatLon &place) {
                const UtmPosition position = latLonToUTM(place, datum);
                return metres(position) << QString::number(position.zone) + (position.south ? "S" : "N");
            },
            "UTM zones lie between 1 and 60",
            {},
            oldDatum};
}

} // namespace

const std::vector<CoordinateFormat> &coordinateFormats() {
    // Built at the first call and unchanged after it, so references to entries stay valid. The
    // form lists the formats in this order and finds them by position.
    static const std::vector<CoordinateFormat> formats{
        geographic("Decimal degrees (WGS84)", {"deg"}, 9),
        geographic("Deg/decimal mins (WGS84)", {"deg", "min"}, 6),
        geographic("Deg/min/sec (WGS84)", {"deg", "min", "sec"}, 4),
        utm("UTM-ED50 (Intl 1924)", Datum::ED50, "ED50"),
        utm("UTM-WGS84 (WGS84)", Datum::WGS84),
        utm("UTM-NAD27 (Clarke 1866)", Datum::NAD27, "NAD27"),
        utm("UTM-NAD83 (GRS80)", Datum::NAD83),
        {"Sweden (RT90)",
         {"easting", "northing"},
         {"Easting (m)", "Northing (m)"},
         [](num::Values row) {
             return RT90ToLatLon({row[1], row[2]});
         },
         [](const LatLon &place) { return metres(latLonToRT90(place)); },
         "RT90 covers 55 to 70° N and 10 to 25° E",
         isInRT90,
         "RT90"},
    };
    return formats;
}

static std::optional<LatLon> placeOf(num::Values row, const CoordinateFormat &from) {
    const std::optional<LatLon> place = from.read(row);
    // Written with a negation so that a latitude that is not a number fails too.
    if (!place || !(std::abs(place->lat) <= 90) || !std::isfinite(place->lon)) return {};
    return LatLon{place->lat, reducedLongitude(place->lon)};
}

// What the target covers isn't asked here: a place outside RT90 is written from the position 0, 0,
// and limitsExceeded() gives the reason.
QStringList convertCoordinates(num::Values row, const CoordinateFormat &from, const CoordinateFormat &to) {
    if (num::hasMissing(row)) return {};
    const std::optional<LatLon> place = placeOf(row, from);
    return place ? to.write(*place) : QStringList();
}

QString limitsExceeded(num::Values row, const CoordinateFormat &from, const CoordinateFormat &to) {
    if (num::hasMissing(row)) return {};
    const std::optional<LatLon> place = placeOf(row, from);
    // The source comes first: without a place there is nothing to test against the target.
    if (!place) return from.limits;
    return to.covers && !to.covers(*place) ? to.limits : QString();
}

} // namespace spatial
