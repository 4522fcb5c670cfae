#include "windows/selectionlist.h"

#include <QLabel>
#include <QListWidget>
#include <QVBoxLayout>

SelectionList::SelectionList(const QString &label) : list(new QListWidget) {
    list->setSelectionMode(QListWidget::ExtendedSelection);
    auto *caption = new QLabel(label);
    caption->setBuddy(list);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(caption);
    layout->addWidget(list);
}

void SelectionList::setItems(const QStringList &names) {
    list->clear();
    list->addItems(names);
    list->selectAll();
}

num::TarrayI SelectionList::selected() const {
    num::TarrayI numbers;
    for (int i = 0; i < list->count(); ++i)
        if (list->item(i)->isSelected()) numbers.push_back(i + 1);
    return numbers;
}
