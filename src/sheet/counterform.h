// The window of Edit > Counter.
#pragma once

#include "windows/editwindow.h"

class QPlainTextEdit;
class QProgressBar;
class QScrollArea;

// Tally counters for the cells of one row. The sheet gets the counts when the window closes, and before
// anything else is done with the sheet.
class TcounterForm : public EditWindow {
public:
    TcounterForm();
    void execute();

private:
    struct Counter {
        QString name;
        Sheet::Key column;
        qint64 count = 0;
        qint64 inSheet = count; // a cell is written only when these differ
        QProgressBar *progressbar = nullptr;
        QLineEdit *edit = nullptr;
    };

    void build();
    QWidget *panel(int index, const QFont &nameFont);
    void plus(int index);
    void minus(int index);
    void showCounts();
    void write();
    void readCounts();
    void keyPressEvent(QKeyEvent *event) override;
    void changeEvent(QEvent *event) override;
    void closeEvent(QCloseEvent *event) override;

    std::vector<Counter> counters;
    qint64 totalcount = 0;
    Sheet::Key row = 0;

    QLabel *totalLabel;
    QCheckBox *beepCheck, *beep10Check;
    QScrollArea *ScrollBox1;
    QPlainTextEdit *Memo1;
};
