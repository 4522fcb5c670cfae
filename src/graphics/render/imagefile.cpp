/*
 * Encodes a picture in memory and then hands the bytes to saveFiles. GIF goes through giflib,
 * after colorTable has reduced the picture to at most 256 colours; the other formats go through
 * QImageWriter. A failure in the GIF part shows as empty content, which saveimage turns into an
 * error text.
 */
#include "graphics/render/imagefile.h"

#include "document/savefiles.h"

#include <QBuffer>
#include <QHash>
#include <QImageWriter>

#include <algorithm>
#include <gif_lib.h>
#include <memory>
#include <vector>

namespace {

// The 256 most frequent colours: a graph has few of its own, the rest are shades at their edges.
QList<QRgb> colorTable(const QImage &image) {
    QHash<QRgb, int> counts;
    for (int y = 0; y < image.height(); ++y) {
        // Reads four bytes for each pixel, so the image must have a 32-bit format; gif converts it
        // before the call.
        const auto *row = reinterpret_cast<const QRgb *>(image.constScanLine(y));
        for (int x = 0; x < image.width(); ++x) ++counts[row[x]];
    }
    QList<QRgb> colors = counts.keys();
    std::sort(colors.begin(), colors.end(), [&](QRgb a, QRgb b) {
        const int first = counts[a];
        const int second = counts[b];
        // Equal counts are ordered by colour, as the order of a hash's keys is not fixed. The same
        // picture so gets the same table.
        return first != second ? first > second : a < b;
    });
    colors.resize(std::min<qsizetype>(colors.size(), 256));
    return colors;
}

// Qt reads GIF files but writes none.
QByteArray gif(const QImage &image) {
    const QImage rgb = image.convertToFormat(QImage::Format_RGB32);
    const QList<QRgb> colors = colorTable(rgb);
    const QImage indexed = rgb.convertToFormat(QImage::Format_Indexed8, colors);

    // giflib wants a power of two as the size of a map. With fewer colours the remaining entries
    // stay black, and no pixel refers to them.
    std::vector<GifColorType> table(256);
    std::transform(colors.begin(), colors.end(), table.begin(), [](QRgb c) {
        return GifColorType{static_cast<GifByteType>(qRed(c)), static_cast<GifByteType>(qGreen(c)),
                            static_cast<GifByteType>(qBlue(c))};
    });
    const std::unique_ptr<ColorMapObject, void (*)(ColorMapObject *)> map(GifMakeMapObject(256, table.data()),
                                                                          GifFreeMapObject);

    QByteArray file;
    const auto append = [](GifFileType *gif, const GifByteType *bytes, int count) {
        static_cast<QByteArray *>(gif->UserData)->append(reinterpret_cast<const char *>(bytes), count);
        // giflib takes a smaller number than `count` for a failed write.
        return count;
    };
    GifFileType *const out = EGifOpen(&file, append, nullptr);
    if (!out) return {};
    const int width = image.width();
    const int height = image.height();
    bool ok = EGifPutScreenDesc(out, width, height, 8, 0, map.get()) == GIF_OK
           && EGifPutImageDesc(out, 0, 0, width, height, false, nullptr) == GIF_OK;
    std::vector<GifPixelType> line(static_cast<std::size_t>(width));
    for (int y = 0; ok && y < height; ++y) {
        // EGifPutLine wants a line it may change, hence the copy.
        std::copy_n(indexed.constScanLine(y), width, line.begin());
        ok = EGifPutLine(out, line.data(), width) == GIF_OK;
    }
    // Closing comes before the test of `ok`, because it also frees `out` after a failed line. It
    // writes the end of the file too, so `file` is complete only afterwards.
    return EGifCloseFile(out, nullptr) == GIF_OK && ok ? file : QByteArray();
}

} // namespace

QString saveimage(const QString &path, const QImage &image, const char *format) {
    QByteArray content;
    if (qstrcmp(format, "gif") == 0) {
        content = gif(image);
    } else {
        QBuffer buffer(&content);
        QImageWriter writer(&buffer, format);
        if (qstrcmp(format, "jpg") == 0) writer.setQuality(95); // lines and letters suffer first
        if (!writer.write(image)) return writer.errorString();
    }
    if (content.isEmpty()) return QStringLiteral("The picture cannot be written in this format");
    return saveFiles(path, {{"", content}});
}
