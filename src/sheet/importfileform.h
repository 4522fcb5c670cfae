// "Import text file": reads a table from a text file that is of no known format.
#pragma once

#include "sheet/tablelayoutwindow.h"

class TimportfileForm : public TableLayoutWindow {
public:
    TimportfileForm();
    void execute(const QString &path);

private:
    void import();

    QString filename;
    Radios<Delimiter> *separator;
};
