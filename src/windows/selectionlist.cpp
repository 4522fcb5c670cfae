/*
 * Shows a captioned list in which several names can be chosen, and gives the choice as numbers
 * from 1, as names or as one phrase. The phrase is built from the names and the names from the
 * numbers, so that all three agree.
 */
#include "windows/selectionlist.h"

#include "document/wording.h"

#include <QLabel>
#include <QListWidget>
#include <QSignalBlocker>
#include <QVBoxLayout>

SelectionList::SelectionList(const QString &label, const QString &noun) : list(new QListWidget), noun(noun) {
    list->setSelectionMode(QListWidget::ExtendedSelection);
    auto *caption = new QLabel(label);
    caption->setBuddy(list);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(caption);
    layout->addWidget(list);
    connect(list, &QListWidget::itemSelectionChanged, this, &SelectionList::changed);
}

void SelectionList::setItems(const QStringList &names) {
    // Filling and selecting by code would otherwise emit changed, which stands for the user's
    // actions alone.
    const QSignalBlocker byCode(list);
    list->clear();
    list->addItems(names);
    list->selectAll();
}

num::TarrayI SelectionList::selected() const {
    num::TarrayI numbers;
    // The list counts its items from 0, so the second item gives 2.
    for (int i = 0; i < list->count(); ++i)
        if (list->item(i)->isSelected()) numbers.push_back(i + 1);
    return numbers;
}

QStringList SelectionList::selectedNames() const {
    QStringList names;
    for (const int number : selected()) names.append(list->item(number - 1)->text());
    return names;
}

QString SelectionList::text() const { return noun + u' ' + listed(selectedNames()); }
