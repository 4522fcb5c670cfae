/*
 * Builds a one-page PDF file around a content stream. Texts are written with the page's Helvetica
 * if Windows-1252 has all their characters, and as glyph outlines otherwise. Drawing calls only
 * append to the stream or note what the file will need, namely the image and the font's encoding.
 * finished() then writes the objects in the order of their numbers through ObjectWriter, which
 * records their offsets for the cross-reference table.
 */
#include "graphics/render/pdfdocument.h"

#include "document/windows1252.h"
#include "graphics/render/marks.h"

#include <QFont>
#include <QPainterPath>

#include <cmath>
#include <numbers>
#include <vector>

namespace {

// The text as a PDF string, if the page's font has all of its characters.
std::optional<QByteArray> pdfString(const QString &text) {
    // Without a value the callers fall back on outlines().
    const auto bytes = toWindows1252(text);
    if (!bytes) return std::nullopt;
    QByteArray escaped = "(";
    for (const char c : *bytes) {
        // These characters delimit or escape PDF strings: f(x) becomes (f\(x\)).
        if (c == '\\' || c == '(' || c == ')') escaped += '\\';
        // Control characters become blanks. Where char is signed, bytes above 127 are negative,
        // and the first test keeps them from being taken for control characters.
        escaped += (c >= 0 && c < ' ') ? ' ' : c;
    }
    return escaped + ')';
}

bool isAscii(const QByteArray &bytes) {
    return std::all_of(bytes.begin(), bytes.end(), [](char c) { return c >= 0; });
}

// Collects the file and the offsets at which its objects start.
class ObjectWriter {
public:
    void line(const QByteArray &text) {
        file += text;
        file += "\r\n";
    }
    // Objects must be written in the order of their numbers, starting at 1, because the table
    // identifies them by position alone.
    void object(const QByteArray &firstLine) {
        offsets.push_back(file.size());
        line(firstLine);
    }
    QByteArray finished() {
        // One more than the objects, for the free entry 0 that heads the table.
        const QByteArray size = QByteArray::number(offsets.size() + 1);
        // Taken before "xref" is written, since startxref must point at that word.
        const QByteArray table = QByteArray::number(file.size());
        line("xref");
        line("0 " + size);
        line("0000000000 65535 f");
        // Entries must be exactly 20 bytes long: ten digits, the generation, the letter and the
        // two bytes of the line end. Offset 17 becomes 0000000017.
        for (const qsizetype offset : offsets)
            line(QByteArray::number(offset).rightJustified(10, '0') + " 00000 n");
        line("trailer <</Size " + size + "/Root 1 0 R>>");
        line("startxref");
        line(table);
        line("%%EOF");
        return file;
    }

private:
    QByteArray file;
    std::vector<qsizetype> offsets;
};

// Reads the rows as QRgb, so the image must have a 32-bit format; setImage() sees to that.
void writeImage(ObjectWriter &out, const QImage &image, bool interpolate) {
    out.object("6 0 obj << /Type /XObject /Subtype /Image");
    out.line("/Width " + QByteArray::number(image.width()));
    out.line("/Height " + QByteArray::number(image.height()));
    out.line("/ColorSpace /DeviceRGB /BitsPerComponent 8");
    if (interpolate) out.line("/Interpolate true");

    QByteArray pixels;
    // The wide type keeps the product from overflowing an int for large images.
    pixels.reserve(qsizetype(3) * image.width() * image.height());
    for (int y = 0; y < image.height(); ++y) {
        const auto *row = reinterpret_cast<const QRgb *>(image.constScanLine(y));
        for (int x = 0; x < image.width(); ++x) {
            pixels += static_cast<char>(qRed(row[x]));
            pixels += static_cast<char>(qGreen(row[x]));
            pixels += static_cast<char>(qBlue(row[x]));
        }
    }
    // Each pixel takes six hex digits, and ">" ends the data. The length counts this ending too:
    // 100 by 100 pixels give 60002 bytes.
    const QByteArray data = pixels.toHex().toUpper() + "> ";
    out.line("/Length " + QByteArray::number(data.size()) + " /Filter /ASCIIHexDecode >>");
    out.line("stream");
    out.line(data + "endstream endobj");
}

} // namespace

QByteArray pdfellipsepath(QPointF center, double rx, double ry) {
    const auto [cx, cy] = center;
    // Handle length with which one curve comes close to a quarter of a circle; a radius of 10
    // gives 5.51784. Four such curves run round from the leftmost point and back to it.
    const double kx = 0.551784 * rx;
    const double ky = 0.551784 * ry;
    return tokens(cx - rx, cy, "m", cx - rx, cy + ky, cx - kx, cy + ry, cx, cy + ry, "c", cx + kx, cy + ry,
                  cx + rx, cy + ky, cx + rx, cy, "c", cx + rx, cy - ky, cx + kx, cy - ry, cx, cy - ry, "c",
                  cx - kx, cy - ry, cx - rx, cy - ky, cx - rx, cy, "c");
}

void PdfDocument::setImage(const QImage &picture, bool smooth) {
    image = picture.convertToFormat(QImage::Format_RGB32);
    interpolate = smooth;
}

void PdfDocument::pdftext(const QString &text, Argb color, double x, double y, double size) {
    const auto string = pdfString(text);
    if (!string) return outlines(text, color, tokens(1, 0, 0, 1, x, y), size);
    // Once set it stays, because all texts share one font object and a single text with bytes
    // beyond ASCII needs the encoding.
    accented = accented || !isAscii(*string);
    pdfcontent(pdfcolor(color), "rg", "BT", "/F1", size, "Tf", x, y, "Td", *string + "Tj", "ET");
}

void PdfDocument::textedge(const QString &text, double x, double y, double size) {
    pdfcontent("q", "/GS3 gs", pdfcolor(white), "RG 2 w 1 j 1 Tr");
    // `accented` is not touched here: it is the pdftext() call for the same text that sets it.
    if (const auto string = pdfString(text))
        pdfcontent("BT", "/F1", size, "Tf", x, y, "Td", *string + "Tj", "ET");
    else
        outlines(text, white, tokens(1, 0, 0, 1, x, y), size, "S");
    pdfcontent("Q");
}

void PdfDocument::rotatedText(const QString &text, Argb color, double x, double y, double size,
                              double degrees) {
    // The cosine of 90 degrees comes out near 6e-17; as 0 it gives upright text the matrix 0 1 -1
    // 0.
    const auto exact = [](double v) { return std::fabs(v) < 1e-8 ? 0 : v; };
    const double c = exact(std::cos(degrees * std::numbers::pi / 180));
    const double s = exact(std::sin(degrees * std::numbers::pi / 180));
    const QByteArray matrix = tokens(c, s, -s, c, x, y);
    const auto string = pdfString(text);
    if (!string) return outlines(text, color, matrix, size);
    accented = accented || !isAscii(*string);
    // Tm already holds turn and position, so the text starts at 0, 0.
    pdfcontent(pdfcolor(color), "rg", "BT", "/F1", size, "Tf", matrix, "Tm", 0, 0, "Td", *string + "Tj",
               "ET");
}

// The page's font is not part of the file and has no Greek letter, for instance: draw the glyphs.
void PdfDocument::outlines(const QString &text, Argb color, const QByteArray &matrix, double size,
                           const char *paint) {
    QFont font(QStringLiteral("Helvetica"));
    font.setPixelSize(100); // finer than the hinting of small sizes
    QPainterPath glyphs;
    glyphs.addText(0, 0, font, text);

    QByteArray path;
    // Brings the glyphs from 100 pixels to the wanted size: 12 gives 0.12. The minus sign below
    // turns y around, because Qt counts downwards.
    const double scale = size / 100;
    for (int i = 0; i < glyphs.elementCount(); ++i) {
        const auto point = [&](int k) {
            return QPointF(glyphs.elementAt(k).x * scale, -glyphs.elementAt(k).y * scale);
        };
        switch (glyphs.elementAt(i).type) {
        case QPainterPath::MoveToElement:
            path += tokens(point(i), "m ");
            break;
        case QPainterPath::LineToElement:
            path += tokens(point(i), "l ");
            break;
        // A curve takes up three elements, this one and two of data, so the loop skips the latter.
        case QPainterPath::CurveToElement:
            path += tokens(point(i), point(i + 1), point(i + 2), "c ");
            i += 2;
            break;
        case QPainterPath::CurveToDataElement:
            break;
        }
    }
    // A text of blanks has no outline and writes nothing. Each piece of the path ends in a blank,
    // so the painting operator can follow directly.
    if (!path.isEmpty()) pdfcontent("q", matrix, "cm", pdfcolor(color), "rg", path + paint, "Q");
}

QByteArray PdfDocument::finished(const QRect &page) const {
    const bool hasImage = !image.isNull();
    // The image takes number 6 if there is one, and the content moves to 7, so that the numbers
    // stay without gaps.
    const QByteArray content = hasImage ? "7" : "6";

    ObjectWriter out;
    out.line("%PDF-1.4");
    out.object("1 0 obj <</Type /Catalog /Pages 2 0 R>>");
    out.line("endobj");
    out.object("2 0 obj <</Type /Pages /Kids [3 0 R] /Count 1>>");
    out.line("endobj");
    // The far corner is computed from width and height, because QRect::right() and bottom() are
    // one less.
    out.object("3 0 obj<</Type /Page /Parent 2 0 R /Resources 4 0 R /MediaBox ["
               + tokens(page.x(), page.y(), page.x() + page.width(), page.y() + page.height())
               + "] /Contents " + content + " 0 R>>");
    out.line("endobj");
    out.object("4 0 obj<</Font <</F1 5 0 R>> /ExtGState << /GS1 <</ca 0.25>> /GS2 <</ca 0.5>> /GS3 <</CA "
               + filenumber(TextMark::edgeOpacity) + ">> >>");
    if (hasImage) out.line("/ProcSet [/PDF /ImageB] /XObject << /Im1 6 0 R >>");
    out.line(">>");
    out.line("endobj");
    out.object(QByteArray("5 0 obj<</Type /Font /Subtype /Type1 /BaseFont /Helvetica")
               + (accented ? " /Encoding /WinAnsiEncoding>>" : ">>"));
    out.line("endobj");
    if (hasImage) writeImage(out, image, interpolate);
    out.object(content + " 0 obj");
    // Counts the stream alone, without the line end that line() adds after it.
    out.line("<< /Length " + QByteArray::number(stream.size()) + ">>");
    out.line("stream");
    out.line(stream);
    out.line("endstream");
    out.line("endobj");
    return out.finished();
}
