#include "document/windows1252.h"
#include "graphics/render/pdfdocument.h"
#include "graphics/render/svgdocument.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {

TEST(FileTokens, NumbersHaveNoExponent) {
    const struct {
        double value;
        const char *text;
    } cases[] = {{60, "60"},
                 {172.5, "172.5"},
                 {1.0 / 3, "0.333333333333333"},
                 {8.1e-15, "0.0000000000000081"},
                 {-2e-7, "-0.0000002"},
                 {1e-30, "0"},
                 {2.5e16, "25000000000000000"}};
    for (const auto &c : cases) EXPECT_EQ(filenumber(c.value).toStdString(), c.text);
}

TEST(FileTokens, Colours) {
    EXPECT_EQ(svgcolor(0x80FF8001), "rgb(255,128,1)");
    EXPECT_EQ(pdfcolor(0xFFFF8000), "1 0.502 0");
}

TEST(SvgDocument, EscapesTexts) {
    EXPECT_EQ(SvgElement("text").set("x", 1.5).with(QStringLiteral(u"a<b> & \x01é")),
              "<text x=\"1.5\">a&lt;b&gt; &amp; é</text>");
}

TEST(Windows1252, EncodesOrRefuses) {
    EXPECT_EQ(toWindows1252(QStringLiteral(u"Aé€Ÿ")), QByteArray("A\xE9\x80\x9F"));
    EXPECT_EQ(toWindows1252(QStringLiteral(u"δ")), std::nullopt);
}

// Every offset of the cross-reference table points at its object, and the lengths count bytes.
void checkStructure(const QByteArray &file) {
    const qsizetype start = file.lastIndexOf("startxref\r\n") + 11;
    const qsizetype xref = file.mid(start, file.indexOf('\r', start) - start).toLongLong();
    ASSERT_EQ(file.mid(xref, 6), "xref\r\n");
    int objects = 0;
    for (qsizetype at = file.indexOf(" 65535 f\r\n", xref) + 10; file.mid(at + 10, 10) == " 00000 n\r\n";
         at += 20) {
        const QByteArray firstLine = QByteArray::number(++objects) + " 0 obj";
        EXPECT_EQ(file.mid(file.mid(at, 10).toLongLong(), firstLine.size()), firstLine);
    }
    EXPECT_GE(objects, 6);

    auto streams =
        QRegularExpression("/Length (\\d+)[^\r]*>>\r\nstream\r\n").globalMatch(QString::fromLatin1(file));
    EXPECT_TRUE(streams.hasNext());
    while (streams.hasNext()) {
        const auto stream = streams.next();
        const QByteArray rest = file.mid(stream.capturedEnd() + stream.captured(1).toLongLong(), 11);
        EXPECT_TRUE(rest == "\r\nendstream" || rest.startsWith("endstream")) << rest.toStdString();
    }
}

TEST(PdfDocument, CountsBytesNotCharacters) {
    const QRect page(0, 0, 400, 300);
    PdfDocument plain;
    plain.pdftext("a (b\\", black, 10, 20.5, 11);
    EXPECT_TRUE(plain.finished(page).contains("\r\n0 0 0 rg BT /F1 11 Tf 10 20.5 Td (a \\(b\\\\)Tj ET \r\n"));
    EXPECT_FALSE(plain.finished(page).contains("WinAnsi"));
    checkStructure(plain.finished(page));

    PdfDocument accented;
    QImage picture(2, 1, QImage::Format_RGB32);
    picture.setPixel(0, 0, 0xFF0010FF);
    picture.setPixel(1, 0, 0xFFFFFFFF);
    accented.setImage(picture, false);
    accented.rotatedText(QStringLiteral(u"Größe"), black, 10, 20, 11, 90);
    accented.pdftext(QStringLiteral(u"δ18O"), black, 10, 20, 11);
    const QByteArray file = accented.finished(page);
    EXPECT_TRUE(file.contains("Tf 0 1 -1 0 10 20 Tm 0 0 Td (Gr\xF6\xDF"
                              "e)Tj ET \r\n"));
    EXPECT_TRUE(file.contains("/Encoding /WinAnsiEncoding"));
    EXPECT_TRUE(file.contains("\r\n0010FFFFFFFF> endstream endobj\r\n"));
    EXPECT_TRUE(file.contains("c f Q \r\n")); // the Greek letter's outline
    checkStructure(file);
}

} // namespace
