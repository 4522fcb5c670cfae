// The Earth's orbital elements through time, from a table of an astronomical solution (Laskar et al. 2004).
#pragma once

#include "numerics/context.h"

#include <string_view>
#include <vector>

namespace timeseries {

struct OrbitalElements {
    double e;      // eccentricity
    double eps;    // obliquity in radians
    double pibarh; // heliocentric longitude of the perihelion
};

class OrbitTable {
public:
    // A heading, which may be absent, then rows from the present backwards: time in kyr and the three
    // elements.
    OrbitTable(std::string_view text, num::Context &context);

    bool covers(double years) const;

    // The elements by the polynomial through the eight rows around the time, or the eight at the table's end.
    OrbitalElements Telor(double years) const;

private:
    struct Row {
        double years, e, eps, cosPerihelion, sinPerihelion;
    };
    std::vector<Row> rows;
};

} // namespace timeseries
