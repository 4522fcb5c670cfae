#include "plots/series.h"

#include "numerics/sorting.h"
#include "windows/notices.h"

#include <cmath>
#include <limits>

namespace plots {

void takelogarithms(num::MutableValues y) {
    if (std::ranges::any_of(y, [](double value) { return value <= 0; }))
        notice("Zeros and negative values have no logarithm: they are drawn at 0, as if they were 1");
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

Bubbles bubblesOf(num::Values x, num::Values z, bool subtractMinimum, double slider) {
    num::TarrayD keys;
    num::TarrayI rows;
    double smallest = std::numeric_limits<double>::infinity();
    for (int i = 1; i <= z.size(); ++i) {
        if (num::isMissing(z[i])) continue;
        smallest = std::min(smallest, z[i]);
        if (num::isMissing(x[i])) continue;
        keys.push_back(-z[i]);
        rows.push_back(i);
    }
    num::sort2(keys, num::View<int>(rows));
    if (!subtractMinimum && !keys.empty() && keys[keys.size()] > 0)
        notice("Negative values have no size: Subtract minimum shows them");

    Bubbles bubbles{rows, std::min(0.04, 0.3 / std::sqrt(rows.size())), std::pow(10, (slider - 50) / 50),
                    num::TarrayD(z.size())};
    const double base = subtractMinimum ? smallest : 0;
    for (const int i : rows)
        if (z[i] > base)
            bubbles.radii[i] = bubbles.scale * bubbles.share * (z[i] - base) / (z[rows[1]] - base);
    return bubbles;
}

} // namespace plots
