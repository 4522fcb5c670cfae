// Opens a file of any format that Darv reads.
#pragma once

#include "document/document.h"
#include "formats/delimited.h"
#include "formats/outcome.h"

#include <functional>
#include <optional>

// Asks where a workbook's cells go, and is told whether its first row holds column types. Nothing: cancelled.
using AskTableStart = std::function<std::optional<TableStart>(bool startsWithTypes)>;

struct OpenedFile {
    DocumentState state;
    Notices notices;
};

// `open`: the document that is open, of which the new one keeps what a sheet alone doesn't tell.
// Throws Refused or Unreadable.
OpenedFile openFile(const QString &path, const DocumentState &open, const AskTableStart &askStart);

// A file that no reader took, as the user says it is laid out.
DocumentState importFile(const QString &path, const DocumentState &open, Delimiter delimiter,
                         TableStart start);
