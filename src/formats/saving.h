// The formats of "Save as ...".
#pragma once

#include "document/document.h"
#include "document/savefiles.h"
#include "formats/outcome.h"

struct SaveFormat {
    const char *filter;
    const char *extension; // of the document's own file
    bool isExport = false; // the document's name and its mark of unsaved changes stay

    // Throws Unwritable.
    QList<OutputFile> (*write)(const DocumentState &state, const Selection &selection);
};

const QList<SaveFormat> &saveFormats(); // Darv's own is the first
