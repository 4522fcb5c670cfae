/*
 * Reads pairs of time and code columns, one pair for a group, and shows their survival curves as a
 * plot, a table and a page of tests. Read checks the input and refuses what the analysis could not
 * take; compute hands the groups over and stores the result, from which columnsplot, fillgrid and
 * filltests each fill one page. Groups and curves share the same index, counted from 1.
 */
#include "univariate/survivalform.h"

#include "document/wording.h"
#include "graphics/colormaps.h"
#include "numerics/statistics/descriptive.h"
#include "univariate/grouproles.h"
#include "windows/resulttext.h"
#include "windows/unfitselection.h"

namespace univariate {

namespace {

// Draws the curve as a staircase: steps at 2 and 3 down to 0.75 and 0.5, with the end at 5, give
// the points (0, 1), (2, 1), (2, 0.75), (3, 0.75), (3, 0.5) and (5, 0.5).
void addsteps(grcontext &g, Argb color, const SurvivalCurve &curve) {
    std::vector<double> x{0}, y{1};
    for (int i = 1; i <= curve.times.size(); ++i) {
        // This passes over the entry for time 0, whose point is already there unless events at
        // time 0 have lowered it.
        if (curve.survival[i] == y.back()) continue;
        x.insert(x.end(), {curve.times[i], curve.times[i]});
        y.insert(y.end(), {y.back(), curve.survival[i]});
    }
    // Censored observations may outlast the last event, so the line runs on level to the longest
    // one.
    x.push_back(curve.end);
    y.push_back(y.back());
    addpolyline(g, Layer::Over, color, std::move(x), std::move(y));
}

} // namespace

TsurvivalForm::TsurvivalForm() : Analysis("Survival analysis") {
    // Views go to the page added last, so each addPage must come before the views meant for it.
    addPage("Kaplan-Meier plot");
    graph = addGraph();
    censorCheck = check("Censoring marks", redraws(&TsurvivalForm::columnsplot));
    addPage("Kaplan-Meier table");
    table = addGrid();
    table->hideHeaderColumn();
    addPage("Tests");
    survival_HTMLText = addText();
}

std::optional<TsurvivalForm::Groups> TsurvivalForm::read() {
    const auto columns = getnumbers(byPlace);
    if (!columns) return std::nullopt;
    if (columns->numcolumns % 2) return refuse(unfitColumns("Even number of columns must be selected"));
    for (const Tcolumn &column : columns->columnlist)
        if (column.nall < 2) return refuse("More than one value must be given");
    // Lengths are compared before the pairs are formed, as a time without its code could not be
    // matched.
    for (int first = 0; first < columns->numcolumns; first += 2)
        if (columns->columnlist[first].nall != columns->columnlist[first + 1].nall)
            return refuse(unequalLengths("Unequal number of time and censor values"));
    Groups groups;
    Samples times;
    QStringList otherCodes;
    for (int first = 0; first < columns->numcolumns; first += 2) {
        const DataRows group = completerows(*columns, first, 2);
        // The analysis needs at least one time and none below zero. The size is tested first
        // because an empty range has no minimum. The group is not yet in the list, hence the 1
        // added to its number.
        if (group.size() == 0 || std::ranges::min(group.x()) < 0)
            return refuse("Error in input data for group " + QString::number(groups.size() + 1));
        // Other codes are no reason to refuse; their columns are collected for a single notice.
        if (std::ranges::any_of(group.y(), [](double code) { return code != 0 && code != 1; }))
            otherCodes.append(group.colnames[1]);
        groups.push_back(group);
        times.push_back({group.colnames[0], group.x()});
    }
    showGroupRoles("times", "events", groups);
    if (groups.size() > 2) notice("Only the first two groups are tested");
    warnOfUnusedGroups(times, groups.size() > 1 ? GroupsNeed::Nothing : GroupsNeed::Stacking);
    if (!otherCodes.isEmpty())
        notice("Codes in " + listed(otherCodes)
               + ": 1 is an event, 0 censored, and all others count as censored");
    return groups;
}

void TsurvivalForm::compute() {
    run(
        [](const Groups &groups, num::Task &) {
            num::Vector<SurvivalTimes> observations;
            for (const DataRows &group : groups) observations.push_back({group.x(), group.y()});
            return analyseSurvival(observations);
        },
        [this](SurvivalAnalysis result) {
            // The three methods below read this member, so it must be set before they run.
            analysis = std::move(result);
            grcontext &g = graph->newgraph();
            g.legend = true;
            g.mintick2 = 12; // steps of 0.1
            g.xlabeltext = "Time";
            g.ylabeltext = "Survival probability";
            columnsplot();
            fillgrid();
            filltests();
        });
}

// Runs after each computation and again when the censoring box is clicked, using the stored
// curves.
void TsurvivalForm::columnsplot() {
    grcontext &g = graph->begin();
    for (int k = 1; k <= data().size(); ++k) {
        const DataRows &group = data()[k];
        const Argb color = defaultcolor(k - 1);
        addlegend(g, color, group.colnames[0]);
        addsteps(g, color, analysis.curves[k]);
        for (int i = 1; i <= group.size() && censorCheck->isChecked(); ++i) {
            // The mark is centred on the curve's height at that time and cut off at 0: a survival
            // of 0.01 gives a mark from 0 to 0.03.
            const double time = group.x()[i], survival = analysis.curves[k].at(time);
            if (group.y()[i] == 0) // solid also where a legend tells the curves by their dashes
                addline(g, Layer::Over, color, time, std::max(0.0, survival - 0.02), time, survival + 0.02,
                        TStrokeDash::Custom);
        }
    }
    // Unseen, these keep all probabilities in view, also when the settings scale the graph anew. On a
    // logarithmic axis the last step has some room below.
    double lowest = 1;
    for (const SurvivalCurve &curve : analysis.curves)
        for (const double survival : curve.survival)
            if (survival > 0) lowest = std::min(lowest, survival);
    // With a lowest survival of 0.2 these are 0, 0.1 and 1.05; the last also leaves room for marks
    // at the top, which reach 1.02.
    for (const double survival : {0.0, lowest / 2, 1.05})
        addtext(g, Layer::Data, black, 0, survival, {}, false);
    autoscale(g, Rounded::X);
    graph->draw();
}

void TsurvivalForm::fillgrid() {
    // A curve without later events has only its entry for time 0, but still gets two rows; the
    // second repeats the first, as the step is held to the last one.
    const auto rowsOf = [](const SurvivalCurve &curve) { return std::max(curve.times.size(), 2); };
    int rows = 0;
    for (const SurvivalCurve &curve : analysis.curves) rows = std::max(rows, rowsOf(curve));
    // Each curve takes two columns, so columns 2 and 3 belong to curve 2. The cell function owns a
    // copy of the curves and does not depend on later changes to the analysis.
    table->setTable(rows + 1, 2 * analysis.curves.size(),
                    [curves = analysis.curves, rowsOf](int row, int column) -> ResultCell {
                        const SurvivalCurve &curve = curves[column / 2 + 1];
                        if (row == 0) return column % 2 ? "S" : "t";
                        if (row > rowsOf(curve)) return {};
                        const int step = std::min(row, curve.times.size());
                        return column % 2 ? ResultCell(curve.survival[step], 4)
                                          : ResultCell(curve.times[step], allDigits);
                    });
}

void TsurvivalForm::filltests() {
    ResultText text(100, 5, "N/A");
    for (int k = 1; k <= std::min(data().size(), 2); ++k)
        text << "<b>" << escaped(data()[k].colnames[0]) << "</b><br><b>Average time:</b>" << ind(100)
             << estimateNumber(analysis.curves[k].averageTime, num::standardError(data()[k].x()), 5, "N/A")
             << ind(200) << "<b>Average hazard:</b>" << ind(300) << analysis.curves[k].averageHazard
             << "<br><br>";
    const char *names[] = {"Log rank", "Wilcoxon", "Tarone-Ware"};
    // With a single group there are no tests, and the loop ends at once.
    for (std::size_t i = 0; analysis.tests && i < 3; ++i) {
        const auto [chi2, p] = (*analysis.tests)[i];
        // A test whose statistic had no variance keeps NAN as its chi2.
        if (std::isnan(chi2))
            text << "<b>" << names[i] << " test failed</b><br>";
        else
            text << "<b>" << names[i] << " test</b><br><b>chi<sup>2</sup>:</b>" << ind(100) << chi2
                 << ind(200) << "<b><i>p</i> (same):</b>" << ind(300) << p << "<br><br>";
    }
    survival_HTMLText->setText(text);
}

} // namespace univariate
