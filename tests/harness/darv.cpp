#include "harness/darv.h"

#include "testdata.h"
#include "windows/analysiswindow.h"
#include "windows/shared/mixeddistform.h"

#include <QApplication>
#include <QClipboard>
#include <QDeadlineTimer>
#include <QDial>
#include <QGridLayout>
#include <QLabel>
#include <QListWidget>
#include <QMenuBar>
#include <QPlainTextEdit>

#include <gtest/gtest.h>

namespace {

// Captions as the user reads them, without mnemonics.
QString plain(QString caption) { return caption.remove(u'&'); }

QTabWidget *tabsOf(const QWidget *page) {
    const QWidget *stack = page->parentWidget();
    return stack ? qobject_cast<QTabWidget *>(stack->parentWidget()) : nullptr;
}

void bringForward(QWidget *widget) {
    for (auto *page = widget; page; page = page->parentWidget())
        if (QTabWidget *tabs = tabsOf(page)) tabs->setCurrentWidget(page);
}

QList<QWidget *> controlsNamed(const QWidget &window, const QString &caption) {
    QList<QWidget *> found;
    for (auto *button : window.findChildren<QAbstractButton *>())
        if (plain(button->text()) == caption) found.append(button);
    for (auto *label : window.findChildren<QLabel *>())
        if (label->buddy() && plain(label->text()) == caption)
            found.append(label->buddy());
        else if (label->accessibleName() == caption)
            found.append(label);
    for (auto *group : window.findChildren<QGroupBox *>())
        if (plain(group->title()) == caption) {
            const auto inside = group->findChildren<QWidget *>(Qt::FindDirectChildrenOnly);
            found.append(inside.size() == 1 ? inside.first() : group);
        }
    return found;
}

// Whether the control lies in the group or on the tab of that name, or behind that label.
bool belongsTo(QWidget *control, const QString &place) {
    for (QWidget *around = control; around; around = around->parentWidget()) {
        const auto *group = qobject_cast<QGroupBox *>(around);
        const QTabWidget *tabs = tabsOf(around);
        if (group && plain(group->title()) == place) return true;
        if (tabs && tabs->tabText(tabs->indexOf(around)) == place) return true;
    }
    for (const auto *grid : control->parentWidget()->findChildren<QGridLayout *>()) {
        if (grid->indexOf(control) < 0) continue;
        int row = 0, unused = 0;
        grid->getItemPosition(grid->indexOf(control), &row, &unused, &unused, &unused);
        const QLayoutItem *first = grid->itemAtPosition(row, 0);
        const auto *label = qobject_cast<QLabel *>(first ? first->widget() : nullptr);
        return label && plain(label->text()) == place;
    }
    return false;
}

// The first of a visible table that has this text.
bool clickCell(const QWidget &window, const QString &text) {
    for (auto *grid : window.findChildren<ResultGrid *>()) {
        const QAbstractItemModel &cells = *grid->model();
        for (int i = 0; grid->isVisible() && i < cells.rowCount() * cells.columnCount(); ++i)
            if (const QModelIndex cell = cells.index(i / cells.columnCount(), i % cells.columnCount());
                cell.data() == text) {
                emit grid->clicked(cell);
                return true;
            }
    }
    return false;
}

} // namespace

QString testFile(const QString &name) { return QString::fromStdString(testText(name.toStdString())); }

// ---- A window ----

QWidget *OpenWindow::find(const QString &caption) {
    if (!window) {
        ADD_FAILURE() << "the window is gone";
        return nullptr;
    }
    QList<QWidget *> controls = controlsNamed(*window, caption);
    for (auto slash = caption.indexOf(u'/'); slash >= 0 && controls.isEmpty();
         slash = caption.indexOf(u'/', slash + 1)) {
        controls = controlsNamed(*window, caption.mid(slash + 1));
        controls.removeIf([&](QWidget *control) { return !belongsTo(control, caption.left(slash)); });
    }
    if (controls.isEmpty()) {
        ADD_FAILURE() << "no control \"" << caption.toStdString() << "\" in "
                      << window->windowTitle().toStdString();
        return nullptr;
    }
    const auto visible = std::ranges::find_if(controls, &QWidget::isVisible);
    QWidget *found = visible != controls.end() ? *visible : controls.first();
    bringForward(found);
    return found;
}

void OpenWindow::set(const QString &caption, bool on) {
    auto *button = qobject_cast<QAbstractButton *>(find(caption));
    if (!button) return;
    EXPECT_TRUE(button->isEnabled()) << caption.toStdString();
    if (button->isChecked() != on) button->click();
    wait();
}

void OpenWindow::set(const QString &label, const QString &text) {
    QWidget *control = find(label);
    if (auto *field = qobject_cast<QLineEdit *>(control)) {
        field->setFocus();
        field->selectAll();
        field->insert(text);
        field->setModified(true);
        emit field->editingFinished();
    } else if (auto *list = qobject_cast<QComboBox *>(control); list && list->isEditable()) {
        list->setEditText(text);
    } else if (list) {
        const int item = list->findText(text);
        EXPECT_GE(item, 0) << text.toStdString();
        list->setCurrentIndex(item);
        emit list->activated(item);
    } else if (auto *box = qobject_cast<QListWidget *>(control)) {
        box->clearSelection();
        const bool single = box->selectionMode() == QListWidget::SingleSelection;
        for (const QString &name : single ? QStringList{text} : text.split(u',')) {
            const auto items = box->findItems(name, Qt::MatchExactly);
            ASSERT_FALSE(items.isEmpty()) << name.toStdString();
            box->setCurrentItem(items.first(), QItemSelectionModel::Select);
        }
    } else if (auto *slider = qobject_cast<ValueSlider *>(control)) {
        slider->setValue(text.toDouble());
        emit slider->changed(slider->value());
    } else if (auto *dial = qobject_cast<QDial *>(control)) {
        dial->setValue(text.toInt());
    } else if (auto *spin = qobject_cast<QSpinBox *>(control)) {
        spin->setValue(text.toInt());
        emit spin->editingFinished();
    } else if (auto *decimals = qobject_cast<QDoubleSpinBox *>(control)) {
        decimals->setValue(text.toDouble());
        emit decimals->editingFinished();
    } else if (control) {
        ADD_FAILURE() << label.toStdString() << " takes no text";
    }
    wait();
}

void OpenWindow::press(const QString &caption) {
    if (window && controlsNamed(*window, caption).isEmpty() && clickCell(*window, caption)) return wait();
    if (auto *button = qobject_cast<QAbstractButton *>(find(caption))) {
        EXPECT_TRUE(button->isEnabled()) << caption.toStdString();
        button->click();
    }
    wait();
}

bool OpenWindow::isEnabled(const QString &caption) {
    if (window && controlsNamed(*window, caption).isEmpty())
        for (const auto *tabs : window->findChildren<QTabWidget *>())
            for (int i = 0; i < tabs->count(); ++i)
                if (tabs->tabText(i) == caption) return tabs->isTabEnabled(i);
    const QWidget *control = find(caption);
    return control && control->isEnabled();
}

bool OpenWindow::isVisible(const QString &caption) {
    const QWidget *control = find(caption);
    return control && control->isVisible();
}

QString OpenWindow::value(const QString &label) {
    const QWidget *control = find(label);
    if (const auto *box = qobject_cast<const QAbstractButton *>(control))
        return QString::number(box->isChecked());
    if (const auto *list = qobject_cast<const QComboBox *>(control)) return list->currentText();
    return control ? control->property("text").toString() : QString();
}

void OpenWindow::tab(const QString &caption) {
    for (auto *tabs : window->findChildren<QTabWidget *>())
        for (int i = 0; i < tabs->count(); ++i)
            if (tabs->tabText(i) == caption) return bringForward(tabs->widget(i));
    ADD_FAILURE() << "no tab " << caption.toStdString();
}

QStringList OpenWindow::tabs() const {
    QStringList captions;
    if (const auto *tabs = window->findChild<QTabWidget *>())
        for (int i = 0; i < tabs->count(); ++i)
            if (tabs->isTabVisible(i)) captions.append(tabs->tabText(i));
    return captions;
}

QString OpenWindow::text() const {
    for (auto *view : window->findChildren<TextView *>())
        if (view->isVisible()) return htmltotext(view->html());
    const auto *plain = window->findChild<QPlainTextEdit *>();
    return plain ? plain->toPlainText() : QString();
}

QString OpenWindow::cell(const QString &row, const QString &column) const {
    for (const auto *grid : window->findChildren<ResultGrid *>()) {
        if (!grid->isVisible()) continue;
        for (int r = 0; r < grid->rowCount(); ++r)
            for (int c = 0; c < grid->columnCount(); ++c)
                if (grid->cell(r, 0) == row && grid->cell(0, c) == column) return grid->cell(r, c);
    }
    ADD_FAILURE() << "no cell \"" << row.toStdString() << "\", \"" << column.toStdString() << '"';
    return {};
}

const grcontext &OpenWindow::graph() const {
    for (auto *view : window->findChildren<GraphView *>())
        if (view->isVisible()) return view->graph();
    ADD_FAILURE() << "no graph";
    static const grcontext none;
    return none;
}

QStringList OpenWindow::notes() const {
    QStringList lines;
    for (const auto *view : window ? window->findChildren<NoticesView *>() : QList<NoticesView *>())
        if (view->isVisible()) lines.append(view->lines());
    return lines;
}

QString OpenWindow::roles() const {
    const auto *label = window ? window->findChild<OneLineLabel *>() : nullptr;
    return label && label->isVisible() ? label->line() : QString();
}

QString OpenWindow::copy() {
    QApplication::clipboard()->clear();
    press("Copy");
    return QApplication::clipboard()->text();
}

QImage OpenWindow::copyImage() {
    QApplication::clipboard()->clear();
    press("Copy");
    return QApplication::clipboard()->image();
}

void OpenWindow::wait() {
    QApplication::processEvents();
    QTimer wakes; // so that the limit is looked at, whatever the window does
    wakes.start(100);
    const QDeadlineTimer limit(std::chrono::minutes(3));
    while (true) {
        QApplication::sendPostedEvents(); // results that are shown may start the next work
        const auto *analysis = qobject_cast<AnalysisWindow *>(window);
        if (!analysis || !analysis->isProcessing()) break;
        if (limit.hasExpired())
            throw std::runtime_error(window->windowTitle().toStdString() + " does not end its work");
        QApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
}

void OpenWindow::close() {
    if (window) window->close();
    QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

void OpenWindow::save(const QString &path) {
    QApplication::processEvents();
    window->grab().save(path);
}

// ---- The program ----

Darv::Darv()
    : space(std::make_unique<Workspace>()),
      form(std::make_unique<TmainForm>(space->document, commandsUnderTest())) {
    form->show();
    qApp->installEventFilter(this);
}

Darv::~Darv() = default;

bool Darv::eventFilter(QObject *watched, QEvent *event) {
    if (event->type() != QEvent::Show) return false;
    if (auto *question = dynamic_cast<TmixeddistForm *>(watched))
        QTimer::singleShot(0, question, [this, question] {
            answerMixed(OpenWindow(question));
            question->close();
        });
    return false;
}

void Darv::seedClock(std::uint32_t seed) {
    Workspace::Loan loan = space->borrowGenerators();
    loan.generators.clock = num::ClockRandom(seed);
    space->giveBack(loan);
}

void Darv::load(const QString &name, const QStringList &groups) {
    const QString table = testFile(name);
    QStringList names = table.section(u'\n', 0, 0).split(u'\t');
    for (QString &column : names)
        if (groups.contains(column)) column += ":Group";
    type(names.join(u'\t') + u'\n' + table.section(u'\n', 1));
}

void Darv::type(const QString &table) {
    QStringList rows = table.split(u'\n');
    if (rows.last().isEmpty()) rows.removeLast();
    const bool named = rows.first().startsWith("@\t");
    const int columns = static_cast<int>(rows.first().count(u'\t')) + (named ? 0 : 1);

    Sheet sheet(static_cast<int>(rows.size()) - 1, columns);
    for (int r = 0; r < rows.size(); ++r) {
        QStringList cells = rows[r].split(u'\t');
        if (const QString name = named ? cells.takeFirst() : QString(); named && r > 0)
            sheet.setCell(firstDataRow + r - 1, rowNameColumn, name);
        for (int c = 0; c < cells.size(); ++c) {
            const int column = firstDataColumn + c;
            if (r > 0) {
                sheet.setCell(firstDataRow + r - 1, column, cells[c]);
                continue;
            }
            sheet.setCell(nameRow, column, cells[c].section(u':', 0, 0));
            if (cells[c].contains(u':')) sheet.setCell(typeRow, column, cells[c].section(u':', 1));
        }
    }
    document().commit(sheet);
    selectAll();
}

void Darv::selectColumns(const QStringList &names) {
    QList<int> columns;
    for (int column = firstDataColumn; column < document().sheet().columnCount(); ++column)
        if (names.contains(document().sheet().columnName(column))) columns.append(column);
    EXPECT_EQ(columns.size(), names.size());
    document().select(Selection::ofColumns(document().sheet(), columns));
}

void Darv::selectAll() { choose("Edit", "Select all"); }

void Darv::selectCells(int top, int left, int bottom, int right) {
    document().select(Selection::cells(top, left, bottom, right));
}

QAction *Darv::command(const QStringList &path) const {
    QList<QAction *> actions = form->menuBar()->actions();
    QAction *found = nullptr;
    for (const QString &caption : path) {
        found = nullptr;
        for (QAction *action : actions)
            if (plain(action->text()) == caption) found = action;
        if (!found) return nullptr;
        if (found->menu()) actions = found->menu()->actions();
    }
    return found;
}

OpenWindow Darv::choose(const QStringList &path) {
    QAction *action = command(path);
    if (!action || !action->isEnabled()) {
        ADD_FAILURE() << "no command " << path.join(" > ").toStdString();
        return OpenWindow(nullptr);
    }
    action->trigger();
    OpenWindow window(Window::all().isEmpty() ? nullptr : Window::all().last());
    window.wait();
    return window;
}

QStringList Darv::messages() { return std::exchange(dialogs.messages, {}); }
