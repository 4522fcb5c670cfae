/*
 * Converts text to and from an 8-bit encoding that equals Latin-1 outside 0x80 to 0x9F; in that
 * range both directions share one table, indexed by the byte minus 0x80.
 */
#include "document/windows1252.h"

#include <algorithm>
#include <iterator>

// Bytes 0x80 to 0x9F; 0 where the encoding has no character.
static constexpr char16_t special[] = {0x20AC, 0,      0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021,
                                       0x02C6, 0x2030, 0x0160, 0x2039, 0x0152, 0,      0x017D, 0,
                                       0,      0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014,
                                       0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0,      0x017E, 0x0178};

std::optional<QByteArray> toWindows1252(const QString &text) {
    QByteArray bytes;
    bytes.reserve(text.size());
    for (const QChar c : text) {
        const char16_t u = c.unicode();
        if (u < 0x80 || (u >= 0xA0 && u <= 0xFF)) {
            bytes += static_cast<char>(u);
            continue;
        }
        // U+0000 has been handled above, so the search cannot stop at a gap of the table. The euro
        // sign, 0x20AC, is found at index 0 and becomes 0x80; U+0081 is not found, so the whole
        // text is refused.
        const auto found = std::find(std::begin(special), std::end(special), u);
        if (found == std::end(special)) return std::nullopt;
        bytes += static_cast<char>(0x80 + (found - std::begin(special)));
    }
    return bytes;
}

QString fromWindows1252(const QByteArray &bytes) {
    QString text = QString::fromLatin1(bytes);
    for (QChar &c : text) {
        const char16_t u = c.unicode();
        if (u >= 0x80 && u < 0xA0 && special[u - 0x80] != 0) c = special[u - 0x80];
    }
    return text;
}
