#include "sheet/tablelayoutwindow.h"

#include <QDialogButtonBox>
#include <QKeyEvent>
#include <QVBoxLayout>

#include <algorithm>

TableLayoutWindow::TableLayoutWindow(const QString &caption, Closing closing)
    : OptionsWindow(caption, closing) {
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(addPanel());
    layout->setSizeConstraint(QLayout::SetFixedSize);
}

void TableLayoutWindow::addButtons(const QString &accept, std::function<void()> action) {
    auto *buttons = new QDialogButtonBox;
    onEnter = buttons->addButton(accept, QDialogButtonBox::AcceptRole);
    buttons->addButton("Cancel", QDialogButtonBox::RejectRole)->setShortcut(Qt::Key_Escape);
    connect(buttons, &QDialogButtonBox::accepted, this, [action = std::move(action)] { guarded(action); });
    connect(buttons, &QDialogButtonBox::rejected, this, &QWidget::close);
    layout()->addWidget(buttons);
}

void TableLayoutWindow::keyPressEvent(QKeyEvent *event) {
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    isEnter ? onEnter->click() : OptionsWindow::keyPressEvent(event);
}

void TableLayoutWindow::addLayoutOptions() {
    group("Rows contain", [this] {
        for (const char *content :
             {"Only data cells", "Names, data", "Symbols, names, data", "Colors, symbols, names, data"})
            rows.append(radio(content));
    });
    group("Columns contain", [this] {
        for (const char *content : {"Only data cells", "Names, data", "Types, names, data"})
            columns.append(radio(content));
    });
    setStart({});
}

static int chosen(const QList<QRadioButton *> &options) {
    const auto isChosen = [](const QRadioButton *option) { return option->isChecked(); };
    return static_cast<int>(std::find_if(options.begin(), options.end(), isChosen) - options.begin());
}

TableStart TableLayoutWindow::start() const {
    return {firstDataRow - chosen(columns), firstDataColumn - chosen(rows)};
}

void TableLayoutWindow::setStart(TableStart start) {
    columns[firstDataRow - start.row]->setChecked(true);
    rows[firstDataColumn - start.column]->setChecked(true);
}
