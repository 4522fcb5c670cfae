/*
 * Fits a response curve along a gradient for each taxon and shows the curves and their parameters.
 * The first selected column is the gradient and each later one a taxon, so taxon t lies in column
 * t + 1 but has the name colnames[t], as names count from 0. The fits run in parallel, and their
 * results are kept so that switching taxa or flipping axes only redraws. A taxon without a fit
 * keeps its place as an empty result, which the table and the plot both have to check for.
 */
#include "models/curves/speciespackingform.h"

#include "document/wording.h"
#include "graphics/charts/curveplot.h"
#include "graphics/colormaps.h"
#include "graphics/viewport.h"
#include "numerics/parallel.h"
#include "numerics/subarrays.h"
#include "windows/unfitselection.h"

#include <cmath>
#include <utility>

namespace models {

namespace {

using Responses = num::Vector<std::optional<CurveFit>>;

Responses fitTaxa(const Tmyarray &selected, num::Task &task) {
    Responses responses(selected.numcolumns - 1);
    num::inParallel(responses.size(), task, [&](int taxon) {
        // Each taxon writes only to its own element, which was allocated beforehand, so the
        // parallel fits need no lock.
        responses[taxon] = fitResponse(selected.arr.column(1), selected.arr.column(taxon + 1));
    });
    // Gathered after the parallel part, which gives one notice with the names in column order.
    QStringList unsettled;
    for (int taxon = 1; taxon <= responses.size(); ++taxon)
        if (responses[taxon] && !responses[taxon]->converged) unsettled.append(selected.colnames[taxon]);
    if (!unsettled.isEmpty())
        task.notice("The fit did not converge for " + unsettled.join(", ").toStdString());
    return responses;
}

// The curve's parts up to a height.
void addbelow(const CurvePlot &plot, const TarrayD &x, const TarrayD &y, double height, Argb color) {
    TarrayD partx, party;
    for (int i = 1; i <= y.size(); ++i) {
        const bool below = y[i] <= height;
        // The curve crosses the height between these two points, so the crossing is added by
        // interpolation. Going from (1, 2) to (3, 6) with height 5, the fraction is 3 / 4 and the
        // crossing lies at x = 2.5. The divisor cannot be zero, as one point is above the height
        // and the other is not.
        if (i > 1 && below != (y[i - 1] <= height)) {
            partx.push_back(std::lerp(x[i - 1], x[i], (height - y[i - 1]) / (y[i] - y[i - 1])));
            party.push_back(height);
        }
        if (below) {
            partx.push_back(x[i]);
            party.push_back(y[i]);
        }
        // A part is drawn once the curve has risen above the height or the points have run out.
        // Drawing each part separately keeps a line from being drawn across the gap.
        if (partx.empty() || (below && i < y.size())) continue;
        plot.curve(std::exchange(partx, {}), std::exchange(party, {}), color);
    }
}

} // namespace

TspeciespackForm::TspeciespackForm() : Analysis("Species packing (Gaussian)") {
    addPage("Plot");
    graph = addGraph();
    // The list starts empty because the taxa are not known until compute() has results.
    taxaCombo = choice<int>("Show taxa", {}, redraws(&TspeciespackForm::columnsplot));
    flipCheck = check("Flip axes", redraws(&TspeciespackForm::columnsplot));
    addPage("Numbers");
    grid = addGrid();
}

std::optional<Tmyarray> TspeciespackForm::read() {
    auto selected = getarray(byPlace);
    if (!selected) return std::nullopt;
    if (selected->numcolumns < 2) return refuse(unfitColumns("At least two columns required"));
    // Without a single known gradient value no taxon could be fitted, so this is refused here.
    if (knownvalues(selected->arr.column(1)).empty())
        return refuse("No values for variable " + selected->colnames[0]);
    const num::TarrayDD gradient = num::columnsFrom(selected->arr, 1, 1);
    const num::TarrayDD taxa = num::columnsFrom(selected->arr, 2, selected->numcolumns - 1);
    // The two notices differ because an unknown gradient value costs the whole row, while an
    // unknown abundance is left out for that taxon alone.
    notice(rowsLeftOut(unknownsOf(selected->colnames.first(1), gradient)));
    notice(leftOutAlone(unknownsOf(selected->colnames.mid(1), taxa), CellsOf::Taxa));
    showRoles({{"gradient", selected->colnames.first(1)}, {"taxa", selected->colnames.mid(1)}});
    return selected;
}

void TspeciespackForm::compute() {
    run(&fitTaxa, [this](Responses &&found) {
        // Stored first, since filltable() and columnsplot() read the member.
        responses = std::move(found);
        Items<int> taxa = numberedItems(data().colnames.mid(1));
        // "All" takes the value 0, so the other values can serve directly as taxon numbers in
        // columnsplot().
        taxa.insert(taxa.begin(), {"All", 0});
        taxaCombo->setItems(taxa);
        filltable();
        columnsplot();
    });
}

void TspeciespackForm::filltable() {
    TarrayDD table(3, responses.size());
    for (int taxon = 1; taxon <= responses.size(); ++taxon) {
        // The fit gives its parameters as maximum, optimum, tolerance, while the table shows the
        // optimum first, hence the indices 2, 3, 1. A taxon without a fit gets three unavailable
        // values.
        const TarrayD parameters =
            responses[taxon] ? responses[taxon]->parameters() : TarrayD(3, notAvailable);
        table[1][taxon] = parameters[2];
        table[2][taxon] = parameters[3];
        table[3][taxon] = parameters[1];
    }
    grid->setTable({"Optimum", "Tolerance", "Maximum"}, data().colnames.mid(1), table);
    // Rewrites the optimum cells using the tolerance as their scale of uncertainty, so it must
    // follow setTable(), which fills the whole grid.
    for (int taxon = 1; taxon <= responses.size(); ++taxon)
        grid->setCell(1, taxon, estimateCell(table[1][taxon], table[2][taxon]));
}

void TspeciespackForm::columnsplot() {
    const int chosen = taxaCombo->value();
    const TarrayD gradient = data().arr.column(1);
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    g.legend = chosen == 0;
    g.title = chosen == 0 ? QString() : data().colnames[chosen];
    const CurvePlot plot(g, data().colnames[0], "Abundance");
    const auto isShown = [&](int taxon) { return responses[taxon] && (chosen == 0 || chosen == taxon); };
    double largest = 0; // abundance
    // The largest observed abundance among the taxa shown sets the scale against which the fitted
    // peaks are judged.
    for (int taxon = 1; taxon <= responses.size(); ++taxon)
        if (isShown(taxon))
            largest = std::max(largest, std::ranges::max(knownvalues(data().arr.column(taxon + 1))));
    bool cut = false; // a fit may rise far above all samples, between two of them
    for (int taxon = 1; taxon <= responses.size(); ++taxon) {
        if (!isShown(taxon)) continue;
        const Argb color = chosen == 0 ? defaultcolor(taxon - 1) : red;
        const num::CurveSteps x = responses[taxon]->curvepoints(rangeOf(knownvalues(gradient)));
        const TarrayD y = mapped(x, *responses[taxon]);
        // With a largest abundance of 10, a curve peaking at 16 is cut at 12, while one peaking at
        // 14 is drawn whole. Otherwise a single extreme peak would flatten all the samples against
        // the axis.
        if (std::ranges::max(y) > 1.5 * largest) {
            addbelow(plot, x.x, y, 1.2 * largest, color);
            cut = true;
        } else {
            plot.curve(x, y, color);
        }
        if (chosen == 0) addlegend(g, color, data().colnames[taxon]);
    }
    // Samples are drawn for a single taxon only; with all taxa shown there are just the curves and
    // a legend.
    if (chosen != 0) plot.points(gradient, data().arr.column(chosen + 1), data(), false);
    autoscale(g, Rounded::Y);
    // The axis limit equals the height at which addbelow() cut the curves, so they run out at the
    // edge of the plot.
    if (cut) setlineary(g, {}, 1.2 * largest);
    graph->draw();
}

} // namespace models
