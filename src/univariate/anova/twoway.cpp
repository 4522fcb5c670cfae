#include "univariate/anova/twoway.h"

#include "numerics/linearalgebra/linear.h"
#include "numerics/memory.h"
#include "numerics/parallel.h"
#include "numerics/statistics/descriptive.h"

#include <map>

namespace univariate {

namespace {

using Means = num::Vector<SizedMean>;

std::map<std::pair<int, int>, num::TarrayD> valuesByCell(const TwoFactorData &data) {
    std::map<std::pair<int, int>, num::TarrayD> cells;
    for (int i = 1; i <= data.values.size(); ++i) cells[{data.a[i], data.b[i]}].push_back(data.values[i]);
    return cells;
}

Means levelMeans(const num::Vector<DesignCell> &cells, int DesignCell::*factor) {
    Means levels;
    for (const DesignCell &cell : cells) {
        levels.resize(std::max(levels.size(), cell.*factor));
        SizedMean &level = levels[cell.*factor];
        level.n += cell.n;
        level.mean += (cell.mean - level.mean) * cell.n / level.n;
    }
    return levels;
}

// The means of the cells and levels, measured from the grand mean so that they keep their digits.
struct Design {
    explicit Design(TwoFactorData data) : rounding(num::roundingError(data.values)) {
        const double grandMean = num::mean(data.values);
        SquareSum all(rounding), inCells(rounding);
        for (double &value : data.values) all.add(value -= grandMean);
        for (const auto &[levels, values] : valuesByCell(data)) {
            const double mean = num::mean(values);
            cells.push_back({{mean, values.size()}, levels.first, levels.second});
            for (double value : values) inCells.add(value - mean);
        }
        a = levelMeans(cells, &DesignCell::a);
        b = levelMeans(cells, &DesignCell::b);
        total = {all.value(), data.values.size() - 1};
        within = {inCells.value(), data.values.size() - cells.size()};
    }

    bool complete() const { return cells.size() == std::int64_t(a.size()) * b.size(); }
    bool orthogonal() const {
        return std::ranges::all_of(cells, [&](const DesignCell &cell) {
            return std::int64_t(cell.n) * (total.df + 1) == std::int64_t(a[cell.a].n) * b[cell.b].n;
        });
    }
    const DesignCell &cell(int i, int j) const { return cells[(i - 1) * b.size() + j]; } // when complete

    template <class Deviation> VarianceSource source(int df, Deviation deviation) const {
        SquareSum squares(rounding);
        for (const DesignCell &cell : cells) squares.add(deviation(cell), cell.n);
        return {squares.value(), df};
    }

    double rounding;
    num::Vector<DesignCell> cells;
    Means a, b;
    VarianceSource total, within;
};

// The effects of B beside those of A by least squares; that of the last level is 0.
num::TarrayD adjustedEffectsOfB(const Design &design, num::Context &context) {
    const int free = design.b.size() - 1;
    num::TarrayDD information(free, free), totals(free, 1);
    for (const DesignCell &cell : design.cells) {
        if (cell.b > free) continue;
        const SizedMean &level = design.a[cell.a];
        totals[cell.b][1] += cell.n * (cell.mean - level.mean);
        information[cell.b][cell.b] += cell.n;
        for (int j = 1; j <= free; ++j)
            information[cell.b][j] -= double(cell.n) * design.cell(cell.a, j).n / level.n;
    }
    num::Gauss(information, totals, context);
    num::TarrayD effects = totals.column(1);
    effects.push_back(0);
    return effects;
}

void testCrossed(const Design &design, TwoWayModel model, TwoWayAnova &anova, num::Context &context) {
    const num::TarrayD effectsOfB = adjustedEffectsOfB(design, context);
    num::TarrayD effectsOfA(design.a.size());
    for (const DesignCell &cell : design.cells)
        effectsOfA[cell.a] += (cell.mean - effectsOfB[cell.b]) * cell.n / design.a[cell.a].n;
    const auto additive = [&](const DesignCell &cell) { return effectsOfA[cell.a] + effectsOfB[cell.b]; };

    const int dfA = design.a.size() - 1, dfB = design.b.size() - 1;
    anova.a =
        design.source(dfA, [&](const DesignCell &cell) { return additive(cell) - design.b[cell.b].mean; });
    anova.b =
        design.source(dfB, [&](const DesignCell &cell) { return additive(cell) - design.a[cell.a].mean; });
    anova.interaction =
        design.source(dfA * dfB, [&](const DesignCell &cell) { return cell.mean - additive(cell); });

    const VarianceSource &error = model == TwoWayModel::random ? anova.interaction : anova.within;
    anova.a.testAgainst(error);
    anova.b.testAgainst(error);
    anova.interaction.testAgainst(anova.within);
}

void testNested(const Design &design, TwoWayAnova &anova) {
    const auto levelOfA = [&](const DesignCell &cell) { return design.a[cell.a].mean; };
    anova.a = design.source(design.a.size() - 1, levelOfA);
    anova.b = design.source(design.cells.size() - design.a.size(),
                            [&](const DesignCell &cell) { return cell.mean - levelOfA(cell); });
    anova.a.testAgainst(anova.b);
    anova.b.testAgainst(anova.within);
}

std::optional<VarianceComponents> varianceComponents(const Design &design, const TwoWayAnova &anova) {
    const int n = design.cells[1].n;
    for (const DesignCell &cell : design.cells)
        if (cell.n != n) return std::nullopt;
    const double interaction = anova.interaction.meanSquare(), error = anova.within.meanSquare();
    return VarianceComponents{(anova.a.meanSquare() - interaction) / (design.b.size() * n),
                              (anova.b.meanSquare() - interaction) / (design.a.size() * n),
                              (interaction - error) / n, error};
}

// The number of means that has about as many pairs as there are pairs of cells sharing a level
// (Cicchetti 1972).
int equivalentMeans(int r, int c) {
    static const num::TarrayII means{{3, 5, 6, 8, 9, 10},   {0, 7, 8, 10, 12, 13}, {0, 0, 10, 12, 14, 16},
                                     {0, 0, 0, 15, 17, 19}, {0, 0, 0, 0, 19, 22},  {0, 0, 0, 0, 0, 25}};
    const auto [smaller, larger] = std::minmax(r, c);
    return smaller >= 2 && larger <= 7 ? means[smaller - 1][larger - 1] : r * c;
}

num::Vector<CellComparison> compareCells(const Design &design, num::Context &context) {
    const int r = design.a.size(), c = design.b.size(), means = equivalentMeans(r, c);
    num::Vector<CellComparison> comparisons;
    for (const DesignCell &first : design.cells) {
        for (int j = first.b + 1; j <= c; ++j) comparisons.push_back({{}, first, design.cell(first.a, j)});
        for (int i = first.a + 1; i <= r; ++i) comparisons.push_back({{}, first, design.cell(i, first.b)});
    }
    num::inParallel(comparisons.size(), context, [&](int k) {
        CellComparison &pair = comparisons[k];
        pair = {compareMeans(pair.first, pair.second, means, design.within), pair.first, pair.second};
    });
    return comparisons;
}

} // namespace

num::Vector<DesignCell> designCells(const TwoFactorData &data) {
    num::Vector<DesignCell> cells;
    for (const auto &[levels, values] : valuesByCell(data))
        cells.push_back({{num::mean(values), values.size()}, levels.first, levels.second});
    return cells;
}

TwoWayAnova twoanova(const TwoFactorData &data, TwoWayModel model, num::Context &context) {
    const Design design(data);
    TwoWayAnova anova;
    anova.emptyCells = model != TwoWayModel::nested && !design.complete();
    if (anova.emptyCells) return anova;
    if (design.within.df == 0)
        context.fail(
            "Need more than one value for each level combination. Crossed factors: \"Stack grouped rows into "
            "columns\" (Edit > Rearrange), then 2-way ANOVA without replication. Nested factors: one-way "
            "ANOVA of the larger units");
    if (design.within.squares == 0) context.fail("Zero variance - ANOVA failed");
    const double levels = design.a.size() + design.b.size();
    if (model != TwoWayModel::nested) num::checkMemory(10 * levels * design.cells.size(), context);
    if (context.failed()) return anova;

    anova.within = design.within;
    anova.total = design.total;
    if (model == TwoWayModel::nested) {
        testNested(design, anova);
        return anova;
    }
    testCrossed(design, model, anova, context);
    anova.orthogonal = design.orthogonal();
    if (model == TwoWayModel::random) anova.components = varianceComponents(design, anova);
    anova.levelsOfA = compareAllMeans(design.a, design.within, context);
    anova.levelsOfB = compareAllMeans(design.b, design.within, context);
    anova.cells = compareCells(design, context);
    return anova;
}

} // namespace univariate
