// Opens a file of any format that Darv reads.
#pragma once

#include "document/document.h"
#include "formats/delimited.h"
#include "formats/outcome.h"

// Of an Excel workbook the user must say where its cells go; whether its first row holds column types, as in
// Darv's own, tells what is likely. Nothing for other files. Throws Unreadable.
std::optional<bool> workbookStartsWithTypes(const QString &path);

struct OpenedFile {
    DocumentState state;
    Notices notices;
};

// `open`: the document that is open, of which the new one keeps what a sheet alone doesn't tell.
// Throws Refused or Unreadable.
OpenedFile openFile(const QString &path, const DocumentState &open, TableStart workbookStart = {});

Delimiter likelyDelimiter(const QString &path); // of a file that no reader took
// Such a file, as the user says it is laid out.
OpenedFile importFile(const QString &path, const DocumentState &open, Delimiter delimiter, TableStart start);
