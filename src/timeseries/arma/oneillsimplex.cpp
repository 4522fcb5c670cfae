/*
 * Minimises a function without derivatives by the simplex method of Nelder and Mead.
 * oneillMinimum() first lets Search descend from the start and then probes the surroundings of the
 * best point; a lower neighbour starts another descent with a small simplex, until none is found.
 * Between steps values[j] belongs to vertices[j], so the two must be changed together. A failure
 * or a request to stop ends the loops, and the best point so far is still returned.
 */
#include "timeseries/arma/oneillsimplex.h"

#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <optional>

namespace {

constexpr double probeStep = 0.001;

// From a towards b and, with a share above 1, beyond.
num::TarrayD along(num::TarrayD a, num::Values b, double share) {
    // From 1 towards 3, a share of 0.5 gives 2 and a share of 2 gives 5, the mirror image of 1
    // about 3.
    for (int i = 1; i <= a.size(); ++i) a[i] = (1 - share) * a[i] + share * b[i];
    return a;
}

class Search {
public:
    Search(const std::function<double(num::Values)> &function, int maxit, num::Context &context)
        : function(function), maxit(maxit), context(context) {}

    bool isEnded() const { return context.failed() || context.stopAsked(); }
    // Needs a simplex, so descend() has to come first.
    const num::TarrayD &best() const { return vertices[lowest()]; }

    void descend(const num::TarrayD &start, double step, double eps) {
        vertices = num::Vector<num::TarrayD>(start.size() + 1, start);
        // Each vertex but the last is moved along its own axis; the last stays at the start.
        for (int j = 1; j <= start.size(); ++j) vertices[j][j] += step;
        evaluateAll();
        if (std::isinf(values[lowest()])) context.fail("Error in optimization");
        // Convergence is tested after every ten steps. The negated comparison also goes on when
        // the variance is NaN, as infinite values make it. The count isn't reset between descents,
        // so maxit limits their sum.
        do {
            for (int i = 0; i < 10 && !isEnded(); ++i) iterate();
            if (count > maxit) context.fail("Optimization did not converge");
        } while (!isEnded() && !(num::variance(values) < eps));
    }

    // Returns the first lower point it meets, not the lowest; nothing means that no step of 0.001
    // along an axis improves on the best.
    std::optional<num::TarrayD> lowerNeighbour() {
        for (int i = 1; i <= best().size(); ++i)
            for (const double step : {probeStep, -probeStep}) {
                num::TarrayD probe = best();
                probe[i] += step;
                if (valueAt(probe) < values[lowest()]) return probe;
            }
        return std::nullopt;
    }

private:
    int lowest() const { return static_cast<int>(std::ranges::min_element(values) - values.begin()) + 1; }
    int highest() const { return static_cast<int>(std::ranges::max_element(values) - values.begin()) + 1; }

    double valueAt(num::Values point) const {
        const double value = function(point);
        // NaN would break the comparisons that rank the vertices.
        return std::isfinite(value) ? value : HUGE_VAL;
    }
    void evaluateAll() {
        values = {};
        for (const num::TarrayD &vertex : vertices) values.push_back(valueAt(vertex));
    }

    num::TarrayD centroidWithout(int left) const {
        const int k = vertices.size() - 1;
        num::TarrayD centroid(k);
        for (int j = 1; j <= k + 1; ++j)
            for (int i = 1; i <= k && j != left; ++i) centroid[i] += vertices[j][i] / k;
        return centroid;
    }

    void iterate() {
        const int low = lowest(), high = highest();
        const num::TarrayD centroid = centroidWithout(high);
        struct Trial {
            num::TarrayD point;
            double value;
        };
        const auto trial = [&](const num::TarrayD &point) {
            ++count;
            return Trial{point, valueAt(point)};
        };
        const auto accept = [&](const Trial &accepted) {
            vertices[high] = accepted.point;
            values[high] = accepted.value;
        };

        const Trial reflected = trial(along(vertices[high], centroid, 2));
        if (reflected.value < values[low]) {
            const Trial expanded = trial(along(centroid, reflected.point, 2));
            return accept(expanded.value < values[low] ? expanded : reflected);
        }
        const auto worse =
            std::ranges::count_if(values, [&](double value) { return value > reflected.value; });
        // Replacing the highest vertex here also changes where the contraction starts: from the
        // reflected point if that beats just one vertex, else from the old highest.
        if (worse > 0) accept(reflected);
        if (worse > 1) return;
        const Trial contracted = trial(along(vertices[high], centroid, 0.5));
        if (contracted.value <= values[high]) return accept(contracted);

        const num::TarrayD target = vertices[low];
        // The lowest vertex is halfway to itself and stays put, while the others halve their
        // distance to it.
        for (num::TarrayD &vertex : vertices) vertex = along(vertex, target, 0.5);
        evaluateAll();
        count += vertices.size();
    }

    // Held by reference, as is the context, so both must outlive the search.
    const std::function<double(num::Values)> &function;
    int maxit, count = 0;
    num::Context &context;
    num::Vector<num::TarrayD> vertices;
    num::TarrayD values;
};

} // namespace

num::TarrayD oneillMinimum(const std::function<double(num::Values)> &function, num::TarrayD start, double eps,
                           int maxit, num::Context &context) {
    Search search(function, maxit, context);
    search.descend(start, 1, eps);
    while (!search.isEnded()) {
        const auto lower = search.lowerNeighbour();
        if (!lower) break;
        search.descend(*lower, probeStep, eps);
    }
    return search.best();
}
