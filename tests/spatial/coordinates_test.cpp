/*
 * Checks map coordinate conversion from the bare projection formulas up to the window a user works
 * in. The lower tests feed tables of cases to the geodesy functions, to the conversion of one row
 * between two formats, and to the warning about swapped columns. The last test drives the same
 * work through typed sheets, menus and buttons, and reads back the table, notes and messages. Its
 * steps build on each other, since one window stays in use while sheets, selections and settings
 * change.
 */
#include "harness/darv.h"
#include "spatial/maps/coordinateformats.h"
#include "windows/shared/coordinateorder.h"

#include <gtest/gtest.h>

using namespace spatial;

namespace {

// Shared by two tests, so the text returned by longitudeFirst and the note shown in the window
// must stay the same.
const QString exchanged =
    "The columns seem to be longitude and latitude, but are read as latitude and longitude";

TEST(Geodesy, AgreesWithProjBothWays) {
    const struct {
        LatLon place;
        Datum datum;
        // Not just a matter of longitude: 60 N 5 E falls in zone 32, though six-degree steps from
        // 180 W would give 31. The datum counts too, as 78 N 8 E is in zone 31 for WGS84 but 32
        // for NAD27 and NAD83.
        int zone;
        double easting, northing;
    } cases[] = {
        {{60, 5}, Datum::WGS84, 32, 276979.926, 6658157.202},
        {{60, 5}, Datum::ED50, 32, 276968.771, 6658313.054},
        {{56, 5}, Datum::WGS84, 31, 624726.152, 6207884.603},
        {{78, 8}, Datum::WGS84, 31, 615914.525, 8663320.201},
        {{78, 8}, Datum::NAD27, 32, 476790.179, 8658427.580},
        {{78, 8}, Datum::NAD83, 32, 476791.262, 8658567.700},
        {{-33.5, -70.25}, Datum::ED50, 19, 383884.582, 6292524.547},
        {{40, -105.5}, Datum::NAD27, 13, 457318.934, 4427666.889},
        {{10, 181}, Datum::WGS84, 1, 280766.861, 1106077.130},
    };
    for (const auto &[place, datum, zone, easting, northing] : cases) {
        SCOPED_TRACE(easting);
        const UtmPosition position = latLonToUTM(place, datum);
        EXPECT_EQ(position.zone, zone);
        EXPECT_NEAR(position.easting, easting, 0.001);
        EXPECT_NEAR(position.northing, northing, 0.001);
        // Starts from the table's figures, not from the position just computed, so an error in one
        // direction can't cancel one in the other. The last flag marks the southern hemisphere,
        // where northings count up to 10,000,000 at the equator.
        const LatLon back = UTMToLatLon({{easting, northing}, zone, place.lat < 0}, datum);
        EXPECT_NEAR(back.lat, place.lat, 1e-8);
        // Longitudes come back within 180 degrees of Greenwich: 181 returns as -179. The tolerance
        // is wider than for latitude because a degree of longitude shortens towards the poles.
        EXPECT_NEAR(back.lon, std::remainder(place.lon, 360), 1e-7);
    }
    EXPECT_NEAR(latLonToRT90({59, 18}).easting, 1625939.94, 0.01);
    EXPECT_NEAR(latLonToRT90({59, 18}).northing, 6544050.67, 0.01);
    EXPECT_NEAR(RT90ToLatLon({1625939.94, 6544050.67}).lat, 59, 1e-7);
    EXPECT_NEAR(RT90ToLatLon({1625939.94, 6544050.67}).lon, 18, 1e-7);
    EXPECT_NEAR(latLonToRT90({68, 22}).northing, 7558048.004,
                0.05); // its short series, far from the meridian
}

TEST(CoordinateFormats, SignsCarriesAndUnusableRows) {
    // Positions in the list from coordinateFormats(), so reordering that list means changing these
    // numbers.
    enum { degrees, minutes, seconds, utm = 4, rt90 = 7 };
    const struct {
        int from;
        // Holds both coordinates, latitude first, each split into as many parts as the format has.
        // A minus counts on any part, even on zero degrees: -0 30 0 is -0.5. For UTM the third
        // number is the zone, negative in the south.
        num::TarrayD row;
        int to;
        // The sign goes on the first part that isn't zero, so -0.5 gives 0 -30 0, and rounding
        // carries over, so -9.9999999999 gives -10 0 and not -9 60. An unusable row joins to an
        // empty string, even from UTM to UTM, but a place outside RT90 gives two zeros.
        const char *cells;
    } cases[] = {
        {minutes, {-33, 30, 0, -15}, degrees, "-33.5 -0.25"},
        {seconds, {-0.0, 30, 0, 10, 6, 36}, degrees, "-0.5 10.11"},
        {degrees, {10.1, 10.3}, seconds, "10 6 0 10 18 0"},
        {degrees, {-0.5, -0.001}, seconds, "0 -30 0 0 0 -3.6"},
        {degrees, {12.5, -9.9999999999}, minutes, "12 30 -10 0"},
        {degrees, {9.9999999, -1e-14}, seconds, "10 0 0 0 0 0"},
        {degrees, {0, 180}, degrees, "0 -180"},
        {utm, {500000, 10000000, -33}, degrees, "0 15"},
        {degrees, {-1e-9, 15}, utm, "500000.00 10000000.00 33S"},
        {degrees, {50, 18}, rt90, "0.00 0.00"},
        {degrees, {90.1, 0}, utm, ""},
        {degrees, {10, num::missing}, degrees, ""},
        {utm, {500000, 0, 61}, degrees, ""},
        {utm, {1e300, 0, 5}, utm, ""},
    };
    for (const auto &[from, row, to, cells] : cases)
        EXPECT_EQ(convertCoordinates(row, coordinateFormats()[from], coordinateFormats()[to]).join(' '),
                  cells);
}

TEST(LongitudeFirst, IsToldByNamesOrValues) {
    const QString beyond = "%1 has values beyond 90, as longitudes do, but is read as latitude";
    // Each inner list is a row. Both columns of bergen stay within 90, so only names can give the
    // order away; sydney has 151.2 in its first column, which can't be a latitude.
    const num::TarrayDD bergen{{5.3, 60.4}, {10.8, 59.9}}, sydney{{5.3, 60.4}, {151.2, -33.9}};
    const struct {
        QStringList names;
        num::TarrayDD places;
        // Empty when no warning is due. Names outrank values, so "lat" over 151.2 stays quiet, and
        // parts of words such as "plate" or "colony" don't count. Without telling names, a first
        // column beyond 90 warns only if it could be longitude (604 can't) and the second could be
        // latitude.
        QString line;
    } cases[] = {
        {{"Longitude", "Latitude"}, bergen, exchanged},
        {{"decimallongitude", "decimallatitude"}, bergen, exchanged},
        {{"long (deg)", "lat (deg)"}, bergen, exchanged},
        {{"paleolng", "paleolat"}, bergen, exchanged},
        {{"siteLon", "siteLat"}, sydney, exchanged},
        {{"LONG_DD", "LAT_DD"}, bergen, exchanged},
        {{"Längengrad", "Breitengrad"}, bergen, exchanged},
        {{"Lon", "min", "Lat", "min"}, {{5, 18, 60, 24}}, exchanged},

        {{"Latitude", "Longitude"}, bergen, ""},
        {{"colony lat", "colony long"}, bergen, ""},
        {{"long axis", "plate"}, bergen, ""},
        {{"longest", "latest"}, bergen, ""},
        {{"x", "y"}, bergen, ""},
        {{"lon"}, {{5.3}}, ""},

        {{"x", "y"}, sydney, beyond.arg("x")},
        {{" ", "y"}, {{-999, -999}, {-120.5, 44}}, beyond.arg("an unnamed column")},
        {{"x", "y"}, {{604, 5.3}, {num::missing, 10.8}}, ""},
        {{"x", "y"}, {{151.2, 151.2}}, ""},
        {{"lat", "y"}, sydney, ""},
        {{"x", "lon"}, sydney, ""},
    };
    // Four names mean degrees and minutes, two columns to a coordinate.
    for (const auto &[names, places, line] : cases)
        EXPECT_EQ(longitudeFirst(names, places, names.size() == 4 ? 2 : 1), line)
            << names.join(", ").toStdString();
}

TEST(CoordinatesWindow, ConvertsOnRequest) {
    Darv darv;
    darv.type("@\tLat\tLon\nBergen\t60\t5\nLost\t\t5\n");
    OpenWindow window = darv.choose("Geometry", "Map coordinate transformation");
    window.set("Convert to", "UTM-WGS84 (WGS84)");
    window.press("Convert");
    const QString table =
        "\tEasting (m)\tNorthing (m)\tZone\r\nBergen\t276979.93\t6658157.20\t32N\r\nLost\t\t\t\r\n";
    EXPECT_EQ(window.copy(), table);
    // A row with a missing value keeps its name and gets blank cells, but isn't reported as
    // impossible to convert.
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Convert to", "UTM-ED50 (Intl 1924)");
    window.press("Convert");
    EXPECT_EQ(window.notes(), QStringList{"No datum shift is made for ED50: the places can be 250 m off"});

    // Read as latitude and longitude, 130 and 120.5 are out of range; read as UTM, only zone 61
    // is.
    darv.type("Lon\tLat\tZone\n130\t60\t61\n5\t60\t31\n120.5\t12\t33\n");
    // Choosing the menu entry again passes the new selection to the window already open, which is
    // why the captured one can be reused.
    const auto notesFor = [&](const QStringList &columns, const char *from, const char *to) {
        darv.selectColumns(columns);
        darv.choose("Geometry", "Map coordinate transformation");
        window.set("Convert from", from);
        window.set("Convert to", to);
        window.press("Convert");
        return window.notes();
    };
    EXPECT_EQ(notesFor({"Lon", "Lat"}, "Decimal degrees (WGS84)", "UTM-WGS84 (WGS84)"),
              (QStringList{"2 rows can't be converted: latitudes lie between -90 and 90", exchanged}));
    // Roles follow the order of the columns, not their names, which is what the note on exchanged
    // columns warns about.
    EXPECT_EQ(window.roles(), "latitude: Lon, longitude: Lat");
    EXPECT_EQ(notesFor({"Lon", "Lat", "Zone"}, "UTM-WGS84 (WGS84)", "Decimal degrees (WGS84)"),
              QStringList{"1 row can't be converted: UTM zones lie between 1 and 60"});
    EXPECT_EQ(window.roles(), "easting: Lon, northing: Lat, zone: Zone");
    // Counts only the row at latitude 5, longitude 60; the other two already fail on latitude and
    // aren't counted here.
    EXPECT_EQ(notesFor({"Lon", "Lat"}, "Decimal degrees (WGS84)", "Sweden (RT90)").first(),
              "1 row can't be converted: RT90 covers 55 to 70° N and 10 to 25° E");

    window.set("Convert from", "Deg/min/sec (WGS84)");
    window.press("Convert");
    EXPECT_EQ(darv.messages(), QStringList{"Incorrect number of input columns; expected 6"});
    // A failed conversion must also clear the earlier table, or old results would pass for new
    // ones.
    EXPECT_EQ(window.copy(), "");

    darv.type("Lat\tMin\tLon\tMin\n-0\t30\t5\t15\n");
    darv.choose("Geometry", "Map coordinate transformation");
    EXPECT_FALSE(window.copy().contains("Bergen"));
    window.set("Convert from", "Deg/decimal mins (WGS84)");
    window.press("Convert");
    // The minus of a typed -0 has to survive the sheet, or 0 degrees 30 minutes south would turn
    // north.
    EXPECT_EQ(window.cell("1", "Lat deg"), "-0.5");
    EXPECT_EQ(window.roles(), "latitude: Lat and Min, longitude: Lon and Min");
}

} // namespace
