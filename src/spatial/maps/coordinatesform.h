// The window of Geometry > Map coordinate transformation.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

class QListWidget;

namespace spatial {

class TcoordtransForm : public Analysis<Tmyarray> {
public:
    TcoordtransForm();

private:
    std::optional<Tmyarray> read() override;
    void takeNewData() override;
    void compute() override;
    QListWidget *formatList(const QString &label);

    ResultGrid *outGrid;
    // Both are filled by formatList() in the order of coordinateFormats(), so a row number in
    // either is an index into that table.
    QListWidget *fromListBox, *toListBox;
};

} // namespace spatial
