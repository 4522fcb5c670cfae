// A view in which the user chooses any number of names. It can be an option, too.
#pragma once

#include "numerics/arrays.h"

#include <QWidget>

class QListWidget;

class SelectionList : public QWidget {
    Q_OBJECT
    Q_PROPERTY(QStringList value READ selectedNames)
    Q_PROPERTY(QString text READ text)

public:
    SelectionList(const QString &label, const QString &noun); // "Sections"

    void setItems(const QStringList &names); // all are selected then
    num::TarrayI selected() const;           // ascending, from 1
    QStringList selectedNames() const;
    QString text() const; // "Sections North and South"

signals:
    void changed(); // by the user

private:
    QListWidget *list;
    QString noun;
};
