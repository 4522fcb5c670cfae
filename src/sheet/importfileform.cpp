#include "sheet/importfileform.h"

#include "dialogs/dialogs.h"
#include "formats/opening.h"
#include "windows/workspace.h"

TimportfileForm::TimportfileForm() : TableLayoutWindow("Import text file") {
    using enum Delimiter;
    separator = radios<Delimiter>("Separator", {{"Tab", Tab}, {"Whitespace", Whitespace}, {"Comma", Comma}});
    addLayoutOptions();
    addButtons("Import", [this] { import(); });
}

void TimportfileForm::execute(const QString &path) {
    filename = path;
    show();
}

void TimportfileForm::import() {
    Document &document = workspace().document;
    document.endEdits();
    try {
        OpenedFile file = importFile(filename, document.state(), separator->value(), start());
        document.commit(std::move(file.state));
        document.setChanged(false);
        close();
        for (const Notice &notice : file.notices) dialogs().warning(notice.text);
    } catch (const Unreadable &problem) {
        dialogs().error(problem.message);
    }
}
