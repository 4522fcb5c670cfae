// Latitude and longitude to and from UTM, by the series of Krüger (1912) to the fourth order, and to and from
// the Swedish grid RT90. No datum is shifted: a place keeps its latitude and longitude on every ellipsoid.
#pragma once

namespace spatial {

struct LatLon { // degrees
    double lat = 0, lon = 0;
};

struct GridPosition { // metres
    double easting = 0, northing = 0;
};

enum class Datum { ED50, WGS84, NAD27, NAD83 };

struct UtmPosition : GridPosition {
    int zone = 0;
    bool south = false;
};

double reducedLongitude(double lon); // at least -180, below 180

UtmPosition latLonToUTM(LatLon place, Datum datum);
LatLon UTMToLatLon(const UtmPosition &position, Datum datum);

bool isInRT90(const LatLon &place);             // 55 to 70 north, 10 to 25 east
GridPosition latLonToRT90(const LatLon &place); // 0, 0 outside
LatLon RT90ToLatLon(const GridPosition &position);

} // namespace spatial
