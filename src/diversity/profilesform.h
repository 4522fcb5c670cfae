// The window of Diversity > Diversity profiles.
#pragma once

#include "diversity/profiles.h"
#include "windows/analysiswindow.h"

class TdivfamilyForm : public Analysis<Samples> {
public:
    TdivfamilyForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    bool haveboot() const { return !profiles.empty() && !profiles.front().lower.empty(); }
    void columnsplot();
    void fillgrid();

    std::vector<diversity::Profile> profiles;

    GraphView *graph;
    QCheckBox *bootCheck;
    ResultGrid *grid;
};
