// A list to choose from that shows each item with a description and a formula.
#pragma once

#include "windows/optionswindow.h"

#include <QListWidget>

struct DescribedItem {
    QString caption, description;
    QString formula; // rich text
};

class DescribedList : public QListWidget {
    Q_OBJECT
    Q_PROPERTY(int value READ value WRITE setValue)
    Q_PROPERTY(QString text READ text)

public:
    explicit DescribedList(const QList<DescribedItem> &items); // the first is chosen

    int value() const { return currentRow(); }
    void setValue(int row);
    QString text() const { return currentItem()->text(); }

signals:
    void chosen(); // by the user

private:
    int known = 0; // the row that needs no signal
};

DescribedList *addDescribedList(OptionsWindow &window, const QString &heading,
                                const QList<DescribedItem> &items, const Effect &effect);
