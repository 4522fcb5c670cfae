// The window of Diversity > Diversity profiles.
#pragma once

#include "diversity/profiles.h"
#include "windows/analysiswindow.h"

namespace diversity {

class TdivfamilyForm : public Analysis<Samples> {
public:
    TdivfamilyForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    // The first profile speaks for all, because a run gives limits to all its samples or to none;
    // even missing limits have their full length.
    bool haveboot() const { return !profiles.empty() && !profiles.front().lower.empty(); }
    void columnsplot();
    void fillgrid();

    // In the order of data(), whose names label them.
    std::vector<Profile> profiles;

    GraphView *graph;
    QCheckBox *bootCheck;
    ResultGrid *grid;
};

} // namespace diversity
