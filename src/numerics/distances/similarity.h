// The similarity and distance indices that the windows offer, and the matrix of any of them.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"
#include "numerics/resampling/random.h"

#include <span>
#include <string_view>
#include <vector>

namespace num {

enum class SimilarityIndex {
    Euclidean,
    Gower,
    Chord,
    Manhattan,
    BrayCurtis,
    Cosine,
    Morisita,
    Horn,
    Mahalanobis,
    Correlation,
    Rho,
    Dice,
    Jaccard,
    Ochiai,
    Kulczynski,
    Simpson,
    RaupCrick,
    Hamming,
    JukesCantor,
    Kimura,
    TajimaNei,
    Tamura,
    Geographical,
    Mixed,
    UserSimilarity,
    UserDistance
};

enum class ColumnType { Continuous, Ordinal, Nominal, Binary, Other };

// What the mixed index uses for the columns of each type.
struct MixedIndices {
    SimilarityIndex continuous = SimilarityIndex::Gower;
    SimilarityIndex ordinal = SimilarityIndex::Gower;
    SimilarityIndex nominal = SimilarityIndex::Hamming;
    SimilarityIndex binary = SimilarityIndex::Jaccard;
};

// What some indices need beside the data.
struct SimilaritySettings {
    Random &random;                // Raup-Crick simulates
    std::vector<ColumnType> types; // of each column, for the mixed index
    MixedIndices mixed;
};

// How similarities are made from distances d.
enum class SimilarityRule { Negative, OneMinus }; // -d, 1 - d

// What an index compares: taxa by their abundance or presence, an aligned sequence by its bases.
enum class SimilarityOf { Measurements, Taxa, Sequences, Matrix };

struct SimilarityIndexEntry {
    SimilarityIndex id;
    std::string_view text;
    SimilarityOf kind;
    bool (*distances)(const TarrayDD &data, TarrayDD &dist, const SimilaritySettings &, Context &);
    SimilarityRule rule;
};

// All indices, in the order in which windows list them; most windows leave some out.
std::span<const SimilarityIndexEntry> similarityIndices();
const SimilarityIndexEntry &entryOf(SimilarityIndex id);

// Those that the mixed index offers for a type of columns.
std::span<const SimilarityIndex> mixedChoices(ColumnType type);

enum class MatrixForm { Distance, Similarity };

// Makes result the square matrix of an index between the rows of the data. False when that fails or
// the context asks to stop; the result is then not to be used.
bool indexMatrix(SimilarityIndex id, MatrixForm form, const TarrayDD &data, TarrayDD &result,
                 const SimilaritySettings &settings, Context &context);

// The mean of the distances that each type of columns gives, weighted by the numbers of columns. A type
// whose index fails is left out; so it is for a pair of rows without a common known cell of that type, or
// without any presence when the index ignores shared absence (Gower 1971).
bool mixeddist(const TarrayDD &data, TarrayDD &dist, const SimilaritySettings &settings, Context &context);

} // namespace num
