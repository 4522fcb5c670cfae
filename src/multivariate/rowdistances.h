// The distances between the rows of a selection, or between some of them, as the trees and tests need them.
#pragma once

#include "numerics/distances/chosenindex.h"

#include <optional>

namespace multivariate {

bool isUserSupplied(num::SimilarityIndex id);

num::TarrayI rowsOfGroups(const num::TarrayI &groupnums, std::initializer_list<int> groups); // ascending

// Finite and symmetric: of a user's matrix the part below the diagonal counts. When the index fails,
// `failure` follows its own message.
std::optional<num::TarrayDD> rowDistances(const num::TarrayDD &data, const num::ChosenIndex &index,
                                          num::Random &random, num::Context &context,
                                          std::string_view failure = {});

// The distances as if only these rows were selected; of a user's matrix, their square block.
std::optional<num::TarrayDD> subsetDistances(const num::TarrayDD &data, const num::TarrayI &rows,
                                             const num::ChosenIndex &index, num::Random &random,
                                             num::Context &context);

void squareElements(num::TarrayDD &distances);

} // namespace multivariate
