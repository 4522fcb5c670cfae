// The real program without a display, used as a person uses it: data are typed, commands chosen from the
// menu, controls found by the words beside them.
#pragma once

#include "graphics/graphmodel.h"
#include "harness/testdialogs.h"
#include "sheet/mainform.h"
#include "windows/window.h"
#include "windows/workspace.h"

#include <QImage>
#include <QPointer>

#include <memory>

// Lets gtest print texts.
inline void PrintTo(const QString &text, std::ostream *out) { *out << '"' << text.toStdString() << '"'; }

// A window that a command opened. After a refused command it is not shown.
class OpenWindow {
public:
    explicit OpenWindow(Window *window) : window(window) {}

    bool isShown() const { return window && window->isVisible(); }
    Window *operator->() const { return window; }

    // By the caption of a check box, radio button or button, or by the label before a field or list. An
    // option on another tab brings that tab to the front first.
    void set(const QString &caption, bool on);
    void set(const QString &label, const QString &text);
    void set(const QString &label, const char *text) { set(label, QString(text)); }
    void press(const QString &caption);
    bool isEnabled(const QString &caption);

    void tab(const QString &caption);
    QStringList tabs() const;

    QString text() const; // of the visible result text, as "Copy" gives it
    // Of the visible table, by the texts of its headers.
    QString cell(const QString &row, const QString &column) const;

    const grcontext &graph() const; // the visible one

    QString copy();     // presses "Copy" and gives the text on the clipboard
    QImage copyImage(); // or the picture
    void wait();        // for work in the background
    void close();
    void save(const QString &path); // a picture of the window

private:
    QWidget *find(const QString &caption);

    QPointer<Window> window;
};

// The analyses that this test program has in its menus: those of its own folder.
WindowCommands commandsUnderTest();

class Darv {
public:
    Darv();
    ~Darv();

    // Cells separated by TAB, rows by line breaks. The first row holds the column names; "Site:Group" is a
    // column named Site of type Group.
    void type(const QString &table);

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

private:
    std::unique_ptr<Workspace> space;
    std::unique_ptr<TmainForm> form;
};
