/*
 * Plots the diversity profiles of the samples and lists them in a grid. compute() stores the
 * profiles, and both the plot and the grid are then filled from them. Limits are computed when the
 * box is ticked; once present they are kept, so the box merely shows or hides them in the plot.
 */
#include "diversity/profilesform.h"

#include "diversity/taxatable.h"
#include "graphics/charts/charts.h"
#include "graphics/colormaps.h"

namespace diversity {

TdivfamilyForm::TdivfamilyForm() : Analysis("Diversity profiles") {
    addPage("Plot");
    graph = addGraph();
    // With limits at hand, a change of the box is just a redraw; without them it starts a
    // computation.
    bootCheck = check("95% confidence", recomputes([this] { haveboot() ? columnsplot() : compute(); }));
    addPage("Numbers");
    grid = addGrid();

    grcontext &g = graph->graph();
    g.xlabeltext = "alpha";
    g.ylabeltext = "Diversity";
    g.legend = true;
    g.mintick = 10;
}

std::optional<Samples> TdivfamilyForm::read() {
    const auto samples = getabundances({2, "At least two rows must be selected"});
    return samples && areInhabited(*samples) ? samples : std::nullopt;
}

void TdivfamilyForm::compute() {
    run(
        [withLimits = bootCheck->isChecked()](const Samples &samples, num::Task &task) {
            if (withLimits) warnOfInvalidLimits(samples, task);
            return diversityProfiles(samples, withLimits, task);
        },
        [this](std::vector<Profile> &&result) {
            // Must come first, as the plot, the grid and haveboot() all read the stored profiles.
            profiles = std::move(result);
            columnsplot();
            fillgrid();
        });
}

void TdivfamilyForm::columnsplot() {
    grcontext &g = graph->begin();
    const num::TarrayD orders = profileOrders();
    for (std::size_t i = 0; i < profiles.size(); ++i) {
        const Argb color = defaultcolor(static_cast<int>(i));
        addlegend(g, color, data()[i].name);
        addpolyline(g, Layer::Over, color, orders, profiles[i].value);
        // Both tests are needed: the box may be cleared while limits are kept, or ticked while the
        // stored profiles still have none.
        if (!bootCheck->isChecked() || !haveboot()) continue;
        addpolyline(g, Layer::Over, color, orders, profiles[i].lower, TStrokeDash::Dash);
        addpolyline(g, Layer::Over, color, orders, profiles[i].upper, TStrokeDash::Dash);
    }
    autoscale(g, Rounded::Y);
    graph->draw();
}

void TdivfamilyForm::fillgrid() {
    // One column of orders, then one or three per sample: two samples take 7 columns with limits
    // and 3 without. This goes by the stored limits, not the box.
    grid->setSize(1 + profileLength, 1 + (haveboot() ? 3 : 1) * static_cast<int>(profiles.size()));
    int column = 0;
    grid->setColumn(column++, "alpha", profileOrders());
    for (std::size_t i = 0; i < profiles.size(); ++i) {
        grid->setColumn(column++, data()[i].name, profiles[i].value);
        if (!haveboot()) continue;
        grid->setColumn(column++, "Boot lo", profiles[i].lower);
        grid->setColumn(column++, "Boot hi", profiles[i].upper);
    }
}

} // namespace diversity
