#include "graphics/render/filetokens.h"

#include "document/numbertext.h"

#include <charconv>

QByteArray filenumber(double value) {
    if (value == 0) return "0"; // also a negative zero
    char buffer[32];
    const char *const end =
        std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::general, 15).ptr;
    QByteArray text(buffer, end - buffer);
    if (!text.contains('e')) return text;
    text = fixedNumber(value, 20, Separator::Point).toLatin1();
    while (text.endsWith('0')) text.chop(1);
    if (text.endsWith('.')) text.chop(1);
    return text;
}

QByteArray svgcolor(Argb color) {
    const QRgb c = color;
    return "rgb(" + QByteArray::number(qRed(c)) + ',' + QByteArray::number(qGreen(c)) + ','
         + QByteArray::number(qBlue(c)) + ')';
}

QByteArray pdfcolor(Argb color) {
    const auto channel = [](int value) {
        return generalNumber(value / 255.0, 3, 1, Separator::Point).toLatin1();
    };
    return tokens(channel(qRed(color)), channel(qGreen(color)), channel(qBlue(color)));
}
