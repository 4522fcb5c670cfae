#include "numerics/similarity.h"

#include "numerics/distances.h"

#include <algorithm>
#include <utility>

namespace num {

namespace {

using enum SimilarityIndex;

template <auto routine>
bool plain(const TarrayDD &data, TarrayDD &dist, const SimilaritySettings &, Context &context) {
    return routine(data, dist, context);
}

bool raupcrick(const TarrayDD &data, TarrayDD &dist, const SimilaritySettings &settings, Context &context) {
    return raupcrickdist(data, dist, settings.random, context);
}

constexpr auto Negative = SimilarityRule::Negative, OneMinus = SimilarityRule::OneMinus;

constexpr SimilarityIndexEntry entries[] = {
    {Euclidean, "Euclidean", plain<euclideandist>, Negative},
    {Gower, "Gower", plain<gowerdist>, Negative},
    {Chord, "Chord", plain<chorddist>, Negative},
    {Manhattan, "Manhattan", plain<manhattandist>, Negative},
    {BrayCurtis, "Bray-Curtis", plain<braycurtisdist>, OneMinus},
    {Cosine, "Cosine", plain<cosinedist>, OneMinus},
    {Morisita, "Morisita", plain<morisitadist>, OneMinus},
    {Horn, "Horn", plain<horndist>, OneMinus},
    {Mahalanobis, "Mahalanobis", plain<mahalanobisdist>, Negative},
    {Correlation, "Correlation", plain<correlationdist>, OneMinus},
    {Rho, "Rho", plain<rhodist>, OneMinus},
    {Dice, "Dice", plain<dicedist>, OneMinus},
    {Jaccard, "Jaccard", plain<jaccarddist>, OneMinus},
    {Ochiai, "Ochiai", plain<ochiaidist>, OneMinus},
    {Kulczynski, "Kulczynski", plain<kulczynskidist>, OneMinus},
    {Simpson, "Simpson", plain<simpsondist>, OneMinus},
    {RaupCrick, "Raup-Crick", raupcrick, OneMinus},
    {Hamming, "Hamming/p-distance", plain<hammingdist>, Negative},
    {JukesCantor, "Jukes-Cantor", plain<jukescantordist>, Negative},
    {Kimura, "Kimura", plain<kimuradist>, Negative},
    {TajimaNei, "Tajima-Nei", plain<tajimaneidist>, Negative},
    {Tamura, "Tamura", plain<tamuradist>, Negative},
    {Geographical, "Geographical distance", plain<geodist>, Negative},
    {Mixed, "Mixed", mixeddist, OneMinus},
    {UserSimilarity, "User-supplied similarity", plain<usersim>, Negative},
    {UserDistance, "User-supplied distance", plain<userdist>, Negative},
};

constexpr SimilarityIndex continuousChoices[] = {
    Gower,   Chord,  BrayCurtis, Cosine,  Morisita,  Horn,    Correlation, Rho,    Dice,
    Jaccard, Ochiai, Kulczynski, Simpson, RaupCrick, Hamming, JukesCantor, Kimura, TajimaNei};
constexpr SimilarityIndex ordinalChoices[] = {Gower, Correlation, Rho, Hamming, Chord};
constexpr SimilarityIndex nominalChoices[] = {Hamming, JukesCantor, Kimura, TajimaNei};
constexpr SimilarityIndex binaryChoices[] = {Jaccard, Dice, Ochiai, Kulczynski, Simpson, RaupCrick, Hamming};

// Keeps the failure of one type of columns from the caller.
class PartContext : public Context {
public:
    explicit PartContext(const Context &whole) : whole(whole) {}
    bool stopAsked() const override { return whole.stopAsked(); }

private:
    const Context &whole;
};

TarrayDD columnsOfType(const TarrayDD &data, const std::vector<ColumnType> &types, ColumnType type) {
    std::vector<int> columns;
    for (int k = 1; k <= data.columns(); ++k)
        if (types[k - 1] == type) columns.push_back(k);
    TarrayDD part(data.rows(), static_cast<int>(columns.size()));
    for (int i = 1; i <= data.rows(); ++i)
        for (int k = 1; k <= part.columns(); ++k) part[i][k] = data[i][columns[k - 1]];
    return part;
}

} // namespace

std::span<const SimilarityIndexEntry> similarityIndices() { return entries; }

const SimilarityIndexEntry &entryOf(SimilarityIndex id) {
    return *std::find_if(std::begin(entries), std::end(entries),
                         [id](const SimilarityIndexEntry &entry) { return entry.id == id; });
}

std::span<const SimilarityIndex> mixedChoices(ColumnType type) {
    switch (type) {
    case ColumnType::Continuous:
        return continuousChoices;
    case ColumnType::Ordinal:
        return ordinalChoices;
    case ColumnType::Nominal:
        return nominalChoices;
    case ColumnType::Binary:
        return binaryChoices;
    case ColumnType::Other:
        break;
    }
    return {};
}

bool indexMatrix(SimilarityIndex id, MatrixForm form, const TarrayDD &data, TarrayDD &result,
                 const SimilaritySettings &settings, Context &context) {
    const SimilarityIndexEntry &entry = entryOf(id);
    if (!entry.distances(data, result, settings, context)) return false;
    if (form == MatrixForm::Similarity) {
        const double same = entry.rule == OneMinus ? 1 : 0;
        for (int i = 1; i <= result.rows(); ++i)
            for (double &value : result[i]) value = same - value;
    }
    return true;
}

bool mixeddist(const TarrayDD &data, TarrayDD &dist, const SimilaritySettings &settings, Context &context) {
    const int n = data.rows();
    const std::pair<ColumnType, SimilarityIndex> parts[] = {
        {ColumnType::Continuous, settings.mixed.continuous},
        {ColumnType::Ordinal, settings.mixed.ordinal},
        {ColumnType::Nominal, settings.mixed.nominal},
        {ColumnType::Binary, settings.mixed.binary}};
    TarrayDD sum(n, n), distances;
    double weights = 0;
    for (const auto &[type, id] : parts) {
        const TarrayDD part = columnsOfType(data, settings.types, type);
        if (part.columns() == 0) continue;
        PartContext partContext(context);
        if (!entryOf(id).distances(part, distances, settings, partContext)) {
            if (context.stopAsked()) return false;
            continue;
        }
        weights += part.columns();
        for (int i = 1; i <= n; ++i)
            for (int j = 1; j <= n; ++j) sum[i][j] += part.columns() * distances[i][j];
    }
    if (weights == 0) {
        context.fail("Matrix contains too many unknowns");
        return false;
    }
    for (int i = 1; i <= n; ++i)
        for (double &value : sum[i]) value /= weights;
    dist = std::move(sum);
    return true;
}

} // namespace num
