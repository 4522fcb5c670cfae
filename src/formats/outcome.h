// How reading and writing a file may end other than well. Readers and writers throw these.
#pragma once

#include <QList>
#include <QString>

// The file is not of this format after all: the user may import it as a table.
struct Refused {
    QString message; // may be empty
};

// The file is damaged: the open document stays.
struct Unreadable {
    QString message;
};

// The format can't hold the document.
struct Unwritable {
    QString message;
};

// What the user should know of a file that was read.
struct Notice {
    enum class Kind { Information, Warning, Error };

    Kind kind;
    QString text;
};
using Notices = QList<Notice>;
