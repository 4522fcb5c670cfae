#include "document/decodetext.h"

#include "document/windows1252.h"

#include <QStringDecoder>

#include <algorithm>

// Whether only a last character that was cut off keeps the bytes from being UTF-8.
static bool isCutUtf8(QByteArrayView bytes) {
    const auto isAscii = [](char c) { return static_cast<unsigned char>(c) < 0x80; };
    for (int lost = 1; lost <= 3 && lost < bytes.size(); ++lost)
        if (const QByteArrayView whole = bytes.chopped(lost); whole.isValidUtf8())
            return !std::ranges::all_of(whole, isAscii);
    return false;
}

QString decodeText(const QByteArray &bytes) {
    const auto marked = QStringConverter::encodingForData(bytes);
    QStringDecoder decoder(marked.value_or(QStringConverter::Utf8), QStringConverter::Flag::Stateless);
    QString text = decoder.decode(bytes);
    if (!marked && decoder.hasError() && !isCutUtf8(bytes)) text = fromWindows1252(bytes);
    while (text.endsWith(u'\x1A')) text.chop(1);
    return text;
}
