// The formats of "Save as ...".
#pragma once

#include "document/document.h"
#include "document/savefiles.h"
#include "formats/outcome.h"

struct SaveFormat {
    const char *filter;
    const char *extension; // of the document's own file

    // Whether the file holds enough of the document to count as saving it. Else it is an export: the
    // document's name and its mark of unsaved changes stay.
    bool (*standsFor)(const DocumentState &state);

    // Throws Unwritable.
    QList<OutputFile> (*write)(const DocumentState &state, const Selection &selection);
};

const QList<SaveFormat> &saveFormats(); // Darv's own is the first
