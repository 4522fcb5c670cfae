#include "models/smoothing/splineselection.h"

#include "numerics/statistics/descriptive.h"
#include "windows/columnroles.h"
#include "windows/unfitselection.h"

namespace models {

namespace {

enum Column { X, Y, Deviation, Positions, Lower, Upper, BootstrapDeviation };

// The column's value for each of the rows; a gap takes what `otherwise` has in its place.
TarrayD valuesAt(const DataRows &rows, const Tcolumns &columns, Column column, TarrayD otherwise) {
    if (column >= columns.numcolumns) return otherwise;
    const TarrayD values = valuesbyrow(columns, columns.columnlist[column]);
    for (int i = 1; i <= rows.size(); ++i)
        if (!num::isMissing(values[rows.rows[i]])) otherwise[i] = values[rows.rows[i]];
    return otherwise;
}

void addBounds(SplineSelection &selected, const Tcolumns &columns) {
    TarrayD exact = selected.points.x;
    selected.dx2 = valuesAt(selected.rows, columns, Upper, exact);
    for (int i = 1; i <= exact.size(); ++i)
        if (selected.dx2[i] == 0) exact[i] = 0; // the lower bound is a deviation there
    selected.dx1 = valuesAt(selected.rows, columns, Lower, exact);
}

} // namespace

std::optional<SplineSelection> getsplinecolumns() {
    const auto columns = getnumbers(byPlace);
    if (!columns) return std::nullopt;
    const QList<Tcolumn> &list = columns->columnlist;
    const int ncols = columns->numcolumns;
    if (ncols < 2) return refuse(unfitColumns("At least two columns must be selected"));
    for (const Column column : {X, Deviation, Lower, Upper, BootstrapDeviation})
        if (column < ncols && list[column].nall != list[Y].nall)
            return refuse(unequalLengths("Unequal numbers of points"));
    if (ncols == Upper) return refuse(unfitColumns("Need additional column with x upper boundaries"));

    SplineSelection selected;
    selected.ncols = ncols;
    const DataRows &rows = selected.rows = completerows(*columns, X, 2);
    if (allEqual(rows.x())) return refuse("At least two different x values required");
    const double usual = ncols > Deviation  ? num::mean(list[Deviation].vec)
                       : allEqual(rows.y()) ? 0
                                            : 0.1 * num::stdev(rows.y());
    selected.points = {{rows.x(), rows.y()},
                       valuesAt(rows, *columns, Deviation, TarrayD(rows.size(), usual))};
    if (ncols > Deviation && rangeOf(selected.points.dy).lower <= 0)
        return refuse("The standard deviations in the third column must be above 0");
    if (ncols > Positions) selected.interpx = knownvalues(list[Positions].vec);
    if (ncols > Upper) addBounds(selected, *columns);
    selected.dy2 = ncols > BootstrapDeviation
                     ? valuesAt(rows, *columns, BootstrapDeviation, TarrayD(rows.size()))
                     : selected.points.dy;
    selected.merged = mergedByX(selected.points);

    QStringList names;
    for (const Tcolumn &column : list) names.append(column.name);
    showRoles({"x", "y", "standard deviations", "interpolated at", "lower x", "upper x",
               "deviations for the bootstrap"},
              names);
    return selected;
}

} // namespace models
