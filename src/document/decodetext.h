// The text of a file whose encoding is not known.
#pragma once

#include <QByteArray>
#include <QString>

// The byte-order mark tells the encoding; without one it is UTF-8 if valid, else Windows-1252. The end mark
// of DOS is left out.
QString decodeText(const QByteArray &bytes);
