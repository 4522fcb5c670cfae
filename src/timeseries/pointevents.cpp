#include "timeseries/pointevents.h"

#include "numerics/distributions/distributions.h"
#include "numerics/resampling/repetition.h"
#include "timeseries/series.h"

#include <atomic>
#include <numbers>

namespace timeseries {

namespace {

constexpr int replicates = 9999;

// The statistics of n events, simulated ones too, for the mean waiting time of the data.
struct Yardstick {
    int n;
    double waitingTime;

    double span() const { return n * waitingTime; }
    double expectedM() const { return 1 / std::numbers::e - 0.189 / (n - 1); }

    double M(num::Values times) const {
        double sum = 0;
        for (int i = 1; i < n; ++i) sum += std::max(0.0, 1 - (times[i + 1] - times[i]) / waitingTime);
        return sum / (n - 1);
    }
    double Z(num::Values times) const { return (M(times) - expectedM()) / (0.2427 / std::sqrt(n - 1)); }
    double U(num::Values times) const {
        double sum = 0;
        for (const double time : times) sum += time - times[1];
        return (sum / n + waitingTime / 2 - span() / 2) / (span() / std::sqrt(12.0 * n));
    }
};

// Times in wide steps, such as years with several events, leave many waiting times 0, as clusters do.
void warnOfSteps(num::Values times, double waitingTime, num::Context &context) {
    int equal = 0;
    double step = INFINITY; // the shortest time between two different ones
    for (int i = 2; i <= times.size(); ++i)
        if (const double wait = times[i] - times[i - 1]; wait > 0)
            step = std::min(step, wait);
        else
            ++equal;
    // Below, less than a tenth of the series of up to 200 random times have p < 0.05.
    if (equal == 0 || step < 0.55 * waitingTime) return;
    context.notice("Exp test: p is too small, as " + std::to_string(equal) + " of the "
                   + std::to_string(times.size()) + " times repeat others");
}

} // namespace

PointEventTests pointEventTests(num::Values times, num::Task &task) {
    const int n = times.size();
    const Yardstick yardstick{n, meanEventInterval(times, task)};
    if (task.failed()) return {};
    const double U = yardstick.U(times), Z = yardstick.Z(times);
    if (Z > 0) warnOfSteps(times, yardstick.waitingTime, task);

    std::atomic<int> reachingU = 0, reachingZ = 0;
    num::repeatInParallel(replicates, n, task.random(), num::TarrayD(n), task,
                          [&](int, num::Random &random, num::TarrayD &simulated) {
                              for (double &time : simulated) time = random.ran1() * yardstick.span();
                              std::ranges::sort(simulated);
                              reachingU += std::abs(yardstick.U(simulated)) >= std::abs(U);
                              reachingZ += std::abs(yardstick.Z(simulated)) >= std::abs(Z);
                          });
    return {.U = U,
            .pTrend = num::pNormal(U),
            .pTrendSimulated = (reachingU + 1.0) / (replicates + 1),
            .waitingTime = yardstick.waitingTime,
            .M = yardstick.M(times),
            .expectedM = yardstick.expectedM(),
            .Z = Z,
            .pPoisson = num::pNormal(Z),
            .pPoissonSimulated = (reachingZ + 1.0) / (replicates + 1)};
}

} // namespace timeseries
