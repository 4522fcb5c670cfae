#include "sheet/rowcolorsform.h"

#include "dialogs/dialogs.h"
#include "document/colornames.h"
#include "sheet/attributeeditor.h"
#include "windows/selecteddata.h"
#include "windows/workspace.h"

#include <QComboBox>
#include <QHeaderView>
#include <QKeyEvent>
#include <QLabel>
#include <QStyledItemDelegate>
#include <QTableWidget>
#include <QVBoxLayout>

namespace {

enum Column { Group, Color, Symbol };

class StyleDelegate : public QStyledItemDelegate {
public:
    explicit StyleDelegate(QTableWidget *table) : QStyledItemDelegate(table), table(table) {}

    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &,
                          const QModelIndex &index) const override {
        auto *list = static_cast<QComboBox *>(
            attributeEditor(index.column() == Color ? Attribute::Color : Attribute::Symbol,
                            workspace().document.state().images, parent, const_cast<StyleDelegate &>(*this)));
        // Choosing what the cell shows doesn't change it, but the rows of its group may differ.
        connect(list, &QComboBox::activated, table, [=, table = table, shown = index.data().toString()] {
            if (list->currentText() == shown) emit table->cellChanged(index.row(), index.column());
        });
        return list;
    }

protected:
    bool eventFilter(QObject *object, QEvent *event) override {
        auto *list = qobject_cast<QComboBox *>(object);
        if (!list || event->type() != QEvent::KeyPress)
            return QStyledItemDelegate::eventFilter(object, event);
        const int key = static_cast<QKeyEvent *>(event)->key();
        if (key != Qt::Key_Return && key != Qt::Key_Enter)
            return QStyledItemDelegate::eventFilter(object, event);
        emit list->activated(list->currentIndex());
        return true;
    }

private:
    QTableWidget *table;
};

} // namespace

TrowcolsymForm::TrowcolsymForm() : EditWindow("Row colors/symbols") {
    auto *content = new QWidget;
    auto *layout = new QVBoxLayout(content);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(new QLabel("Set color and symbol according to group"));

    symGrid = new QTableWidget(0, 3);
    symGrid->setHorizontalHeaderLabels({"Group", "Color", "Symbol"});
    symGrid->horizontalHeader()->setSectionResizeMode(QHeaderView::Stretch);
    symGrid->verticalHeader()->hide();
    symGrid->setItemDelegate(new StyleDelegate(symGrid));
    symGrid->setEditTriggers(QAbstractItemView::EditKeyPressed | QAbstractItemView::AnyKeyPressed);
    symGrid->setTabKeyNavigation(false); // else the keyboard never leaves the table
    symGrid->setWordWrap(false);
    symGrid->setTextElideMode(Qt::ElideMiddle); // long names often differ at their end
    symGrid->setSelectionMode(QAbstractItemView::NoSelection);
    connect(symGrid, &QTableWidget::cellClicked, this, [this](int row, int column) {
        if (column != Group) symGrid->editItem(cell(row, column));
    });
    connect(symGrid, &QTableWidget::cellChanged, this, &TrowcolsymForm::symGridCellEditDone);
    layout->addWidget(symGrid, 1);

    layout->addWidget(new QLabel("Load image symbol"));
    auto *images = new QGridLayout;
    for (int number = 1; number <= 8; ++number) {
        auto *button = new QPushButton("Image " + QString::number(number));
        button->setAutoDefault(false);
        button->setIconSize({32, 32});
        connect(button, &QPushButton::clicked, this, [this, number] { openimage(number); });
        images->addWidget(button, (number - 1) / 4, (number - 1) % 4);
        imageButtons.append(button);
    }
    layout->addLayout(images);
    addContent(content);
    resize(480, 480);
    connect(&workspace().document, &Document::replaced, this, &TrowcolsymForm::refresh);
    connect(&workspace().document, &Document::cellEdited, this, &TrowcolsymForm::refresh);
}

void TrowcolsymForm::execute() {
    auto selected = getarray(true);
    if (!selected) return;
    warnOfDoubtfulGroups();
    arr = std::move(selected);
    rememberSheet();
    if (arr->numgroups > 0) setRoles({{"groups", {arr->group1name}}});
    refresh();
    show();
}

// The sheet may change in other ways while this window is open.
void TrowcolsymForm::refresh() {
    const auto &images = workspace().document.state().images;
    for (int i = 0; i < imageButtons.size(); ++i)
        imageButtons[i]->setIcon(QPixmap::fromImage(images[static_cast<std::size_t>(i)].image));
    if (!arr || !isSheetUnchanged()) return;

    const QList<GroupStyle> styles = groupStyles(workspace().document.sheet(), *arr);
    const QSignalBlocker quiet(symGrid);
    symGrid->setRowCount(static_cast<int>(styles.size()));
    for (int row = 0; row < styles.size(); ++row) {
        cell(row, Group)->setText(styles[row].group);
        cell(row, Group)->setFlags(Qt::ItemIsEnabled);
        cell(row, Symbol)->setText(styles[row].symbol);
        cell(row, Symbol)->setIcon(symbolPicture(styles[row].symbol, images));
        const QColor color = toColor(rowColor(styles[row].color));
        cell(row, Color)->setText(styles[row].color);
        cell(row, Color)->setBackground(color);
        cell(row, Color)->setForeground(qGray(color.rgb()) < 128 ? Qt::white : Qt::black);
    }
}

QTableWidgetItem *TrowcolsymForm::cell(int row, int column) {
    if (!symGrid->item(row, column)) symGrid->setItem(row, column, new QTableWidgetItem);
    return symGrid->item(row, column);
}

void TrowcolsymForm::symGridCellEditDone(int row, int column) {
    if (!checkSheet()) return;
    Document &document = workspace().document;
    const Sheet styled =
        withGroupStyle(document.sheet(), *arr, row + 1, column == Color ? colorColumn : symbolColumn,
                       cell(row, column)->text());
    if (styled != document.sheet()) document.commit(styled);
}

void TrowcolsymForm::openimage(int number) {
    const QString fname = dialogs().openFile("Load image symbol", {}, {});
    if (fname.isEmpty()) return;
    const SymbolImage image = loadSymbolImage(fname);
    if (image.image.isNull()) {
        dialogs().error("Could not read the image");
        return;
    }
    Document &document = workspace().document;
    document.endEdits();
    DocumentState next = document.state();
    next.images[static_cast<std::size_t>(number - 1)] = image;
    document.commit(next);
}
