// The points that a model is fitted to, and what all fits share.
#pragma once

#include "numerics/vectors.h"

#include <limits>
#include <utility>
#include <vector>

namespace models {

using num::TarrayD;
using num::TarrayDD;
using num::Values;

inline constexpr double notAvailable = std::numeric_limits<double>::quiet_NaN();

struct Points { // none missing
    TarrayD x, y;
    int size() const { return x.size(); }
};

// As many points, drawn with replacement.
template <class Generator> Points resampled(const Points &points, Generator &random) {
    Points sample = points;
    for (int i = 1; i <= points.size(); ++i) {
        const int drawn = random.upTo(points.size());
        sample.x[i] = points.x[drawn];
        sample.y[i] = points.y[drawn];
    }
    return sample;
}

int differentValues(Values x, int enough); // how many there are, counted no further than needed

// Leaves the part of the values that is orthogonal to the direction; returns the multiple of it that was
// taken.
double takeOut(TarrayD &from, Values direction);

struct Band {
    TarrayD lower, upper;
};

// For each position of the replicates, their 2.5% and 97.5% points.
Band percentileBand(const std::vector<TarrayD> &replicates);
Band mirrored(Band band, Values estimates); // the basic bootstrap intervals from the percentiles

// What Akaike's criterion, corrected for small samples, adds for k parameters; not available for n <= k + 1.
double akaikePenalty(int k, int n);

// n ln(squares / n), which stands for -2 ln of the likelihood of a fit to y by least squares. Not available
// when the residuals are no more than rounding.
double akaikeDeviance(double squares, Values y);

} // namespace models
