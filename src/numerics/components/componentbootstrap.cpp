#include "numerics/components/componentanalysis.h"

#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/resampling/percentilelimits.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <mutex>

namespace num {

namespace {

constexpr double maximumMemory = 1e9; // bytes

// The replicates of one analysis, each with its components in the order and direction of those of the data.
class Replicates {
public:
    // Resampled scores have the components of resampled data, in fewer dimensions; columns can only be
    // standardised in the data themselves.
    Replicates(const TarrayDD &data, const ComponentAnalysis &components, const ComponentOptions &options)
        : found(components), options(options), rows(options.correlation ? data : components.scores) {
        if (options.correlation) rounding = roundingErrors(data);
    }

    double memory() const {
        const double perComponent = 1 + (options.bootloadings ? rows.columns() : 0);
        return sizeof(double) * perComponent * found.numcomp() * options.bootn;
    }

    void reserve() {
        percent = TarrayDD(found.numcomp(), options.bootn);
        if (options.bootloadings) coefficients = Vector<TarrayDD>(options.bootn);
    }

    // The reason when a replicate can't be analysed.
    std::string analyse(int b, const TarrayI &drawn);

    Interval percentInterval(int component) const {
        TarrayD values(percent[component]);
        return percentileLimits(values, RankRule::InsideTails);
    }

    Interval loadingInterval(int variable, int component, TarrayD &values) const {
        for (int b = 1; b <= options.bootn; ++b) {
            const Values v = coefficients[b][component];
            values[b] = options.correlation ? v[variable] : dot(found.V[variable], v);
        }
        return percentileLimits(values, RankRule::InsideTails);
    }

private:
    void keep(int b, const TarrayD &d, const TarrayDD &V);

    const ComponentAnalysis &found;
    const ComponentOptions &options;
    const TarrayDD &rows;
    TarrayD rounding;
    TarrayDD percent;              // a row for each component
    Vector<TarrayDD> coefficients; // of each replicate: a row for each component
};

std::string Replicates::analyse(int b, const TarrayI &drawn) {
    TarrayDD sample(rows.rows(), rows.columns());
    for (int i = 1; i <= sample.rows(); ++i)
        std::copy(rows[drawn[i]].begin(), rows[drawn[i]].end(), sample[i].begin());
    centre(sample);
    if (options.correlation) {
        TarrayD factors = columnDeviations(sample, rounding);
        if (std::count(factors.begin(), factors.end(), 0.0) > 0)
            return "Zero stdev in column in bootstrap replicate";
        for (double &x : factors) x = 1 / x;
        scaleColumns(sample, factors);
    }

    TarrayD d;
    TarrayDD V;
    Context context;
    double noise = 1e-28; // what the decomposition leaves of the largest value in empty directions
    if (!options.bootloadings && sample.rows() > sample.columns()) { // percentages need no more precision
        if (!eigensym(crossProducts(sample), d, V, context)) return context.message();
        noise = 1e-15 * sample.columns();
    } else {
        if (!svdthin(sample, d, V, context)) return context.message();
        for (double &w : d) w *= w;
    }
    eigsrt(d, V);
    if (d[1] <= 0) return "Total variance is zero in bootstrap replicate";
    noise *= d[1];
    d.resize(static_cast<int>(std::ranges::count_if(d, [noise](double w) { return w > noise; })));
    keep(b, d, V);
    return {};
}

// Each component of the data takes the one that is left with the smallest angle to it. A replicate spans
// fewer dimensions when rows are drawn repeatedly: the components for which none is left have no variance in
// it.
void Replicates::keep(int b, const TarrayD &d, const TarrayDD &V) {
    // The cosines of the angles between the components of the data (rows) and of the replicate (columns).
    // Scores have the components of the data as their axes.
    const TarrayDD cosine = options.correlation ? product(transposed(found.V), V) : V;
    const int matched = std::min(found.numcomp(), d.size());
    TarrayI order = numbersUpTo(d.size());
    double total = 0;
    for (int c = 1; c <= matched; ++c) {
        int best = c;
        for (int k = c + 1; k <= order.size(); ++k)
            if (std::abs(cosine[c][order[k]]) > std::abs(cosine[c][order[best]])) best = k;
        std::swap(order[c], order[best]);
        percent[c][b] = d[order[c]];
        total += d[order[c]];
    }
    for (int c = 1; c <= matched; ++c) percent[c][b] *= 100 / total;

    if (!options.bootloadings) return;
    coefficients[b] = TarrayDD(found.numcomp(), V.rows());
    for (int c = 1; c <= matched; ++c) {
        const double sign = cosine[c][order[c]] < 0 ? -1 : 1;
        for (int i = 1; i <= V.rows(); ++i) coefficients[b][c][i] = sign * V[i][order[c]];
    }
}

} // namespace

ComponentIntervals bootstrapComponents(const TarrayDD &data, const ComponentAnalysis &components,
                                       const ComponentOptions &options, ClockRandom &random,
                                       Context &context) {
    Replicates replicates(data, components, options);
    ComponentIntervals result;
    if (replicates.memory() > maximumMemory) {
        result.failure = "Too many bootstrap replicates for the number of variables";
        return result;
    }
    replicates.reserve();

    std::atomic<bool> failed = false;
    std::mutex reporting;
    const auto drawRows = [&](TarrayI &rows) {
        for (int &row : rows) row = random.upTo(data.rows());
    };
    const auto analyse = [&](int b, const TarrayI &rows) {
        if (failed) return;
        const std::string failure = replicates.analyse(b, rows);
        if (failure.empty()) return;
        const std::lock_guard lock(reporting);
        result.failure = failure;
        failed = true;
    };
    if (!repeatInParallel(options.bootn, TarrayI(data.rows()), context, drawRows, analyse) || failed)
        return result;

    const int numcomp = components.numcomp(), N = data.columns();
    result.booteiglo = result.booteighi = TarrayD(numcomp);
    for (int c = 1; c <= numcomp; ++c) {
        const Interval interval = replicates.percentInterval(c);
        result.booteiglo[c] = interval.lower;
        result.booteighi[c] = interval.upper;
    }
    if (!options.bootloadings) return result;

    result.bootloadlo = result.bootloadhi = TarrayDD(N, numcomp);
    const auto fill = [&](int variable, TarrayD &values) {
        for (int c = 1; c <= numcomp; ++c) {
            const Interval interval = replicates.loadingInterval(variable, c, values);
            result.bootloadlo[variable][c] = interval.lower;
            result.bootloadhi[variable][c] = interval.upper;
        }
    };
    repeatInParallel(
        N, TarrayD(options.bootn), context, [](TarrayD &) {}, fill);
    return result;
}

} // namespace num
