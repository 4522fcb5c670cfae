// The main window: the menu bar, the toolbar and the sheet.
#pragma once

#include "document/document.h"
#include "sheet/filecommands.h"
#include "sheet/menucommand.h"
#include "windows/commands.h"

#include <QMainWindow>

class SheetView;

class TmainForm : public QMainWindow {
    Q_OBJECT

public:
    TmainForm(Document &document, const WindowCommands &analyses);

    Document &document;
    SheetView *const MainGrid;
    FileCommands files;

    void undo();
    void redo();
    void cut();
    void copy();
    void paste();
    void selectAll();
    void recoverWindows();

    // False: the session shall go on. `mayAsk` is called when there is something to ask.
    bool mayEndSession(const std::function<bool()> &mayAsk);

signals:
    void closed(); // the user has ended the program

protected:
    void closeEvent(QCloseEvent *event) override;
    void dragEnterEvent(QDragEnterEvent *event) override;
    void dropEvent(QDropEvent *event) override;

private:
    void addCommands(const QList<MenuCommand> &commands);
    void addTools();
    QWidget *showTools();
    QWidget *clickModeTools();
    QWidget *viewTools();
    QWidget *editTools();
    void showIdentity();
};
