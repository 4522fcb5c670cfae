/*
 * Runs levenbergfit on a table of curve models with known solutions, then checks the outcome codes
 * for input that is refused, already fitted or impossible to evaluate. Each fit overwrites the
 * parameter vector it is given, so the tests pass copies of their starting values.
 */
#include "numerics/fitting/levenberg.h"
#include "numerics/matrix_matchers.h"

#include <cmath>

namespace {

using num::CurveModel;
using num::LevenbergOutcome;
using num::TarrayD;

struct Case {
    CurveModel model;
    // Number of leading parameters to fit. Those after it keep their starting value: the second
    // power case has npar 2 and a third parameter that stays 0.
    int npar;
    std::vector<double> start;
    TarrayD x, y;
    // As long as start, held parameters included, because the test compares every element of the
    // fitted vector.
    std::vector<double> expected;
};

const TarrayD days{1, 2, 3, 4, 5, 7}, demand{8.3, 10.3, 19, 16, 15.6, 19.8};
const TarrayD ages{1, 2, 4, 7, 11}, sizes{2.1, 3.9, 7.2, 11.8, 16.9};

// Values from R's nls, partly on its data sets Puromycin, BOD and DNase.
const Case cases[] = {
    {CurveModel::power, 3, {2, 0.9, 0}, ages, sizes, {2.6072883335, 0.7942930532, -0.5627888470}},
    {CurveModel::power, 2, {2, 0.9, 0}, ages, sizes, {2.210838200, 0.851068751, 0}},
    {CurveModel::exponential, 3, {-20, -0.05, 20}, ages, sizes, {-43.18680129, -0.04442631422, 43.40338057}},
    {CurveModel::vonBertalanffy, 3, {20, 1, 0.5}, days, demand, {19.1619665265, 0.9956042824, 0.5275178499}},
    {CurveModel::michaelisMenten,
     2,
     {200, 0.05},
     {0.02, 0.02, 0.06, 0.06, 0.11, 0.11, 0.22, 0.22, 0.56, 0.56, 1.1, 1.1},
     {76, 47, 97, 107, 123, 139, 159, 152, 191, 201, 207, 200},
     {212.68374286, 0.06412128127}},
    {CurveModel::logistic, 3, {20, 3, 0.5}, days, demand, {18.136877738, 4.149729308, 1.098210204}},
    {CurveModel::gompertz,
     3,
     {10, -4, -0.5},
     {1, 2, 3, 4, 5, 6, 7, 8},
     {1, 2.2, 4, 6.5, 8.1, 9.2, 9.6, 10.1},
     {10.7679987577, -4.7517795113, -0.5510814604}},
    {CurveModel::gaussian,
     3,
     {10, 3, 1},
     {0, 1, 2, 3, 4, 5, 6},
     {1, 3, 8, 11, 7.5, 2.5, 0.8},
     {10.905839816, 2.944957976, 1.223055684}},
    {CurveModel::hill,
     4,
     {2.3, 4, 1, 0},
     {0.04882812, 0.04882812, 0.1953125, 0.1953125, 0.390625, 0.390625, 0.78125, 0.78125, 1.5625, 1.5625,
      3.125, 3.125, 6.25, 6.25, 12.5, 12.5},
     {0.017, 0.018, 0.121, 0.124, 0.206, 0.215, 0.377, 0.374, 0.614, 0.609, 1.019, 1.001, 1.334, 1.364, 1.73,
      1.71},
     {2.377238867, 4.514989790, 0.941106820, -0.007897174}},
};

TEST(Levenberg, FitsAllCurves) {
    for (const Case &c : cases) {
        SCOPED_TRACE(testing::Message() << "model " << int(c.model) << ", " << c.npar << " parameters");
        // Copied because the fit writes its result into this vector while the case stays const.
        std::vector<double> par = c.start;
        const num::LevenbergStatus status = num::levenbergfit(c.npar, par, c.x, c.y, c.model);
        // The outcomes 1 to 3 are the ones accepted as an ordinary end of the search.
        EXPECT_GE(int(status.info), 1);
        EXPECT_LE(int(status.info), 3);
        // The bound scales with the expected value. For an expected 0 it is 0 as well, so a held
        // parameter must come back unchanged.
        for (std::size_t i = 0; i < par.size(); ++i)
            EXPECT_NEAR(par[i], c.expected[i], 1e-6 * std::abs(c.expected[i])) << i;
    }
}

TEST(Levenberg, ReportsHowItEnded) {
    // Takes par by value, which gives levenbergfit a vector to modify while the calls below can
    // pass plain lists.
    const auto fit = [](int npar, std::vector<double> par, const TarrayD &x, const TarrayD &y,
                        CurveModel model) { return num::levenbergfit(npar, par, x, y, model); };
    EXPECT_EQ(fit(0, {1, 1}, ages, sizes, CurveModel::michaelisMenten).info, LevenbergOutcome::improperInput);
    const auto tooFew = fit(2, {1, 1}, {1}, {1}, CurveModel::michaelisMenten);
    EXPECT_EQ(tooFew.info, LevenbergOutcome::improperInput);
    // One point cannot determine two parameters; the input is refused before the model is
    // evaluated at all.
    EXPECT_EQ(tooFew.nfev, 0);
    // The start already solves it: 8 * 1 / (1 + 1) = 4 and 8 * 3 / (1 + 3) = 6. One evaluation is
    // enough to see that.
    const auto exact = fit(2, {8, 1}, {1, 3}, {4, 6}, CurveModel::michaelisMenten);
    EXPECT_EQ(exact.info, LevenbergOutcome::exactFit);
    EXPECT_EQ(exact.nfev, 1);
    // A negative x raised to the power 0.5 is NaN, so no step can improve the fit and the calls
    // run out.
    const auto undefined = fit(3, {2, 0.5, 0}, {-1, 1, 2, 3}, {1, 2, 3, 4}, CurveModel::power);
    EXPECT_EQ(undefined.info, LevenbergOutcome::callsExhausted);
}

} // namespace
