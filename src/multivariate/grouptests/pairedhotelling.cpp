/*
 * Tests whether the mean differences between two tables of paired rows are zero in all columns at
 * once. pairedHotelling inverts the cross products of the standardized differences and derives T²,
 * F and p; for few pairs it passes the rescaled differences to exactP, which goes through the
 * changes of sign. If the inversion fails, the result keeps its defaults, with p = 1.
 */
#include "multivariate/grouptests/pairedhotelling.h"

#include "multivariate/grouptests/correlationaxes.h"
#include "numerics/distributions/distributions.h"
#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/centring.h"
#include "numerics/vectors.h"

namespace multivariate {

namespace {

// 16 pairs take 2^15 = 32768 arrangements, and each further pair doubles them.
constexpr int mostPairsForExactTest = 16;

// No change of signs alters A = D'D, and T² = (n - 1) q / (1 - q) rises with q = s' D A^-1 D' s / n for the
// signs s. A singular arrangement has q = 1.
std::optional<double> exactP(const num::TarrayDD &differences, num::Context &context) {
    num::TarrayDD inverse = num::crossProducts(differences);
    if (!num::Gauss(inverse, context)) return std::nullopt;
    const num::TarrayDD projection = num::rowProducts(num::product(differences, inverse), differences);
    const int n = differences.rows();
    num::TarrayD signs(n);
    const auto q = [&](int code) {
        // Bit k - 1 of the code turns the sign of row k: code 5, binary 101, turns rows 1 and 3.
        // Code 0 is the observed arrangement.
        for (int k = 1; k <= n; ++k) signs[k] = code >> (k - 1) & 1 ? -1 : 1;
        double sum = 0;
        for (int k = 1; k <= n; ++k) sum += signs[k] * num::dot(projection[k], signs);
        return sum / n;
    };
    const int codes = 1 << (n - 1); // the other half are their opposites
    // As code 0 is also counted below, p is at least 1 / codes, which is 1/8 for 4 pairs.
    const double observed = q(0);
    double count = 0;
    for (int code = 0; code < codes; ++code) count += num::reaches(q(code), observed, 1e-11);
    return count / codes;
}

} // namespace

PairedHotelling pairedHotelling(const num::TarrayDD &first, const num::TarrayDD &second,
                                num::Context &context) {
    const int n = first.rows(), variables = first.columns();
    num::TarrayDD differences = first;
    num::addScaled(num::allValues(differences), -1, num::allValues(second));
    // Taken from both tables, as the differences can be far smaller than the values whose rounding
    // they carry.
    num::TarrayD errors = num::roundingErrors(first);
    num::addScaled(errors, 1, num::roundingErrors(second));

    num::TarrayDD standardized = differences;
    num::TarrayD factors = standardizeColumns(standardized, errors);
    num::TarrayDD inverse = num::crossProducts(standardized);
    if (!num::Gauss(inverse, context)) return {};
    for (double &factor : factors) factor = 1 / factor;
    // The means must be on the scale of the columns that were inverted. Scaling leaves them
    // uncentred.
    num::scaleColumns(differences, factors);

    PairedHotelling test;
    const num::TarrayD mean = num::columnMeans(differences);
    for (int j = 1; j <= variables; ++j) test.t2 += n * (n - 1.0) * mean[j] * num::dot(inverse[j], mean);
    test.df1 = variables;
    test.df2 = n - variables;
    // With n = 10, 3 variables and T² = 27, F = 27 * 7 / (3 * 9) = 7.
    test.f = test.t2 * test.df2 / (variables * (n - 1.0));
    test.p = num::pFisher(test.f, test.df1, test.df2);
    if (n <= mostPairsForExactTest) test.exactP = exactP(differences, context);
    return test;
}

} // namespace multivariate
