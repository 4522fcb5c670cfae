// The window of Diversity > Taxonomic distinctness.
#pragma once

#include "diversity/distinctness.h"
#include "windows/analysiswindow.h"

namespace diversity {

// Both members are filled from one table; position i must be the same taxon in samples and levels.
struct ClassifiedSamples {
    Samples samples;
    Classification levels;
};

class TdistinctForm : public Analysis<ClassifiedSamples> {
public:
    TdistinctForm();

private:
    std::optional<ClassifiedSamples> read() override;
    void compute() override;
    // Results stand in the order of the samples.
    void fill(const std::vector<std::optional<Distinctness>> &results);

    ResultGrid *distinctGrid;
};

} // namespace diversity
