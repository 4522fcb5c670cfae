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

std::optional<Tcolumns> getsamples() {
    auto columns = getcolumns();
    if (!columns) return std::nullopt;
    columns->columnlist.removeIf([](const Tcolumn &column) { return column.datatype == "String"; });
    columns->numcolumns = static_cast<int>(columns->columnlist.size());
    if (columns->numcolumns == 0) return refuse("No data columns selected");
    if (columns->numcolumns > 1) return columns;
    Tcolumns samples = getgroups_ascolumns(*columns);
    samples.columnlist.removeIf([](const Tcolumn &sample) { return sample.n == 0; });
    samples.numcolumns = static_cast<int>(samples.columnlist.size());
    return samples;
}
