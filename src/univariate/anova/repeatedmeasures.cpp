#include "univariate/anova/repeatedmeasures.h"

#include "numerics/resampling/repetition.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "univariate/samples/signedrank.h"

#include <array>

namespace univariate {

namespace {

// One value for each combination of the levels of three factors.
class CompleteDesign {
public:
    enum Factor { a = 1, b = 2, subject = 4 }; // sets of them are sums

    CompleteDesign(const TwoFactorData &data, const num::TarrayI &subjects)
        : values(data.values), levels{data.a, data.b, subjects} {}

    bool isComplete() const {
        if (cells(a | b | subject) != values.size()) return false;
        num::TarrayI rows(values.size());
        for (int i = 1; i <= values.size(); ++i)
            if (++rows[cellOf(i, a | b | subject)] > 1) return false;
        return true;
    }

    // The main effect or interaction: the means of the factors' cells, centred along each of them.
    VarianceSource effect(int factors) const {
        num::TarrayD effects = cellMeans(values, factors);
        int df = 1;
        for (int factor : {a, b, subject}) {
            if (!(factors & factor)) continue;
            effects = pairedDifferences(effects, cellMeans(effects, factors & ~factor));
            df *= static_cast<int>(cells(factor)) - 1;
        }
        SquareSum squares(num::roundingError(values));
        for (double effect : effects) squares.add(effect);
        return {squares.value(), df};
    }

private:
    double cells(int factors) const {
        double product = 1;
        for (std::size_t f = 0; f < 3; ++f)
            if (factors >> f & 1) product *= counts[f];
        return product;
    }

    int cellOf(int row, int factors) const {
        int cell = 0;
        for (std::size_t f = 0; f < 3; ++f)
            if (factors >> f & 1) cell = cell * counts[f] + levels[f][row] - 1;
        return cell + 1;
    }

    // For each row the mean of its cell.
    num::TarrayD cellMeans(const num::TarrayD &x, int factors) const {
        num::TarrayD sums(static_cast<int>(cells(factors))), means(x.size());
        for (int i = 1; i <= x.size(); ++i) sums[cellOf(i, factors)] += x[i] - x[1];
        for (int i = 1; i <= x.size(); ++i)
            means[i] = x[1] + sums[cellOf(i, factors)] / (x.size() / sums.size());
        return means;
    }

    static int highest(const num::TarrayI &numbers) {
        return *std::max_element(numbers.begin(), numbers.end());
    }

    num::TarrayD values;
    std::array<num::TarrayI, 3> levels;
    std::array<int, 3> counts{highest(levels[0]), highest(levels[1]), highest(levels[2])};
};

} // namespace

SampleValues columnsAsSamples(const num::TarrayDD &table) {
    SampleValues samples;
    for (int j = 1; j <= table.columns(); ++j) samples.push_back(table.column(j));
    return samples;
}

RepeatedAnova analyseRepeated(const num::TarrayDD &table, num::Context &context) {
    auto [subjects, treatments, error] = analyseRowsByColumns(table);
    if (treatments.squares == 0) {
        treatments.f = 0;
        treatments.p = 1;
    }
    num::Vector<SizedMean> means;
    for (double mean : num::columnMeans(table)) means.push_back({mean, table.rows()});
    return {treatments,
            {subjects.squares, subjects.df},
            error,
            testLevene(columnsAsSamples(table)),
            compareAllMeans(means, error, context, num::roundingError(num::allValues(table)))};
}

std::optional<TwoWayRepeatedAnova> analyseTwoWayRepeated(const TwoFactorData &data,
                                                         const num::TarrayI &subjects) {
    using enum CompleteDesign::Factor;
    const CompleteDesign design(data, subjects);
    if (!design.isComplete()) return std::nullopt;

    TwoWayRepeatedAnova anova;
    anova.total = design.effect(subject);
    const auto test = [&](int factors, VarianceSource &effect, VarianceSource &error) {
        effect = design.effect(factors);
        error = design.effect(factors | subject);
        effect.testAgainst(error);
        anova.total = anova.total + effect + error;
    };
    test(a, anova.a, anova.aSubjects);
    test(b, anova.b, anova.bSubjects);
    test(a | b, anova.ab, anova.abSubjects);
    return anova;
}

} // namespace univariate
