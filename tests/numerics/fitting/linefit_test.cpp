/*
 * Checks straight-line fits with and without an intercept and with and without known deviations,
 * against reference values. Further tests cover points exactly on a line, missing values and data
 * that determine no line, for which linfit returns an empty optional.
 */
#include "numerics/fitting/linefit.h"

#include "numerics/mtcars.h"

#include <gtest/gtest.h>

using num::Line;
using num::missing;
using num::TarrayD;

namespace {

// Unequal deviations for the weighted fits, repeating 2, 3, 1 from the first element on.
TarrayD deviations() {
    TarrayD sig(mpg.size());
    for (int i = 1; i <= sig.size(); ++i) sig[i] = 1 + i % 3;
    return sig;
}

TEST(LineFit, MatchesReferenceValues) { // R: lm, with weights 1/sig^2 and errors for known sig
    const struct {
        std::optional<Line> line;
        double a, siga, b, sigb, chi2, q;
    } cases[] = {
        {num::linfit(weight, mpg), 37.28512617, 1.877627337, -5.34447157, 0.559101045, 278.321938, 1},
        {num::linfit(weight, mpg, true), 0, 0, 5.2916241, 0.593180134, 3936.616057, 1},
        {num::linfit(weight, mpg, deviations()), 37.57828644, 0.925137788, -5.45097108, 0.277478261,
         115.263375, 6.27448501e-12},
        {num::linfit(weight, mpg, deviations(), true), 0, 0, 5.33841643, 0.0802397933, 1765.176602, 0},
    };
    for (const auto &expected : cases) {
        ASSERT_TRUE(expected.line);
        EXPECT_NEAR(expected.line->a, expected.a, 1e-7);
        EXPECT_NEAR(expected.line->siga, expected.siga, 1e-8);
        EXPECT_NEAR(expected.line->b, expected.b, 1e-7);
        EXPECT_NEAR(expected.line->sigb, expected.sigb, 1e-8);
        EXPECT_NEAR(expected.line->chi2, expected.chi2, 1e-5 * expected.chi2);
        // q is 1 when no deviations are given. The bound is absolute and small enough to check
        // digits of 6.27e-12.
        EXPECT_NEAR(expected.line->q, expected.q, 1e-15);
    }
}

TEST(LineFit, ExactLineHasNoError) {
    for (bool zerointercept : {false, true}) {
        // The pair with the missing y is dropped; the others lie exactly on y = 2x, so the results
        // can be compared exactly.
        const std::optional<Line> line =
            num::linfit(TarrayD{1, 2, 9, 3}, TarrayD{2, 4, missing, 6}, zerointercept);
        ASSERT_TRUE(line);
        EXPECT_EQ(line->a, 0);
        EXPECT_EQ(line->b, 2);
        EXPECT_EQ(line->sigb, 0);
        EXPECT_EQ(line->chi2, 0);
    }
}

TEST(LineFit, NeedsDifferentX) {
    // The computed mean of equal values can differ from them by rounding; that must not count as a
    // spread in x.
    EXPECT_FALSE(num::linfit(TarrayD{0.1, 0.1, 0.1, 0.1, 0.1, 0.1}, TarrayD{1, 2, 3, 4, 5, 6}));
    // Each pair lacks one value, so none is left.
    EXPECT_FALSE(num::linfit(TarrayD{missing, 2}, TarrayD{1, missing}));
}

} // namespace
