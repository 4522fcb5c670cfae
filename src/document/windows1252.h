// The 8-bit encoding of Western European texts that PDF calls WinAnsiEncoding. Qt knows it only where it was
// built with ICU.
#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

// Nothing when a character lies outside the encoding.
std::optional<QByteArray> toWindows1252(const QString &text);

// Bytes without a character in the encoding become the control character of the same number.
QString fromWindows1252(const QByteArray &bytes);
