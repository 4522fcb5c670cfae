// The text of a file whose encoding is not known.
#pragma once

#include <QByteArray>
#include <QString>

// By the byte-order mark; without one UTF-8 if valid, else Windows-1252. The end mark of DOS is left out.
QString decodeText(const QByteArray &bytes);
