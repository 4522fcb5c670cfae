/*
 * Finds pairs of axes, one in each block of variables, that share the most covariance. The data
 * are centred, scaled on request and split; a singular value decomposition of the covariances
 * between the blocks then gives the loadings, and these give the scores. The optional test
 * shuffles the rows of the first block against the second and compares the percentages of the
 * axes. Memory shortage, a constant column under correlation or a failed decomposition ends it
 * with an empty result.
 */
#include "ordination/pls.h"

#include "numerics/components/componentanalysis.h"
#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/memory.h"
#include "numerics/statistics/centring.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"
#include "ordination/axistest.h"
#include "ordination/matrices.h"

namespace ordination {

using num::TarrayD;
using num::TarrayDD;
using num::TarrayI;

namespace {

// Row k of the second block meets row order[k] of the first.
TarrayD permutedPercentages(const TarrayDD &first, const TarrayDD &secondTransposed, const TarrayI &order) {
    const TarrayDD products = num::product(secondTransposed, num::rowsInOrder(first, order));
    // The squared singular values are the eigenvalues of either product of the matrix with its
    // transpose, so the smaller is taken: 3 x 3 for a matrix of 3 x 8. The covariances' divisor is
    // left out, as it cancels in percentages.
    const bool wide = products.rows() <= products.columns();
    TarrayD squares;
    TarrayDD none;
    num::Context context;
    if (!num::eigenleading(wide ? num::rowProducts(products) : num::crossProducts(products), 0, squares, none,
                           context))
        return {};
    return num::percentages(squares);
}

TarrayD testShares(const std::array<TarrayDD, 2> &blocks, const TarrayD &percentages, int permutations,
                   num::Task &task) {
    constexpr double roundingError = 1e-10; // of a percentage
    const TarrayDD second = num::transposed(blocks[1]);
    TarrayI order = num::numbersUpTo(blocks[0].rows());
    return testAxes(
        permutations, percentages, roundingError, task,
        [&] {
            // Each shuffle goes on from the last order. A copy is returned, so a later shuffle
            // can't change an order still in use.
            num::shuffle(order, task.random(), 2);
            return order;
        },
        [&](const TarrayI &own) { return permutedPercentages(blocks[0], second, own); });
}

} // namespace

PartialLeastSquares analyseBlocks(TarrayDD data, const PlsOptions &options, num::Task &task) {
    const int p1 = options.firstBlock, p2 = data.columns() - p1, axes = std::min(p1, p2);
    if (!num::checkMemory(2.0 * data.columns() * p2, task)) return {};
    num::centre(data);
    TarrayD deviations = num::columnDeviations(data, TarrayD(data.columns()));
    if (options.correlation) {
        // A constant column has no reciprocal deviation to scale by.
        if (std::ranges::count(deviations, 0.0) > 0) {
            task.fail("Zero stdev in column");
            return {};
        }
        num::scaleColumns(data, reciprocals(deviations));
        // The columns now have unit variance, and PLScovar below must be measured against that.
        deviations = TarrayD(data.columns(), 1);
    }
    const std::array blocks{num::columnsFrom(data, 1, p1), num::columnsFrom(data, p1 + 1, p2)};

    PartialLeastSquares result;
    auto &[F1, F2] = result.loadings;
    TarrayD &D = result.singularValues;
    // Covariances, a row for each variable of block 1 and a column for each of block 2. With 5
    // rows of data the factor is 1/4.
    F1 = scaledColumns(num::crossProducts(blocks[0], blocks[1]), TarrayD(p2, 1.0 / (data.rows() - 1)));
    if (!num::svdcmp(F1, D, F2, task)) return {};
    // Both sets of vectors move along with their singular values. This must precede the cut to
    // `axes`, which keeps the first ones.
    num::selsort3(D, F2, F1);
    // The decomposition gives p2 values, but no more than the smaller block's size can differ from
    // 0: with blocks of 2 and 5, three are dropped.
    D.resize(axes);
    for (const int block : {0, 1}) {
        result.loadings[block] = num::columnsFrom(result.loadings[block], 1, axes);
        result.scores[block] = num::product(blocks[block], result.loadings[block]);
    }

    TarrayD squares = D;
    for (double &value : squares) value *= value;
    result.percentages = num::percentages(squares);
    const num::Values first = deviations.head(p1), second(deviations.begin() + p1, p2);
    // The divisor is the product of the blocks' total variances. For correlations of 2 and 3
    // variables it is 6; singular values 1.2 and 0.5 then give 100 * 1.69 / 6, about 28 percent.
    result.PLScovar = 100 * num::dot(D, D) / (num::dot(first, first) * num::dot(second, second));
    if (options.permutations > 0)
        result.p = testShares(blocks, result.percentages, options.permutations, task);
    return result;
}

} // namespace ordination
