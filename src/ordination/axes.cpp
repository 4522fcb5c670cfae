#include "ordination/axes.h"

#include "numerics/centring.h"
#include "numerics/kernels.h"
#include "numerics/pearson.h"

#include <cmath>
#include <numeric>

using num::TarrayD;
using num::TarrayDD;

void clearRoundingNoise(TarrayD &eigenvalues, double fraction) {
    if (eigenvalues.empty()) return;
    const double limit = fraction * eigenvalues[1];
    for (double &value : eigenvalues)
        if (std::abs(value) < limit) value = 0;
}

int countPositive(const TarrayD &eigenvalues) {
    return static_cast<int>(
        std::count_if(eigenvalues.begin(), eigenvalues.end(), [](double value) { return value > 0; }));
}

TarrayD signsOfLargest(const TarrayDD &vectors) {
    TarrayD largest(vectors.columns());
    for (int i = 1; i <= vectors.rows(); ++i)
        for (int k = 1; k <= vectors.columns(); ++k)
            if (std::abs(vectors[i][k]) > std::abs(largest[k])) largest[k] = vectors[i][k];
    for (double &element : largest) element = element < 0 ? -1 : 1;
    return largest;
}

TarrayD squareRoots(TarrayD values) {
    for (double &value : values) value = value > 0 ? std::sqrt(value) : 0;
    return values;
}

TarrayD reciprocals(TarrayD values) {
    for (double &value : values) value = value != 0 ? 1 / value : 0;
    return values;
}

TarrayD axisScales(const TarrayD &eigenvalues, bool principal) {
    return principal ? squareRoots(eigenvalues) : TarrayD(eigenvalues.size(), 1);
}

TarrayDD scaledColumns(TarrayDD a, const TarrayD &factors) {
    num::scaleColumns(a, factors);
    return a;
}

TarrayDD scaledRows(TarrayDD a, const TarrayD &factors) {
    for (int i = 1; i <= a.rows(); ++i)
        for (double &value : a[i]) value *= factors[i];
    return a;
}

TarrayDD columnsFrom(const TarrayDD &a, int first, int count) {
    TarrayDD result(a.rows(), count);
    for (int i = 1; i <= a.rows(); ++i) std::copy_n(a[i].begin() + first - 1, count, result[i].begin());
    return result;
}

TarrayDD rowsInOrder(const TarrayDD &a, const num::TarrayI &rows) {
    TarrayDD result(rows.size(), a.columns());
    for (int i = 1; i <= rows.size(); ++i) std::ranges::copy(a[rows[i]], result[i].begin());
    return result;
}

TarrayDD stacked(const TarrayDD &upper, const TarrayDD &lower) {
    TarrayDD result(upper.rows() + lower.rows(), upper.columns());
    for (int i = 1; i <= result.rows(); ++i)
        std::ranges::copy(i <= upper.rows() ? upper[i] : lower[i - upper.rows()], result[i].begin());
    return result;
}

TarrayDD columnCorrelations(const TarrayDD &variables, const TarrayDD &scores) {
    TarrayDD result(variables.columns(), scores.columns());
    for (int e = 1; e <= variables.columns(); ++e)
        for (int k = 1; k <= scores.columns(); ++k) {
            const double r = num::pearsonr(variables.column(e), scores.column(k));
            result[e][k] = std::isnan(r) ? 0 : r;
        }
    return result;
}

num::TarrayI sheetOrder(int count) {
    num::TarrayI order(count);
    std::iota(order.begin(), order.end(), 1);
    return order;
}

double dotProduct(num::Values x, num::Values y) {
    return num::dot(x.begin(), y.begin(), static_cast<std::size_t>(x.size()));
}
