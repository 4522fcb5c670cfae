// The window of Plot > Barchart/Boxplot.
#pragma once

#include "windows/plotwindow.h"

namespace plots {

// The samples are the selected columns, or the groups of a single one.
struct BoxplotData {
    Tcolumns columns;
    bool groupdata = false; // the samples are groups: their rows have no symbols and colours
};

class TboxplotForm : public PlotWindow<BoxplotData> {
public:
    TboxplotForm();

private:
    std::optional<BoxplotData> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;
    void addmean(grcontext &g, int c, num::Values x) const;
    void addjitter(grcontext &g, int c, num::ClockRandom &random) const;
    void addbox(grcontext &g, int c, num::TarrayD x, double width) const;

    enum PlotType { BarChart, BoxPlot, MeanAndWhisker, JitterPlot, BoxAndJitter, ViolinPlot, ViolinAndBox };
    Choice<PlotType> *typeComboBox;
    QCheckBox *flipCheck, *outlierCheck, *notchCheck, *stderrCheck, *stdevCheck;
    Radios<int> *methodGroup;
    Radios<double> *lengthGroup; // in standard deviations
    ValueSlider *jitterTrack;
};

} // namespace plots
