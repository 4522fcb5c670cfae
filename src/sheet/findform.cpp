#include "sheet/findform.h"

#include "dialogs/dialogs.h"
#include "sheet/sheetview.h"
#include "windows/workspace.h"

FindOptions::FindOptions(const QString &caption) : EditWindow(caption, Closing::Hides) {
    findText = new QComboBox;
    placeOption("Find:", findText);
    findText->setEditable(true);
    findText->setCompleter(nullptr); // "e" would become "empty", and "1" an earlier "10"
    findText->setInsertPolicy(QComboBox::NoInsert);
    findText->setMinimumContentsLength(24);
    findText->lineEdit()->setPlaceholderText("text, or: empty");
    findText->setToolTip("\"empty\" finds empty cells");
}

void FindOptions::open(SheetView &sheet) {
    grid = &sheet;
    show();
    findText->setFocus();
    findText->lineEdit()->selectAll();
}

SearchText FindOptions::wanted() {
    const QString text = findText->currentText();
    if (const int known = findText->findText(text, Qt::MatchExactly | Qt::MatchCaseSensitive); known >= 0)
        findText->removeItem(known);
    findText->insertItem(0, text);
    findText->setCurrentIndex(0);
    return {text, caseCheck->isChecked(), wholeCheck->isChecked()};
}

TfindForm::TfindForm() : FindOptions("Find") {
    caseCheck = check("Match case");
    wholeCheck = check("Match whole cells only");
    closeCheck = check("Close when found");
    closeCheck->setChecked(true);
    actionButton("Find previous", [this] { find(Search::Direction::Backward); });
    actionButton("Find next", [this] { find(Search::Direction::Forward); });
}

void TfindForm::find(Search::Direction direction) {
    Document &document = workspace().document;
    document.endEdits();
    const auto cell = search.find(document.sheet(), wanted(), grid->shownSheet().first, direction);
    if (!cell) {
        dialogs().error("Not found");
        return;
    }
    const Selection found = Selection::cells(cell->row, cell->column, cell->row, cell->column);
    // Left open, this window could cover it there; but to select the same cell again shows nothing.
    if (closeCheck->isChecked() || document.selection() == found) grid->bringInSight(*cell);
    document.select(found);
    if (closeCheck->isChecked()) close();
}

TreplaceForm::TreplaceForm() : FindOptions("Replace in selected cells") {
    findText->addItem("empty");
    findText->clearEditText();
    replaceEdit = field("Replace by:", {});
    replaceEdit->setMaximumWidth(QWIDGETSIZE_MAX);
    caseCheck = check("Match case");
    wholeCheck = check("Match whole cells only");
    actionButton("Replace", [this] { replace(); });
}

void TreplaceForm::replace() {
    Document &document = workspace().document;
    document.endEdits();
    const Selection selection = grid->shownSelection();
    if (applyEdit(replaceSelected(document.sheet(), selection, wanted(), replaceEdit->text()))) close();
}
