// One-page PDF files: the drawing's operators go into a content stream, the rest is written around it.
#pragma once

#include "graphics/render/filetokens.h"

#include <QImage>
#include <QRect>
#include <QString>

// An ellipse whose axes lie along the page's.
QByteArray pdfellipsepath(QPointF center, double rx, double ry);

class PdfDocument {
public:
    // The picture that the operator "/Im1 Do" shows.
    void setImage(const QImage &picture, bool interpolate);

    // Adds a line of operators, each followed by a blank; "/GS1 gs" selects fills of opacity 0.25, "/GS2 gs"
    // of 0.5, "/GS3 gs" the edge of texts.
    template <class... T> void pdfcontent(const T &...items) {
        stream += tokens(items...);
        stream += " \r\n";
    }

    // Page coordinates count upwards from the lower left corner; x, y is the start of the baseline.
    void pdftext(const QString &text, Argb color, double x, double y, double size);
    void textedge(const QString &text, double x, double y, double size); // pale, to be written over
    void rotatedText(const QString &text, Argb color, double x, double y, double size, double degrees);

    QByteArray finished(const QRect &page) const; // x and y of its lower left corner

private:
    void outlines(const QString &text, Argb color, const QByteArray &matrix, double size,
                  const char *paint = "f");

    QImage image;
    bool interpolate = false;
    bool accented = false;
    QByteArray stream;
};
