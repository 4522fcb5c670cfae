/*
 * Puts an empty, selectable label into the first free cell after an option in its grid row.
 */
#include "windows/shared/valuebeside.h"

#include <QGridLayout>

QLabel *valueBeside(QWidget *option, const QString &name) {
    auto *text = new QLabel(option->parentWidget());
    text->setTextFormat(Qt::PlainText);
    text->setTextInteractionFlags(Qt::TextSelectableByMouse);
    text->setAccessibleName(name);
    for (auto *grid : option->parentWidget()->findChildren<QGridLayout *>()) {
        // Other grids under the same parent give -1 for an option they don't hold.
        if (grid->indexOf(option) < 0) continue;
        int row = 0, column = 0, span = 0;
        grid->getItemPosition(grid->indexOf(option), &row, &column, &span, &span);
        while (grid->itemAtPosition(row, column)) ++column;
        grid->addWidget(text, row, column);
    }
    return text;
}
