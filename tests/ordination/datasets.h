#pragma once

#include "numerics/distances/similarity.h"
#include "numerics/matrix_matchers.h"
#include "numerics/subarrays.h"
#include "ordination/axes.h"
#include "ordination/matrices.h"
#include "testdata.h"

#include <cmath>

inline num::TarrayDD dune() { return testMatrix("dune.txt", 30); }
inline num::TarrayDD mites() { return columnsFrom(testMatrix("mites.txt", 36), 2, 35); }
inline num::TarrayD waterContent() { return testColumn("mites.txt", 1); } // where the mites were found
inline num::TarrayDD lichens() { return columnsFrom(testMatrix("lichens.txt", 47), 4, 44); }

inline num::TarrayDD distancesOf(const num::TarrayDD &data,
                                 num::SimilarityIndex index = num::SimilarityIndex::Euclidean) {
    num::Random random;
    num::Context context;
    num::TarrayDD distances;
    EXPECT_TRUE(
        num::indexMatrix(index, num::MatrixForm::Distance, data, distances, {random, {}, {}}, context));
    return distances;
}

inline num::TarrayDD times(const num::TarrayDD &a, double factor) {
    return ordination::scaledColumns(a, num::TarrayD(a.columns(), factor));
}

// The first values without their signs, which are free for an axis.
inline void expectSizes(num::Values values, const num::TarrayD &expected, double tolerance) {
    num::TarrayD sizes(values.head(expected.size()));
    for (double &size : sizes) size = std::abs(size);
    expectNear(sizes, expected, tolerance);
}
