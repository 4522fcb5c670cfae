#include "numerics/curvesteps.h"

namespace num {

CurveSteps withLogSteps(Values ascending, double factor) {
    constexpr double reach = 1e-9; // from 0, such a share of the largest x comes first
    CurveSteps steps;
    for (const double x : ascending) {
        while (!steps.x.empty()) {
            const double last = steps.x[steps.x.size()], end = *(ascending.end() - 1);
            const double next =
                std::min(last + (end - ascending[1]) / 100, std::max(factor * last, reach * end));
            if (!(next > last && next < x)) break;
            steps.x.push_back(next);
        }
        steps.x.push_back(x);
        steps.linear.push_back(steps.x.size());
    }
    return steps;
}

} // namespace num
