#include "numerics/sorting.h"

#include "numerics/heapsortpairs.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace num {

namespace {

// Calls give(i, rank) for the elements 1..n of ascending values; returns the tie term.
template <class Value, class Give> double rankRuns(int n, Value value, Give give) {
    double ties = 0;
    for (int first = 1, next; first <= n; first = next) {
        next = first + 1;
        while (next <= n && value(next) == value(first)) ++next;
        const double t = next - first, rank = (first + (next - 1.0)) / 2;
        for (int i = first; i < next; ++i) give(i, rank);
        ties += t * t * t - t;
    }
    return ties;
}

// std::sort must not meet NaN, which has no place in an order.
double *endOfNumbers(MutableValues x) {
    return std::partition(x.begin(), x.end(), [](double value) { return !std::isnan(value); });
}

} // namespace

void heapsort(MutableValues x) { std::sort(x.begin(), endOfNumbers(x)); }

void sort2(MutableValues x, MutableValues y) { heapsortPairs(x, y); }
void sort2(MutableValues x, View<int> y) { heapsortPairs(x, y); }

double select(int k, MutableValues x) {
    double *const end = endOfNumbers(x), *const kth = &x[k];
    if (kth < end) std::nth_element(x.begin(), kth, end);
    return *kth;
}

double crank(MutableValues w) {
    return rankRuns(
        w.size(), [&](int i) { return w[i]; }, [&](int i, double rank) { w[i] = rank; });
}

Ranks ranks(Values x) {
    struct Item {
        double value;
        int place;
    };
    std::vector<Item> items;
    items.reserve(static_cast<std::size_t>(x.size()));
    for (int i = 1; i <= x.size(); ++i) items.push_back({x[i], i});
    const auto end =
        std::partition(items.begin(), items.end(), [](const Item &item) { return !std::isnan(item.value); });
    std::sort(items.begin(), end, [](const Item &a, const Item &b) { return a.value < b.value; });

    Ranks result{TarrayD(x.size())};
    const auto item = [&](int i) -> const Item & { return items[static_cast<std::size_t>(i - 1)]; };
    result.ties = rankRuns(
        x.size(), [&](int i) { return item(i).value; },
        [&](int i, double rank) { result.rank[item(i).place] = rank; });
    return result;
}

} // namespace num
