#include "timeseries/arma/arma.h"
#include "timeseries/arma/armamodel.h"
#include "timeseries/fixtures.h"

#include <numeric>

using namespace timeseries;

namespace {

// Expected: arima(method = "ML") of the centred series, whose AR coefficients have the other sign.
TEST(Arma, FitsAgreeWithR) {
    const struct {
        num::TarrayD ar, ma;
        double logLikelihood;
        double first, second, last; // residuals
    } cases[] = {{{0.83738}, {}, -106.63253, 0.7521, 1.7037, 0.2141},
                 {{1.07319, -0.37063, 0.11439}, {}, -103.03351, 0.7284, 1.6417, 0.0344},
                 {{}, {1.01746, 0.50080}, -111.46644, 0.9100, 1.7214, 0.2151},
                 {{0.74457}, {0.32128}, -103.25605, 0.7303, 1.6469, 0.0223},
                 {{0.78428, -0.03571}, {0.28488}, -103.24836, 0.7302, 1.6455, 0.0310},
                 {{0.83046}, {0.22426, -0.10181, -0.12499}, -102.96678, 0.7276, 1.6441, 0.1187}};
    for (const auto &[ar, ma, logLikelihood, first, second, last] : cases) {
        SCOPED_TRACE(logLikelihood);
        num::Context context;
        const ArmaAnalysis fit =
            armaAnalysis(testColumn("huron.txt", 1), {ar.size(), ma.size(), 1, 98}, context);
        ASSERT_EQ(context.message(), "");
        EXPECT_NEAR(fit.logLikelihood, logLikelihood, 0.002);
        for (int i = 1; i <= ar.size(); ++i) EXPECT_NEAR(fit.alpha[i], -ar[i], 0.02);
        for (int i = 1; i <= ma.size(); ++i) EXPECT_NEAR(fit.beta[i], ma[i], 0.02);
        EXPECT_NEAR(fit.e[1], first, 0.005);
        EXPECT_NEAR(fit.e[2], second, 0.005);
        EXPECT_NEAR(fit.e[98], last, 0.005);
    }
}

// R's likelihood of the same coefficients. Its own search from white noise ends 11 lower for the second
// model, which contains the first.
TEST(Arma, NoModelFitsWorseThanOneThatItContains) {
    num::TarrayD deaths = testColumn("lungdeaths.txt", 1);
    const num::TarrayD women = testColumn("lungdeaths.txt", 2);
    for (int i = 1; i <= deaths.size(); ++i) deaths[i] += women[i];
    num::Context context;
    EXPECT_NEAR(armaAnalysis(deaths, {2, 2, 1, 72}, context).logLikelihood, -509.6089, 0.002);
    EXPECT_NEAR(armaAnalysis(deaths, {3, 2, 1, 72}, context).logLikelihood, -504.6929, 0.002);
}

// The maximum of the normal density with the model's covariance matrix, in R.
TEST(Arma, TheSearchGoesOnAtTheBoundOfStationarity) {
    num::TarrayD sums = testColumn("lynx.txt", 1);
    std::partial_sum(sums.begin(), sums.end(), sums.begin());
    num::Context context;
    EXPECT_NEAR(armaAnalysis(sums, {2, 0, 1, sums.size()}, context).logLikelihood, -970.04, 0.01);
    EXPECT_EQ(context.message(), "");
}

// From Durbin and Levinson's recursion with 60 digits.
TEST(Arma, TheLikelihoodKeepsItsDigitsNearThatBound) {
    num::TarrayD line;
    for (int i = 1; i <= 200; ++i) line.push_back(i - 100.5 + 0.1 * std::sin(i * i));
    EXPECT_NEAR(lkhood({{1.9999954, -0.99999991}, {0.999997}}, line).value().am2ll, -319.8388, 0.002);
}

// The standard errors are those of generalised least squares, with the model's covariance matrix.
TEST(Arma, InterventionsAgreeWithRegressionsInR) {
    const num::TarrayD nile = testColumn("nile.txt", 1);
    num::Context context;
    const Intervention step = armaAnalysis(nile, {1, 0, 1, 28}, context).intervention;
    EXPECT_EQ(step.delta, 0);
    EXPECT_NEAR(step.magnitude, -248.137, 0.05);
    EXPECT_NEAR(step.standardError, 31.2664, 0.01);
    EXPECT_NEAR(step.sevec[501], 127.035, 0.02);
    EXPECT_EQ(step.effect[28], 0);
    EXPECT_EQ(step.effect[29], step.magnitude);

    const Intervention pulse =
        armaAnalysis(nile, {1, 0, 1, 28, InterventionShape::Pulse}, context).intervention;
    EXPECT_DOUBLE_EQ(pulse.delta, 0.997);
    EXPECT_NEAR(pulse.magnitude, -275.425, 0.05);
    EXPECT_NEAR(pulse.standardError, 43.0687, 0.01);

    EXPECT_NEAR(armaAnalysis(nile, {1, 0, 29, 100}, context).intervention.magnitude, -248, 2);
    EXPECT_EQ(armaAnalysis(nile, {1, 0, 1, 97}, context).intervention.standardError, num::missing);
}

} // namespace
