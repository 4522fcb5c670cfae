// A script's access to the sheet. It reads and writes a copy, which becomes the document's in one step.
#pragma once

#include "document/document.h"
#include "document/handover.h"
#include "scripting/dialogroutines.h"

namespace scripting {

class SheetRoutines {
public:
    SheetRoutines(Document &document, DialogRoutines &messages);

    void addTo(Library &library);
    void commit(); // if anything was written

private:
    Builtin ofSelection(const char *name, std::size_t count, Value (*read)(const Tmyarray &, const Call &));
    Value spreadsheetcolumnProc(Integer number) const;
    void set(Integer row, Integer column, const QString &text);
    void grow(Integer rowCount, Integer columnCount);
    void dropSpareRows();

    Document &document;
    DialogRoutines &messages;
    Sheet sheet;
    int rowsInUse; // those beyond are spare: the sheet grows in strides
    bool written = false;
    Allotment writtenTexts;
    std::optional<Tmyarray> selectedarr; // as the first routine that asked for it found it
};

} // namespace scripting
