// Brings unevenly spaced measurements to an even spacing.
#pragma once

#include "document/edit.h"

enum class Interpolation { Nearest, Linear, Quadratic, Antialiasing };

class UnevenSeries {
public:
    // The first selected column holds the positions, the others what was measured there.
    static std::optional<UnevenSeries> from(Tmyarray selected, QString &message);

    int count() const { return rows.rows(); }
    double meanSpacing() const { return range() / (count() - 1); }

    // The sheet with the new series in the place of the old one.
    EditResult withCount(const Sheet &sheet, Interpolation method, int points) const;
    EditResult withSpacing(const Sheet &sheet, Interpolation method, double spacing) const;

private:
    double position(int i) const { return rows[i][1]; }
    double range() const { return position(count()) - position(1); }
    bool hasEqualPositions() const;

    EditResult resampled(const Sheet &sheet, Interpolation method, int points, double spacing) const;
    // The value of a column at x, which lies between rows k and k + 1.
    double nearest(double x, int k, int column) const;
    double linear(double x, int k, int column) const;
    double quadratic(double x, int k, int column) const;

    num::TarrayDD atMeanSpacing() const; // as many rows, interpolated linearly
    double antialiased(const num::TarrayDD &even, double x, int column, double spacing) const;

    Tmyarray selected;
    num::TarrayDD rows; // in ascending order of their positions
};
