#include "plots/series.h"

#include "numerics/sorting.h"

#include <cmath>

void takelogarithms(num::MutableValues y) {
    for (double &value : y)
        if (!num::isMissing(value)) value = value > 0 ? std::log10(value) : 0;
}

void average3(num::MutableValues y) {
    double before = num::missing;
    for (int j = 1; j <= y.size(); ++j) {
        const double value = y[j];
        const double after = j < y.size() ? y[j + 1] : num::missing;
        if (!num::isMissing(value))
            y[j] =
                ((num::isMissing(before) ? value : before) + value + (num::isMissing(after) ? value : after))
                / 3;
        before = value;
    }
}

num::TarrayI largestfirst(num::Values x, num::Values z) {
    num::TarrayD keys;
    num::TarrayI rows;
    for (int i = 1; i <= z.size(); ++i) {
        if (num::isMissing(x[i]) || num::isMissing(z[i])) continue;
        keys.push_back(-z[i]);
        rows.push_back(i);
    }
    num::sort2(keys, num::View<int>(rows));
    return rows;
}
