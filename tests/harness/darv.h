// The real program without a display, used as a person uses it: data are typed, commands chosen from the
// menu, controls found by the words beside them.
#pragma once

#include "graphics/graphmodel.h"
#include "harness/testdialogs.h"
#include "printtext.h"
#include "sheet/mainform.h"
#include "windows/window.h"
#include "windows/workspace.h"

#include <QImage>
#include <QPointer>

#include <memory>

QString testFile(const QString &name); // the text of a file of tests/data

// A window that a command opened. After a refused command it is not shown, and Darv::messages tells why.
class OpenWindow {
public:
    explicit OpenWindow(Window *window) : window(window) {}

    bool isShown() const { return window && window->isVisible(); }
    Window *operator->() const { return window; }

    // By the caption of a check box, radio button or button, by the label before a field or list, or by the
    // group around it. One on the visible tab comes first; another brings its tab to the front. Where a
    // caption occurs twice, its tab, its group or the label in its line goes before it: "Sample 2/Mean:",
    // "New N:/Apply".
    void set(const QString &caption, bool on);
    void set(const QString &label, const QString &text); // several names of a list: "North,South"
    void set(const QString &label, const char *text) { set(label, QString(text)); }
    void press(const QString &caption);     // also a table's first link
    bool isEnabled(const QString &caption); // also of a tab
    bool isVisible(const QString &caption);
    QString value(const QString &label); // as a value label, field, list or spin box shows it; "1" for a tick

    void tab(const QString &caption);
    QStringList tabs() const;

    QString text() const; // of the visible result text, as "Copy" gives it
    // Of the visible table, by the texts of its headers.
    QString cell(const QString &row, const QString &column) const;

    const grcontext &graph() const; // the visible one
    QStringList notes() const;      // the lines beside the results
    QString roles() const;          // what the columns were taken for

    QString copy();     // presses "Copy" and gives the text on the clipboard
    QImage copyImage(); // or the picture
    void wait();        // for work in the background, but not for ever
    void close();
    void save(const QString &path); // a picture of the window

private:
    QWidget *find(const QString &caption);

    QPointer<Window> window;
};

// The analyses that this test program has in its menus: those of its own folder.
WindowCommands commandsUnderTest();

class Darv : QObject {
public:
    Darv();
    ~Darv() override;

    // Cells separated by TAB, rows by line breaks. The first row holds the column names; "Site:Group" is a
    // column named Site of type Group, and a first column "@" holds the names of the rows.
    void type(const QString &table);
    void load(const QString &name,
              const QStringList &groups = {}); // such a file of tests/data; those columns are groups
    void seedClock(std::uint32_t seed);        // the generator that is otherwise seeded from the clock

    void selectColumns(const QStringList &names);
    void selectAll();
    void selectCells(int top, int left, int bottom, int right); // grid rows and columns

    // Chooses a command: its menu, submenus and caption. Gives the window that came to the front.
    OpenWindow choose(const QStringList &path);
    template <class... Path> OpenWindow choose(const char *menu, Path... path) {
        return choose(QStringList{menu, path...});
    }

    QStringList messages(); // since the last call
    void answer(const QString &text) { dialogs.answers.append(text); }

    QString cell(int row, int column) const { return space->document.sheet().cell(row, column); }
    Document &document() { return space->document; }
    TmainForm &mainForm() { return *form; }
    QAction *command(const QStringList &path) const; // null when there is none

    TestDialogs dialogs;
    // Sets the lists of the question that the "Mixed" index asks, which is then closed.
    std::function<void(OpenWindow)> answerMixed = [](OpenWindow) {};

private:
    bool eventFilter(QObject *watched, QEvent *event) override;

    std::unique_ptr<Workspace> space;
    std::unique_ptr<TmainForm> form;
};
