// What the two rarefaction windows share: a curve with its band, and the table of the curves.
#pragma once

#include "diversity/rarefaction.h"
#include "windows/analysiswindow.h"

namespace diversity {

class RarefactionWindow : public Analysis<Samples> {
protected:
    // The options added next stand beside the plot.
    RarefactionWindow(const QString &caption, const QString &sizeAxis);
    void addNumbersPage(const QString &sizeHeading, int digits);

    void showCurves(RarefactionCurves result);
    void showOnLogAxes(std::vector<RarefactionPoints> result); // in place of those curves
    const RarefactionCurves &curves() const { return *shownCurves; }

    void columnsplot();
    virtual void addcurves(grcontext &g) const = 0;
    virtual bool showsBands() const = 0;
    void addcurve(grcontext &g, const RarefactionCurve &curve, Argb color = red, Argb bandColor = blue) const;

    GraphView *graph;

private:
    void drawcurves(); // under the axis titles that there are

    std::shared_ptr<RarefactionCurves> shownCurves;
    std::function<void()> fillgrid;
};

} // namespace diversity
