#include "app/menu.h"
#include "plots/basketform.h"
#include "sheet/icons.h"
#include "sheet/mainform.h"
#include "windows/workspace.h"

#include <QApplication>

int main(int argc, char *argv[]) {
    QApplication application(argc, argv);
    QApplication::setApplicationName("Darv");
    QApplication::setApplicationDisplayName("Darv");
    QApplication::setApplicationVersion(DARV_VERSION);
    QApplication::setWindowIcon(programIcon());

    Workspace workspace;
    TmainForm mainForm(workspace.document, menuCommands());
    QObject::connect(&mainForm, &TmainForm::closed, &application, [] { QApplication::exit(); });
    const TbasketForm basketForm;
    mainForm.show();
    const int result = QApplication::exec();
    for (QWidget *window : QApplication::topLevelWidgets()) window->hide(); // work may take a moment to stop
    return result;
}
