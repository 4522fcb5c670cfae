// The window of Transform > Box-Cox.
#pragma once

#include "document/boxcox.h"
#include "windows/editwindow.h"

class TboxcoxForm : public EditWindow {
public:
    TboxcoxForm();
    void execute();

private:
    std::optional<double> typedLambda() const;
    void lambdaEditChange();
    void checkLambda();
    void compute();
    void showLikelihood();

    std::optional<BoxCox> sample;
    double lambdaval = 0;
    QLineEdit *lambdaEdit;
    QLabel *loglikeLabel;
};
