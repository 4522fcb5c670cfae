#include "sheet/importfileform.h"

#include "dialogs/dialogs.h"
#include "formats/opening.h"
#include "windows/workspace.h"

TimportfileForm::TimportfileForm() : TableLayoutWindow("Import text file") {
    group("Separator", [this] {
        tabRadio = radio("Tab");
        whitespaceRadio = radio("Whitespace");
        commaRadio = radio("Comma");
    });
    addLayoutOptions();
    addButtons("Import", [this] { import(); });
}

void TimportfileForm::execute(const QString &path) {
    filename = path;
    show();
}

void TimportfileForm::import() {
    const Delimiter delimiter = tabRadio->isChecked()        ? Delimiter::Tab
                              : whitespaceRadio->isChecked() ? Delimiter::Whitespace
                                                             : Delimiter::Comma;
    Document &document = workspace().document;
    document.endEdits();
    try {
        document.commit(importFile(filename, document.state(), delimiter, start()));
        document.setChanged(false);
        close();
    } catch (const Unreadable &problem) {
        dialogs().error(problem.message);
    }
}
