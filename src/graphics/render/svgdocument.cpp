/*
 * Builds tags and the frame of the file as UTF-8 text; attributes are added by set, and only the
 * content between tags is escaped.
 */
#include "graphics/render/svgdocument.h"

namespace {

// Quotes may stay, as this is for content and not for attributes. Line breaks are dropped with the
// other control characters. Surrogate pairs pass in halves and are joined by toUtf8.
QByteArray escaped(const QString &content) {
    QString text;
    text.reserve(content.size());
    for (const QChar c : content) {
        const char16_t u = c.unicode();
        if (u == u'&')
            text += QLatin1String("&amp;");
        else if (u == u'<')
            text += QLatin1String("&lt;");
        else if (u == u'>')
            text += QLatin1String("&gt;");
        else if (u == u'\t' || (u >= 0x20 && u < 0xFFFE)) // XML allows no other control characters
            text += c;
    }
    return text.toUtf8();
}

} // namespace

// The value is written as it is, so it must not contain quotes, & or <.
SvgElement &SvgElement::set(const char *attribute, const QByteArray &value) {
    text += ' ';
    text += attribute;
    text += "=\"";
    text += value;
    text += '"';
    return *this;
}

QByteArray SvgElement::with(const QString &content) const {
    return start() + escaped(content) + "</" + name + '>';
}

// The viewBox sets the visible part, and 100% lets the picture scale to its surroundings.
QByteArray SvgDocument::finished(const QRect &page) const {
    const QByteArray start = SvgElement("svg")
                                 .set("xmlns", "http://www.w3.org/2000/svg")
                                 .set("version", "1.2")
                                 .set("xmlns:xlink", "http://www.w3.org/1999/xlink")
                                 .set("viewBox", tokens(page.x(), page.y(), page.width(), page.height()))
                                 .set("width", "100%")
                                 .set("height", "100%")
                                 .start();
    return start + "\r\n" + text + "</svg>\r\n";
}
