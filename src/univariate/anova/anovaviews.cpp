/*
 * Formats results that several analysis of variance windows have in common: the table of variance
 * sources, Levene's tests, and square grids of pairwise comparisons. SourceTable unpacks each
 * variance source into the underlying table and returns itself, so that rows can be chained in the
 * order they should appear. The Tukey grid goes through showPairs(), which adds the layout around
 * the diagonal to what showTukey() supplies.
 */
#include "univariate/anova/anovaviews.h"

#include "windows/analysiswindow.h"
#include "windows/resulttext.h"

#include <QLabel>

namespace univariate {

SourceTable &SourceTable::effect(const QString &label, const VarianceSource &source) {
    table.effect(label, source.squares, source.df, source.f, source.p);
    return *this;
}

// Only squares and degrees of freedom are passed on; F and p belong to the effect that is tested
// against this row.
SourceTable &SourceTable::error(const QString &label, const VarianceSource &source, const QString &remark) {
    table.error(label, source.squares, source.df, remark);
    return *this;
}

SourceTable &SourceTable::total(const QString &label, const VarianceSource &source, const QString &remark) {
    table.total(label, source.squares, source.df, remark);
    return *this;
}

QString leveneText(const LeveneTests &tests) {
    // The closing bold tag here matches the opening one at the start of each label below.
    const QString same = ind(350) + "<i>p</i> (same):</b>";
    return ResultText(450, 4, "N/A")
        .line("<b>Levene´s test for homogeneity of variance, from means" + same, tests.fromMeans)
        .line("<b>Levene´s test, from medians" + same, tests.fromMedians)
        .line();
}

ResultGrid *addTukeyTab(AnalysisWindow &window) {
    window.addPage("Tukey's pairwise");
    ResultGrid *grid = window.addGrid();
    grid->setUndefined("N/A");
    auto *legend = new QLabel(
        "Tukey's Q below the diagonal, p(same) above the diagonal. Significant comparisons are pink.");
    window.placeOptionsAbove();
    window.placeOption({}, legend);
    return grid;
}

void showPairs(ResultGrid &grid, const QStringList &names, const num::TarrayDD &below,
               const num::TarrayDD &above, const ResultGrid::Colors &colorAt) {
    // The tables are captured by value, so the function stays usable if the grid keeps it beyond
    // this call.
    const auto cellAt = [below, above](int i, int j) -> ResultCell {
        if (i == j) return {};
        return {(i > j ? below : above)[i][j], 4};
    };
    // The names are cut to the number of rows, so an empty table gives an empty grid even when
    // names exist.
    grid.setPairs(names.mid(0, below.rows()), cellAt, colorAt);
}

void showTukey(ResultGrid &grid, const QStringList &names, const num::TarrayDD &q, const num::TarrayDD &p) {
    // Only cells above the diagonal hold p and can be coloured: cell (1, 2) goes by p[1][2], while
    // (2, 1) holds Q and gets 0.
    showPairs(grid, names, q, p, [p](int i, int j) { return i < j ? colorOfp(p[i][j]) : 0; });
}

PairwiseTable *addPairwiseTab(AnalysisWindow &window, const QString &caption, const QString &label,
                              const QString &statistic) {
    window.addPage(caption);
    PairwiseTable *table = addPairwiseTable(window, univariatePairwiseItems(statistic), 4, label);
    table->setUndefined("N/A");
    return table;
}

} // namespace univariate
