// The few eigenvalues that stand among the options of a plot.
#pragma once

#include "numerics/arrays.h"

#include <QLabel>

namespace ordination {

class AxisTable : public QLabel {
public:
    AxisTable();

    struct Column {
        QString heading;
        num::TarrayD values;
        int digits;
    };
    void setColumns(const QList<Column> &columns); // of the first four axes at most
};

} // namespace ordination
