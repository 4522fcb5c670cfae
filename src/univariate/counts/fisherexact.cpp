// Tables are filled column by column. Partly filled ones that leave the same row totals, in any order, have
// the same completions and meet in a node. The probability of a table falls as its cost, the sum of ln n!
// over its cells, rises; a path is followed only while some completions count and others may not.
#include "univariate/counts/fisherexact.h"

#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

#include <array>
#include <bit>
#include <numeric>
#include <unordered_map>
#include <utility>

namespace univariate {

namespace {

constexpr int mostCells = 60, largestTotal = 120;
constexpr std::size_t mostPaths = 40'000'000; // at a time: 640 MB

// Logarithms in fixed point, summed from those of the prime factors: equal products have equal costs.
using Cost = std::int64_t;
constexpr double costUnit = 0x1p-40;
constexpr Cost tolerance = static_cast<Cost>(3.45254e-7 / costUnit);

struct Factorials {
    Factorials() {
        for (int n = 1; n <= largestTotal; ++n) {
            int factor = 2;
            while (factor < n && n % factor) ++factor;
            log[n] = factor < n ? log[factor] + log[n / factor] : std::llround(std::log(n) / costUnit);
            cost[n] = cost[n - 1] + log[n];
        }
        for (int n = 0; n <= largestTotal; ++n) {
            choose[n][0] = 1;
            for (int k = 1; k <= n; ++k) choose[n][k] = choose[n - 1][k - 1] + choose[n - 1][k];
        }
    }

    Cost log[largestTotal + 1] = {}, cost[largestTotal + 1] = {};
    double choose[largestTotal + 1][largestTotal + 1] = {};
};

const Factorials &factorials() {
    static const Factorials tables;
    return tables;
}

// What is left of each row; the shorter side of 60 cells has at most 7.
using Totals = std::array<std::uint8_t, 8>;

struct Path {
    Cost cost;
    double probability;
};

struct Node {
    Cost least = 0, most = 0; // bounds for the cost of its completions
    std::vector<Path> paths;  // by cost
};

// The cost of a total heaped into as few cells as their limits, in descending order, allow.
template <class Limits> Cost heapedCost(int total, const Limits &limits) {
    Cost cost = 0;
    for (int limit : limits) {
        cost += factorials().cost[std::min(total, limit)];
        total -= std::min(total, limit);
    }
    return cost;
}

class Network {
public:
    // Totals above 0, in descending order; no more rows than columns.
    Network(const std::vector<int> &rowTotals, std::vector<int> columnTotals, Cost observed)
        : rows(rowTotals.size()), columns(std::move(columnTotals)), threshold(observed - tolerance) {
        Totals totals{};
        std::copy(rowTotals.begin(), rowTotals.end(), totals.begin());
        next[std::bit_cast<std::uint64_t>(totals)].paths.push_back({0, 1});
    }

    // Goes on as long as proceed() agrees; then there is no p.
    template <class Proceed> double p(Proceed proceed) {
        while (columns.size() > 1) {
            const int left = std::accumulate(columns.begin(), columns.end(), 0), column = columns[1];
            // The largest column stays to the end, where it follows from the rest.
            columns.erase(columns.begin() + 1);
            stored = 0;
            for (auto &[key, node] : std::exchange(next, {})) {
                if (node.paths.empty()) continue;
                if (!proceed() || full()) return NAN;
                enter(std::move(node.paths));
                fill(std::bit_cast<Totals>(key), 0, column, left, {0, 1 / math.choose[left][column]});
            }
        }
        return std::min(sum, 1.0);
    }

    bool full() const { return stored > mostPaths; }

private:
    void enter(std::vector<Path> arriving) {
        paths = std::move(arriving);
        tails.assign(paths.size() + 1, 0);
        for (std::size_t i = paths.size(); i-- > 0;) tails[i] = tails[i + 1] + paths[i].probability;
    }

    // All ways to take `count` from this row and those below it, which hold `available`.
    void fill(Totals totals, std::size_t row, int count, int available, Path step) {
        if (row == rows) return follow(totals, step);
        const int total = totals[row], below = available - total;
        for (int cell = std::max(count - below, 0); cell <= std::min(count, total); ++cell) {
            totals[row] = static_cast<std::uint8_t>(total - cell);
            fill(totals, row + 1, count - cell, below,
                 {step.cost + math.cost[cell], step.probability * math.choose[total][cell]});
        }
    }

    void follow(const Totals &totals, Path step) {
        if (columns.size() == 1) {
            for (int total : totals) step.cost += math.cost[total];
            sum += step.probability * tails[firstReaching(step.cost)];
            return;
        }
        Node &node = nodeOf(totals);
        const std::size_t certain = firstReaching(step.cost + node.least);
        sum += step.probability * tails[certain];
        if (certain > 0) merge(node, firstReaching(step.cost + node.most), certain, step);
    }

    // The first of the paths that counts when it costs that much more.
    std::size_t firstReaching(Cost more) const {
        const auto fallsShort = [&](const Path &path) { return path.cost + more < threshold; };
        return static_cast<std::size_t>(std::partition_point(paths.begin(), paths.end(), fallsShort)
                                        - paths.begin());
    }

    void merge(Node &node, std::size_t first, std::size_t last, Path step) {
        if (first >= last) return;
        merged.clear();
        auto old = node.paths.begin();
        for (std::size_t i = first; i < last; ++i) {
            Path path{paths[i].cost + step.cost, paths[i].probability * step.probability};
            while (old != node.paths.end() && old->cost < path.cost) merged.push_back(*old++);
            if (old != node.paths.end() && old->cost == path.cost) path.probability += old++->probability;
            merged.push_back(path);
        }
        merged.insert(merged.end(), old, node.paths.end());
        stored += merged.size() - node.paths.size();
        node.paths = merged;
    }

    Node &nodeOf(Totals totals) {
        for (std::size_t i = 1; i < rows; ++i)
            for (std::size_t j = i; j > 0 && totals[j] > totals[j - 1]; --j)
                std::swap(totals[j], totals[j - 1]);
        const auto [place, isNew] = next.try_emplace(std::bit_cast<std::uint64_t>(totals));
        if (isNew) place->second = {leastCost(totals), mostCost(totals), {}};
        return place->second;
    }

    // Lagrange's bound: the columns are filled one by one, with prices in place of the row totals.
    Cost leastCost(const Totals &totals) const {
        Cost bound = 0;
        for (int total : totals) bound += total * math.log[total];
        for (int column : columns) {
            std::array<int, 8> cells{};
            const auto price = [&](std::size_t row) {
                return math.log[cells[row] + 1] - math.log[totals[row]];
            };
            for (int unit = 0; unit < column; ++unit) {
                std::size_t cheapest = 0;
                for (std::size_t row = 1; row < rows && totals[row] > 0; ++row)
                    if (price(row) < price(cheapest)) cheapest = row;
                bound += price(cheapest);
                ++cells[cheapest];
            }
        }
        return bound;
    }

    Cost mostCost(const Totals &totals) const {
        Cost byRows = 0, byColumns = 0;
        for (int total : totals) byRows += heapedCost(total, columns);
        for (int column : columns) byColumns += heapedCost(column, totals);
        return std::min(byRows, byColumns);
    }

    const Factorials &math = factorials();
    std::size_t rows;
    std::vector<int> columns; // still to be filled
    Cost threshold;           // from which on a table counts
    double sum = 0;

    std::unordered_map<std::uint64_t, Node> next;
    std::size_t stored = 0;          // paths in them
    std::vector<Path> paths, merged; // into the node at hand; work space
    std::vector<double> tails;       // the probability of each of these paths and the costlier ones
};

std::vector<int> descendingRowTotals(const num::TarrayDD &counts) {
    std::vector<int> totals;
    for (int i = 1; i <= counts.rows(); ++i)
        if (const double total = num::total(counts[i]); total > 0) totals.push_back(static_cast<int>(total));
    std::sort(totals.begin(), totals.end(), std::greater());
    return totals;
}

} // namespace

FisherExact fexact(const num::TarrayDD &counts, num::Context &context, std::chrono::seconds patience) {
    const num::Values cells = num::allValues(counts);
    const double total = num::total(cells);
    if (total == 0) return {NAN, "Exact: All elements of table are zero"};
    if (cells.size() > mostCells || total > largestTotal)
        return {NAN, "Table too large for Fisher´s exact test"};
    if (counts.columns() < 2) return {NAN, "Exact: NCOL must be greater than 1"};
    if (counts.rows() < 2) return {NAN, "Exact: NROW must be greater than 1"};

    std::vector<int> rows = descendingRowTotals(counts),
                     columns = descendingRowTotals(num::transposed(counts));
    if (rows.size() > columns.size()) rows.swap(columns);
    if (rows.size() < 2) return {1};
    Cost observed = 0;
    for (double count : cells) observed += factorials().cost[static_cast<int>(count)];

    const auto deadline = std::chrono::steady_clock::now() + patience;
    Network network(rows, columns, observed);
    const double p =
        network.p([&] { return !context.stopAsked() && std::chrono::steady_clock::now() < deadline; });
    if (!std::isnan(p)) return {p};
    return {p, network.full() ? "Exact: Table is too large" : "Fisher exact test timed out after 60 seconds"};
}

} // namespace univariate
