#include "multivariate/rowdistances.h"

#include "numerics/distances/pairs.h"
#include "numerics/memory.h"
#include "numerics/partcontext.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"

namespace multivariate {

bool isUserSupplied(num::SimilarityIndex id) {
    return id == num::SimilarityIndex::UserSimilarity || id == num::SimilarityIndex::UserDistance;
}

num::TarrayI rowsOfGroups(const num::TarrayI &groupnums, std::initializer_list<int> groups) {
    num::TarrayI rows;
    for (int row = 1; row <= groupnums.size(); ++row)
        if (std::ranges::count(groups, groupnums[row]) > 0) rows.push_back(row);
    return rows;
}

std::optional<num::TarrayDD> rowDistances(const num::TarrayDD &data, const num::ChosenIndex &index,
                                          num::Random &random, num::Context &context,
                                          std::string_view failure) {
    constexpr double copies = 3; // that ranking or clustering takes at most
    if (!num::checkMemory(copies * data.rows() * data.rows(), context)) return std::nullopt;

    num::PartContext part(context);
    num::TarrayDD distances;
    if (index.matrix(num::MatrixForm::Distance, data, distances, random, part)
        && num::allFinite(num::allValues(distances))) {
        if (isUserSupplied(index.id)) num::mirror(distances);
        context.takeNotices(part);
        return distances;
    }
    if (context.stopAsked()) return std::nullopt;
    if (failure.empty()) {
        context.fail(part.failed() ? part.message() : "Error in distance computation");
    } else {
        if (part.failed()) context.notice(part.message());
        context.fail(failure);
    }
    return std::nullopt;
}

std::optional<num::TarrayDD> subsetDistances(const num::TarrayDD &data, const num::TarrayI &rows,
                                             const num::ChosenIndex &index, num::Random &random,
                                             num::Context &context) {
    if (!isUserSupplied(index.id)) return rowDistances(num::rowsInOrder(data, rows), index, random, context);
    if (data.columns() < data.rows()) return rowDistances(data, index, random, context); // which refuses it

    num::TarrayDD block(rows.size(), rows.size());
    for (int i = 1; i <= rows.size(); ++i)
        for (int j = 1; j <= rows.size(); ++j) block[i][j] = data[rows[i]][rows[j]];
    return rowDistances(block, index, random, context);
}

void squareElements(num::TarrayDD &distances) {
    for (int i = 1; i <= distances.rows(); ++i)
        for (double &d : distances[i]) d *= d;
}

} // namespace multivariate
