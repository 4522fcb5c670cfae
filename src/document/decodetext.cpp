#include "document/decodetext.h"

#include "document/windows1252.h"

#include <QStringDecoder>

QString decodeText(const QByteArray &bytes) {
    const auto marked = QStringConverter::encodingForData(bytes);
    QStringDecoder decoder(marked.value_or(QStringConverter::Utf8), QStringConverter::Flag::Stateless);
    QString text = decoder.decode(bytes);
    if (!marked && decoder.hasError()) text = fromWindows1252(bytes);
    while (text.endsWith(u'\x1A')) text.chop(1);
    return text;
}
