#include "models/residualtable.h"

namespace models {

void fillResidualTable(ResultGrid &grid, const QStringList &headings, Points points,
                       std::function<double(double)> curve) {
    grid.hideHeaderColumn();
    grid.setTable(points.size() + 1, 4, [=](int row, int column) -> ResultCell {
        if (row == 0) return headings[column];
        const double x = points.x[row], y = points.y[row];
        if (column < 2) return {column == 0 ? x : y, allDigits};
        return {column == 2 ? curve(x) : y - curve(x), seriesDigits};
    });
}

} // namespace models
