#include "stratigraphy/conop/section.h"

#include "numerics/vectors.h"

#include <bit>

namespace stratigraphy::conop {

namespace {

// What a unit of length costs when an event is placed below or above where it was observed.
int costBelow(int event) { return isFad(event) ? 1 : Section::LARGE; }
int costAbove(int event) { return isFad(event) ? Section::LARGE : 1; }

// The rows of the highest first and the lowest last appearance; without one, the top or the bottom row.
std::pair<int, int> FTGTS(const Sequence &events) {
    const int NSE = events.size();
    int HOFROW = NSE, LOLROW = 1;
    for (int row = 1; row <= NSE; ++row) {
        if (isFad(events[row])) HOFROW = row;
        if (!isFad(events[NSE + 1 - row])) LOLROW = NSE + 1 - row;
    }
    return {HOFROW, LOLROW};
}

} // namespace

num::TarrayI ASORT(num::Values x) {
    const int N = x.size();
    num::TarrayI L = num::numbersUpTo(N);
    for (int gap = static_cast<int>(std::bit_floor(unsigned(N))) - 1; gap > 0; gap /= 2)
        for (int k = 1; k <= N - gap; ++k) {
            const int item = L[k + gap];
            if (x[L[k]] <= x[item]) continue;
            int slot = k + gap;
            for (; slot > gap && x[L[slot - gap]] >= x[item]; slot -= gap) L[slot] = L[slot - gap];
            L[slot] = item;
        }
    return L;
}

Section::Section(num::Values levelOfEvent) : rowOf(levelOfEvent.size() / 2 * 2) {
    const int taxa = levelOfEvent.size() / 2;
    const auto eventAt = [taxa](int place) { return place <= taxa ? 2 * place - 1 : 2 * (place - taxa); };
    num::TarrayD x(2 * taxa); // first appearances, then last ones
    for (int place = 1; place <= x.size(); ++place)
        if (isObserved(levelOfEvent[eventAt(place)])) x[place] = levelOfEvent[eventAt(place)];
    for (const int place : ASORT(x)) {
        if (x[place] == 0) continue;
        events.push_back(eventAt(place));
        levels.push_back(x[place]);
        rowOf[eventAt(place)] = events.size();
    }
}

// Isotonic regression of absolute deviations. From the top down, the cost of the events so far is convex in
// the lowest level allowed them; `bend` holds by how much its slope grows at each row above its minimum.
double Section::SCTPEN(const Sequence &sequence) const {
    num::TarrayI bend(levels.size());
    int lowest = levels.size(); // no bend lies below it
    double penalty = 0;
    for (int position = sequence.size(); position >= 1; --position) {
        const int event = sequence[position], row = rowOf[event];
        if (row == 0) continue;
        bend[row] = LARGE + 1;
        lowest = std::min(lowest, row);
        for (int pull = costBelow(event); pull > 0;) {
            while (bend[lowest] == 0) ++lowest;
            const int taken = std::min(pull, bend[lowest]);
            penalty += taken * (levels[row] - levels[lowest]);
            bend[lowest] -= taken;
            pull -= taken;
        }
    }
    return penalty;
}

// Places events from the top down. One that belongs above the one before it joins that, and all events of the
// row rise together while this costs nothing. Those not observed here aim at the highest first or the lowest
// last appearance.
num::TarrayD Section::PLACES(const Sequence &sequence) const {
    const int top = levels.size();
    const auto [HOFROW, LOLROW] = FTGTS(events);
    num::Vector<std::vector<int>> placed(top);
    const auto mayRise = [&](int row) {
        int slope = 0;
        for (const int event : placed[row])
            if (has(event)) slope += rowOf[event] > row ? -costBelow(event) : costAbove(event);
        return slope <= 0 || levels[row + 1] == levels[row];
    };
    for (int position = sequence.size(), row = top; position >= 1; --position) {
        const int event = sequence[position];
        const int target = has(event) ? rowOf[event] : isFad(event) ? HOFROW : LOLROW;
        row = std::min(row, target);
        placed[row].push_back(event);
        if (row == target) continue;
        for (; row < top && mayRise(row); ++row) {
            placed[row + 1].insert(placed[row + 1].end(), placed[row].begin(), placed[row].end());
            placed[row].clear();
        }
    }
    num::TarrayD result(rowOf.size(), num::missing);
    for (int row = 1; row <= top; ++row)
        for (const int event : placed[row]) result[event] = levels[row];
    return result;
}

} // namespace stratigraphy::conop
