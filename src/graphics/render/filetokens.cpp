/*
 * Turns numbers, points and colours into the text of SVG and PDF files. appendnumber does the work
 * for numbers, and filenumber and the token templates of the header build on it.
 */
#include "graphics/render/filetokens.h"

#include "document/numbertext.h"

#include <algorithm>
#include <charconv>
#include <cmath>

void appendnumber(QByteArray &text, double value) {
    if (value == 0) { // also a negative one
        text += '0';
        return;
    }
    char buffer[32];
    const char *const end =
        std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::general, 15).ptr;
    if (std::find(static_cast<const char *>(buffer), end, 'e') == end) {
        text.append(buffer, end - buffer);
        return;
    }
    // Very small or large values came out with an exponent and are written again in full: 2e-05
    // becomes 0.00002. The decimal point stops the loop, so the zeros of a whole number stay.
    text += fixedNumber(value, 20, Separator::Point).toLatin1();
    while (text.endsWith('0')) text.chop(1);
    if (text.endsWith('.')) text.chop(1);
}

QByteArray filenumber(double value) {
    QByteArray text;
    appendnumber(text, value);
    return text;
}

QPointF tothousandths(QPointF p) {
    return {std::round(p.x() * 1000) / 1000, std::round(p.y() * 1000) / 1000};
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
