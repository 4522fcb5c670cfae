// One-page PDF files: the drawing's operators go into a content stream, the rest is written around it.
#pragma once

#include "graphics/render/filetokens.h"

#include <QImage>
#include <QRect>
#include <QString>

// An ellipse whose axes lie along the page's, as one line of operators.
struct PdfEllipse {
    QPointF center;
    double rx = 0;
    double ry = 0;
    QByteArray stroke{}; // colours; empty: none
    QByteArray fill{};
    double width = 1;
    bool translucent = false;
    QByteArray transformation{}; // ends in "cm"
};
QByteArray pdfellipsepath(const PdfEllipse &ellipse);
// The path alone, in force as clipping area for the lines that follow.
QByteArray pdfellipseclip(QPointF center, double rx, double ry);

class PdfDocument {
public:
    // The picture that the operator "/Im1 Do" shows.
    void setImage(const QImage &picture, bool interpolate);

    // Adds a line of operators, each followed by a blank; "/GS1 gs" selects fills of opacity 0.25.
    template <class... T> void pdfcontent(const T &...items) { stream += tokens(items...) + " \r\n"; }

    // Page coordinates count upwards from the lower left corner; x, y is the start of the baseline.
    void pdftext(const QString &text, Argb color, double x, double y, double size);
    void rotatedText(const QString &text, Argb color, double x, double y, double size, double degrees);

    QByteArray finished(const QRect &page) const; // x and y of its lower left corner

private:
    void outlines(const QString &text, Argb color, const QByteArray &matrix, double size);

    QImage image;
    bool interpolate = false;
    bool accented = false;
    QByteArray stream;
};
