// The window of Edit > Remove uninformative rows/columns.
#pragma once

#include "windows/editwindow.h"

class TremovenodataForm : public EditWindow {
public:
    TremovenodataForm();
    void execute() { show(); }

private:
    void compute();

    QCheckBox *allzerorowCheck, *allmissrowCheck, *singletonrowCheck, *constantrowCheck;
    QCheckBox *allzerocolumnCheck, *allmisscolumnCheck, *singletoncolumnCheck, *constantcolumnCheck;
};
