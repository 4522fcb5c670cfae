// The tests of all pairs of groups as a table, with the significant ones marked. Untested pairs are empty,
// or read what setUndefined says.
#pragma once

#include "numerics/statistics/pairwisetests.h"
#include "windows/analysiswindow.h"

#include <memory>

inline constexpr Argb significantColor = 0xFFFAEBD7;

enum class PairwiseDisplay { Uncorrected, Holm, Bonferroni, Statistic };

// The items of the list that chooses the display, as the univariate and the multivariate tests word them.
using PairwiseItems = Items<PairwiseDisplay>;
PairwiseItems univariatePairwiseItems(const QString &statistic);
PairwiseItems multivariatePairwiseItems(const QString &statistic);

class PairwiseTable : public ResultGrid {
public:
    explicit PairwiseTable(int digits = 4);

    void setTests(const QStringList &groupNames, num::PairwiseTests pairs);
    void setDisplay(PairwiseDisplay chosen);

private:
    void fill();

    int digits;
    QStringList names;
    std::shared_ptr<const num::PairwiseTests> tests;
    PairwiseDisplay display = PairwiseDisplay::Uncorrected;
};

// The table on the window's current tab, with the list above it.
PairwiseTable *addPairwiseTable(AnalysisWindow &window, const PairwiseItems &items, int digits = 4,
                                const QString &label = "Show:");
