// The window of Multivariate > Calibration > Reconstruction from CABFAC.
#pragma once

#include "document/handover.h"
#include "windows/analysiswindow.h"

namespace ordination {

struct SamplesToReconstruct : Tmyarray {
    QByteArray file; // of the transfer function
};

class TcabfacreconForm : public Analysis<SamplesToReconstruct> {
public:
    TcabfacreconForm();

private:
    std::optional<SamplesToReconstruct> read() override;
    void compute() override;

    ResultGrid *grid;
};

} // namespace ordination
