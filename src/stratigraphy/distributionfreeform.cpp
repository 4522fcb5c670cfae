#include "stratigraphy/distributionfreeform.h"

#include "document/wording.h"
#include "stratigraphy/axes.h"
#include "windows/selecteddata.h"

namespace stratigraphy {

TrangefreeForm::TrangefreeForm() : Analysis("Distrib. free range cong. intervals") {
    addPage("Numbers");
    stringgrid1 = addGrid();
    addPage("Plot");
    graph = addGraph();
    confidence = radios<int>("Confidence level", {{"0.50", 0}, {"0.80", 1}, {"0.95", 2}},
                             redraws(&TrangefreeForm::columnsplot));
}

static void warnOfRepeatedLevels(const Samples &taxa) {
    int repeats = 0;
    QStringList names;
    for (const Sample &taxon : taxa) {
        num::TarrayD levels = taxon.values;
        std::ranges::sort(levels);
        int repeated = 0;
        for (int i = 2; i <= levels.size(); ++i) repeated += levels[i] == levels[i - 1];
        if (repeated > 0) names.append(taxon.name);
        repeats += repeated;
    }
    if (repeats > 0)
        notice("Repeated levels count as gaps of 0 (" + QString::number(repeats) + " in " + listed(names)
               + "): list each level once");
}

std::optional<Samples> TrangefreeForm::read() {
    const auto columns = getnumbers();
    if (!columns) return std::nullopt;
    for (const Tcolumn &column : columns->columnlist)
        if (column.n < 6) return refuse("At least 6 levels must be given in each column");
    Samples taxa = samplesof(*columns);
    warnOfRepeatedLevels(taxa);
    return taxa;
}

void TrangefreeForm::compute() {
    run(
        [](const Samples &taxa, num::Task &) {
            Intervals result(taxa.size());
            for (std::size_t i = 0; i < taxa.size(); ++i)
                for (std::size_t k = 0; k < confidences.size(); ++k)
                    result[i][k] = gapInterval(taxa[i].values, confidences[k]);
            return result;
        },
        [this](Intervals result) {
            intervals = std::move(result);
            fill();
            columnsplot();
        });
}

void TrangefreeForm::fill() {
    const auto setColumn = [this](int k, int column, const QList<ResultCell> &cells) {
        for (int i = 0; i < 4; ++i) stringgrid1->setCell(4 * k + i + 1, column, cells[i]);
    };
    const auto rank = [](const auto &bound) { return bound ? ResultCell(bound->rank) : "*"; };
    const auto size = [](const auto &bound, const char *none) {
        return bound ? ResultCell(bound->size, allDigits) : none;
    };

    const int cols = static_cast<int>(intervals.size());
    stringgrid1->setSize(13, cols + 2);
    for (int i = 0; i < cols; ++i) stringgrid1->setCell(0, i + 2, data()[i].name);
    for (int k = 0; k < std::ssize(confidences); ++k) {
        stringgrid1->setCell(4 * k + 1, 0, "C=" + QString::number(confidences[k]));
        setColumn(k, 1, {"Lower rank", "Upper rank", "Lower bound", "Upper bound"});
        for (int i = 0; i < cols; ++i) {
            const auto &[lower, upper] = intervals[i][k];
            setColumn(k, i + 2, {rank(lower), rank(upper), size(lower, "0"), size(upper, "*")});
        }
    }
}

void TrangefreeForm::columnsplot() {
    grcontext &g = graph->begin();
    QStringList names;
    for (int x = 1; x <= std::ssize(intervals); ++x) {
        const Sample &taxon = data()[x - 1];
        names.append(taxon.name);
        for (const double level : taxon.values) addpoint(g, Layer::Data, black, x, level);

        const auto &[lower, upper] = intervals[x - 1][confidence->value()];
        const double lo = lower ? lower->size : 0, hi = upper ? upper->size : 1.5 * lo;
        const auto [min, max] = std::ranges::minmax(taxon.values);
        for (const auto &[from, to] : {std::pair(min - lo, min - hi), std::pair(max + lo, max + hi)}) {
            addline(g, Layer::Over, black, x - 0.1, from, x + 0.1, from);
            if (upper) addline(g, Layer::Over, black, x - 0.1, to, x + 0.1, to);
            addline(g, Layer::Over, black, x, from, x, to);
        }
    }
    autoscale(g);
    setCategoryAxis(g, names);
    graph->draw();
}

} // namespace stratigraphy
