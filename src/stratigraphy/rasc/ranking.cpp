#include "stratigraphy/rasc/ranking.h"

#include <cmath>
#include <functional>

namespace stratigraphy::rasc {

namespace {

using num::TarrayDD, num::TarrayI;

double observations(num::Values levels) {
    return static_cast<double>(std::ranges::count_if(levels, isObserved));
}

void presort(TarrayI &events, const TarrayDD &s) {
    const int N = events.size();
    num::TarrayD Ai(N); // how many events each comes before
    for (int p = 1; p <= N; ++p) {
        double pairs = 0, sum = 0;
        for (const int j : events) {
            const double before = s[events[p]][j], after = s[j][events[p]];
            if (before + after == 0) continue;
            ++pairs;
            sum += before > after ? 1 : before == after ? 0.5 : 0;
        }
        if (pairs > 0) Ai[p] = (N - 1) * sum / pairs;
    }
    for (int p = 1; p < N; ++p) // the order in which this sort leaves equal scores shows in the result
        for (int q = p + 1; q <= N; ++q)
            if (Ai[p] < Ai[q]) {
                std::swap(Ai[p], Ai[q]);
                std::swap(events[p], events[q]);
            }
}

class HayMethod {
public:
    HayMethod(TarrayI &events, TarrayDD scores, double tol)
        : events(events), s(std::move(scores)), tol(tol) {}

    void run(num::Task &task) {
        constexpr int mostExchanges = 90000, mostCycles = 1500;
        for (int i = 1; i <= events.size(); ++i) {
            moved.clear();
            while (exchange(i)) {
                if (++exchanges == mostExchanges)
                    return task.notice("*** NUMBER OF ALLOWED MATRIX TRANSFORMATIONS EXCEEDED.");
                if (CYCLE() && ++cycles == mostCycles)
                    return task.notice("*** NUMBER OF CYCLES HAS EXCEEDED THE ALLOWED MAXIMUM");
            }
        }
    }

    int exchanges = 0, cycles = 0;

private:
    // Brings the first later event that should precede it to position i.
    bool exchange(int i) {
        for (int j = i + 1; j <= events.size(); ++j)
            if (s[events[j]][events[i]] - tol > s[events[i]][events[j]]) {
                std::swap(events[i], events[j]);
                moved.push_back(events[i]);
                return true;
            }
        return false;
    }

    // When a position does not settle and the last ten moves repeat an event, the weakest link between its
    // two turns loses its scores.
    bool CYCLE() {
        if (moved.size() <= 100) return false;
        const auto first = moved.end() - 10, last = std::find(first + 3, moved.end(), *first);
        if (last == moved.end()) return false;
        const auto strength = [&](auto link) { return std::abs(s[link[0]][link[1]] - s[link[1]][link[0]]); };
        auto weakest = first;
        for (auto link = first; link != last; ++link)
            if (strength(link) < strength(weakest)) weakest = link;
        s[weakest[0]][weakest[1]] = s[weakest[1]][weakest[0]] = 0;
        moved.clear();
        return true;
    }

    TarrayI &events;
    TarrayDD s;
    double tol;
    std::vector<int> moved; // to the position at hand
};

num::Vector<Ranking::Position> computeranges(const TarrayI &events, const TarrayDD &s) {
    const auto settled = [&](int p, int q) { return s[events[p]][events[q]] > s[events[q]][events[p]]; };
    num::Vector<Ranking::Position> sequence;
    for (int p = 1; p <= events.size(); ++p) {
        int earlier = p - 1, later = p + 1;
        while (earlier >= 1 && !settled(earlier, p)) --earlier;
        while (later <= events.size() && !settled(p, later)) ++later;
        sequence.push_back({events[p], p - earlier - 1, later - p - 1});
    }
    return sequence;
}

} // namespace

TarrayDD compute_s(const TarrayDD &wells, int threshold) {
    const int N = wells.columns();
    TarrayDD s(N, N);
    for (int well = 1; well <= wells.rows(); ++well) {
        const num::Values level = wells[well];
        TarrayI observed;
        for (int i = 1; i <= N; ++i)
            if (isObserved(level[i])) observed.push_back(i);
        for (const int i : observed)
            for (const int j : observed) s[i][j] += 0.5 * ((level[i] < level[j]) + (level[i] <= level[j]));
    }
    for (int i = 1; i <= N; ++i)
        for (int j = i; j <= N; ++j)
            if (i == j || s[i][j] + s[j][i] < threshold) s[i][j] = s[j][i] = 0;
    return s;
}

Ranking rank(const TarrayDD &wells, const Options &options, num::Task &task) {
    TarrayI events;
    for (int j = 1; j <= wells.columns(); ++j)
        if (observations(wells.column(j)) >= options.kc) events.push_back(j);
    const TarrayDD s = compute_s(wells, options.mc1);
    presort(events, s);
    HayMethod haymethod(events, s, options.tol);
    haymethod.run(task);
    return {computeranges(events, s), haymethod.exchanges, haymethod.cycles};
}

num::TarrayD eventsPerWell(const TarrayDD &wells) {
    num::TarrayD counts;
    for (int well = 1; well <= wells.rows(); ++well) counts.push_back(observations(wells[well]));
    std::ranges::sort(counts, std::greater());
    return counts;
}

} // namespace stratigraphy::rasc
