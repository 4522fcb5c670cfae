// "Import settings", shown by File > Open: where the cells of a workbook go in the sheet.
#pragma once

#include "sheet/tablelayoutwindow.h"

#include <functional>

class TimportsettingsForm : public TableLayoutWindow {
public:
    TimportsettingsForm();

    // Gets nothing when the user cancels.
    using Answered = std::function<void(std::optional<TableStart>)>;
    void execute(bool wholeGrid, Answered answered); // wholeGrid: the workbook is laid out as the grid

protected:
    void closeEvent(QCloseEvent *event) override;

private:
    void accept();

    Answered answered;
    std::optional<TableStart> answer;
    TableStart usual; // chosen for the last workbook of another layout
    bool wholeGrid = false;
};
