#include "numerics/statistics/multitaper.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

using namespace num;

namespace {

double product(const Tapers &t, int a, int b) {
    double sum = 0;
    for (int i = 0; i < t.npts; ++i)
        sum += t.tapers[static_cast<std::size_t>(a * t.npts + i)]
             * t.tapers[static_cast<std::size_t>(b * t.npts + i)];
    return sum / t.npts;
}

TEST(Multitaper, TapersAreOrthogonal) {
    for (const int npts : {16, 1000, 20000}) {
        const Tapers tapers = multitap(npts, 7, 4);
        for (int a = 0; a < 7; ++a) {
            for (int b = 0; b <= a; ++b) EXPECT_NEAR(product(tapers, a, b), a == b, 1e-7) << npts;
            EXPECT_LT(tapers.el[a + 1], a == 0 ? 1.0 : tapers.el[a]);
        }
        EXPECT_NEAR(tapers.el[1], 1, 1e-8);
    }
}

// Eigenvectors of the matrix sin(2 pi W (i - j)) / (pi (i - j)).
TEST(Multitaper, TapersAreTheBestConcentratedSequences) {
    const Tapers tapers = multitap(32, 5, 3);
    const double expected[][5] = {{0.004913100, 0.030660199, 0.129256644, 0.416728583, 1.036859600},
                                  {0.230701833, 0.710725150, 1.323276915, 1.564642305, 0.916068485},
                                  {1.828469230, 0.236177020, 1.209422289, 0.260195227, 0.934392680}};
    const std::size_t positions[] = {0, 5, 15};
    for (std::size_t i = 0; i < 3; ++i) {
        for (std::size_t k = 0; k < 5; ++k)
            EXPECT_NEAR(std::abs(tapers.tapers[k * 32 + positions[i]]), expected[i][k], 1e-7);
    }
    EXPECT_NEAR(std::abs(tapers.tapsum[0]), 24.11122488, 1e-7);
    EXPECT_NEAR(std::abs(tapers.tapsum[1]), 0, 1e-7);
}

TEST(Multitaper, Spectra) {
    std::vector<double> data;
    for (int i = 0; i < 32; ++i)
        data.push_back(std::cos(2 * std::numbers::pi * 5 * i / 32) + i * 7 / 11.0 - 0.5);
    const Tapers tapers = multitap(32, 3, 3);
    Context context;
    const MtmSpectrum adaptive = mtmspectrum(data, tapers, MtmKind::adaptive, MtmNorm::npts, 1, 64, context);
    const MtmSpectrum fine =
        mtmspectrum(data, tapers, MtmKind::highresolution, MtmNorm::npts, 1, 64, context);
    ASSERT_EQ(adaptive.ospec.size(), 33);
    EXPECT_FALSE(context.failed());

    struct {
        int i;
        double spectrum, dof, f, amplitude;
    } const expected[] = {{1, 27.77743826, 6.000599757, 12.54616282, 5.270774729},
                          {6, 2.773687794, 5.998553387, 0.4676831116, 1.66601797},
                          {11, 0.06222128742, 5.902943333, 228.8750809, 0.2488100813},
                          {33, 2.382380596e-07, 2.000722184, 0.9372570671, 0.01257462221}};
    for (const auto &[i, spectrum, dof, f, amplitude] : expected) {
        EXPECT_NEAR(adaptive.ospec[i] / spectrum, 1, 1e-6) << i;
        EXPECT_NEAR(adaptive.dof[i], dof, 1e-6) << i;
        EXPECT_NEAR(adaptive.Fvalues[i] / f, 1, 1e-6) << i;
        EXPECT_NEAR(fine.ospec[i] / amplitude, 1, 1e-6) << i;
        EXPECT_EQ(fine.dof[i], 2);
    }

    mtmspectrum(std::vector<double>(32), tapers, MtmKind::highresolution, MtmNorm::npts, 1, 64, context);
    EXPECT_EQ(context.message(), "sqrt problem in hires");
}

} // namespace
