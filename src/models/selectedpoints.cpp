#include "models/selectedpoints.h"

#include "windows/columnroles.h"

namespace models {

std::optional<DataRows> getcurvepairs(int least) {
    auto pairs = getpairs("Two columns not selected", "Column counts must be equal",
                          {least, "At least " + QString::number(least) + " value pairs must be given"});
    if (!pairs) return std::nullopt;
    if (allEqual(pairs->x())) return refuse("All x values identical");
    showRoles({"x", "y"}, pairs->colnames);
    return pairs;
}

DataRows chosenRows(const DataRows &rows, const num::TarrayI &numbers) {
    DataRows chosen;
    chosen.colnames = rows.colnames;
    chosen.columns.resize(rows.columns.size());
    for (const int i : numbers) {
        for (std::size_t j = 0; j < rows.columns.size(); ++j) chosen.columns[j].push_back(rows.columns[j][i]);
        chosen.rows.push_back(rows.rows[i]);
        chosen.rownames.append(rows.rownames[i - 1]);
        chosen.rowsymbols.append(rows.rowsymbols[i - 1]);
        chosen.rowcolors.push_back(rows.rowcolors[i]);
    }
    return chosen;
}

} // namespace models
