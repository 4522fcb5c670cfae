// Expected values from R's survival package and its data set aml; the weighted tests written out there.
#include "univariate/examples.h"
#include "univariate/survival.h"

using namespace univariate;

namespace {

// Times first, then a code for each by position: 1 for an event, 0 for one who left without it.
const SurvivalTimes maintained{{9, 13, 13, 18, 23, 28, 31, 34, 45, 48, 161},
                               {1, 1, 0, 1, 1, 0, 1, 1, 0, 1, 0}};
const SurvivalTimes others{{5, 5, 8, 8, 12, 16, 23, 27, 30, 33, 43, 45},
                           {1, 1, 1, 1, 1, 0, 1, 1, 1, 1, 1, 1}};

TEST(Survival, CurveAndTests) {
    const SurvivalAnalysis analysis = analyseSurvival({maintained, others});
    const SurvivalCurve &curve = analysis.curves[1];
    // The curve starts at 1 and has one step for each time with an event. After 13 one leaves
    // without an event, so 8 are at risk at 18 and the step is 0.8181818 * 7 / 8 = 0.7159091.
    EXPECT_TRUE(agree({curve.survival.begin(), curve.survival.end()},
                      {1, 0.9090909, 0.8181818, 0.7159091, 0.6136364, 0.4909091, 0.3681818, 0.1840909}));
    // At 28 someone leaves without an event, so the curve keeps its value from 23. The average
    // hazard is 7 events over the sum of all times, 423.
    EXPECT_TRUE(agree({curve.at(13), curve.at(28), curve.averageHazard}, {0.8181818, 0.6136364, 7.0 / 423}));
    const auto tests = analysis.tests.value();
    EXPECT_TRUE(agree({tests[0].chi2, tests[1].chi2, tests[2].chi2}, {3.396389, 2.723312, 2.981604}));
}

TEST(Survival, EarlyExitsLeaveThoseAtRisk) {
    SurvivalTimes early = maintained;
    // The four additions raise the number at risk to 15 at time 0 and are gone before 9. One event
    // at 0 gives 14 / 15. Code 2 must not count as an event, or a factor 12 / 13 would follow at
    // time 1.
    for (double time : {0, 0, 1, 1}) early.times.push_back(time);
    for (double code : {1, 0, 0, 2}) early.codes.push_back(code);
    const auto [curves, tests] = analyseSurvival({early, others});
    EXPECT_TRUE(agree({curves[1].at(0), curves[1].at(9), tests.value()[0].chi2},
                      {14.0 / 15, 14.0 / 15 * 10 / 11, 2.474888}));
}

} // namespace
