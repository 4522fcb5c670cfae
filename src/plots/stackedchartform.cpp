#include "plots/stackedchartform.h"

#include "document/wording.h"
#include "graphics/viewport.h"
#include "plots/chartcolors.h"

#include <utility>

namespace plots {

// Element [i][j + 1] is the sum of the first j values of row i, as percentages of the row's total if wanted.
// Missing values add nothing.
static num::TarrayDD stacks(const num::TarrayDD &arr, bool percentages) {
    const int columns = arr.columns();
    num::TarrayDD sums(arr.rows(), columns + 1);
    for (int i = 1; i <= arr.rows(); ++i) {
        for (int j = 1; j <= columns; ++j)
            sums[i][j + 1] = sums[i][j] + (num::isMissing(arr[i][j]) ? 0 : arr[i][j]);
        const double total = sums[i][columns + 1];
        if (percentages && total != 0)
            for (double &sum : sums[i]) sum *= 100 / total;
    }
    return sums;
}

// In one row.
static bool hasbothsigns(const num::TarrayDD &arr) {
    for (int i = 1; i <= arr.rows(); ++i)
        if (std::ranges::any_of(arr[i], [](double value) { return value < 0; })
            && std::ranges::any_of(arr[i], [](double value) { return value > 0 && !num::isMissing(value); }))
            return true;
    return false;
}

TstackedchartForm::TstackedchartForm() : PlotWindow("Stacked chart") {
    graph = addGraph();
    keepsSettings = true;
    typeComboBox =
        choice<GraphStyle>("Graph style", {{"Stacked bar", Bars}, {"Stacked area", Areas}}, rebuild);
    flipCheck = check("Flip axes", rebuild);
    percCheck = check("Percentages", rebuild);
}

std::optional<Tmyarray> TstackedchartForm::read() {
    auto selected = getarray();
    if (!selected) return std::nullopt;
    notice(countedAsZero(unknownsOf(*selected)));
    if (hasbothsigns(selected->arr))
        notice("Where positive and negative values meet in a stack, they cover each other");
    return selected;
}

void TstackedchartForm::startgraph(grcontext &g) {
    // Typed titles belong to the columns that they were typed for.
    if (std::exchange(titledcolumns, data().colnames) != data().colnames)
        for (QString *title : {&g.xlabeltext, &g.ylabeltext}) title->clear();
}

void TstackedchartForm::columnsplot(grcontext &g) {
    const Tmyarray &arr = data();
    g.flipaxes = flipCheck->isChecked();
    g.xlabels = true;
    g.M = arr.numrows;
    g.xlabelstringlist = arr.rownames;
    g.legend = arr.numcolumns > 1;
    if (!g.legend) g.title = arr.colnames.first();

    const num::TarrayDD sums = stacks(arr.arr, percCheck->isChecked());
    const bool bars = typeComboBox->value() == Bars;
    for (int j = 1; j <= arr.numcolumns; ++j) {
        const Argb color = chartcolor(j - 1);
        addlegend(g, color, arr.colnames[j - 1]);
        std::vector<double> x, y;
        for (int i = 1; i <= arr.numrows; ++i) {
            if (bars) addrect(g, color, i - 0.3, sums[i][j], i + 0.3, sums[i][j + 1]);
            x.push_back(i);
            y.push_back(sums[i][j]);
        }
        if (bars) continue;
        for (int i = arr.numrows; i >= 1; --i) {
            x.push_back(i);
            y.push_back(sums[i][j + 1]);
        }
        x.push_back(x.front());
        y.push_back(y.front());
        addpolygon(g, Layer::Ground, color, std::move(x), std::move(y), TStrokeDash::Solid,
                   {.fillColor = color});
    }
    autoscale(g, Rounded::Y);
    if (percCheck->isChecked()) setlineary(g, {}, 100.01);
}

} // namespace plots
