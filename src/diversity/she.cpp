#include "diversity/she.h"

#include "diversity/indices.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>

namespace diversity {

SheSeries sheSeries(const Samples &samples) {
    SheSeries series;
    num::TarrayD pooled(samples.front().values.size());
    double n = 0;
    for (const Sample &sample : samples) {
        for (int i = 1; i <= pooled.size(); ++i) pooled[i] += sample.values[i];
        n += num::total(truncated(sample.values));
        const Indices indices = indicesOf(pooled);
        const double lnS = std::log(indices[Taxa]), lnE = indices[Shannon] - lnS;
        series.nvec.push_back(n);
        series.lnnvec.push_back(std::log(n));
        series.lnsvec.push_back(lnS);
        series.hvec.push_back(indices[Shannon]);
        series.lnevec.push_back(lnE > -1e-12 ? 0 : lnE); // what rounding leaves of equal abundances
    }
    return series;
}

} // namespace diversity
