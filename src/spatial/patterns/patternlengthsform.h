// The windows of
//   Geometry > Point pattern analysis (2D) > Correlation length analysis
//   Geometry > Point pattern analysis (2D) > Minimal Spanning Tree
#pragma once

#include "spatial/patterns/patternlengths.h"
#include "spatial/selectedpoints.h"
#include "windows/analysiswindow.h"

namespace spatial {

class PatternLengthsWindow : public Analysis<DataRows> {
protected:
    // `function` heads the table's counts.
    PatternLengthsWindow(const QString &caption, PatternLengths lengths, const QString &function,
                         int firstBins);

private:
    std::optional<DataRows> read() override { return getpointswitharea(); }
    void takeNewData() override;
    void compute() override;
    void columnsplot();
    void filltable();

    const PatternLengths lengths;
    const QString function;
    const int firstBins;
    int bins; // the last usable number typed
    LengthDistribution distribution;

    GraphView *graph;
    ResultGrid *numbers;
    CountField *binsEdit;
    QCheckBox *confCheck, *meanCheck, *residCheck;
    QLabel *distLabel, *expLabel, *pLabel;
};

class TcorrlengthForm : public PatternLengthsWindow {
public:
    TcorrlengthForm()
        : PatternLengthsWindow("Correlation length analysis", PatternLengths::Pairs, "f(d)", 100) {}
};

class TmstForm : public PatternLengthsWindow {
public:
    TmstForm()
        : PatternLengthsWindow("Minimal Spanning Tree analysis", PatternLengths::TreeEdges, "m(d)", 10) {}
};

} // namespace spatial
