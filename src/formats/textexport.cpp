/*
 * Writes the filled part of a sheet, from typeRow and colorColumn to the extent of the table, row
 * by row as blank-padded UTF-16 lines or as an RTF table.
 */
#include "formats/textexport.h"

#include "formats/writing.h"

#include <QStringEncoder>

#include <algorithm>

QByteArray writeText(const Sheet &sheet) {
    const Sheet::Extent extent = tableExtent(sheet);
    // Indexed by the column number itself, hence the extra element; its zeros are the base for the
    // maxima.
    QList<qsizetype> widths(extent.column + 1);
    for (int column = colorColumn; column <= extent.column; ++column)
        for (int row = typeRow; row <= extent.row; ++row)
            widths[column] = std::max(widths[column], sheet.cell(row, column).size());

    // One encoder serves all rows, as it puts the byte order mark only before the first text it
    // encodes.
    QStringEncoder encoder(QStringEncoder::Utf16LE, QStringEncoder::Flag::WriteBom);
    QByteArray bytes;
    for (int row = typeRow; row <= extent.row; ++row) {
        QString line;
        for (int column = colorColumn; column <= extent.column; ++column)
            line += sheet.cell(row, column).leftJustified(widths[column] + 1);
        bytes += encoder.encode(line + "\r\n");
    }
    return bytes;
}

static QByteArray richText(const QString &text) {
    QByteArray escaped;
    for (const QChar c : text) {
        const char16_t u = c.unicode();
        if (u == u'\\' || u == u'{' || u == u'}') escaped += '\\';
        if (u < 128)
            escaped += static_cast<char>(u);
        else
            escaped += "\\u" + QByteArray::number(static_cast<qint16>(u)) + '?';
    }
    return escaped;
}

QByteArray writeRichText(const Sheet &sheet) {
    static constexpr int columnWidth = 1200; // twentieths of a point
    const Sheet::Extent extent = tableExtent(sheet);
    QByteArray start = "\\trowd\\trgaph70";
    // \cellx takes the right edge, not the width: column 3 ends at 3600.
    for (int column = colorColumn; column <= extent.column; ++column)
        start += "\\cellx" + QByteArray::number(column * columnWidth);

    QByteArray bytes = "{\\rtf1\\ansi\\deff0{\\fonttbl{\\f0\\fswiss Arial;}}\\fs20\r\n";
    for (int row = typeRow; row <= extent.row; ++row) {
        bytes += start + "\\intbl";
        for (int column = colorColumn; column <= extent.column; ++column)
            bytes += ' ' + richText(sheet.cell(row, column)) + "\\cell";
        bytes += "\\row\r\n";
    }
    return bytes + "}";
}
