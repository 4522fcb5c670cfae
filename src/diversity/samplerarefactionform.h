// The window of Diversity > Sample rarefaction (Mao's tau).
#pragma once

#include "diversity/rarefactionwindow.h"

namespace diversity {

class TsamprarefactForm : public RarefactionWindow {
public:
    TsamprarefactForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void addcurves(grcontext &g) const override { addcurve(g, curves().front()); }
    bool showsBands() const override { return confCheck->isChecked(); }

    QCheckBox *confCheck;
};

} // namespace diversity
