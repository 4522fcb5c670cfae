// The window of Transform > Evaluate expression.
#pragma once

#include "windows/editwindow.h"

class QHBoxLayout;
class QListWidget;

class TexpressionForm : public EditWindow {
public:
    TexpressionForm();
    void execute();

private:
    QListWidget *addList(const QString &caption, const QStringList &items);
    void insert(const QString &text);
    void compute();
    bool eventFilter(QObject *object, QEvent *event) override;

    QLineEdit *Edit1;
    OneLineLabel *done; // what "Compute" did to the selected cells
    QHBoxLayout *lists;
    QListWidget *colListBox;
    QStringList history; // the expressions computed, oldest first
    qsizetype historypos = 0;
};
