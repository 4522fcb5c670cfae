#include "sheet/importfileform.h"

#include "dialogs/dialogs.h"
#include "formats/opening.h"
#include "sheet/filecommands.h"
#include "windows/workspace.h"

TimportfileForm::TimportfileForm() : TableLayoutWindow("Import text file") {
    using enum Delimiter;
    separator = radios<Delimiter>("Separator", {{"Tab", Tab}, {"Whitespace", Whitespace}, {"Comma", Comma}});
    addLayoutOptions();
    addButtons("Import", [this] { import(); });
}

void TimportfileForm::execute(const QString &path, std::function<bool()> mayReplace) {
    filename = path;
    mayImport = std::move(mayReplace);
    if (!showsBlank()) {
        Document &document = workspace().document;
        const bool unsaved = document.isChanged();
        document.commit(blankAfter(document.state()));
        document.setChanged(unsaved);
        blank = document.state().identity;
    }
    separator->setValue(likelyDelimiter(path));
    hide(); // only a window that opens comes to the front on GNOME after a file dialog
    show();
}

bool TimportfileForm::showsBlank() const {
    const DocumentState &state = workspace().document.state();
    return state.identity == blank && state.sheet == Sheet();
}

void TimportfileForm::import() {
    Document &document = workspace().document;
    document.endEdits();
    if (!mayImport()) return;
    try {
        OpenedFile file = importFile(filename, document.state(), separator->value(), start());
        if (showsBlank())
            while (document.state().identity == blank && document.undo()) {}
        document.commit(std::move(file.state));
        document.setChanged(false);
        close();
        showNotices(file.notices);
    } catch (const Unreadable &problem) {
        dialogs().error(problem.message);
    }
}
