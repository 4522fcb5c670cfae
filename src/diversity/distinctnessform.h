// The window of Diversity > Taxonomic distinctness.
#pragma once

#include "diversity/distinctness.h"
#include "windows/analysiswindow.h"

struct ClassifiedSamples {
    Samples samples;
    diversity::Classification levels;
};

class TdistinctForm : public Analysis<ClassifiedSamples> {
public:
    TdistinctForm();

private:
    std::optional<ClassifiedSamples> read() override;
    void compute() override;
    void fill(const std::vector<std::optional<diversity::Distinctness>> &results);

    ResultGrid *distinctGrid;
};
