/*
 * Minimises by repeated descent: gradientAt measures the slopes, InverseHessian turns them into a
 * step, and lowerPoint shortens that step until the value falls enough. The change of the gradient
 * over an accepted step then refines the matrix for the next round. When the gain gets too small,
 * the matrix is rebuilt from the current gradient, and the search ends if a rebuilt matrix does no
 * better.
 */
#include "timeseries/arma/quasinewton.h"

#include "numerics/vectors.h"

#include <cmath>
#include <optional>
#include <utility>

namespace timeseries {

namespace {

using Function = std::function<double(num::Values)>;

// Also bounds the line search, which gives up once the predicted gain, share * slope, is below a
// hundredth of this.
constexpr double smallestGain = 1e-7;

// Central differences, at the cost of two evaluations per coordinate. The point is a copy, so
// moving its coordinates leaves the caller's alone.
num::TarrayD gradientAt(const Function &function, num::TarrayD point) {
    constexpr double step = 1e-4;
    num::TarrayD gradient;
    for (double &x : point) {
        const double middle = x;
        const auto valueAt = [&](double moved) {
            x = moved;
            return function(point);
        };
        const double slope = (valueAt(middle + step) - valueAt(middle - step)) / (2 * step);
        // Without this the slopes of the later coordinates would be taken at a shifted point.
        x = middle;
        // Next to a region where the function is infinite the difference is useless; a zero lets
        // the other coordinates go on.
        gradient.push_back(std::isfinite(slope) ? slope : 0);
    }
    return gradient;
}

// A lower point on the way of `step`, of which the whole is tried first.
std::optional<LocalMinimum> lowerPoint(const Function &function, const LocalMinimum &from,
                                       const num::TarrayD &step, double slope) {
    // The first trial moves no coordinate further than this: a step whose largest part is 8 starts
    // at a share of 0.25.
    constexpr double longest = 2;
    double size = 0;
    for (const double x : step) size = std::max(size, std::abs(x));
    // A slope that is zero, uphill or not a number fails the condition at once, so no point is
    // returned.
    for (double share = std::min(1.0, longest / size); share * slope < -smallestGain / 100; share /= 3) {
        num::TarrayD point = from.point;
        num::addScaled(point, share, step);
        const double value = function(point);
        // Demands a small part of the gain that the slope promises; an infinite or undefined value
        // fails and shortens the step.
        if (value <= from.value + 1e-4 * share * slope) return LocalMinimum{std::move(point), value};
    }
    return std::nullopt;
}

// The inverse of the matrix of second derivatives, as far as the steps tell it.
class InverseHessian {
public:
    explicit InverseHessian(const num::TarrayD &gradient) : matrix(gradient.size(), gradient.size()) {
        constexpr double firstStep = 0.5;
        // Makes the first step 0.5 long: a gradient of length 10 gives 0.05 on the diagonal. The
        // floor avoids division by zero.
        setDiagonal(firstStep / std::max(std::sqrt(num::dot(gradient, gradient)), 1e-6));
    }

    num::TarrayD times(const num::TarrayD &x) const {
        num::TarrayD result;
        for (int i = 1; i <= x.size(); ++i) result.push_back(num::dot(matrix[i], x));
        return result;
    }

    // Learns from a step and the change of the gradient on it.
    void update(const num::TarrayD &step, const num::TarrayD &change) {
        const double curvature = num::dot(step, change);
        const bool isFirst = std::exchange(isFresh, false);
        // Positive curvature keeps the matrix positive definite, so that its steps lead downhill.
        // The negated test also rejects values that are not numbers.
        if (!(curvature > 1e-12)) return;
        // The first step reveals the scale of the function, which replaces the guess made from the
        // gradient alone.
        if (isFirst) setDiagonal(curvature / num::dot(change, change));
        // Must be taken before the rows change. After the update, times(change) gives back the
        // step.
        const num::TarrayD image = times(change);
        const double scale = (1 + num::dot(change, image) / curvature) / curvature;
        for (int i = 1; i <= step.size(); ++i) {
            num::addScaled(matrix[i], scale * step[i] - image[i] / curvature, step);
            num::addScaled(matrix[i], -step[i] / curvature, image);
        }
    }

    bool isFresh = true;

private:
    void setDiagonal(double value) {
        for (int i = 1; i <= matrix.rows(); ++i) matrix[i][i] = value;
    }

    num::TarrayDD matrix;
};

} // namespace

LocalMinimum quasiNewtonMinimum(const Function &function, num::TarrayD start, const num::Context &context) {
    LocalMinimum minimum{start, function(start)};
    num::TarrayD gradient = gradientAt(function, minimum.point);
    InverseHessian inverse(gradient);
    while (!context.stopAsked()) {
        num::TarrayD step = inverse.times(gradient);
        for (double &x : step) x = -x;
        auto next = lowerPoint(function, minimum, step, num::dot(step, gradient));
        const bool isEnd = !next || minimum.value - next->value < smallestGain;
        if (next) {
            num::TarrayD taken = next->point, change = gradientAt(function, next->point);
            num::addScaled(taken, -1, minimum.point);
            num::addScaled(change, -1, gradient);
            // Old gradient plus change is the gradient at the new point, which saves evaluating it
            // again.
            num::addScaled(gradient, 1, change);
            minimum = std::move(*next);
            if (!isEnd) inverse.update(taken, change);
        }
        // A matrix that has learned nothing since it was set leaves nothing to retry.
        if (isEnd && inverse.isFresh) break;
        if (isEnd) inverse = InverseHessian(gradient); // which may have been misled
    }
    return minimum;
}

} // namespace timeseries
