#include "multivariate/grouptests/distancetests.h"
#include "multivariate/grouptests/permutations.h"
#include "multivariate/grouptests/withinsums.h"
#include "multivariate/rowdistances.h"
#include "numerics/linearalgebra/kernels.h"
#include "numerics/linearalgebra/linear.h"

namespace multivariate {

namespace {

enum Model { OnlyA, OnlyB, Additive, AllCells, modelCount };

struct SumsOfSquares {
    std::array<double, 3> effects;
    double residual;
};

// The residual sum of squares of a model is the sum over the pairs of rows of their squared distance times
// their element of the hat matrix. That element depends only on the two rows' cells, whose sizes no
// permutation changes.
struct Design {
    Design(const FactorPair &factors, num::Context &context)
        : levelsA(factors[0].levels), levelsB(factors[1].levels), sizes(levelsA * levelsB) {
        for (int row = 1; row <= factors[0].of.size(); ++row) {
            cellOfRow.push_back((factors[0].of[row] - 1) * levelsB + factors[1].of[row]);
            ++sizes[cellOfRow[row]];
        }
        if (std::ranges::min(sizes) == 0) {
            context.fail("Insufficient group level combinations");
            return;
        }
        hats = {hatMatrix(true, false, context), hatMatrix(false, true, context),
                hatMatrix(true, true, context), num::TarrayDD(cells(), cells())};
        for (int cell = 1; cell <= cells(); ++cell) hats[AllCells][cell][cell] = 1.0 / sizes[cell];
    }

    int cells() const { return sizes.size(); }

    num::TarrayDD hatMatrix(bool withA, bool withB, num::Context &context) const {
        const int columnsA = withA ? levelsA - 1 : 0, columnsB = withB ? levelsB - 1 : 0;
        num::TarrayDD x(cells(), 1 + columnsA + columnsB), weighted = x;
        for (int cell = 1; cell <= cells(); ++cell) {
            const int a = (cell - 1) / levelsB, b = (cell - 1) % levelsB;
            // The first level of a factor, like a factor left out, has only the intercept.
            const int intercept = 1, ofA = withA ? 1 + a : intercept;
            const int ofB = withB && b > 0 ? 1 + columnsA + b : intercept;
            for (const int column : {intercept, ofA, ofB}) {
                x[cell][column] = 1;
                weighted[cell][column] = sizes[cell];
            }
        }
        num::TarrayDD solved = num::transposed(x), normal = num::product(solved, weighted);
        num::Gauss(normal, solved, context);
        return num::product(x, solved);
    }

    int levelsA, levelsB;
    num::TarrayI sizes, cellOfRow;
    std::array<num::TarrayDD, modelCount> hats;
};

// The sums of squares for any order of the rows' cells.
class Partition {
public:
    Partition(const num::TarrayDD &squared, const Design &design)
        : squared(squared), design(design), grouping(squared, design.cells()) {}

    SumsOfSquares operator()(const num::TarrayI &cellOfRow) {
        const auto left = residuals(cellOfRow);
        const auto explained = [&](Model without, Model with) {
            const double difference = left[without] - left[with];
            return std::abs(difference) > 1e-12 * left[without] ? difference : 0;
        };
        return {{explained(OnlyB, Additive), explained(OnlyA, Additive), explained(Additive, AllCells)},
                left[AllCells]};
    }

private:
    std::array<double, modelCount> residuals(const num::TarrayI &cellOfRow) {
        std::array<double, modelCount> result{};
        const auto &members = grouping.sortIntoGroups(cellOfRow);
        for (int cell = 1; cell <= design.cells(); ++cell) {
            toRows.assign(squared.rows(), 0);
            toCells.assign(design.cells(), 0);
            for (const int row : members[cell])
                num::addScaled(toRows.data(), 1, squared[row].begin(), row - 1);
            for (int row = 1; row <= squared.rows(); ++row) toCells[cellOfRow[row] - 1] += toRows[row - 1];
            for (int model = 0; model < modelCount; ++model)
                result[model] += num::dot(design.hats[model][cell].begin(), toCells.data(), toCells.size());
        }
        return result;
    }

    const num::TarrayDD &squared;
    const Design &design;
    WithinSums grouping;
    std::vector<double> toRows, toCells; // from the later rows of one cell
};

} // namespace

TwoWayPermanova twoWayPermanova(const num::TarrayDD &data, const FactorPair &factors,
                                const PermutationOptions &options, num::Task &task) {
    auto squared = rowDistances(data, options.index, task.random(), task);
    if (!squared) return {};
    squareElements(*squared);
    const Design design(factors, task);
    if (task.failed()) return {};
    Partition partition(*squared, design);
    const auto [observed, residual] = partition(design.cellOfRow);

    const int dfA = design.levelsA - 1, dfB = design.levelsB - 1;
    TwoWayPermanova result{{{{observed[0], dfA}, {observed[1], dfB}, {observed[2], dfA * dfB}}},
                           {residual, data.rows() - design.cells()},
                           {totalSquares(*squared), data.rows() - 1}};
    if (vanishesBeside(residual, result.total.squares)) {
        task.fail("Zero within-group sum of squares");
        return {};
    }

    const auto permuted = permutedStatistics(
        options.permutations, design.cellOfRow, task,
        [&](num::TarrayI &cells) { num::shuffle(cells, task.random(), 2); }, partition);
    for (std::size_t k = 0; k < result.effects.size(); ++k) {
        TwoWayPermanova::Term &effect = result.effects[k];
        const auto ratio = [&](double squares, double error) {
            return squares / effect.df / (error / result.residual.df);
        };
        effect.test.statistic = ratio(effect.squares, residual);
        num::RepetitionCount count(effect.test.statistic, ratio(1e-12 * result.total.squares, residual));
        for (const SumsOfSquares &sums : permuted) count.add(ratio(sums.effects[k], sums.residual));
        effect.test.p = count.p();
    }
    return result;
}

} // namespace multivariate
