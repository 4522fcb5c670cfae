/*
 * Links three option fields to the bins of a histogram: typed edges are kept as numbers, and
 * these, not the shown texts, go into the drawing together with the bin count read at that moment.
 */
#include "windows/shared/bincontrols.h"

BinControls::BinControls(OptionsWindow &window, const Effect &redraw, const Condition &enabled) {
    const auto addEdge = [&](const QString &label, NumberField *&field, double &edge) {
        // redraw is copied because the action outlives the constructor; field refers to the member
        // pointer, which gets its value only below.
        const auto take = [&field, &edge, redraw] {
            if (!field->typed()) return;
            edge = field->value();
            redraw.action();
        };
        field = window.number(label, 0, {take}).enabledWhen(enabled);
    };
    binsSpin = window.spin("Bins:", 1, 1000, redraw).enabledWhen(enabled);
    addEdge("Start:", startEdit, startbin);
    addEdge("End:", endEdit, endbin);
    clear();
}

void BinControls::fit(num::Values values, int digits) {
    // The values must not be empty, as both iterators are dereferenced.
    const auto [min, max] = std::minmax_element(values.begin(), values.end());
    binsSpin->setValue(histbins(values));
    startEdit->setValue(startbin = *min, digits);
    endEdit->setValue(endbin = *max, digits);
}

void BinControls::clear() {
    startEdit->clear();
    endEdit->clear();
}

double BinControls::addhistogram(grcontext &g, num::Values values, HistogramOptions options) const {
    double start = startbin, finish = endbin;
    options.bins = binsSpin->value();
    return ::addhistogram(g, values, start, finish, options);
}
