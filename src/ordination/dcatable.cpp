/*
 * Stores the positive cells of a table sample by sample, with the totals of samples and species,
 * and offers the sums that reciprocal averaging needs. Going through stored cells alone makes each
 * round cost as much as there are positive cells.
 */
#include "ordination/dcatable.h"

namespace ordination {

using num::TarrayD;

SparseTable::SparseTable(const num::TarrayDD &table) {
    for (int i = 1; i <= table.rows(); ++i) {
        double sum = 0;
        for (int j = 1; j <= table.columns(); ++j) {
            // Written as a negation so that NaN is skipped too.
            if (!(table[i][j] > 0)) continue;
            all.push_back({j, table[i][j]});
            sum += table[i][j];
            if (j > species()) speciesTotals.resize(j);
            speciesTotals[j] += table[i][j];
        }
        // Samples without a positive cell are left out, and rows keeps the table's numbering: if
        // row 2 is empty, sample 2 is row 3.
        if (sum == 0) continue;
        rows.push_back(i);
        sampleTotals.push_back(sum);
        starts.push_back(all.size());
    }
    for (double &sum : speciesTotals) {
        // A floor for columns without a positive cell, since the averaging divides by these
        // totals.
        sum = std::max(sum, absent);
        total += sum;
    }
}

TarrayD SparseTable::weightedAverages(const TarrayD &y) const {
    TarrayD x(samples());
    for (int i = 1; i <= samples(); ++i) {
        double sum = 0;
        for (const Cell &cell : cells(i)) sum += cell.value * y[cell.species];
        x[i] = sum / sampleTotals[i];
    }
    return x;
}

TarrayD SparseTable::XYMULT(const TarrayD &x) const {
    TarrayD sums(species());
    for (int i = 1; i <= samples(); ++i)
        for (const Cell &cell : cells(i)) sums[cell.species] += cell.value * x[i];
    return sums;
}

double SparseTable::squaredDeviations(int sample, double x, const TarrayD &y) const {
    double sum = 0;
    for (const Cell &cell : cells(sample)) sum += cell.value * (x - y[cell.species]) * (x - y[cell.species]);
    return sum;
}

} // namespace ordination
