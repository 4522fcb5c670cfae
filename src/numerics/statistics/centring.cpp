#include "numerics/statistics/centring.h"

#include "numerics/resampling/repetition.h"
#include "numerics/vectors.h"

#include <cmath>

namespace num {

TarrayD columnMeans(const TarrayDD &a) { return TarrayD(groupMeans(a, TarrayI(a.rows(), 1), 1)[1]); }

void centre(TarrayDD &a) {
    const TarrayD means = columnMeans(a);
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.columns(); ++j) a[i][j] -= means[j];
}

TarrayDD groupMeans(const TarrayDD &a, View<const int> groupnums, int ngroups) {
    const int N = a.columns();
    TarrayDD means(ngroups, N);
    TarrayI count(ngroups), first(ngroups);
    for (int i = 1; i <= a.rows(); ++i) {
        const int g = groupnums[i];
        if (g < 1 || g > ngroups) continue;
        if (++count[g] == 1) first[g] = i;
        for (int j = 1; j <= N; ++j) means[g][j] += a[i][j] - a[first[g]][j];
    }
    for (int g = 1; g <= ngroups; ++g)
        for (int j = 1; j <= N; ++j) means[g][j] = a[first[g]][j] + means[g][j] / count[g];
    return means;
}

TarrayDD centredWithinGroups(const TarrayDD &a, View<const int> groupnums, int ngroups) {
    const TarrayDD means = groupMeans(a, groupnums, ngroups);
    const auto grouped = [ngroups](int g) { return g >= 1 && g <= ngroups; };
    TarrayDD result(static_cast<int>(std::count_if(groupnums.begin(), groupnums.end(), grouped)),
                    a.columns());
    for (int i = 1, row = 0; i <= a.rows(); ++i) {
        if (!grouped(groupnums[i])) continue;
        ++row;
        for (int j = 1; j <= a.columns(); ++j) result[row][j] = a[i][j] - means[groupnums[i]][j];
    }
    return result;
}

static double lastDigit(double x, int digits) { // what 1 counts there; 0 for 0
    return std::pow(10, std::floor(std::log10(std::abs(x))) + 1 - digits);
}

TarrayD roundingErrors(const TarrayDD &a, int digits) {
    const auto endsThere = [digits](double x) {
        const double last = lastDigit(x, digits);
        return x == 0 || std::abs(std::remainder(x, last)) < 1e-4 * last;
    };
    const bool areRounded = digits > 0 && std::ranges::all_of(allValues(a), endsThere);
    TarrayD errors(a.columns());
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.columns(); ++j) {
            const double error = areRounded ? lastDigit(a[i][j], digits) : roundingError(Values(&a[i][j], 1));
            errors[j] = std::max(errors[j], error);
        }
    return errors;
}

TarrayD columnDeviations(const TarrayDD &centred, const TarrayD &roundingErrors) {
    TarrayD result(centred.columns());
    for (int i = 1; i <= centred.rows(); ++i)
        for (int j = 1; j <= centred.columns(); ++j) result[j] += centred[i][j] * centred[i][j];
    for (int j = 1; j <= centred.columns(); ++j) {
        result[j] = std::sqrt(result[j] / (centred.rows() - 1));
        if (result[j] <= roundingErrors[j]) result[j] = 0;
    }
    return result;
}

void scaleColumns(TarrayDD &a, const TarrayD &factors) {
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.columns(); ++j) a[i][j] *= factors[j];
}

} // namespace num
