/*
 * Keeps a remark and a line about changed columns current: setRead, a replaced document and an
 * edited cell all lead to check, which builds both anew.
 */
#include "windows/changenotice.h"

#include "windows/workspace.h"

ChangeNotice::ChangeNotice() {
    const Document &document = workspace().document;
    connect(&document, &Document::replaced, this, &ChangeNotice::check);
    connect(&document, &Document::cellEdited, this, &ChangeNotice::check);
}

void ChangeNotice::setRead(const ReadColumns &columns, const QString &said) {
    read = columns;
    remark = said;
    check();
}

void ChangeNotice::check() {
    // With no remark and unchanged columns, setLines gets an empty list.
    QStringList lines{remark, read.areUnchanged() ? QString() : sheetHasChanged};
    lines.removeAll(QString());
    setLines(lines);
}
