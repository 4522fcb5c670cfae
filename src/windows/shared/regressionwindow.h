// The regression of several variables on the first selected column, with its tabs "Plot", "Statistics" and
// "Numbers". A window on it may add tabs of its own behind them.
#pragma once

#include "numerics/fitting/multivariateregression.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

class RegressionWindow : public Analysis<Tmyarray> {
protected:
    // `tested` runs in the background.
    RegressionWindow(const QString &caption, int leastcolumns, num::TestedVariables tested = {});

    std::optional<Tmyarray> read() override;
    virtual void showowntabs() {} // after each computation
    const num::MultivariateRegression &regression() const { return *fit; }

private:
    enum class Table { Coefficients, Residuals, Predictions };

    void compute() override;
    void columnsplot();
    void fillstatistics();
    void filltable();
    void fillcoefficients();

    const int leastcolumns;
    const num::TestedVariables tested;
    std::shared_ptr<const num::MultivariateRegression> fit;

    GraphView *graph;
    TextView *statText;
    ResultGrid *grid;
    Choice<int> *varCombo;
    Choice<Table> *gridCombo;
    QCheckBox *labelsCheck;
    QLabel *slopeLabel, *intLabel, *erraLabel, *errbLabel, *rLabel, *pLabel;
};
