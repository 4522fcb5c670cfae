/*
 * Estimates a survival curve for each group and, given at least two groups, tests whether the
 * first two differ. Both calculations sort the observations into a map by time, then walk it
 * upwards while the numbers at risk shrink. Arrays and groups are counted from 1.
 */
#include "univariate/survival.h"

#include "numerics/distributions/distributions.h"
#include "numerics/statistics/descriptive.h"

#include <map>

namespace univariate {

namespace {

struct Exits {
    double events = 0, all = 0;

    void add(double code) {
        events += code == 1;
        ++all;
    }
};

// Times 2, 3, 3, 5 with codes 1, 1, 0, 1 give survival 1 at time 0, then 3/4, 3/4 * 2/3 = 0.5 and
// 0.
SurvivalCurve kaplanMeier(const SurvivalTimes &group) {
    // The entry for time 0 makes each curve start there, even when nobody leaves then.
    std::map<double, Exits> exits{{0, {}}};
    for (int i = 1; i <= group.times.size(); ++i) exits[group.times[i]].add(group.codes[i]);

    SurvivalCurve curve;
    double atRisk = group.times.size(), surviving = 1, events = 0;
    for (const auto &[time, leaving] : exits) {
        // Those censored at this time still count as at risk, so they are taken off only
        // afterwards.
        surviving *= (atRisk - leaving.events) / atRisk;
        atRisk -= leaving.all;
        events += leaving.events;
        if (leaving.events == 0 && time > 0) continue;
        curve.times.push_back(time);
        curve.survival.push_back(surviving);
    }
    curve.end = exits.rbegin()->first;
    curve.averageTime = num::mean(group.times);
    curve.averageHazard = events / num::total(group.times);
    return curve;
}

std::array<SurvivalTest, 3> compareSurvival(const SurvivalTimes &first, const SurvivalTimes &second) {
    std::map<double, std::pair<Exits, Exits>> exits;
    for (int i = 1; i <= first.times.size(); ++i) exits[first.times[i]].first.add(first.codes[i]);
    for (int i = 1; i <= second.times.size(); ++i) exits[second.times[i]].second.add(second.codes[i]);

    const auto test = [&](double exponent) {
        double atRisk1 = first.times.size(), atRisk2 = second.times.size(), score = 0, variance = 0;
        for (const auto &[time, leaving] : exits) {
            // With one group gone no later event can tell them apart. Stopping also keeps atRisk
            // at 2 or more, so atRisk - 1 below is not 0.
            if (atRisk1 == 0 || atRisk2 == 0) break;
            const double atRisk = atRisk1 + atRisk2, events = leaving.first.events + leaving.second.events;
            const double weight = std::pow(atRisk, exponent), share = atRisk2 / atRisk;
            score += weight * (leaving.second.events - events * share);
            variance += weight * weight * events * share * (1 - share) * (atRisk - events) / (atRisk - 1);
            atRisk1 -= leaving.first.all;
            atRisk2 -= leaving.second.all;
        }
        if (variance == 0) return SurvivalTest{};
        const double chi2 = score * score / variance;
        return SurvivalTest{chi2, num::pChiSquare(chi2, 1)};
    };
    return {test(0), test(1), test(0.5)};
}

} // namespace

double SurvivalCurve::at(double time) const {
    // The number of steps up to and including this time is the index of the last one. The time
    // must not be negative, or the index would be 0.
    return survival[static_cast<int>(std::upper_bound(times.begin(), times.end(), time) - times.begin())];
}

SurvivalAnalysis analyseSurvival(const num::Vector<SurvivalTimes> &groups) {
    SurvivalAnalysis analysis;
    for (const SurvivalTimes &group : groups) analysis.curves.push_back(kaplanMeier(group));
    if (groups.size() > 1) analysis.tests = compareSurvival(groups[1], groups[2]);
    return analysis;
}

} // namespace univariate
