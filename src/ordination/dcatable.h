// The positive cells of a table, which are all that reciprocal averaging visits. Samples without any are left
// out; x stands for scores of the others, y for those of the species.
#pragma once

#include "numerics/arrays.h"

#include <span>

namespace ordination {

class SparseTable {
public:
    struct Cell {
        int species;
        double value;
    };

    explicit SparseTable(const num::TarrayDD &table);

    int samples() const { return rows.size(); }
    int species() const { return speciesTotals.size(); } // up to the last that occurs
    std::span<const Cell> cells(int sample) const {
        return {all.data() + starts[sample], all.data() + starts[sample + 1]};
    }

    num::TarrayD weightedAverages(const num::TarrayD &y) const;
    num::TarrayD XYMULT(const num::TarrayD &x) const; // for each species, the weighted sum of its samples
    double squaredDeviations(int sample, double x, const num::TarrayD &y) const; // of its species, weighted

    static constexpr double absent = 1e-11; // the total of a species that does not occur

    num::TarrayI rows; // of the samples in the table
    num::TarrayD sampleTotals, speciesTotals;
    double total = 0;

private:
    std::vector<Cell> all;
    num::Vector<std::size_t> starts{0};
};

} // namespace ordination
