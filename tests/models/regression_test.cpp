// Expected values: R's lm, glm, summary.manova and car::linearHypothesis.
#include "models/data.h"
#include "models/linear/glm.h"
#include "models/linear/multipleregression.h"
#include "numerics/fitting/multivariateregression.h"

using namespace models;

namespace {

// Needs at least one column, and none shorter than the first, which sets the number of rows. The
// vector counts from 0, the arrays from 1.
TarrayDD matrixOf(const std::vector<TarrayD> &columns) {
    TarrayDD a(columns[0].size(), static_cast<int>(columns.size()));
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.columns(); ++j) a[i][j] = columns[std::size_t(j - 1)][i];
    return a;
}

TarrayD mtcars(int column) { return dataColumn("models/mtcars", column); }

} // namespace

TEST(MultipleRegression, AgreesWithRAlsoFarFromTheOrigin) {
    // The second shift moves one variable to around 2459000, where its spread is tiny beside its
    // size. Slopes, errors and tests must not notice.
    for (const double shift : {0.0, -2459000.0}) {
        num::Context context;
        const auto fit =
            regressMultiple(matrixOf({mtcars(1), mtcars(2), less(mtcars(3), shift), mtcars(4)}), 2, context);
        ASSERT_FALSE(context.failed());
        const DependentFit &mpg = fit.dependents[0];
        // The constant comes first, then the independent variables in their order. The first two
        // columns are the dependent ones, so coefficient 1 belongs to the third column.
        const Coefficient &constant = mpg.coefficients[0], &weight = mpg.coefficients[1];
        EXPECT_TRUE(agree({mpg.r2, mpg.adjustedR2, mpg.F}, {0.826785452, 0.814839621, 69.2112134}));
        EXPECT_TRUE(
            agree({weight.value, weight.error, weight.p}, {-3.87783074, 0.632733494, 1.11964714e-06}));
        // The constant is the value at x = 0 and moves with the shift, so it is compared for the
        // unshifted data alone.
        EXPECT_TRUE(shift != 0 || agree({constant.value, constant.error}, {37.2272701, 1.59878754}));
        // Two dependent and two independent variables give df1 = 2 * 2 = 4, and 32 cars give df2 =
        // 2 * (32 - 2 - 2) = 56.
        EXPECT_TRUE(agree({fit.overall.lambda, fit.overall.f, fit.overall.df1, fit.overall.df2},
                          {0.069717, 39.022, 4, 56}, 1e-4));
        EXPECT_TRUE(agree({fit.independents[1].lambda, fit.independents[1].f}, {0.3416583, 26.976613}));
    }
}

TEST(MultipleRegression, RefusesConstantAndCollinearVariables) {
    const TarrayD days = less(mtcars(3), -2459000);
    // Neither is exact in binary: the mean of many 0.1 may differ from 0.1 in its last digit, and
    // 0.3 x + 7 is rounded at each row. A check for a spread of exactly 0 could let both through.
    for (const TarrayD &second : {TarrayD(32, 0.1), mapped(days, [](double x) { return 0.3 * x + 7; })}) {
        num::Context context;
        regressMultiple(matrixOf({mtcars(1), days, second}), 1, context);
        EXPECT_TRUE(context.failed());
    }
}

TEST(WilksTest, DependentVariablesThatCarryNothingDoNotCount) {
    num::Context context;
    std::vector<TarrayD> iris;
    for (int j = 1; j <= 4; ++j) iris.push_back(dataColumn("iris", j));
    // Taken before the insertion below, which moves the widths from index 3 to 5.
    const TarrayD inInches = mapped(iris[3], [](double width) { return width / 2.54; });
    iris.insert(iris.begin() + 1, {TarrayD(150, 0.1), inInches});
    const auto test = num::regressOnFirstColumn(matrixOf(iris), context).test.value();
    // Of the five dependent variables the constant and the copy in inches add nothing, so df1 is 3
    // and df2 is 150 - 1 - 3 = 146.
    EXPECT_TRUE(agree({test.lambda, test.f, test.df1, test.df2}, {0.14139, 295.5, 3, 146}, 2e-4));

    TarrayD total = mtcars(1);
    for (int i = 1; i <= total.size(); ++i) total[i] += mtcars(2)[i];
    // Four dependent variables, but one is constant and one is the sum of two others. The result
    // must equal that of the two alone, as in the first test.
    const auto fit = regressMultiple(
        matrixOf({mtcars(1), TarrayD(32, 0.1), mtcars(2), total, mtcars(3), mtcars(4)}), 4, context);
    EXPECT_TRUE(agree({fit.overall.lambda, fit.overall.f, fit.overall.df1, fit.overall.df2},
                      {0.069717, 39.022, 4, 56}, 1e-4));
    EXPECT_TRUE(agree({fit.independents[1].lambda, fit.independents[1].f}, {0.3416583, 26.976613}));
}

TEST(Glm, AgreesWithR) {
    using enum Distribution;
    const struct {
        const char *data;
        Distribution distribution;
        Link link;
        // Slope, intercept, their errors, dispersion and G. The dispersion is estimated for the
        // normal and gamma distributions and is 1 for the binomial and Poisson ones.
        TarrayD expected;
    } cases[] = {
        {"models/infert",
         binomial,
         Link::logit,
         {1.06385293, -1.37392619, 0.19638396, 0.197963024, 1, 32.4094804}},
        {"models/cars",
         normal,
         Link::log,
         {0.091681814, 2.24118955, 0.0102811373, 0.208145683, 227.179395, 95.2303313}},
        {"models/cars",
         Distribution::gamma,
         Link::reciprocal,
         {-0.00213148111, 0.0614349261, 0.000277206372, 0.00580425703, 0.195236322, 59.0506102}},
        {"models/cars",
         Distribution::gamma,
         Link::identity,
         {3.21066474, -7.58446764, 0.255574471, 2.12930877, 0.161755421, 88.9505386}},
        {"models/cars",
         poisson,
         Link::log,
         {0.0965024164, 2.15096109, 0.00440490411, 0.08177483, 1, 508.404163}},
    };
    for (const auto &[data, distribution, link, expected] : cases) {
        num::Context context;
        const GlmFit fit = fitGlm(dataPoints(data), distribution, link, context);
        EXPECT_TRUE(
            agree({fit.slope, fit.intercept, fit.slopeError, fit.interceptError, fit.dispersion, fit.G},
                  expected, 1e-5));
    }
}

TEST(Glm, ACountOfZeroDoesNotPinTheLine) {
    num::Context context;
    const GlmFit fit = fitGlm({num::evenlySpaced({1, 8}, 8), {0, 6, 8, 3, 5, 6, 6, 5}}, Distribution::poisson,
                              Link::identity, context);
    // In a Poisson distribution the variance equals the mean, so a line close to 0 at x = 1 would
    // give that point an enormous weight and stay there. The best line passes at 0.47 + 2.75 =
    // 3.22 instead.
    EXPECT_TRUE(agree({fit.slope, fit.intercept}, {0.471553901, 2.75300745}, 2e-3));
}

TEST(Glm, TheLogitLinkFitsProportionsUnderANormalDistribution) {
    num::Context context;
    const TarrayD x = num::evenlySpaced({1, 8}, 8);
    const GlmFit fit = fitGlm({x, {0, 1, 0, 0, 1, 0, 1, 1}}, Distribution::normal, Link::logit, context);
    // The logit of 0 or 1 is infinite, so the fit can't start from the transformed y themselves.
    EXPECT_TRUE(agree({fit.slope, fit.intercept, fit.slopeError, fit.dispersion},
                      {0.41361202, -1.95947309, 0.4555423, 0.2716002}, 1e-5));
    fitGlm({x, {0, 1, 0, 0, 2, 0, 1, 1}}, Distribution::normal, Link::logit, context);
    EXPECT_EQ(context.message(), "Logit link requires values between 0 and 1 inclusive");
}

TEST(Glm, SaysWhereNoFiniteSlopeFits) {
    using enum Distribution;
    const struct {
        TarrayD y; // at x = 1, 2, 3, 3, 4, 5
        // True where the slope could grow without end. In the third row the y of 0.5 and 0 share x
        // = 3, with zeros below and ones above, so a step at 3 still fits ever better. In the
        // fifth, 0.7 at x = 4 needs a finite slope. Zeros throughout need no slope at all.
        bool separated;
        Distribution distribution = binomial;
        Link link = Link::logit;
    } cases[] = {
        {{0, 0, 0, 0, 1, 1}, true},
        {{1, 1, 1, 0, 0, 0}, true},
        {{0, 0, 0.5, 0, 1, 1}, true},
        {{0, 1, 0, 1, 1, 1}, false},
        {{0, 0, 0, 0.5, 0.7, 1}, false},
        {{0, 0, 0, 0, 0, 0}, false},
        {{0, 0, 0, 0, 0, 4}, true, poisson, Link::log},
        {{0, 0, 0, 0, 1, 4}, false, poisson, Link::log},
    };
    for (const auto &[y, separated, distribution, link] : cases) {
        num::Context context;
        const GlmFit fit = fitGlm({{1, 2, 3, 3, 4, 5}, y}, distribution, link, context);
        // Separation gives a notice and not a failure, so the fit is still returned.
        EXPECT_FALSE(context.failed());
        EXPECT_EQ(!context.notices().empty(), separated) << fit.slope;
    }
}

TEST(Glm, SaysWhereCountsVaryMoreThanAPoissonDistributionAllows) {
    const TarrayD x = num::evenlySpaced({1, 10}, 10), scattered{3, 60, 5, 40, 7, 90, 12, 55, 100, 9};
    const auto lines = [&](const TarrayD &y, Distribution distribution) {
        num::Context context;
        fitGlm({x, y}, distribution, Link::log, context);
        return context.notices();
    };
    EXPECT_EQ(
        lines(scattered, Distribution::poisson), // quasipoisson: 35.49966
        std::vector<std::string>{"The values vary 35 times as much as a Poisson distribution allows, so "
                                 "the errors and p are too small"});
    // The gamma distribution has a dispersion of its own, which takes up the scatter.
    EXPECT_TRUE(lines(scattered, Distribution::gamma).empty());
    // The ratio alone does not decide: 2.03 on 10 - 2 = 8 degrees of freedom is a chi-square of
    // 16.3, and its p of 0.04 is not small enough for the notice.
    EXPECT_TRUE(
        lines({2, 7, 1, 6, 8, 2, 9, 4, 12, 5}, Distribution::poisson).empty()); // 2.034735, but p = 0.04
}

TEST(Glm, AFitThatIsWorseThanTheMeanIsNone) {
    num::Context context;
    fitGlm({{3, 1, 11, 13, 8, 9, 13}, {0, 0, 1, 1, 1, 1, 0}}, Distribution::normal, Link::logit, context);
    // The iteration may settle on a curve that leaves larger squares than a constant would. That
    // is refused, as G would be negative.
    EXPECT_EQ(context.message(), "IRLS found no fit as good as the mean alone");
}

TEST(Glm, ConvergesInAnyUnitOrSaysThatItDidNot) {
    for (const double unit : {1e-6, 1e6}) {
        num::Context context;
        const GlmFit fit =
            fitGlm(rescaled(dataPoints("models/cars"), 1, unit), Distribution::normal, Link::log, context);
        // With a log link the unit adds ln(unit) to the intercept, about 13.8 for 1e6, and leaves
        // slope and G alone. A stopping rule with a fixed tolerance would end too early in one
        // unit or never in the other.
        EXPECT_TRUE(agree({fit.slope, fit.G}, {0.091681814, 95.2303313}, 1e-5));
    }
    num::Context context;
    // A normal distribution admits the -1, but the exponential curve can't go below 0.
    fitGlm({{1, 2, 3, 4}, {-1, 2, 3, 5}}, Distribution::normal, Link::log, context);
    EXPECT_EQ(context.message(), "IRLS did not converge within maximum number of iterations");
}
