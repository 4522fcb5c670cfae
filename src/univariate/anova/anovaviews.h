// What the windows of the analyses of variance show alike.
#pragma once

#include "univariate/anova/oneway.h"
#include "windows/shared/anovatable.h"
#include "windows/shared/pairwisetable.h"

class AnalysisWindow;

namespace univariate {

class SourceTable {
public:
    explicit SourceTable(const AnovaLayout &layout = {}) : table(layout) {}

    SourceTable &effect(const QString &label, const VarianceSource &source);
    SourceTable &error(const QString &label, const VarianceSource &source, const QString &remark = {});
    SourceTable &total(const QString &label, const VarianceSource &source, const QString &remark = {});

    QString text() const { return table; }

private:
    AnovaTable table;
};

inline const QString equalMeansTitle = "<b>Test for equal means</b><br><br>";

QString leveneText(const LeveneTests &tests);

inline Argb colorOfp(double p) { return p < num::significanceLevel ? significantColor : 0; }

// A square table with one kind of value below its empty diagonal and one above it.
void showPairs(ResultGrid &grid, const QStringList &names, const num::TarrayDD &below,
               const num::TarrayDD &above, const ResultGrid::Colors &colorAt);

// The tab "Tukey's pairwise", and what it shows: Q below the diagonal, p above it.
ResultGrid *addTukeyTab(AnalysisWindow &window);
void showTukey(ResultGrid &grid, const QStringList &names, const num::TarrayDD &q, const num::TarrayDD &p);

// A tab with the table and the list that chooses what it shows.
PairwiseTable *addPairwiseTab(AnalysisWindow &window, const QString &caption, const QString &label,
                              const QString &statistic);

} // namespace univariate
