// Numbers, colours and token lines as SVG and PDF files write them, whatever the user's locale.
#pragma once

#include "document/argb.h"

#include <QByteArray>
#include <QPointF>

#include <type_traits>

// Up to 15 significant digits, never an exponent: PDF has none.
QByteArray filenumber(double value);
void appendnumber(QByteArray &text, double value); // the same

// Rounds what comes by the hundred thousand, for files of half the size.
QPointF tothousandths(QPointF p);

QByteArray svgcolor(Argb color); // "rgb(255,0,0)"
QByteArray pdfcolor(Argb color); // "1 0 0"

namespace detail {
inline void appendToken(QByteArray &line, const char *token) { line += token; }
inline void appendToken(QByteArray &line, const QByteArray &token) { line += token; }
inline void appendToken(QByteArray &line, QPointF p) {
    appendnumber(line, p.x());
    line += ' ';
    appendnumber(line, p.y());
}
template <class T, std::enable_if_t<std::is_arithmetic_v<T>, int> = 0>
void appendToken(QByteArray &line, T value) {
    appendnumber(line, static_cast<double>(value));
}
} // namespace detail

// Words, numbers and points with one blank between them.
template <class First, class... Rest> QByteArray tokens(const First &first, const Rest &...rest) {
    QByteArray line;
    detail::appendToken(line, first);
    ((line += ' ', detail::appendToken(line, rest)), ...);
    return line;
}
