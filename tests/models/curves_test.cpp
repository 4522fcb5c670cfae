// Expected values: R's lm, nls and optimize.
#include "models/curves/curvefit.h"
#include "models/curves/sinusoids.h"
#include "models/curves/spiral.h"
#include "models/data.h"
#include "numerics/statistics/descriptive.h"

#include <numbers>

using namespace models;
using enum Equation;

TEST(CurveFit, AgreesWithR) {
    const Points cars = dataPoints("models/cars"), enzyme = dataPoints("models/puromycin");
    const Points census = dataPoints("models/uspop"), engines = dataPoints("models/mtcars", 5, 1);
    const TarrayD shares = num::evenlySpaced({0, 0.2}, 19);
    // The y follow the curve exactly, from 0.01 at x = 0 to 312500 * 0.00032 + 0.01 = 100.01 at x
    // = 0.2, so the fit has to return these very constants.
    const Points steep{shares, num::mapped(shares, [](double x) { return 0.01 + 312500 * std::pow(x, 5); })};
    const Points late{{0, 1, 2, 3, 4, 5}, {0, 0, 0.1, 0.6, 2, 5}};
    const Points hump{num::evenlySpaced({0.01, 0.08}, 8), {19, 54, 108, 108, 104, 43, 11, 4}};
    const Points falling{{0, 1, 2, 3, 5, 7, 10, 14}, {191, 165, 151, 136, 121, 110, 105, 101}};
    const Points tree{{118, 484, 664, 1004, 1231, 1372, 1582}, {30, 49, 81, 125, 142, 174, 177}};
    const Points dose{{0, 0.27, 0.58, 1.02, 2.02, 3.62, 5.08, 7.07, 9, 12.15, 24.17},
                      {0, 4.4, 6.9, 8.2, 7.8, 7.5, 6.2, 5.3, 4.9, 3.7, 1.05}};
    const Points brains{{1, 2, 3, 4, 18, 24, 42, 156}, {4, 5, 23, 20, 172, 178, 566, 2698}};
    // The expected values stand in the order in which the fit returns its parameters. Two
    // equations can describe one curve: for the enzyme, -152.73 * exp(-6.383 x) + 200.94 is the
    // same as 200.94 * (1 - 0.76 * exp(-6.383 x)), since 152.73 / 200.94 = 0.76.
    const struct {
        Points points;
        Equation equation;
        bool zeroConstant;
        TarrayD expected;
    } cases[] = {
        {cars, linear, false, {3.93240876, -17.5790949}},
        {cars, linear, true, {2.90913214}},
        {engines, quadratic, false, {0.000125537283, -0.105273242, 35.8286989}},
        {engines, quadratic, true, {-0.000426179215, 0.204888201}},
        {cars, power, true, {0.589673253, 1.54929108}},
        {rescaled(cars, 1, 1e6), power, false, {261209.613, 1.78748778, 5487552.84}},
        {census, power, false, {1.07525877e-73, 22.8663591, -27.3301868}},
        {steep, power, false, {312500, 5, 0.01}},
        {late, power, false, {0.00671415419, 4.11004713, -0.00799255517}},
        {hump, power, false, {-30871669, 5.08452257, 75.4511453}},
        {census, exponential, false, {3.24774728e-08, 0.0115247806, -31.2864731}},
        {enzyme, exponential, false, {-152.730296, -6.3832467, 200.942825}},
        {enzyme, vonBertalanffy, false, {200.942825, 0.760068423, 6.3832467}},
        {falling, vonBertalanffy, false, {99.9459093, -0.90427498, 0.300645993}},
        {brains, exponential, false, {2214.09936, 0.00514489090, -2240.97353}},
        {tree, vonBertalanffy, false, {-1115.61526, 1.01005951, -9.10801582e-05}},
        {dose, exponential, false, {-5.73566399, -6.83357642, 5.70057628}},
        {dose, vonBertalanffy, false, {5.70057625, 1.00615513, 6.83357763}},
        {enzyme, michaelis, true, {212.683741, 0.0641212791}},
        {census, logistic, false, {315.544679, 7.05224528e+20, 0.0246281711}},
        {rescaled(census, 1, 1e-9), logistic, false, {315.544679e-9, 7.05224528e+20, 0.0246281711}},
        {census, gompertz, false, {860.880107, -3025594.1, -0.00738154789}},
        {dataPoints("mites"), gaussian, false, {12.5965453, 216.579389, 244.508121}},
        {enzyme, hill, false, {226.272951, 0.100835681, 0.912409455, 24.1633573}},
        {enzyme, hill, true, {237.947496, 0.0858825543, 0.739394817}},
    };
    for (const auto &[points, equation, zeroConstant, expected] : cases) {
        // A new context for each case keeps a failure from showing up in the cases after it.
        num::Context context;
        const CurveFit fit = fitCurve(points, equation, zeroConstant, context);
        EXPECT_TRUE(agree(fit.parameters(), expected, 2e-5)) << int(equation);
        EXPECT_TRUE(fit.converged && !context.failed()) << int(equation);
    }
}

// A positive exponent puts the curve at 0 where x is 0, and a negative one has no finite value
// there, so the first set, falling from 10, suits neither. In the second set x is 0 or 1, and 1 to
// any power is 1, so all positive exponents fit equally well.
TEST(CurveFit, ZerosInXCanLeaveAPowerUndetermined) {
    for (const Points &points :
         {Points{{0, 1, 2, 3}, {10, 8, 6, 4}}, Points{{0, 1, 0, 1, 1}, {1, 0, 0, 1, 0}}}) {
        num::Context context;
        const CurveFit fit = fitCurve(points, power, true, context);
        // This is not an error: the caller still gets a fit, marked as not converged, and the
        // context stays without failure.
        EXPECT_TRUE(!fit.converged && !context.failed());
    }
}

// The y still climb at the last x, so a higher limit can be offset by the other parameters with
// hardly any change within the data.
TEST(CurveFit, GrowthWithoutAnEndLeavesItsLimitUndetermined) {
    const std::pair<Equation, Points> cases[] = {
        {logistic, {{1, 2, 3, 4, 5, 6, 7, 8}, {2.1, 2.9, 4.4, 6.2, 8.8, 13.1, 18, 26.5}}},
        {michaelis, {{1.3, 3.3, 9.7, 13.3, 14, 16}, {4.15, 5.78, 12.86, 22.96, 24.39, 28.57}}},
        {hill, {{1, 2, 3, 4, 5, 6, 7}, {4, 8, 9, 14, 17, 17, 23}}},
    };
    for (const auto &[equation, points] : cases) {
        num::Context context;
        const CurveFit fit = fitCurve(points, equation, false, context);
        EXPECT_TRUE(!fit.converged && !context.failed()) << int(equation);
    }
}

TEST(CurveFit, BootstrapOfALineAgreesWithR) {
    num::Task task({num::Random(), num::ClockRandom(1)});
    const Points cars = dataPoints("models/cars");
    const CurveFit fit = fitCurve(cars, linear, false, task);
    const CurveIntervals intervals = bootstrapCurve(fit, cars, TarrayD{15}, task).value();
    // Index 1 is the slope, 3.932, which must lie between these limits. The replicates are random,
    // hence the wide tolerance of 3%.
    EXPECT_TRUE(
        agree({intervals.parameters.lower[1], intervals.parameters.upper[1]}, {3.1026, 4.7243}, 0.03));
    // At x = 15 the line is at 3.9324 * 15 - 17.5791 = 41.41, inside this band.
    EXPECT_TRUE(agree({intervals.curve.lower[1], intervals.curve.upper[1]}, {37.02, 45.79}, 0.02));
}

TEST(CurveFit, SteepCurvesThroughYears) {
    const auto from = [](double year) {
        return Points{num::evenlySpaced({year, year + 12}, 13),
                      {3, 2, 9, 8, 19, 27, 33, 52, 58, 73, 77, 88, 90}};
    };
    for (const Equation equation : {exponential, logistic}) { // the one factor vanishes, the other overflows
        num::Context context;
        fitCurve(from(5000), equation, true, context);
        // With a rate near 0.5 a year, exp(0.5 * 5000) is far beyond the largest double, about
        // e^709, and its inverse is 0. The fit must report that and not return infinite or
        // vanished parameters as a result.
        EXPECT_EQ(context.message(), "Error in regression");
    }

    // Here b overflows in the steeper replicates only.
    num::Task task({num::Random(), num::ClockRandom(1)});
    const CurveFit fit = fitCurve(from(1370), logistic, false, task);
    const Band intervals = bootstrapCurve(fit, from(1370), TarrayD{1375}, task).value().parameters;
    // Index 3 is the rate. b is e to the rate times the x of the midpoint, here near 1377: a rate
    // of 0.4211 gives e^580, which a double can hold, and 0.5742 gives e^791, which it can't. If
    // the replicates that overflow were left out, the upper limit would come out too low.
    EXPECT_TRUE(agree({intervals.lower[3], intervals.upper[3]}, {0.4211, 0.5742}, 0.03));
}

TEST(Akaike, TheUnitOfYDoesNotChooseTheModel) {
    num::Context context;
    const Points cars = dataPoints("models/cars"), months = dataPoints("models/nottem");
    const PolynomialFit line = fitPolynomial(cars, 1, false, context);
    // The small-sample correction is 2k(k + 1) / (n - k - 1). With k = 2 coefficients and n = 50
    // points that is 12 / 47, so the residual variance is not counted as a parameter.
    EXPECT_TRUE(agree({line.aicc, line.aicc - line.aic}, {275.5183289, 12 / 47.0}));
    // Dividing y by 1000 adds 50 * ln(1e-6) = -690.78 to the criterion. Every model of the same
    // points shifts by that amount, so their ranking stays.
    EXPECT_TRUE(agree({fitPolynomial(rescaled(cars, 1, 0.001), 1, false, context).aicc}, {-415.257199}));
    const CurveFit curve = fitCurve(cars, linear, false, context);
    // The same line fitted as a curve must score the same as the polynomial, or the two kinds of
    // model could not be compared.
    EXPECT_TRUE(agree({akaikeCriterion(curve, cars)}, {275.5183289}));
    const TarrayD year{12};
    // The last argument counts one more parameter: the criterion rises by 2.051, of which 2 is for
    // the parameter and the rest comes from the small-sample correction.
    EXPECT_TRUE(agree({fitSinusoids(months, year, Phase::free, context).akaike,
                       fitSinusoids(months, year, Phase::free, context, true).akaike},
                      {449.3055244, 451.3565864}));

    const Points exact{{1, 2, 3, 4, 5, 6, 7}, {1.1, 2.2, 3.3, 4.4, 5.5, 6.6, 7.7}};
    // The y are 1.1 x, so the residuals are nothing but rounding, and their logarithm would rank
    // models by noise.
    EXPECT_TRUE(std::isnan(fitPolynomial(exact, 1, false, context).aicc));
}

TEST(Polynomial, KeepsEveryTermForSkewedXAndYears) {
    num::Context context;
    const PolynomialFit cars = fitPolynomial(dataPoints("models/cars"), 2, false, context);
    // The constant comes first and the highest power last, the reverse of the quadratic in
    // fitCurve.
    EXPECT_TRUE(agree(cars.a, {2.47014, 0.913288, 0.0999593}, 1e-5));
    EXPECT_TRUE(agree({cars.F, cars.p}, {47.14075, 5.8519e-12}, 1e-4));
    EXPECT_TRUE(agree({fitPolynomial(dataPoints("models/mammals"), 5, false, context).chisq}, {1368763.43}));
    // 1945^5 is about 2.8e16, past the 2^53 up to which a double holds every integer, and powers
    // of years are almost proportional to each other. So the sum of squares and a value on the
    // curve are compared, not the coefficients.
    const PolynomialFit census = fitPolynomial(dataPoints("models/uspop"), 5, false, context);
    EXPECT_TRUE(agree({census.chisq, census(1945)}, {56.0368357, 144.377619}));

    // Three different x determine three coefficients, though degree 5 asks for six. The curve then
    // runs through the mean y at each x, 2, 5 and 1, and leaves 2 + 2 + 2 = 6 as the sum of
    // squares.
    const PolynomialFit tied =
        fitPolynomial({{1, 1, 2, 2, 7, 7, 7}, {1, 3, 4, 6, 0, 1, 2}}, 5, false, context);
    EXPECT_TRUE(agree({tied(1), tied(2), tied(7), tied.chisq}, {2, 5, 1, 6}));
}

TEST(Sinusoids, FitAndFindTheYearOfTemperatures) {
    num::Context context;
    const Points months = dataPoints("models/nottem");
    const SinusoidFit fit = fitSinusoids(months, TarrayD{12}, Phase::free, context);
    EXPECT_TRUE(agree({fit.offset, fit.components[0].cosine, fit.components[0].sine, fit.chisq},
                      {49.0395833, -11.4733254, -1.39053989, 1534.35847}));
    // Without the cosine the sine keeps its value, because over whole years the two are
    // uncorrelated.
    EXPECT_TRUE(
        agree({fitSinusoids(months, TarrayD{12}, Phase::sines, context).components[0].sine}, {-1.39053989}));
    const TarrayD periods = searchPeriods(months, 2, Phase::free, context);
    // The year comes first as the stronger period, then its half.
    EXPECT_TRUE(agree({periods[1]}, {12.005701}, 2e-5));
    EXPECT_NEAR(periods[2], 6, 0.02);
}

TEST(Sinusoids, FewDifferentXDetermineFewCoefficients) {
    num::Context context;
    const Points doses{{0.5, 0.5, 1, 1, 2, 2, 2}, {4.2, 11.5, 16.5, 17.3, 23.6, 26.4, 25.5}};
    const SinusoidFit fit = fitSinusoids(doses, TarrayD{3, 1.1}, Phase::free, context);
    // Two periods would need five coefficients, but three x allow three, so the curve meets the
    // mean at each x. The squares left are 26.645 + 0.32 + 4.087 = 31.052, and p rests on 2 and 4
    // degrees of freedom.
    EXPECT_TRUE(agree({fit.chisq, fit.p}, {31.0516667, 0.00622837801}));
}

TEST(Sinusoids, ALongPeriodExplainsNoMoreThanTheSpreadOfY) {
    num::Context context;
    const Points months = dataPoints("models/nottem");
    const SinusoidFit fit = fitSinusoids(months, TarrayD{717}, Phase::free, context);
    // The months cover about a third of this period, where its sine and cosine can be large and
    // nearly cancel. r2 must still be measured against the spread of y about its mean, with 240 -
    // 1 = 239 degrees of freedom.
    EXPECT_NEAR(fit.r2, 1 - fit.chisq / (239 * num::variance(months.y)), 1e-12);
    EXPECT_GT(fit.p, 0.5);
}

TEST(Spiral, ArchimedesIsExtrapolatedTowardsTheCentreAndNoFarther) {
    const struct {
        double a, b, from, to;
        double innermost, outermost; // radii of the curve
    } cases[] = {{10, 1, 2, 8, 10, 18}, {10, 1, -2, 4, 2, 14}, {5, 1, -2, 4, 0, 9},
                 {-1, 1, 2, 8, 0, 7},   {20, -1, 1, 7, 7, 19}, {10, -1, 1, 7, 0, 9}};
    for (const auto &c : cases) {
        // The radius is a + b * angle. The first curve goes back from angle 2 to 0, where it is
        // 10; the second from -2 to -8, where it is 10 - 8 = 2. In the third, 5 - 8 would be
        // negative, so the curve ends at the centre.
        const SpiralFit fit{SpiralType::archimedes, 0, 0, c.a, c.b, 0, {c.from, c.to}};
        const Points curve = fit.curve(true);
        const double first = std::hypot(curve.x[1], curve.y[1]),
                     last = std::hypot(curve.x[curve.size()], curve.y[curve.size()]);
        // The sign of b decides which end is the inner one, so the ends are sorted before they are
        // compared.
        EXPECT_NEAR(std::min(first, last), c.innermost, 1e-9) << c.a << ' ' << c.b;
        EXPECT_NEAR(std::max(first, last), c.outermost, 1e-9) << c.a << ' ' << c.b;
    }
}

TEST(Spiral, FindsTheCentreWhereverItIs) {
    for (const double centre : {500.0, 0.0, 5e6})
        for (const SpiralType type : {SpiralType::logarithmic, SpiralType::archimedes}) {
            Points points;
            for (double angle : num::evenlySpaced({0, 14}, 40)) {
                const double r =
                    type == SpiralType::logarithmic ? 30 * std::exp(0.12 * angle) : 30 + 4 * angle;
                points.x.push_back(centre + r * std::cos(angle));
                points.y.push_back(400 + r * std::sin(angle));
            }
            const SpiralFit fit = fitSpiral(points, type);
            // An absolute tolerance, since a share of a centre at 0 would allow no deviation.
            EXPECT_NEAR(fit.xfit, centre, 1e-4);
            // The expansion of a logarithmic spiral is its growth per turn, exp(0.12 * 2 pi) =
            // 2.1254; that of an Archimedean one is the 4 added per radian.
            EXPECT_TRUE(agree({fit.yfit, fit.afit, fit.expansion(), fit.angles.upper - fit.angles.lower},
                              {400, 30, type == SpiralType::logarithmic ? 2.125447 : 4, 14}, 1e-5));
        }
}
