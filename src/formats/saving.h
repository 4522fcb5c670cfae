// The formats of "Save as ...", and writing their files to disk.
#pragma once

#include "document/document.h"
#include "formats/outcome.h"

struct OutputFile {
    QString extension; // with its dot
    QByteArray bytes;
};

struct SaveFormat {
    const char *filter;
    const char *extension; // of the document's own file
    bool isExport = false; // the document's name and its mark of unsaved changes stay

    // Throws Unwritable.
    QList<OutputFile> (*write)(const DocumentState &state, const Selection &selection);
};

const QList<SaveFormat> &saveFormats(); // Darv's own is the first

// Replaces the files base + extension once all have been written whole. The reason when that fails, else
// empty.
QString saveFiles(const QString &base, const QList<OutputFile> &files);
