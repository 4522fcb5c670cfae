#include "numerics/distances/similarity.h"

#include "numerics/distances/distances.h"
#include "testdata.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace num;

namespace {

constexpr double none = missing;

struct Result {
    bool ok;
    TarrayDD matrix;
    std::string message;
};

Result compute(SimilarityIndex id, const TarrayDD &data, MatrixForm form = MatrixForm::Distance,
               std::vector<ColumnType> types = {}, MixedIndices mixed = {}) {
    Random random;
    Context context;
    Result result;
    result.ok = indexMatrix(id, form, data, result.matrix, {random, std::move(types), mixed}, context);
    result.message = context.message();
    return result;
}

const SimilarityIndexEntry &entry(std::string_view text) {
    for (const auto &entry : similarityIndices())
        if (entry.text == text) return entry;
    throw std::invalid_argument(std::string(text));
}

// The distances below the diagonal, column by column, as R lists them.
void expectDistances(std::string_view index, const TarrayDD &data, const std::vector<double> &expected) {
    SCOPED_TRACE(index);
    const Result result = compute(entry(index).id, data);
    ASSERT_TRUE(result.ok) << result.message;
    std::size_t next = 0;
    for (int j = 1; j <= data.rows(); ++j)
        for (int i = j + 1; i <= data.rows(); ++i, ++next) {
            EXPECT_NEAR(result.matrix[i][j], expected.at(next), 2e-8 * std::max(1.0, expected[next]))
                << i << " " << j;
            EXPECT_EQ(result.matrix[j][i], result.matrix[i][j]);
        }
}

TEST(Similarity, MatchesR) {
    const TarrayDD counts{
        {5, 0, 3, 12, 1}, {2, 4, 0, 7, 0}, {0, 1, 9, 3, 3}, {1, 1, 0, 0, 8}, {4, 0, 6, 10, 2}};
    const std::pair<const char *, std::vector<double>> expected[] = {
        {"Euclidean",
         {7.74596669, 12.1243557, 14.7986486, 3.87298335, 10.9087121, 11.0905365, 8.30662386, 10.7703296,
          8.71779789, 13.4907376}},
        {"Manhattan", {16, 23, 27, 7, 21, 19, 17, 18, 16, 26}},
        {"Gower",
         {0.495, 0.583333333, 0.651666667, 0.165, 0.571666667, 0.506666667, 0.513333333, 0.415, 0.418333333,
          0.62}},
        {"Chord",
         {0.555305779, 1.00667059, 1.32694855, 0.291605172, 1.18240041, 1.34988085, 0.70454324, 1.17666586,
          0.747560443, 1.26719838}},
        {"Bray-Curtis",
         {0.470588235, 0.621621622, 0.870967742, 0.162790698, 0.724137931, 0.826086957, 0.485714286,
          0.692307692, 0.421052632, 0.8125}},
        {"Morisita",
         {0.154185893, 0.506783506, 0.883844616, 0.0488445108, 0.699108899, 0.913592556, 0.253413655,
          0.702558001, 0.282738634, 0.814908295}},
        {"Cosine",
         {0.154182254, 0.506692839, 0.88039623, 0.0425167881, 0.699035367, 0.911089155, 0.248190588,
          0.692271273, 0.279423308, 0.802895868}},
        {"Correlation",
         {0.303081544, 1.01802721, 1.44872076, 0.0779745297, 1.40052243, 1.49702673, 0.544350236, 1.14774378,
          0.635342368, 1.45990854}},
        {"Rho",
         {0.640907577, 0.948701082, 1.5797509, 0.1, 1.39473684, 1.35147975, 0.79480433, 1.45962736,
          0.538309742, 1.79056942}},
        {"Horn",
         {0.261970311, 0.347886923, 0.700255389, 0.0273437793, 0.568297716, 0.719833242, 0.335792466,
          0.547903661, 0.208051728, 0.622333309}},
        {"Dice",
         {0.428571429, 0.25, 0.428571429, 0, 0.428571429, 0.333333333, 0.428571429, 0.428571429, 0.25,
          0.428571429}},
        {"Jaccard", {0.6, 0.4, 0.6, 0, 0.6, 0.5, 0.6, 0.6, 0.4, 0.6}},
        {"Ochiai",
         {0.422649731, 0.25, 0.422649731, 0, 0.422649731, 0.333333333, 0.422649731, 0.422649731, 0.25,
          0.422649731}},
        {"Kulczynski",
         {0.416666667, 0.25, 0.416666667, 0, 0.416666667, 0.333333333, 0.416666667, 0.416666667, 0.25,
          0.416666667}},
        {"Simpson",
         {0.333333333, 0.25, 0.333333333, 0, 0.333333333, 0.333333333, 0.333333333, 0.333333333, 0.25,
          0.333333333}},
    };
    for (const auto &[index, distances] : expected) expectDistances(index, counts, distances);

    // A column without known cells changes none of them that are not averages over the columns.
    TarrayDD wider(5, 6);
    for (int i = 1; i <= 5; ++i) {
        for (int k = 1; k <= 5; ++k) wider[i][k] = counts[i][k];
        wider[i][6] = none;
    }
    for (const auto &[index, distances] : expected) {
        const std::string_view text = index;
        if (text != "Euclidean" && text != "Manhattan") expectDistances(index, wider, distances);
    }
}

TEST(Similarity, MahalanobisMatchesR) {
    TarrayDD iris{{5.1, 3.5, 1.4, 0.2}, {4.7, 3.2, 1.6, 0.2}, {7.0, 3.2, 4.7, 1.4}, {5.2, 2.7, 3.9, 1.4},
                  {6.3, 3.3, 6.0, 2.5}, {6.0, 2.2, 5.0, 1.5}, {5.9, 3.0, 5.1, 1.8}, {6.8, 2.8, 4.8, 1.4}};
    const TarrayDD dist = compute(SimilarityIndex::Mahalanobis, iris).matrix;
    EXPECT_NEAR(dist[2][1], 1.03038579, 1e-8);
    EXPECT_NEAR(dist[3][1], 1.25962406, 1e-8);
    EXPECT_NEAR(dist[4][1], 1.25580768, 1e-8);
    EXPECT_NEAR(dist[8][7], 1.48363318, 1e-8);

    // Uncorrelated columns of variance 4/3, one cell unknown: sqrt((2^2 / (4/3)) / 1).
    const TarrayDD square{{1, 1}, {1, -1}, {-1, 1}, {-1, -1}, {none, 0}};
    const TarrayDD partial = compute(SimilarityIndex::Mahalanobis, square).matrix;
    EXPECT_NEAR(partial[5][1], 1, 1e-12);
    EXPECT_NEAR(partial[2][1], std::sqrt(2), 1e-12);

    // A pair has the covariances of the columns known in both rows.
    TarrayDD gaps = testMatrix("iris.txt", 4);
    gaps[75][4] = gaps[120][1] = gaps[120][3] = none;
    const TarrayDD ofCommon = compute(SimilarityIndex::Mahalanobis, gaps).matrix;
    EXPECT_NEAR(ofCommon[75][1], 1.154328251130, 1e-9);
    EXPECT_NEAR(ofCommon[120][1], 2.159044853094, 1e-9);
    EXPECT_NEAR(ofCommon[75][120], 1.605997123869, 1e-9);

    // Percentages add up to 100: their covariance matrix is singular whatever the rounding.
    TarrayDD percentages(40, 5);
    Random random;
    for (int i = 1; i <= 40; ++i) {
        double total = 0;
        for (double &x : percentages[i]) total += x = random.ran1();
        for (double &x : percentages[i]) x *= 100 / total;
    }
    // That of as many columns as rows is too; the rounding of these hides it well.
    const TarrayDD fewRows{{86.8, 17.9, 73.8}, {92.6, 25.6, 88.9}, {81.2, 10.1, 89}};
    for (const TarrayDD &data : {percentages, fewRows})
        EXPECT_EQ(compute(SimilarityIndex::Mahalanobis, data).message,
                  "Error in Gauss - ill conditioned matrix");
}

TarrayDD sequences(const std::vector<std::string> &texts) {
    TarrayDD data(static_cast<int>(texts.size()), static_cast<int>(texts[0].size()));
    for (int i = 1; i <= data.rows(); ++i)
        for (int k = 1; k <= data.columns(); ++k) {
            const std::size_t code = std::string_view("ATCG").find(texts[i - 1][k - 1]);
            data[i][k] = code == std::string_view::npos ? none : code + 1;
        }
    return data;
}

TEST(Similarity, SequencesMatchR) {
    const TarrayDD data =
        sequences({"ATCGGATTACCGATCCGTAAGGCT", "ATCGAATTACTGATCCGTACGGCT", "ACCGGATTATCGAACCGTAAGGTT"});
    expectDistances("Hamming/p-distance", data, {0.125, 0.166666667, 0.291666667});
    expectDistances("Jukes-Cantor", data, {0.136741168, 0.188485821, 0.369357364});
    expectDistances("Kimura", data, {0.13856027, 0.194173087, 0.392153979});
    expectDistances("Tamura", data, {0.138578027, 0.194217979, 0.392965731});
    expectDistances("Tajima-Nei", data, {0.14140935, 0.206075421, 0.421284974});
    expectDistances("Hamming/p-distance", sequences({"AT-C", "AGC-"}), {0.5});
}

TEST(Similarity, LeavesOutUnknownCells) {
    const TarrayDD data{{1, 2, none}, {1, 4, 5}};
    expectDistances("Euclidean", data, {std::sqrt(6)});
    expectDistances("Manhattan", data, {3});
    expectDistances("Gower", data, {0.5});
    expectDistances("Bray-Curtis", data, {0.25});
    expectDistances("Jaccard", data, {0});
    // The three common cells are (3, 1, 5) and (1, 2, 6).
    const TarrayDD counts{{3, 1, none, 5, 0}, {1, 2, 9, 6, none}};
    expectDistances("Correlation", counts, {1 - 8 / std::sqrt(8.0 * 14)});
    expectDistances("Rho", {{1, 2, 3, 4, 100}, {none, 2, 3, 4, 100}}, {0});
    expectDistances("Rho", counts, {0.5});
    expectDistances("Morisita", counts, {1 - 2 * 35 / ((35 / 81.0 + 41 / 81.0) * 9 * 9)});
    const auto entropy = [](double x) { return x * std::log(x); };
    const double overlap =
        entropy(4) + entropy(3) + entropy(11) - entropy(3) - entropy(5) - entropy(2) - entropy(6);
    expectDistances("Horn", counts, {1 - overlap / (entropy(18) - 2 * entropy(9))});
}

TEST(Similarity, DegenerateRows) {
    const TarrayDD data{{3, 1, 4, 1}, {3, 1, 4, 1}, {0, 0, 0, 0}, {0, 0, 0, 0}, {2, 2, 2, 2}};
    for (const auto &entry : similarityIndices()) {
        if (entry.id >= SimilarityIndex::JukesCantor || entry.id == SimilarityIndex::Mahalanobis
            || entry.id == SimilarityIndex::RaupCrick)
            continue;
        SCOPED_TRACE(entry.text);
        const TarrayDD dist = compute(entry.id, data).matrix;
        EXPECT_EQ(dist[1][2], 0);
        for (int i = 1; i <= 5; ++i) EXPECT_EQ(dist[i][i], 0) << i;
        const bool absolute = entry.rule == SimilarityRule::Negative && entry.id != SimilarityIndex::Chord;
        EXPECT_EQ(dist[3][4], absolute || entry.id == SimilarityIndex::BrayCurtis ? 0 : 1);
    }
    EXPECT_EQ(compute(SimilarityIndex::Correlation, data).matrix[5][1], 1);
    EXPECT_EQ(compute(SimilarityIndex::Horn, {{0.2, 0.3, 0.5}, {0.2, 0.3, 0.5}}).matrix[1][2], 0);
    EXPECT_EQ(compute(SimilarityIndex::Morisita, {{10, 20, 70}, {10, 20, none}}).matrix[1][2], 0);
    EXPECT_EQ(compute(SimilarityIndex::Chord, {{1, none}, {none, 1}}).matrix[1][2], 1);
}

TEST(Similarity, TellsWhatMakesAnIndexUndefined) {
    const char *noCommon = "Matrix contains pairs of rows with no common known values";
    const char *blanks =
        "Matrix contains pairs of rows with no common known values. An empty cell is unknown, not 0";
    const char *unequalDiagonal = "User-supplied similarities must have their highest value, the same for "
                                  "all rows, on the diagonal";
    const TarrayDD disjoint{{1, none}, {none, 2}};
    const struct {
        SimilarityIndex id;
        TarrayDD data;
        const char *message;
    } cases[] = {
        {SimilarityIndex::Euclidean, disjoint, blanks},
        {SimilarityIndex::Manhattan, disjoint, blanks},
        {SimilarityIndex::Gower, disjoint, blanks},
        {SimilarityIndex::Mahalanobis, disjoint, blanks},
        {SimilarityIndex::Kimura, disjoint, noCommon},
        {SimilarityIndex::Tamura, disjoint, noCommon},
        {SimilarityIndex::JukesCantor, sequences({"AAAA", "ATTT"}),
         "Undefined Jukes-Cantor distance (p>0.75)"},
        {SimilarityIndex::TajimaNei, {{1, 5}, {1, 2}}, "Matrix contains unknown sequence codes"},
        {SimilarityIndex::TajimaNei, sequences({"ATCC", "ATCC"}),
         "Matrix contains row with missing nucleotides"},
        {SimilarityIndex::TajimaNei, sequences({"ATCG", "GCTA"}), "Undefined Tajima-Nei distance (p/b>1)"},
        {SimilarityIndex::Tamura, sequences({"ATAT", "ATTT"}),
         "No C or G in data - Tamura can not be computed"},
        // A third of transitions and one of transversions leave exactly nothing to take the logarithm of.
        {SimilarityIndex::Kimura, sequences({"ATC", "GAC"}),
         "Undefined Kimura distance (too many differences)"},
        {SimilarityIndex::Tamura, sequences({"ATC", "GAC"}),
         "Undefined Tamura distance (too many differences)"},
        {SimilarityIndex::UserDistance,
         {{0, 1}, {1, 1}},
         "User-supplied distances must be 0 on the diagonal"},
        {SimilarityIndex::UserSimilarity, {{5, 2}, {2, 4}}, unequalDiagonal},
        {SimilarityIndex::UserSimilarity, {{5, 6}, {6, 5}}, unequalDiagonal},
        {SimilarityIndex::UserDistance,
         {{0, 1}, {1, 0}, {2, 2}},
         "User-supplied matrix must have as many columns as rows"},
        {SimilarityIndex::UserSimilarity,
         {{1, none}, {none, 1}},
         "User-supplied matrix can not contain unknown values"},
        {SimilarityIndex::Geographical,
         {{1, 2}, {3, none}},
         "Latitudes and longitudes can not contain unknown values"},
        {SimilarityIndex::Geographical,
         {{130, 60}, {5, 60}},
         "Latitudes lie between -90 and 90, and are read from the first column"},
    };
    for (const auto &[id, data, message] : cases) {
        const Result result = compute(id, data);
        EXPECT_FALSE(result.ok);
        EXPECT_EQ(result.message, message);
    }
}

TEST(Similarity, GeographicalDistance) {
    const auto degrees = [](double d, double minutes, double seconds) {
        return d + minutes / 60 + seconds / 3600;
    };
    const TarrayDD data{{-degrees(37, 57, 3.72030), degrees(144, 25, 29.52440)},
                        {-degrees(37, 39, 10.15610), degrees(143, 55, 35.38390)},
                        {0, 0},
                        {0, 1}};
    const TarrayDD dist = compute(SimilarityIndex::Geographical, data).matrix;
    EXPECT_NEAR(dist[1][2], 54972.271, 1e-3);
    EXPECT_NEAR(dist[3][4], 111319.491, 1e-3);
    EXPECT_EQ(dist[1][1], 0);
    EXPECT_FALSE(compute(SimilarityIndex::Geographical, {{0, 0}, {0.5, 179.9}}).ok);
}

TEST(Similarity, UserMatricesMayBeFollowedByFurtherColumns) {
    const TarrayDD data{{1, 0.25, none}, {0.25, 1, 7}};
    EXPECT_EQ(compute(SimilarityIndex::UserSimilarity, data).matrix, (TarrayDD{{0, 0.75}, {0.75, 0}}));
    EXPECT_EQ(compute(SimilarityIndex::UserSimilarity, data, MatrixForm::Similarity).matrix,
              (TarrayDD{{0, -0.75}, {-0.75, 0}}));
    EXPECT_EQ(compute(SimilarityIndex::UserDistance, {{0, 3, none}, {3, 0, 7}}).matrix,
              (TarrayDD{{0, 3}, {3, 0}}));
    EXPECT_EQ(compute(SimilarityIndex::Jaccard, {{1, 1}, {1, 0}}, MatrixForm::Similarity).matrix,
              (TarrayDD{{1, 0.5}, {0.5, 1}}));
}

TEST(Similarity, RaupCrickComparesWithRandomRows) {
    // Two columns of equal frequency, one in each row: a random pair shares its column half of the time.
    const TarrayDD dist = compute(SimilarityIndex::RaupCrick, {{1, 0}, {0, 1}, {1, 0}, {0, 1}}).matrix;
    EXPECT_EQ(dist[1][1], 0);
    EXPECT_NEAR(dist[2][1], 0.75, 0.025); // no shared column: ties with half of the pairs
    EXPECT_NEAR(dist[3][1], 0.25, 0.025);
    EXPECT_EQ(compute(SimilarityIndex::RaupCrick, {{0, 0}, {0, 0}}).matrix[1][2], 0.5);
}

TEST(Similarity, MixedWeighsTheTypesByTheirColumns) {
    using enum ColumnType;
    const TarrayDD data{{1, 1, 0, 3, 2}, {3, 1, 1, 2, 2}, {2, 0, 1, 2, 9}};
    const std::vector<ColumnType> types{Continuous, Binary, Binary, Nominal, Other};
    // Gower (1, 0.5, 0.5), Jaccard (0.5, 1, 0.5), Hamming (1, 1, 0) for the rows 12, 13, 23.
    const TarrayDD dist = compute(SimilarityIndex::Mixed, data, MatrixForm::Distance, types).matrix;
    EXPECT_DOUBLE_EQ(dist[1][2], 3 / 4.0);
    EXPECT_DOUBLE_EQ(dist[1][3], 3.5 / 4);
    EXPECT_DOUBLE_EQ(dist[2][3], 1.5 / 4);

    // The first row has no continuous and no nominal cell; the other two keep theirs.
    const TarrayDD gaps{{none, 1, none}, {2, 1, 1}, {4, 1, 2}};
    const TarrayDD partly =
        compute(SimilarityIndex::Mixed, gaps, MatrixForm::Distance, {Continuous, Binary, Nominal}).matrix;
    EXPECT_EQ(partly[1][2], 0);
    EXPECT_DOUBLE_EQ(partly[2][3], 2 / 3.0);

    const TarrayDD unknown{{none, 1}, {2, 0}};
    EXPECT_EQ(
        compute(SimilarityIndex::Mixed, unknown, MatrixForm::Distance, {Continuous, Binary}).matrix[1][2], 1);
    EXPECT_EQ(compute(SimilarityIndex::Mixed, unknown, MatrixForm::Distance, {Continuous, Other}).message,
              "Matrix contains too many unknowns");
}

TEST(Similarity, MixedLeavesOutSharedAbsence) {
    using enum ColumnType;
    const TarrayDD data{{5, 0}, {5, 0}, {6, 1}, {9, 1}, {7, 0}};
    const TarrayDD dist =
        compute(SimilarityIndex::Mixed, data, MatrixForm::Distance, {Continuous, Binary}).matrix;
    // R's cluster::daisy with an asymmetric binary column.
    EXPECT_EQ(TarrayD(dist[1]), (TarrayD{0, 0, 0.625, 1, 0.5}));
    EXPECT_EQ(dist[3][4], 0.375);
    // Without another type the index stands as it is.
    EXPECT_EQ(compute(SimilarityIndex::Mixed, data, MatrixForm::Distance, {Other, Binary}).matrix[1][2], 1);
}

TEST(Similarity, TellsDistancesAndSimilaritiesFromVariables) {
    EXPECT_TRUE(areDistances({{0, 3, 5}, {3, 0, 4}, {5, 4, 0}}));
    // As R prints it: each column with its own decimals.
    EXPECT_TRUE(areDistances({{0, 0.123457, 5.1}, {0.1234568, 0, 4}, {5.1, 4, 0}}));
    const TarrayDD others[] = {
        {{1, 0.3, 0.5}, {0.3, 1, 0.4}, {0.5, 0.4, 1}}, // correlations
        {{0, 3, 5}, {2, 0, 4}, {5, 4, 0}},
        {{0, 3, 5, 1}, {3, 0, 4, 1}, {5, 4, 0, 1}},
        {{0, none, none}, {3, 0, none}, {5, 4, 0}}, // which the index for them refuses
        {{0, -3, 5}, {-3, 0, 4}, {5, 4, 0}},
        {{0, 0, 0}, {0, 0, 0}, {0, 0, 0}}, // taxa that were not found
        {{0, 7}, {7, 0}},                  // two samples with a taxon each
    };
    for (const TarrayDD &table : others) {
        EXPECT_FALSE(areDistances(table));
        EXPECT_EQ(areSimilarities(table), &table == others);
    }
    EXPECT_TRUE(areSimilarities({{100, 30, 0}, {30, 100, 4}, {0, 4, 100}})); // percent
    EXPECT_FALSE(areSimilarities({{2, 3, 5}, {3, 2, 4}, {5, 4, 2}}));
}

} // namespace
