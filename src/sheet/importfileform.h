// "Import text file", shown by File > Open: reads a table from a text file that is of no known format.
#pragma once

#include "document/document.h"
#include "sheet/tablelayoutwindow.h"

class TimportfileForm : public TableLayoutWindow {
public:
    TimportfileForm();

    // The sheet is empty until the user imports. Then as after "Cancel", one "Undo" brings back the document
    // that was open. `mayReplace` is asked at the import, as the main window stays usable meanwhile.
    void execute(const QString &path, std::function<bool()> mayReplace);

private:
    void import();
    bool showsBlank() const;

    QString filename;
    std::function<bool()> mayImport;
    std::shared_ptr<DocumentIdentity> blank; // of the empty document that waits for the import
    Radios<Delimiter> *separator;
};
