/*
 * Adds descriptive statistics, line fitting, quantiles and random deviates to the scripts' names.
 * Arguments are checked or stripped of missing values where a routine needs it, and then a num
 * function does the work. The normal and gamma deviates draw from one generator of the host, so a
 * draw by either shifts what the other gives next.
 */
#include "scripting/library/tables.h"

#include "document/handover.h"
#include "numerics/distributions/quantiles.h"
#include "numerics/fitting/linefit.h"
#include "numerics/statistics/descriptive.h"
#include "scripting/library/numericarrays.h"

namespace scripting {

namespace {

Builtin ofKnownValues(const char *name, double (*statistic)(num::Values)) {
    return {name, 1, [statistic](const Call &call) {
                const num::TarrayD known = knownvalues(numbersOf(call[0].toArray()));
                // With no known value left the statistic is not called, and the result is missing.
                return known.empty() ? num::missing : statistic(known);
            }};
}

double probability(const Value &value) {
    const double p = value.toDouble();
    if (p < 0 || p > 1) fail("A probability lies between 0 and 1");
    return p;
}

double chiSquareQuantile(const Call &call) {
    const double p = probability(call[0]), df = call.number(1);
    if (df <= 0) fail("The degrees of freedom must be above 0");
    // The probability is that of a larger value, which is why 1 gives 0 and 0 has no finite
    // answer. Both ends are settled before GETCHI2 runs.
    if (p == 0) fail("No chi-square value has the probability 0");
    if (p == 1) return 0;
    num::Context context;
    const double chi2 = num::GETCHI2(df, p, context);
    if (context.failed()) fail(QString::fromStdString(context.message()));
    return chi2;
}

Value lineFit(const Call &call) {
    if (!call[0].isArray() || !call[1].isArray()) return {};
    // Surplus elements of y are ignored: with 3 x and 5 y the last two y are not read.
    const num::TarrayD x = numbersOf(call[0].toArray()), y = numbersOf(call[1].toArray(), x.size());
    const auto line = num::linfit(x, y);
    if (!line) fail("A line needs two known points with different x");
    const auto error = [](double sigma) {
        return std::isfinite(sigma) ? sigma : num::missing;
    }; // of two points
    return vectorOf({line->b, line->a, error(line->sigb), error(line->siga)});
}

num::Random &generator(const Call &call) { return call.machine.host.generators().random; }

double gammaDeviate(const Call &call) {
    // A negative order counts as 0, and the range is checked before the narrowing cast to int.
    const Integer order = std::max<Integer>(call.integer(0), 0);
    if (!std::in_range<int>(order)) fail("The order is too large");
    return generator(call).gamdev(static_cast<int>(order));
}

} // namespace

void addStatistics(Library &library) {
    library.addRoutines({
        ofKnownValues("mean", num::mean),
        ofKnownValues("skew", num::skewness),
        ofKnownValues("kurtosis", num::kurtosis),
        {"linfit", 2, lineFit},
        {"invnorm", 1, [](const Call &c) { return num::invnorm(probability(c[0])); }},
        {"invchi2", 2, chiSquareQuantile},
        {"normal", 2, [](const Call &c) { return c.number(0) + c.number(1) * generator(c).gasdev(); }},
        {"gamma", 1, gammaDeviate},
    });
}

} // namespace scripting
