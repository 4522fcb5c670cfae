// Brings unevenly spaced measurements to an even spacing.
#pragma once

#include "document/edit.h"

enum class Interpolation { Nearest, Linear, Quadratic, Antialiasing };

// The known values of a column, in ascending order of their positions.
class MeasuredColumn {
public:
    void add(double position, double value);

    int count() const { return positions.size(); }
    double start() const { return positions[1]; }
    double range() const { return positions[count()] - start(); }
    double meanSpacing() const { return range() / (count() - 1); }
    bool reachesTo(double x) const;
    bool hasEqualPositions() const;

    double nearest(double x) const;
    double linear(double x) const;
    double quadratic(double x) const;
    double antialiased(double x, double spacing) const; // for even positions

    MeasuredColumn atMeanSpacing() const; // as many values, interpolated linearly

private:
    int before(double x) const; // x lies between this position and the next

    num::TarrayD positions, values;
};

class UnevenSeries {
public:
    // The first selected column holds the positions, the others what was measured there. What is unknown is
    // passed over.
    static std::optional<UnevenSeries> from(Tmyarray selected, QString &message);

    int count() const { return samples.count(); }
    double meanSpacing() const { return samples.meanSpacing(); }

    // The sheet with the new series in the place of the old one.
    EditResult withCount(const Sheet &sheet, Interpolation method, int points) const;
    EditResult withSpacing(const Sheet &sheet, Interpolation method, double spacing) const;

private:
    EditResult resampled(const Sheet &sheet, Interpolation method, int points, double spacing) const;

    Tmyarray selected;
    bool runsDown = false;  // the rows begin at the highest position, and so do the new ones
    MeasuredColumn samples; // the positions at which anything was measured
    std::vector<MeasuredColumn> columns;
};
