// The window of Edit > Row colors/symbols.
#pragma once

#include "document/groupstyles.h"
#include "windows/editwindow.h"

class QTableWidget;
class QTableWidgetItem;

class TrowcolsymForm : public EditWindow {
public:
    TrowcolsymForm();
    void execute();

private:
    void refresh();
    QTableWidgetItem *cell(int row, int column);
    void symGridCellEditDone(int row, int column);
    void openimage(int number);

    std::optional<Tmyarray> arr;
    QTableWidget *symGrid;
    QList<QPushButton *> imageButtons;
};
