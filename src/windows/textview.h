// Results as formatted text, in a small subset of HTML: b, i, sup, sub, br, hr, p align, font color, and
// <ind x="120">, which puts what follows at a fixed position. Columns made that way stay aligned
// when a name is wider than its place: the column then moves to the right on every line.
#pragma once

#include <QTextEdit>

class TextView : public QTextEdit {
    Q_OBJECT

public:
    explicit TextView(QWidget *parent = nullptr);

    void setText(const QString &html);
    const QString &html() const { return source; }
    int textHeight() const; // that shows all of it

private:
    QSize minimumSizeHint() const override;
    void changeEvent(QEvent *event) override; // the colours and columns follow those of the desktop
    QMimeData *createMimeDataFromSelection() const override;

    QString source;
    int neededWidth = 0; // to show it whole; on a narrower screen the view scrolls
};

// What "Ctrl+C" copies: as HTML, spreadsheets would put each line into one cell.
QMimeData *plainData(const QTextCursor &selected);

// What "Copy" puts on the clipboard.
QString htmltotext(const QString &html);

// A name from the sheet as part of formatted text, in which its tags would count.
QString escaped(const QString &text);

// A name from the sheet as a tool tip, which would take tags in it for formatting.
QString plainToolTip(const QString &text);
