// What the windows that import tables have in common: which attributes the table's rows and columns hold.
#pragma once

#include "formats/delimited.h"
#include "windows/optionswindow.h"

class TableLayoutWindow : public OptionsWindow {
protected:
    explicit TableLayoutWindow(const QString &caption, Closing closing = Closing::Destroys);

    void addLayoutOptions();
    void addButtons(const QString &accept, std::function<void()> action); // and "Cancel"
    TableStart start() const;
    void setStart(TableStart start);

private:
    void keyPressEvent(QKeyEvent *event) override;

    QPushButton *onEnter = nullptr;      // unless another button has the keyboard
    QList<QRadioButton *> rows, columns; // from the grid's first data column and row to its edge
};
