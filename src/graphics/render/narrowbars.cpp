/*
 * Widens bars that would be too thin to see, without letting them run into their neighbours. The
 * constructor gathers the spans of all bars by kind, joins those that touch into runs and stores a
 * wider span for each run that needs one. drawn then looks up the run a bar lies in and stretches
 * the bar along with it, so touching bars still touch. Both get spans from barspan, so their
 * coordinates agree.
 */
#include "graphics/render/narrowbars.h"

#include "graphics/viewport.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

constexpr double thinnest = 1.0 / 16; // that the screen shows at all

double length(const num::Interval &span) { return span.upper - span.lower; }

// Bars that aren't transparent share the key 0 whatever their colour, so they make room for each
// other; transparent ones do so only within their colour.
Argb kindOf(const grobject &bar) { return bar.transparent ? bar.Color : 0; }

struct Touching : num::Interval {
    double widest; // of its bars
};

std::vector<Touching> touchingRuns(std::vector<num::Interval> bars) {
    constexpr double rounding = 1e-6; // of the edge that two bars share
    std::ranges::sort(bars, {}, &num::Interval::lower);
    std::vector<Touching> runs;
    for (const num::Interval &bar : bars) {
        if (runs.empty() || bar.lower > runs.back().upper + rounding) runs.push_back({bar, 0});
        // The maximum, as a bar may lie wholly inside an earlier, longer one.
        runs.back().upper = std::max(runs.back().upper, bar.upper);
        runs.back().widest = std::max(runs.back().widest, length(bar));
    }
    return runs;
}

} // namespace

num::Interval barspan(const grcontext &g, const grobject &bar) {
    const QPointF p = toscreen(g, axisPoint(g, bar.x1, bar.y1)),
                  q = toscreen(g, axisPoint(g, bar.x2, bar.y2));
    // The braces matter: this form of minmax returns values, while the one with two arguments
    // would return references to temporaries.
    const auto [lower, upper] = g.flipaxes ? std::minmax({p.y(), q.y()}) : std::minmax({p.x(), q.x()});
    return {lower, upper};
}

NarrowBars::NarrowBars(const grcontext &g, const QRectF &room) : g(g) {
    std::map<Argb, std::vector<num::Interval>> bars;
    for (const grobject &item : g.grobjects) {
        const bool flat = g.flipaxes ? item.x1 == item.x2 : item.y1 == item.y2;
        if (item.otyp != otype::Rec || flat) continue;
        if (const num::Interval span = barspan(g, item); std::isfinite(length(span)))
            bars[kindOf(item)].push_back(span);
    }
    const auto [start, end] =
        g.flipaxes ? std::pair(room.top(), room.bottom()) : std::pair(room.left(), room.right());
    for (const auto &[kind, spans] : bars) {
        const std::vector<Touching> touching = touchingRuns(spans);
        double first = start;
        for (std::size_t i = 0; i < touching.size(); ++i) {
            const Touching &run = touching[i];
            const bool isLast = i + 1 == touching.size();
            const double last = isLast ? end : std::min(end, std::midpoint(run.upper, touching[i + 1].lower));
            // Wide enough for the widest bar to fill a pixel, but at most one pixel more than
            // before and within the room. Ten bars of 0.2 would need 10 but get 3. A run of length
            // 0 gives NaN here and isn't stored, so drawn never divides by 0.
            const double width = std::min({length(run) / run.widest, length(run) + 1, last - first});
            if (length(run) < width) {
                double middle = std::midpoint(run.lower, run.upper);
                if (length(run) < 0.5 && width == 1) middle = std::round(middle); // which fills a whole pixel
                const double lower = std::max(first, std::min(middle - width / 2, last - width));
                runs[kind].push_back({run, {lower, lower + width}});
            }
            // The next run starts where this one's room ends; the maximum keeps runs before the
            // visible room from moving the start back.
            first = std::max(first, last);
        }
    }
}

num::Interval NarrowBars::drawn(const grobject &bar) const {
    num::Interval span = barspan(g, bar);
    if (const auto found = runs.find(kindOf(bar)); found != runs.end()) {
        const std::vector<Run> &widened = found->second;
        // Works because the constructor stores the runs in ascending order; the one before `next`
        // is the last that starts at or before the bar.
        const auto next = std::ranges::upper_bound(widened, span.lower, {},
                                                   [](const Run &run) { return run.touching.lower; });
        if (next != widened.begin() && span.upper <= std::prev(next)->touching.upper) {
            const auto [touching, drawn] = *std::prev(next);
            // With touching 10 to 10.4 and drawn 9.5 to 10.9 the scale is 3.5, and a bar from 10.2
            // to 10.4 becomes 10.2 to 10.9.
            const double scale = length(drawn) / length(touching);
            span = {drawn.lower + (span.lower - touching.lower) * scale,
                    drawn.lower + (span.upper - touching.lower) * scale};
        }
    }
    const double more = std::max(0.0, thinnest - length(span)) / 2;
    return {span.lower - more, span.upper + more};
}
