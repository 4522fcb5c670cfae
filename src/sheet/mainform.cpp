#include "sheet/mainform.h"

#include "dialogs/dialogs.h"
#include "dialogs/guard.h"
#include "document/block.h"
#include "document/thousands.h"
#include "sheet/icons.h"
#include "sheet/menu.h"
#include "sheet/sheetview.h"
#include "windows/controls.h"
#include "windows/window.h"

#include <QApplication>
#include <QCheckBox>
#include <QClipboard>
#include <QCloseEvent>
#include <QComboBox>
#include <QGroupBox>
#include <QGuiApplication>
#include <QHeaderView>
#include <QLabel>
#include <QMenuBar>
#include <QMimeData>
#include <QProxyStyle>
#include <QPushButton>
#include <QRadioButton>
#include <QSessionManager>
#include <QToolBar>
#include <QToolButton>
#include <QVBoxLayout>

namespace {

// Some styles leave menus whose names have no underlined letter to the mouse.
class MenuStyle : public QProxyStyle {
    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
                  QStyleHintReturn *data) const override {
        return hint == SH_MenuBar_AltKeyNavigation || QProxyStyle::styleHint(hint, option, widget, data);
    }
};

} // namespace

TmainForm::TmainForm(Document &document, const WindowCommands &analyses)
    : document(document), MainGrid(new SheetView(document)), files(document, *this) {
    qApp->installEventFilter(new ControlFilter(this));
    setAcceptDrops(true);
    auto *style = new MenuStyle;
    style->setParent(menuBar());
    menuBar()->setStyle(style);
    addCommands(menuCommands(analyses));
    for (const WindowCommand &analysis : analyses)
        if (analysis.start) analysis.start(*this);
    addTools();
    setCentralWidget(MainGrid);
    resize(std::max(768, menuBar()->sizeHint().width()), 576);
    connect(&document, &Document::identityChanged, this, &TmainForm::showIdentity);
    connect(qApp, &QGuiApplication::commitDataRequest, this, [this](QSessionManager &session) {
        if (!mayEndSession([&] { return session.allowsInteraction(); })) session.cancel();
    });
    showIdentity();
    MainGrid->setFocus();
}

void TmainForm::addCommands(const QList<MenuCommand> &commands) {
    static const QStringList inContextMenu{"MenuItemCut",        "MenuItemCopy",       "MenuItemPaste",
                                           "MenuItemInsertrows", "MenuItemInsertcols", "MenuItemRemove"};
    QHash<QString, QMenu *> menus;
    QList<QAction *> contextMenu;
    for (const MenuCommand &command : commands) {
        QMenu *&menu = menus[command.menu];
        if (!menu) menu = menuBar()->addMenu(command.menu);
        QMenu *place = menu;
        if (*command.submenu) {
            QMenu *&submenu = menus[QString(command.menu) + '>' + command.submenu];
            if (!submenu) submenu = place->addMenu(command.submenu);
            place = submenu;
        }
        QAction *action = place->addAction(command.caption);
        action->setObjectName(command.name);
        action->setShortcuts(QKeySequence::listFromString(command.shortcut));
        action->setEnabled(command.action != nullptr);
        connect(action, &QAction::triggered, this, [this, run = command.action] {
            document.endEdits();
            const Sheet before = document.sheet();
            guarded([&] { run(*this); });
            if (document.sheet() != before) MainGrid->showChange(before);
        });
        if (inContextMenu.contains(command.name)) contextMenu.append(action);
    }
    for (QWidget *widget :
         QList<QWidget *>{MainGrid, MainGrid->horizontalHeader(), MainGrid->verticalHeader()}) {
        widget->setContextMenuPolicy(Qt::ActionsContextMenu);
        widget->addActions(contextMenu);
    }
}

// ---- The toolbar ----

static QGroupBox *group(const QString &caption, QLayout *layout) {
    auto *box = new QGroupBox(caption);
    layout->setContentsMargins(8, 2, 8, 4);
    layout->setSpacing(2);
    box->setLayout(layout);
    return box;
}

// Clicks on it leave the keyboard with the sheet.
template <class Button> static Button *tool(const QString &caption) {
    auto *button = new Button(caption);
    button->setFocusPolicy(Qt::TabFocus);
    return button;
}

void TmainForm::addTools() {
    QToolBar *bar = addToolBar("Tools");
    bar->setMovable(false);
    bar->setContextMenuPolicy(Qt::PreventContextMenu);
    for (QWidget *tools : {showTools(), clickModeTools(), viewTools(), editTools()}) bar->addWidget(tools);
}

QWidget *TmainForm::showTools() {
    auto *rowAttribCheck = tool<QCheckBox>("Row attributes");
    auto *colAttribCheck = tool<QCheckBox>("Column attributes");
    connect(rowAttribCheck, &QCheckBox::toggled, MainGrid, &SheetView::showRowAttributes);
    connect(colAttribCheck, &QCheckBox::toggled, MainGrid, &SheetView::showColumnAttributes);
    for (QCheckBox *check : {rowAttribCheck, colAttribCheck})
        connect(&document, &Document::opened, check, [check] { check->setChecked(false); });
    auto *layout = new QVBoxLayout;
    layout->addWidget(rowAttribCheck);
    layout->addWidget(colAttribCheck);
    return group("Show", layout);
}

QWidget *TmainForm::clickModeTools() {
    auto *selectRadio = tool<QRadioButton>("Select");
    auto *dragRadio = tool<QRadioButton>("Drag rows/columns");
    selectRadio->setChecked(true);
    connect(dragRadio, &QRadioButton::toggled, MainGrid, &SheetView::setDragging);
    auto *layout = new QVBoxLayout;
    layout->addWidget(selectRadio);
    layout->addWidget(dragRadio);
    return group("Click mode", layout);
}

QWidget *TmainForm::viewTools() {
    auto *bandCheck = tool<QCheckBox>("Bands");
    auto *squareCheck = tool<QCheckBox>("Binary");
    auto *recoverButton = tool<QPushButton>("Recover windows");
    auto *decimalCombo = new QComboBox;
    decimalCombo->addItems({"-", "0", "1", "2", "3", "4"});
    decimalCombo->setFocusPolicy(Qt::TabFocus);
    auto *label = new QLabel("Decimals:");
    label->setBuddy(decimalCombo);
    connect(bandCheck, &QCheckBox::toggled, MainGrid, &SheetView::setAlternatingRowColors);
    connect(squareCheck, &QCheckBox::toggled, MainGrid, &SheetView::setBinary);
    connect(recoverButton, &QPushButton::clicked, this, &TmainForm::recoverWindows);
    connect(decimalCombo, &QComboBox::activated, this, [this](int index) {
        document.setDecimals(index);
        MainGrid->viewport()->update();
    });
    connect(&document, &Document::replaced, decimalCombo,
            [this, decimalCombo] { decimalCombo->setCurrentIndex(document.state().decimals); });
    auto *layout = new QGridLayout;
    layout->addWidget(bandCheck, 0, 0);
    layout->addWidget(squareCheck, 1, 0);
    layout->addWidget(recoverButton, 0, 1, 1, 2);
    layout->addWidget(label, 1, 1);
    layout->addWidget(decimalCombo, 1, 2);
    auto *box = group("View", layout);
    layout->setHorizontalSpacing(10);
    return box;
}

// The buttons have the commands of the menu.
QWidget *TmainForm::editTools() {
    const std::pair<const char *, EditIcon> commands[] = {{"MenuItemCut", EditIcon::Cut},
                                                          {"MenuItemCopy", EditIcon::Copy},
                                                          {"MenuItemPaste", EditIcon::Paste},
                                                          {"MenuItemSelall", EditIcon::SelectAll}};
    auto *layout = new QGridLayout;
    for (int i = 0; i < 4; ++i) {
        auto *action = findChild<QAction *>(commands[i].first);
        action->setIcon(editIcon(commands[i].second, palette().color(QPalette::ButtonText)));
        auto *button = new QToolButton;
        button->setDefaultAction(action);
        button->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
        button->setAutoRaise(true);
        button->setFocusPolicy(Qt::NoFocus);
        layout->addWidget(button, i % 2, i / 2);
    }
    return group("Edit", layout);
}

void TmainForm::showIdentity() {
    setWindowTitle(document.identity().caption + "[*]");
    setWindowModified(document.isChanged());
}

// ---- Commands ----

void TmainForm::undo() {
    if (!document.undo()) dialogs().warning("Cannot undo");
}

void TmainForm::redo() {
    if (!document.redo()) dialogs().warning("Cannot redo");
}

void TmainForm::cut() {
    copy();
    MainGrid->empty(withinTable(document.sheet(), MainGrid->shownSelection()));
}

void TmainForm::copy() {
    QGuiApplication::clipboard()->setMimeData(copied(document.sheet(), MainGrid->shownSelection()).release());
}

void TmainForm::paste() {
    const QMimeData *content = QGuiApplication::clipboard()->mimeData();
    if (!content || !content->hasText()) return;
    const Selection at = MainGrid->shownSelection();
    if (at.mode == Selection::Mode::Columns && at.columns.size() <= at.right - at.left)
        return dialogs().error(
            "The selected columns lie apart, but cells are pasted side by side. Select only the column where "
            "they begin: the next ones are overwritten, too");
    const Sheet before = document.sheet();
    auto result = pasted(before, *content, at);
    if (!result) {
        dialogs().error(Sheet::tooLarge);
        return;
    }
    document.commitBlock(std::move(result->sheet), result->block);
    MainGrid->selectWritten(result->block);
    if (result->becameAttributes)
        dialogs().warning("The first cells became attributes of columns or rows, such as names. If they are "
                          "values, undo this and select the cell where the first one belongs");
    else if (result->hasNamesAsData)
        dialogs().warning("The first row that was pasted has texts above numbers. If these are names of "
                          "columns, undo this, tick \"Column attributes\" and paste at the cell above, in "
                          "the row \"Name\"");
    const QString warning = thousandsWarning(document.sheet(), before);
    if (!warning.isEmpty()) dialogs().warning(warning);
}

void TmainForm::selectAll() { MainGrid->selectAll(); }

void TmainForm::recoverWindows() {
    const QList<Window *> windows = Window::all(); // a copy: their order changes on the way
    for (Window *window : windows)
        if (window->isVisible()) window->bringToFront();
}

// A dropped file is opened and stays where it is.
void TmainForm::dragEnterEvent(QDragEnterEvent *event) {
    const QList<QUrl> urls = event->mimeData()->urls();
    if (urls.isEmpty() || !urls.first().isLocalFile()) return;
    event->setDropAction(Qt::CopyAction);
    event->accept();
}

void TmainForm::dropEvent(QDropEvent *event) {
    event->setDropAction(Qt::CopyAction);
    event->accept();
    document.endEdits();
    guarded([&] { files.openfile(event->mimeData()->urls().first().toLocalFile()); });
}

// Those to ask about: the sheet, and each window that marks work of its own as modified.
static QStringList unsavedPlaces(const Document &document) {
    QStringList places;
    if (document.isChanged()) places.append("");
    for (const Window *window : Window::all())
        if (window->isWindowModified())
            places.append(" in the window \"" + window->windowTitle().remove("[*]") + '"');
    return places;
}

static bool mayQuit(const Document &document) {
    return std::ranges::all_of(unsavedPlaces(document), [](const QString &place) {
        return dialogs().confirm("There are unsaved changes" + place + ". Do you really want to quit?");
    });
}

// Without a question Darv stays until the session ends, which another program may still prevent.
bool TmainForm::mayEndSession(const std::function<bool()> &mayAsk) {
    document.endEdits();
    return unsavedPlaces(document).isEmpty() || !mayAsk() || close();
}

void TmainForm::closeEvent(QCloseEvent *event) {
    document.endEdits();
    if (!mayQuit(document)) {
        event->ignore();
        return;
    }
    emit closed();
}
