#include "timeseries/runs.h"

#include "numerics/descriptive.h"
#include "numerics/distributions.h"
#include "numerics/repetition.h"
#include "timeseries/series.h"

namespace {

struct Tally {
    int terms = 0, positive = 0, runs = 0;
};

template <class IsPositive> Tally tally(int terms, IsPositive isPositive) {
    Tally result{terms, isPositive(1), 1};
    for (int i = 2; i <= terms; ++i) {
        result.positive += isPositive(i);
        result.runs += isPositive(i) != isPositive(i - 1);
    }
    return result;
}

} // namespace

RunsTest runsTest(num::Values x, RunsOf terms, Task &task) {
    num::TarrayD values(x);
    const double threshold = terms == RunsOf::Deviations ? num::mean(x) + num::roundingError(x) : 0;
    const auto count = [&] {
        if (terms == RunsOf::Differences)
            return tally(x.size() - 1, [&](int i) { return values[i + 1] > values[i]; });
        return tally(x.size(), [&](int i) { return values[i] > threshold; });
    };
    const Tally observed = count();
    RunsTest result{.N1 = observed.terms - observed.positive, .N2 = observed.positive, .runs = observed.runs};

    const double n = x.size(), product = 2.0 * result.N1 * result.N2;
    result.expected = terms == RunsOf::Differences ? (2 * n - 1) / 3 : product / n + 1;
    const double variance =
        terms == RunsOf::Differences ? (16 * n - 29) / 90 : product * (product - n) / (n * n * (n - 1));
    if (variance > 0 && !isConstantSeries(x)) {
        result.Z = (result.runs - result.expected) / std::sqrt(variance);
        result.p = num::pNormal(result.Z);
    }
    result.pShuffled = num::permutationp(9999, std::abs(result.runs - result.expected), 1e-9, task, [&] {
        num::shuffle(values, task.random(), 2);
        return std::abs(count().runs - result.expected);
    });
    return result;
}
