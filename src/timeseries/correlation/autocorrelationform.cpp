/*
 * Shows the autocorrelation of one or more columns in a common plot and table. compute works
 * through the columns one after the other, and the finished list replaces `results` before
 * columnsplot and filltable read it. Both match results to columns by position, so the order must
 * stay that of the data.
 */
#include "timeseries/correlation/autocorrelationform.h"

#include "graphics/colormaps.h"

namespace timeseries {

TautocorrForm::TautocorrForm() : Analysis("Autocorrelation") {
    graph = addPlotTab(*this, "Lag", "Correlation");
    plotCombo = addPlotStyle(*this, redraws(&TautocorrForm::columnsplot));
    confCheck = check("95% confidence", redraws(&TautocorrForm::columnsplot));
    grid = addNumbersTab(*this);
}

void TautocorrForm::compute() {
    run(
        [](const Tcolumns &columns, num::Task &task) {
            std::vector<Autocorrelation> each;
            // Stops at the first failure, such as a constant column, which autocorr reports
            // through the task.
            for (int c = 0; c < columns.numcolumns && !task.failed(); ++c) {
                task.beginPart(c + 1, columns.numcolumns);
                each.push_back(autocorr(columns.columnlist[c].vec, task));
            }
            return each;
        },
        [this](std::vector<Autocorrelation> computed) {
            results = std::move(computed);
            columnsplot();
            filltable();
        });
}

void TautocorrForm::columnsplot() {
    grcontext &g = graph->begin();
    const int count = data().numcolumns;
    g.legend = count > 1;
    for (int c = 0; c < count; ++c) {
        addlegend(g, defaultcolor(c), data().columnlist[c].name);
        addcorrelogram(g, results[c].r, {plotCombo->value(), defaultcolor(c), 0, c + 1, count});
        if (!confCheck->isChecked()) continue;
        // A copy, because it is mirrored below to draw the lower limit, while the table needs the
        // original.
        num::TarrayD limit = results[c].confidence;
        addlagline(g, green, limit, 0, TStrokeDash::Dash);
        // Missing limits are left as they are, so that they stay recognisable as missing.
        for (double &value : limit)
            if (!num::isMissing(value)) value = -value;
        addlagline(g, green, limit, 0, TStrokeDash::Dash);
    }
    scaleCorrelations(g);
    graph->draw();
}

void TautocorrForm::filltable() {
    std::vector<SeriesColumn> columns(1);
    // `c` advances only when names are shown, that is with several results.
    for (int c = 0; const auto &[r, confidence] : results) {
        const QString name = results.size() > 1 ? data().columnlist[c++].name + " " : QString();
        // Columns may differ in length, so the lags follow the longest: with 10 and 15 lags they
        // run from 0 to 14. The first column starts empty for this.
        if (r.size() > columns.front().values.size()) columns.front() = countingColumn("Lag", 0, r.size());
        columns.push_back({name + "Correlation", r});
        columns.push_back({name + "Confidence", confidence});
    }
    showColumns(grid, std::move(columns));
}

} // namespace timeseries
