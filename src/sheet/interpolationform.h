// The window of Transform > Regular interpolation.
#pragma once

#include "document/interpolation.h"
#include "windows/editwindow.h"

class TreginterpolForm : public EditWindow {
public:
    TreginterpolForm();
    void execute();

private:
    void applyCount();
    void applySpacing();
    void finish(const EditResult &result);

    std::optional<UnevenSeries> series;
    Selection place; // what was selected then
    QLabel *nLabel, *dtLabel;
    Radios<Interpolation> *method;
    CountField *nEdit;
    NumberField *dtEdit;
};
