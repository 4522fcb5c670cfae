// A script's text file, in UTF-8. Nothing is buffered for writing, so the statement that fails is the one
// told.
#pragma once

#include "scripting/engine/memory.h"

#include <QFile>

namespace scripting {

class Machine;

class TextFile {
public:
    explicit TextFile(const QString &path);

    void reset();
    void rewrite();
    void append();
    void close();

    bool atEnd();
    QString readLine(Machine &machine); // empty at the end
    void write(const QString &text);

private:
    void open(QIODevice::OpenMode mode);
    [[noreturn]] void failTo(const char *action) const;

    Allotment allotment;
    QFile file;
};

} // namespace scripting
