// The window of Transform > Remove size from distances.
#pragma once

#include "document/sizeremoval.h"
#include "windows/editwindow.h"

class TremsizedistForm : public EditWindow {
public:
    TremsizedistForm();
    void execute();

private:
    void nameColumns();
    void compute();
    SizeRemoval method() const;

    std::optional<Tmyarray> arr;
    QRadioButton *RadioIsoBurnaby, *RadioAlloBurnaby, *RadioAlloStandard;
};
