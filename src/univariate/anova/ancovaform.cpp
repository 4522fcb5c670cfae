/*
 * Takes x/y column pairs as groups, runs the analysis of covariance on them as a task, and shows
 * the outcome as text, a table and a plot. The groups from read() reach the calculation through
 * compute() and are read again through data() when the results are shown. The handler of the
 * finished run stores the result in ancova before the text, table and plot are filled from it.
 * Group k of data() and entry k of ancova.groups belong together, both counted from 1.
 */
#include "univariate/anova/ancovaform.h"

#include "document/wording.h"
#include "graphics/colormaps.h"
#include "graphics/functioncurves.h"
#include "graphics/ticks.h"
#include "univariate/anova/anovaviews.h"
#include "univariate/grouproles.h"
#include "windows/resulttext.h"
#include "windows/unfitselection.h"

namespace univariate {

TancovaForm::TancovaForm() : Analysis("One-way ANCOVA") {
    addPage("One-way ANCOVA");
    ancova_HTMLText = addText();
    addPage("Plot");
    graph = addGraph();
    // Toggling the labels calls columnsplot() alone, which draws from the stored result without a
    // new calculation.
    labelsCheck = check("Row labels", redraws(&TancovaForm::columnsplot));
    addPage("Groups");
    groupsGrid = addGrid();
    groupsGrid->setUndefined("N/A");
}

std::optional<TancovaForm::Groups> TancovaForm::read() {
    const auto columns = getnumbers(byPlace);
    if (!columns) return std::nullopt;
    // Three columns pass this test and fail the parity test below, so four is the smallest number
    // accepted. Only the case of exactly two columns gets the added advice.
    if (columns->numcolumns < 3) {
        const QString advice = columns->numcolumns == 2 ? unusedGroups() : QString();
        return refuse(inSentences({unfitColumns("At least four columns required"), advice}));
    }
    if (columns->numcolumns % 2) return refuse(unfitColumns("Even number of columns required"));
    Groups groups;
    // Columns are taken two at a time from index 0, so four columns give the pairs 0/1 and 2/3.
    // The parity test above keeps first + 1 within the list.
    for (int first = 0; first < columns->numcolumns; first += 2) {
        const int length = columns->columnlist[first].nall;
        if (length != columns->columnlist[first + 1].nall)
            return refuse(unequalLengths("Unequal number of points in x/y columns"));
        if (length < 3) return refuse("At least three points are required in each group");
        groups.push_back(completerows(*columns, first, 2));
    }
    showGroupRoles("x", "y", groups);
    warnOfUnusedGroups({}, GroupsNeed::Nothing);
    return groups;
}

void TancovaForm::compute() {
    // The calculation works only on the groups and task handed to it and captures nothing of the
    // window; the widgets are touched only in the handler of the result.
    run(
        [](const Groups &groups, num::Task &task) {
            num::Vector<AncovaPoints> points;
            for (const DataRows &group : groups) points.push_back({group.x(), group.y()});
            return analyseCovariance(points, task);
        },
        [this](Ancova result) {
            // This must precede the three calls that show the result, since they read the member
            // and not the argument.
            ancova = std::move(result);
            filltext();
            filltable();
            graph->newgraph().legend = true;
            columnsplot();
        });
}

void TancovaForm::filltext() {
    SourceTable table;
    table.effect("Adj. mean:", ancova.means)
        .error("Adj. error:", ancova.error)
        .total("Adj. total:", ancova.means + ancova.error);
    ancova_HTMLText->setText(ResultText(100, 4, "N/A")
                                 .line("<b>Test for equal means, adjusted for covariate</b>")
                                 .line()
                                 .line(table.text())
                                 .line("<b>Homogeneity (equality) of slopes:</b>")
                                 .line("<b><i>F</i> :</b>", ancova.slopes.f)
                                 .line("<b><i>p</i> (same)</b>", ancova.slopes.p));
}

void TancovaForm::filltable() {
    groupsGrid->setSize(data().size() + 1, 4);
    groupsGrid->setRow(0, {"", "Mean", "Adjusted mean", "Slope"});
    for (int k = 1; k <= data().size(); ++k) {
        const AncovaGroup &group = ancova.groups[k];
        // The error mean square is pooled over the groups, so the standard errors differ only
        // through group size: with a mean square of 4 and 16 points, sqrt(4 / 16) = 0.5.
        const double error = std::sqrt(ancova.error.meanSquare() / data()[k].size());
        groupsGrid->setRow(k, {data()[k].colnames[1], estimateCell(group.meany, error),
                               estimateCell(group.adjustedMean, error), group.slope});
    }
}

static QString axistitle(const num::Vector<DataRows> &groups, int column, const QString &otherwise) {
    QStringList names;
    for (const DataRows &group : groups) names.append(group.colnames[column]);
    return sharedtitle(names, otherwise);
}

void TancovaForm::columnsplot() {
    grcontext &g = graph->begin();
    g.xlabeltext = axistitle(data(), 0, "Covariate");
    g.ylabeltext = axistitle(data(), 1, "Response");
    for (int k = 1; k <= data().size(); ++k) {
        const DataRows &points = data()[k];
        const Argb color = defaultcolor(k - 1);
        addlegend(g, color, points.colnames[1]);
        addrowpoints(g, Layer::Data, num::TarrayCol(points.size(), color), points.x(), points.y(),
                     points.rowsymbols);
        addlabels(g, blue, points.x(), points.y(), points.rownames, labelsCheck->isChecked());
        const AncovaGroup &group = ancova.groups[k];
        // The line goes through the group's own mean point with its own slope, not the common one,
        // so differing slopes show in the plot. With means 2 and 5 and slope 3, x = 4 gives 5 + 3
        // * 2 = 11.
        const auto fitted = [&](double x) { return group.meany + group.slope * (x - group.meanx); };
        // The line spans only the x range of its group. The minimum and maximum of an empty range
        // are undefined, so a group needs at least one point here.
        const auto [left, right] = std::ranges::minmax(points.x());
        addfunctionline(g, Layer::Data, color, left, right, fitted);
    }
    autoscale(g);
    graph->draw();
}

} // namespace univariate
