/*
 * Turns the selection into a Mosaic and draws it with the chosen spacing and annotation. read
 * takes either two columns, whose rows become tiles and whose columns become strips, or one column
 * of counts with two or three groups, which groupedcounts spreads over blocks, strips and tiles.
 * Either way negative counts are refused and unknown ones become zero.
 */
#include "plots/mosaicform.h"

#include "document/wording.h"
#include "numerics/vectors.h"
#include "windows/unfitselection.h"

namespace plots {

TmosaicForm::TmosaicForm() : PlotWindow("Mosaic plot") {
    graph = addGraph();
    spacingTrack = slider("Spacing:", {0, 5, 2, 0.1}, rebuild);
    group("Annotation", [this] {
        noneRadio = radio("None", rebuild);
        givenRadio = radio("Given values", rebuild);
        percentRadio = radio("Percentages", rebuild);
    });
    hidezeroCheck = check("Hide zero cells", rebuild);
}

// Finds the missing values by equality, so it depends on num::missing being equal to itself, which
// a NaN would not be.
static void countAsZero(num::TarrayDD &counts) {
    std::ranges::replace(num::allValues(counts), num::missing, 0.0);
}

// Rows without a group are left out. Nothing when two rows stand for the same tile.
static std::optional<Mosaic> groupedcounts(const Tmyarray &arr) {
    // With three groups the first gives the blocks and the third the tiles; with two the first
    // gives the tiles of a single nameless block. The second gives the strips in both cases.
    const bool blocks = arr.numgroups == 3;
    const num::TarrayI &strips = arr.group2nums, &tiles = blocks ? arr.group3nums : arr.group1nums;
    Mosaic mosaic{blocks ? arr.group3names : arr.group1names, arr.group2names, {}};
    for (int k = 1; k <= (blocks ? arr.numgroups1 : 1); ++k) {
        num::TarrayDD counts(static_cast<int>(mosaic.tilenames.size()), arr.numgroups2);
        // Starting from missing rather than 0 lets the loop below tell a tile without a row from
        // one whose count is 0.
        for (int m = 1; m <= counts.rows(); ++m) std::fill(counts[m].begin(), counts[m].end(), num::missing);
        mosaic.blocks.push_back({blocks ? arr.group1names[k - 1] : QString(), std::move(counts)});
    }
    for (int i = 1; i <= arr.numrows; ++i) {
        if (arr.group1nums[i] == noGroup || strips[i] == noGroup || tiles[i] == noGroup) continue;
        const auto block = static_cast<std::size_t>(blocks ? arr.group1nums[i] - 1 : 0);
        double &count = mosaic.blocks[block].counts[tiles[i]][strips[i]];
        if (!num::isMissing(count)) return std::nullopt;
        // An unknown count is stored as 0 at once, which marks the tile as taken, so a second row
        // for it is still noticed.
        count = num::isMissing(arr.arr[i][1]) ? 0 : arr.arr[i][1];
    }
    // Only now may the tiles without a row become 0, since the search for duplicates is over.
    for (Mosaic::Block &block : mosaic.blocks) countAsZero(block.counts);
    return mosaic;
}

std::optional<Mosaic> TmosaicForm::read() {
    auto arr = getarray();
    if (!arr) return std::nullopt;
    if (arr->numcolumns > 2)
        return refuse(unfitColumns("Too many columns - must be either 2, or 1 with groups"));
    if (arr->numcolumns == 1 && arr->numgroups != 2 && arr->numgroups != 3)
        return refuse(unfitColumns("Must have either 2 or 3 group columns"));
    if (std::ranges::min(num::allValues(arr->arr)) < 0) return refuse("Counts can not be negative");
    // Has to come before missing values are replaced, or there would be no unknowns left to
    // report.
    notice(countedAsZero(unknownsOf(*arr)));
    if (arr->numcolumns == 1) {
        const QString doubtful = doubtfulGroups(arr->numgroups);
        notice(doubtful);
        auto mosaic = groupedcounts(*arr);
        if (arr->numgroups == 2)
            showRoles({"counts", "tiles", "strips"}, {arr->colnames[0], arr->group1name, arr->group2name});
        else
            showRoles({"counts", "blocks", "strips", "tiles"},
                      {arr->colnames[0], arr->group1name, arr->group2name, arr->group3name});
        const int ungrouped = arr->numrows - groupedrows(*arr, arr->numgroups).size();
        return mosaic ? mosaic
                      : refuse(inSentences({"Duplicate group assignments - must be unique", doubtful,
                                            ungroupedLeftOut(ungrouped)}));
    }
    countAsZero(arr->arr);
    // The table is used as it stands: one nameless block, with a tile for each row and a strip for
    // each column.
    return Mosaic{arr->rownames, arr->colnames, {{{}, std::move(arr->arr)}}};
}

void TmosaicForm::startgraph(grcontext &g) { g.axes = g.frame = false; }

void TmosaicForm::columnsplot(grcontext &g) {
    addmosaic(g, data(),
              {.spacing = spacingTrack->value(),
               .annotation = givenRadio->isChecked()   ? MosaicOptions::GivenValues
                           : percentRadio->isChecked() ? MosaicOptions::Percentages
                                                       : MosaicOptions::None,
               .hidezero = hidezeroCheck->isChecked()});
}

} // namespace plots
