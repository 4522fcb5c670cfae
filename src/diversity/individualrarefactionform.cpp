/*
 * Computes rarefaction curves for the samples and draws one of them or all together. compute()
 * makes the curves and renews the list of samples. A finished drawing then triggers
 * computeForLogAxes(), which starts a further run if an axis is logarithmic and the curves lack
 * the small sizes.
 */
#include "diversity/individualrarefactionform.h"

#include "diversity/taxatable.h"
#include "graphics/colormaps.h"

namespace diversity {

TrarefactForm::TrarefactForm() : RarefactionWindow("Individual rarefaction", "Specimens") {
    using enum RarefactionVariance;
    sampleCombo = choice<int>("Sample", {{"All", 0}}, redraws([this] { columnsplot(); }));
    stepCheck = check("Step by one", recomputes());
    // A choice with bands needs its variance computed; None just redraws the curves already there.
    confCombo = choice<RarefactionVariance>(
                    "95% confidence",
                    {{"None", None}, {"Conditional", Conditional}, {"Unconditional", Unconditional}},
                    recomputes([this] { showsBands() ? compute() : columnsplot(); }))
                    .initially(Conditional);
    addNumbersPage("Samp size", 6);
    const auto complete = [this] { guarded([this] { computeForLogAxes(); }); };
    connect(graph, &GraphView::drawn, this, complete, Qt::QueuedConnection); // else while results are shown
}

std::optional<Samples> TrarefactForm::read() {
    const auto samples = getabundances({3, "More than two rows must be given"});
    if (!samples || !areCountable(*samples)) return std::nullopt;
    warnOfFractions(*samples);
    return samples;
}

void TrarefactForm::compute() {
    run([variance = confCombo->value(), byOne = stepCheck->isChecked()](
            const Samples &samples,
            num::Task &task) { return rarefyIndividuals(samples, variance, byOne, task); },
        [this](RarefactionCurves &&result) {
            Items<int> items = numberedItems(namesOf(data()));
            // All takes the value 0, so the samples' own numbers can start from 1 as in
            // addcurves(). The list is renewed before the curves are shown, because drawing them
            // reads the choice.
            items.insert(items.begin(), {"All", 0});
            sampleCombo->setItems(items);
            showCurves(std::move(result));
        });
}

void TrarefactForm::computeForLogAxes() {
    const grcontext &g = graph->graph();
    // Drawing leads here, so without the last test a run would start after each drawing on
    // logarithmic axes, even with nothing to add.
    if (isProcessing() || !hasResults() || !(g.logx || g.logy) || !lackSmallSizes(curves())) return;
    run([variance = confCombo->value()](
            const Samples &samples, num::Task &task) { return rarefyForLogAxes(samples, variance, task); },
        [this](std::vector<RarefactionPoints> &&result) { showOnLogAxes(std::move(result)); });
}

void TrarefactForm::addcurves(grcontext &g) const {
    const int chosen = sampleCombo->value();
    g.title = chosen > 0 ? sampleCombo->currentText() : QString();
    int number = 0;
    for (const RarefactionCurve &curve : curves()) {
        // Counted before empty curves are skipped, so that the numbers keep agreeing with the list
        // of samples.
        ++number;
        const int last = curve.size.size();
        if (last == 0) continue;
        // A single curve is drawn plainly even under All, with no need of a colour or a name to
        // tell it apart.
        if (number == chosen || curves().size() == 1) {
            addcurve(g, curve);
        } else if (chosen == 0) {
            addcurve(g, curve, defaultcolor(number), defaultcolor(number));
            addtext(g, Layer::Top, defaultcolor(number), curve.size[last] - 1, curve.taxa[last], curve.name);
        }
    }
}

} // namespace diversity
