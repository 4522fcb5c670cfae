// The table that scripts write, counted from 0. It is shown at `flush`; what can't be done is a script's
// error.
#pragma once

#include "windows/resultgrid.h"

#include <map>

namespace scripting {

class OutputTable : public ResultGrid {
public:
    OutputTable();

    void setCounts(qint64 rowCount, qint64 columnCount);        // the cells that remain keep their texts
    void write(qint64 row, qint64 column, const QString &text); // enlarges the table as needed
    void flush();

private:
    int rows = 0, columns = 0;
    std::map<std::pair<int, int>, QString> texts;
    qsizetype characters = 0;
    bool changed = false;
};

} // namespace scripting
