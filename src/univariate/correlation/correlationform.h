// The window of Univariate > Correlation.
#pragma once

#include "univariate/correlation/correlation.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TcorrelationForm : public Analysis<Tmyarray> {
public:
    TcorrelationForm();

private:
    enum class Format { statisticAndp, statistic, p, permutationp };
    enum class Marks { crossed, blank, boxed, none };

    std::optional<Tmyarray> read() override;
    void compute() override;
    void changeFormat();
    void filltable();
    void columnsplot();
    std::optional<double> plotted(int column, int row) const; // the coefficient, unless the cell stays empty
    double plottedp(int column, int row) const;
    void addcell(grcontext &g, int column, int row, double r) const;

    ResultGrid *corrGrid;
    Radios<CorrelationKind> *corrGroup;
    Radios<Format> *tableGroup;
    QCheckBox *bonfCheck;
    GraphView *graph;
    Radios<Marks> *sigGroup;
    QCheckBox *diagonalCheck, *lowerCheck, *ellipseCheck;

    std::shared_ptr<const CorrelationTable> table;
    bool haveperm = false;
};

} // namespace univariate
