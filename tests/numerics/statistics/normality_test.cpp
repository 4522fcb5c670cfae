#include "numerics/statistics/normality.h"

#include "numerics/mtcars.h"
#include "numerics/sorting.h"

#include <gtest/gtest.h>

using num::Context;
using num::missing;
using num::Random;
using num::TarrayD;

namespace {

TarrayD sorted(TarrayD x) {
    num::heapsort(x);
    return x;
}

TEST(Normality, ShapiroWilkMatchesReferenceValues) { // R: shapiro.test
    const struct {
        TarrayD x;
        double w, pw;
    } cases[] = {
        {mpg, 0.94756473, 0.1228814},
        {TarrayD(mpg.head(8)), 0.9496239221, 0.7074389739},
        {TarrayD(mpg.head(5)), 0.9163477078, 0.5066579671},
        {{22.8, 21.4, 18.7}, 0.9675748273, 0.6542056026},
        {{1, 2, 3}, 1, 1},
        {{1, 2}, 1, 1},
        {{4, 4, 4, 4}, 1, 1},
    };
    for (const auto &[x, w, pw] : cases) {
        const num::ShapiroWilk result = num::swilk(sorted(x));
        EXPECT_NEAR(result.w, w, 1e-6) << x.size();
        EXPECT_NEAR(result.pw, pw, 2e-6) << x.size();
    }
}

TEST(Normality, JarqueBeraAndAndersonDarlingMatchReferenceValues) {
    Random random;
    Context context;
    const num::JarqueBera jb = num::jarquebera(mpg, 0, random, context);
    EXPECT_NEAR(jb.jb, 2.24115526, 1e-8);
    EXPECT_NEAR(jb.p, 0.32609138, 1e-8);
    EXPECT_EQ(jb.pmc, 1);

    TarrayD x = mpg;
    const num::AndersonDarling ad = num::andersondarling(x, 1, random, context);
    EXPECT_EQ(x, sorted(mpg));
    EXPECT_NEAR(ad.a2, 0.579680714, 1e-7);
    EXPECT_NEAR(ad.p, 0.1207, 5e-5);
    EXPECT_EQ(ad.pmc, 1);

    TarrayD outlier(100, 50); // nearly ten standard deviations above the others
    for (int i = 1; i < 100; ++i) outlier[i] = i / 100.0;
    EXPECT_NEAR(num::andersondarling(outlier, 1, random, context).a2, 33.23044152, 1e-7);
}

TEST(Normality, SimulatedpAgreesWithTheory) {
    Random random;
    Context context;
    TarrayD x = mpg;
    EXPECT_NEAR(num::andersondarling(x, 9999, random, context).pmc, 0.1207, 0.015);
    // For so few values the chi-square p of 0.33 is far off; simulated in R.
    EXPECT_NEAR(num::jarquebera(mpg, 9999, random, context).pmc, 0.1426, 0.015);
}

TEST(Normality, SimulationDoesNotDependOnTheThreads) {
    Context context;
    TarrayD x = mpg;
    Random first, second;
    const double p = num::andersondarling(x, 999, first, context).pmc;
    EXPECT_EQ(num::andersondarling(x, 999, second, context).pmc, p);
    EXPECT_EQ(first.ran1(), second.ran1());
}

TEST(Normality, EqualValuesLeaveTheStatisticMissing) {
    Random random;
    Context context;
    TarrayD x(7, 0.1);
    EXPECT_EQ(num::jarquebera(x, 99, random, context).jb, missing);
    EXPECT_EQ(num::andersondarling(x, 99, random, context).a2, missing);
}

} // namespace
