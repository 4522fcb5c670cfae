/*
 * Starts the program: checks for a display, chooses the Qt platform, then opens the main window on
 * the document of a workspace and runs until that window is closed.
 */
#include "app/commands.h"
#include "sheet/icons.h"
#include "sheet/mainform.h"
#include "windows/workspace.h"

#include <QApplication>

#include <cstdio>

int main(int argc, char *argv[]) {
    // Checked before QApplication is made, as Qt aborts the program when it finds no display. A
    // platform set by hand passes.
    if (qEnvironmentVariableIsEmpty("DISPLAY") && qEnvironmentVariableIsEmpty("WAYLAND_DISPLAY")
        && qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM")) {
        std::fputs("Darv needs a graphical display, and neither DISPLAY nor WAYLAND_DISPLAY is set.\n",
                   stderr);
        return 1;
    }
    // Wayland itself lets no window come to the front or know its place; its X11 server does.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM") && !qEnvironmentVariableIsEmpty("DISPLAY"))
        qputenv("QT_QPA_PLATFORM", "xcb;wayland");
    // Reads QT_QPA_PLATFORM, so the variable must be set by now. Qt tries "xcb" first and falls
    // back on "wayland".
    QApplication application(argc, argv);
    QApplication::setApplicationName("Darv");
    QApplication::setApplicationDisplayName("Darv");
    QApplication::setApplicationVersion(DARV_VERSION);
    QApplication::setWindowIcon(programIcon());

    // Before the main window, which uses its document, and so destroyed after it.
    Workspace workspace;
    TmainForm mainForm(workspace.document, appCommands());
    QObject::connect(&mainForm, &TmainForm::closed, &application, [] { QApplication::exit(); });
    mainForm.show();
    const int result = QApplication::exec();
    for (QWidget *window : QApplication::topLevelWidgets()) window->hide(); // work may take a moment to stop
    return result;
}
