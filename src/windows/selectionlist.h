// A view in which the user chooses any number of names.
#pragma once

#include "numerics/arrays.h"

#include <QWidget>

class QListWidget;

class SelectionList : public QWidget {
public:
    explicit SelectionList(const QString &label);

    void setItems(const QStringList &names); // all are selected then
    num::TarrayI selected() const;           // ascending, from 1

private:
    QListWidget *list;
};
