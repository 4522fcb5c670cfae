// Matheron's empirical semivariogram in equal classes of distance, and four models fitted to it by unweighted
// least squares (Cressie 1993). The exponential and Gaussian models reach 63% of their scale at the range.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <algorithm>
#include <optional>

namespace num {

// Distances on a lattice fall on the limits of classes. One that rounding has left this share of a class's
// width below a limit counts as on it.
inline constexpr double classLimitTolerance = 1e-7;

struct VariogramPairs {
    TarrayD dvec; // the distance of each pair of points
    TarrayD svec; // half the squared difference of its values
};

// distance(i, j) is asked for j < i.
template <class Distance> VariogramPairs variogramPairs(Values values, Distance distance) {
    VariogramPairs pairs;
    for (int i = 2; i <= values.size(); ++i)
        for (int j = 1; j < i; ++j) {
            pairs.dvec.push_back(distance(i, j));
            pairs.svec.push_back(0.5 * (values[i] - values[j]) * (values[i] - values[j]));
        }
    return pairs;
}

// The means of the classes that have pairs.
struct Semivariogram {
    TarrayD bindvec, binsvec; // of dvec and of svec
    double maxxsemi = 0;      // the largest distance, which falls in no class
    TarrayD counts = {};      // of the pairs in each class; the last one's with those at the largest distance
};

// Takes in one pair after the other, so that not all need to be in memory.
class VariogramClasses {
public:
    VariogramClasses(double largest, int numbins) : largest(largest), bins(numbins), sums(numbins + 1) {}

    void add(double distance, double semivariance) {
        if (!(distance >= 0)) return;
        const double place = distance / largest * bins + classLimitTolerance;
        Sums &sum = sums[1 + static_cast<int>(std::min(bins, place))]; // the last also if `place` is NaN
        sum.distances += distance;
        sum.semivariances += semivariance;
        ++sum.pairs;
    }
    void add(const VariogramClasses &others); // of the same kind

    Semivariogram means() const;

private:
    struct Sums {
        double distances = 0, semivariances = 0, pairs = 0;
    };
    double largest, bins;
    Vector<Sums> sums; // the last: at the largest distance
};

Semivariogram calcbins(const VariogramPairs &pairs, int numbins);

enum class VariogramShape { Spherical, Exponential, Gaussian, Cubic };

struct VariogramModel {
    VariogramShape shape = VariogramShape::Spherical;
    double nugget = 0, scale = 0, range = 1;

    double semimodel(double distance) const; // the semivariance; the nugget at distance 0
};

VariogramModel startingModel(const Semivariogram &bins, VariogramShape shape);
double squaredError(const Semivariogram &bins, const VariogramModel &model);

// The best of all shapes with ranges from 0.5 to 1.5 times the largest distance. Its nugget may be negative.
// When it doesn't rise, the best that does, shorter ranges included. Fails without one, and with fewer than
// three classes.
std::optional<VariogramModel> optimalModel(const Semivariogram &bins, Context &context);

} // namespace num
