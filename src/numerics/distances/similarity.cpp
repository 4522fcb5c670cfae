/*
 * Looks up an index in a constant table and makes its matrix, as distances or as similarities.
 * Small adapters give routines with different parameters the one signature that the table holds,
 * so indexMatrix can call them all alike. The mixed index is itself an entry: it splits the
 * columns by type, runs the index chosen for each type on its own columns, and averages the
 * results for each pair of rows. Messages and requests to stop travel through the context, and a
 * false return means that the matrix is unfinished.
 */
#include "numerics/distances/similarity.h"

#include "numerics/distances/distances.h"
#include "numerics/distances/pairs.h"
#include "numerics/distances/rowbits.h"
#include "numerics/partcontext.h"

#include <algorithm>
#include <utility>

namespace num {

namespace {

using enum SimilarityIndex;
using enum SimilarityOf;

// The routine is a template argument, not a parameter, so each instance is an ordinary function
// whose address fits the pointer in the table.
template <auto routine>
bool plain(const TarrayDD &data, TarrayDD &dist, const SimilaritySettings &, Context &context) {
    return routine(data, dist, context);
}

// Here two rows without a common known cell make the index fail; partDistances calls the same
// routines with GiveNaN instead.
template <auto routine>
bool strict(const TarrayDD &data, TarrayDD &dist, const SimilaritySettings &, Context &context) {
    return routine(data, dist, context, DisjointRows::Fail);
}

template <auto routine>
bool abundances(const TarrayDD &data, TarrayDD &dist, const SimilaritySettings &, Context &context) {
    return checkAbundances(data, context) && routine(data, dist, context);
}

// The settings are const, but they hold the generator by reference, so the simulation can still
// draw from it.
bool raupcrick(const TarrayDD &data, TarrayDD &dist, const SimilaritySettings &settings, Context &context) {
    return raupcrickdist(data, dist, settings.random, context);
}

constexpr auto Negative = SimilarityRule::Negative, OneMinus = SimilarityRule::OneMinus;

// Each index needs a row here, since entryOf takes for granted that its search succeeds. The last
// field must agree with the routine: OneMinus turns a distance of 0 into a similarity of 1,
// Negative leaves it 0.
constexpr SimilarityIndexEntry entries[] = {
    {Euclidean, "Euclidean", Measurements, plain<euclideandist>, Negative},
    {Gower, "Gower", Measurements, strict<gowerdist>, Negative},
    {Chord, "Chord", Taxa, plain<chorddist>, Negative},
    {Manhattan, "Manhattan", Measurements, plain<manhattandist>, Negative},
    {BrayCurtis, "Bray-Curtis", Taxa, abundances<braycurtisdist>, OneMinus},
    {Cosine, "Cosine", Taxa, plain<cosinedist>, OneMinus},
    {Morisita, "Morisita", Taxa, abundances<morisitadist>, OneMinus},
    {Horn, "Horn", Taxa, abundances<horndist>, OneMinus},
    {Mahalanobis, "Mahalanobis", Measurements, plain<mahalanobisdist>, Negative},
    {Correlation, "Correlation", Measurements, plain<correlationdist>, OneMinus},
    {Rho, "Rho", Measurements, plain<rhodist>, OneMinus},
    {Dice, "Dice", Taxa, plain<dicedist>, OneMinus},
    {Jaccard, "Jaccard", Taxa, plain<jaccarddist>, OneMinus},
    {Ochiai, "Ochiai", Taxa, plain<ochiaidist>, OneMinus},
    {Kulczynski, "Kulczynski", Taxa, plain<kulczynskidist>, OneMinus},
    {Simpson, "Simpson", Taxa, plain<simpsondist>, OneMinus},
    {RaupCrick, "Raup-Crick", Taxa, raupcrick, OneMinus},
    {Hamming, "Hamming/p-distance", Sequences, strict<hammingdist>, Negative},
    {JukesCantor, "Jukes-Cantor", Sequences, strict<jukescantordist>, Negative},
    {Kimura, "Kimura", Sequences, strict<kimuradist>, Negative},
    {TajimaNei, "Tajima-Nei", Sequences, strict<tajimaneidist>, Negative},
    {Tamura, "Tamura", Sequences, plain<tamuradist>, Negative},
    {Geographical, "Geographical distance", Measurements, plain<geodist>, Negative},
    {Mixed, "Mixed", Measurements, mixeddist, OneMinus},
    {UserSimilarity, "User-supplied similarity", Matrix, plain<usersim>, Negative},
    {UserDistance, "User-supplied distance", Matrix, plain<userdist>, Negative},
};

// Mixed is in none of these lists; as the index of a part it would make mixeddist call itself. A
// new choice whose table entry uses strict also needs a case in partDistances, or one disjoint
// pair of rows would drop the whole part.
constexpr SimilarityIndex continuousChoices[] = {
    Gower,   Chord,  BrayCurtis, Cosine,  Morisita,  Horn,    Correlation, Rho,    Dice,
    Jaccard, Ochiai, Kulczynski, Simpson, RaupCrick, Hamming, JukesCantor, Kimura, TajimaNei};
constexpr SimilarityIndex ordinalChoices[] = {Gower, Correlation, Rho, Hamming, Chord};
constexpr SimilarityIndex nominalChoices[] = {Hamming, JukesCantor, Kimura, TajimaNei};
constexpr SimilarityIndex binaryChoices[] = {Jaccard, Dice, Ochiai, Kulczynski, Simpson, RaupCrick, Hamming};

// As the index by itself, but two rows without a common known cell are no failure.
bool partDistances(SimilarityIndex id, const TarrayDD &part, TarrayDD &dist,
                   const SimilaritySettings &settings, Context &context) {
    switch (id) {
    case Gower:
        return gowerdist(part, dist, context, DisjointRows::GiveNaN);
    case Hamming:
        return hammingdist(part, dist, context, DisjointRows::GiveNaN);
    case JukesCantor:
        return jukescantordist(part, dist, context, DisjointRows::GiveNaN);
    case Kimura:
        return kimuradist(part, dist, context, DisjointRows::GiveNaN);
    case TajimaNei:
        return tajimaneidist(part, dist, context, DisjointRows::GiveNaN);
    default:
        return entryOf(id).distances(part, dist, settings, context);
    }
}

// Columns count from 1 but types from 0, so types must hold an entry for each column. The result
// has no columns when the type does not occur.
TarrayDD columnsOfType(const TarrayDD &data, const std::vector<ColumnType> &types, ColumnType type) {
    std::vector<int> columns;
    for (int k = 1; k <= data.columns(); ++k)
        if (types[k - 1] == type) columns.push_back(k);
    TarrayDD part(data.rows(), static_cast<int>(columns.size()));
    for (int i = 1; i <= data.rows(); ++i)
        for (int k = 1; k <= part.columns(); ++k) part[i][k] = data[i][columns[k - 1]];
    return part;
}

// The columns of one type, and the pairs of rows about which their index says something.
class MixedPart {
public:
    MixedPart(const TarrayDD &part, SimilarityIndex id)
        : weight(part.columns()),
          known(part, [](double x) { return !isMissing(x); }),
          present(part, isPresent),
          needsPresence(id == Jaccard || id == Dice || id == Ochiai || id == Kulczynski || id == Simpson) {}

    bool isKnownIn(int i, int j) const { return known.shared(i, known, j) > 0; }
    // For the indices that ignore shared absence, a cell present in one row and known in the other
    // is enough. Rows 1 0 and 0 0 are compared; rows 0 0 and 0 0 are not, although both are known.
    bool compares(int i, int j) const {
        return needsPresence ? present.shared(i, known, j) + present.shared(j, known, i) > 0
                             : isKnownIn(i, j);
    }

    int weight;

private:
    // These are bits of their own, not references to the part, which mixeddist discards after each
    // type.
    RowBits known, present;
    bool needsPresence;
};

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
    // Columns of type Other have no index to choose, and mixeddist leaves them out.
    return {};
}

bool indexMatrix(SimilarityIndex id, MatrixForm form, const TarrayDD &data, TarrayDD &result,
                 const SimilaritySettings &settings, Context &context) {
    const SimilarityIndexEntry &entry = entryOf(id);
    if (!entry.distances(data, result, settings, context)) return false;
    // Some routines do not give 0 here: the Dice distance of a row without any presence to itself
    // is 1. This has to come before the change to similarities, which then gives each row its full
    // similarity to itself.
    for (int i = 1; i <= result.rows(); ++i) result[i][i] = 0;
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
    Vector<TarrayD> sum; // only up to the diagonal, to save memory
    for (int i = 1; i <= n; ++i) sum.push_back(TarrayD(i));
    std::vector<MixedPart> counted;
    std::vector<std::string> reasons;
    for (const auto &[type, id] : parts) {
        const TarrayDD part = columnsOfType(data, settings.types, type);
        if (part.columns() == 0) continue;
        // A part gets a context of its own so that its message can be kept as a reason, while the
        // other parts may still make an index.
        PartContext partContext(context);
        TarrayDD distances;
        if (!partDistances(id, part, distances, settings, partContext)) {
            // A part also returns false on a request to stop, which must end the work and not
            // count as a failed index.
            if (context.stopAsked()) return false;
            reasons.push_back(std::string(entryOf(id).text)
                              + " has no part in the mixed index: " + partContext.message());
            continue;
        }
        const MixedPart &added = counted.emplace_back(part, id);
        // Pairs that the part can not compare are passed over, since the NaN of disjoint rows
        // would spoil the sum for good.
        for (int i = 1; i <= n; ++i)
            for (int j = 1; j <= i; ++j)
                if (added.compares(i, j)) sum[i][j] += added.weight * distances[i][j];
    }
    // With at least one part left the reasons are mere notices; with none left they are the
    // failure itself.
    for (const std::string &reason : reasons) counted.empty() ? context.fail(reason) : context.notice(reason);
    if (context.failed()) return false;
    dist = TarrayDD(n, n);
    for (int i = 1; i <= n; ++i)
        for (int j = 1; j <= i; ++j) {
            int weights = 0;
            // The same test as in the summing, so that a pair is divided by just the weights that
            // went into it. Three continuous columns at distance 0.2 and one binary column at 1
            // give (0.6 + 1) / 4 = 0.4; if the binary one is not compared, 0.6 / 3 = 0.2.
            for (const MixedPart &part : counted) weights += part.compares(i, j) ? part.weight : 0;
            const auto isKnown = [=](const MixedPart &part) { return part.isKnownIn(i, j); };
            // A weight of 0 has two causes: no common known cell in any counted part, which fails,
            // or shared absences alone, which do not. The diagonal is tested too, so a row with no
            // known cell fails even by itself.
            if (weights == 0 && std::ranges::none_of(counted, isKnown)) {
                context.fail("Matrix contains too many unknowns");
                return false;
            }
            // Where nothing but absences is known, the indices of presence give 1 by themselves too.
            dist[i][j] = weights > 0 ? sum[i][j] / weights : 1;
        }
    mirror(dist);
    return true;
}

} // namespace num
