#include "numerics/curvesteps.h"

namespace num {

CurveSteps withLogSteps(Values ascending) {
    CurveSteps steps;
    for (const double x : ascending) {
        while (!steps.x.empty()) {
            const double last = steps.x[steps.x.size()], end = *(ascending.end() - 1);
            const double next = std::min(last + (end - ascending[1]) / 100, std::max(1.1 * last, end / 1e12));
            if (!(next > last && next < x)) break;
            steps.x.push_back(next);
        }
        steps.x.push_back(x);
        steps.linear.push_back(steps.x.size());
    }
    return steps;
}

} // namespace num
