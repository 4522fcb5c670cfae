#include "windows/selecteddata.h"

#include "dialogs/dialogs.h"
#include "windows/workspace.h"

std::nullopt_t refuse(const QString &message) {
    dialogs().error(message);
    return std::nullopt;
}

std::optional<Tmyarray> getarray(bool acceptempty) {
    const Document &document = workspace().document;
    QString message;
    auto result = getarray(document.sheet(), document.selection(), acceptempty, message);
    if (!result) refuse(message);
    return result;
}

std::optional<Tcolumns> getcolumns() {
    const Document &document = workspace().document;
    QString message;
    auto result = getcolumns(document.sheet(), document.selection(), message);
    if (!result) refuse(message);
    return result;
}

std::optional<Tcolumns> getnumbers() {
    auto columns = getcolumns();
    if (!columns) return std::nullopt;
    columns->columnlist.removeIf([](const Tcolumn &column) { return column.datatype == "String"; });
    columns->numcolumns = static_cast<int>(columns->columnlist.size());
    if (columns->numcolumns == 0) return refuse("No data columns selected");
    return columns;
}

Samples samplesof(const Tcolumns &columns) {
    Samples samples;
    for (const Tcolumn &column : columns.columnlist)
        if (column.n > 0) samples.push_back({column.name, knownvalues(column.vec)});
    return samples;
}

std::optional<Samples> getsamples() {
    const auto columns = getnumbers();
    if (!columns) return std::nullopt;
    Samples samples = samplesof(columns->numcolumns == 1 ? getgroups_ascolumns(*columns) : *columns);
    if (samples.empty()) return refuse("No values in any group");
    return samples;
}
