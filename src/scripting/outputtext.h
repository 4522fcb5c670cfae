// The text that scripts write. It gathers until `flush`; beyond its limits writing is a script's error.
#pragma once

#include "windows/textview.h"

#include <QPlainTextEdit>

namespace scripting {

class OutputText : public QPlainTextEdit {
public:
    OutputText();

    void write(QStringView text);
    void endLine(); // if one has been begun
    void erase();
    void flush();

private:
    QMimeData *createMimeDataFromSelection() const override { return plainData(textCursor()); }
    void addToLine(QStringView piece);
    void breakLine();

    QString pending;
    bool erased = false; // since the last flush
    qsizetype lines = 0, characters = 0, lineLength = 0;
    bool afterReturn = false; // CR LF is one line break, also when written apart
};

} // namespace scripting
