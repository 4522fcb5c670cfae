// SVG files, element by element.
#pragma once

#include "graphics/render/filetokens.h"

#include <QRect>
#include <QString>

// A start tag that grows by attributes, then closes in one of three ways.
class SvgElement {
public:
    // Only the pointer to the name is kept, for the end tag, so it must outlive the element, as a
    // literal does.
    explicit SvgElement(const char *name) : name(name), text(QByteArray("<") + name) {}

    SvgElement &set(const char *attribute, const QByteArray &value);
    SvgElement &set(const char *attribute, const char *value) { return set(attribute, QByteArray(value)); }
    // For numbers only, so that they share one format; strings go to the overloads above.
    template <class T, std::enable_if_t<std::is_arithmetic_v<T>, int> = 0>
    SvgElement &set(const char *attribute, T value) {
        return set(attribute, filenumber(static_cast<double>(value)));
    }

    // These leave the element unchanged, so it can still grow afterwards.
    QByteArray start() const { return text + '>'; }
    QByteArray empty(const char *end = "/>") const { return text + end; }
    QByteArray with(const QString &content) const;

private:
    const char *name;
    QByteArray text;
};

// Pieces are appended unchecked: whoever opens a group must also write its end tag.
class SvgDocument {
public:
    void write(const QByteArray &piece) { text += piece; }
    void line(const QByteArray &piece) {
        text += piece;
        text += "\r\n";
    }
    QByteArray finished(const QRect &page) const;

private:
    QByteArray text;
};
