#include "windows/shared/pairwisetable.h"

using enum PairwiseDisplay;

PairwiseItems univariatePairwiseItems(const QString &statistic) {
    return {{"Raw p values, uncorrected significance", Uncorrected},
            {"Raw p values, sequential Bonferroni significance", Holm},
            {"Bonferroni corrected p values", Bonferroni},
            {statistic, Statistic}};
}

PairwiseItems multivariatePairwiseItems(const QString &statistic) {
    return {{"p-values, uncorrected significance", Uncorrected},
            {"p-values, sequential Bonferroni significance", Holm},
            {"Bonferroni-corrected p values", Bonferroni},
            {statistic, Statistic}};
}

PairwiseTable::PairwiseTable(int digits) : digits(digits) { setUndefined({}); }

void PairwiseTable::setTests(const QStringList &groupNames, num::PairwiseTests pairs) {
    names = groupNames;
    tests = std::make_shared<const num::PairwiseTests>(std::move(pairs));
    fill();
}

void PairwiseTable::setDisplay(PairwiseDisplay chosen) {
    display = chosen;
    if (rowCount() > 0) fill(); // a table that was cleared stays so
}

void PairwiseTable::fill() {
    const auto value = [tests = tests, display = display](int i, int j) {
        if (display == Statistic) return tests->statistic(i, j);
        return display == Bonferroni ? tests->bonferroni(i, j) : tests->p(i, j);
    };
    const auto cellAt = [value, digits = digits](int i, int j) -> ResultCell {
        if (i == j) return {};
        return {value(i, j), digits};
    };
    const double limit = display == Holm ? tests->holmLimit() : num::significanceLevel;
    const auto colorAt = [value, limit](int i, int j) { return value(i, j) < limit ? significantColor : 0; };
    setPairs(names.mid(0, tests->groups()), cellAt, display == Statistic ? Colors() : colorAt);
}

PairwiseTable *addPairwiseTable(AnalysisWindow &window, const PairwiseItems &items, int digits,
                                const QString &label) {
    auto *table = window.addView(new PairwiseTable(digits));
    window.placeOptionsAbove();
    const auto list = std::make_shared<Choice<PairwiseDisplay> *>();
    *list = window.choice(label, items, {[table, list] { table->setDisplay((*list)->value()); }});
    (*list)->setMaximumWidth(QWIDGETSIZE_MAX); // its items are sentences
    return table;
}
