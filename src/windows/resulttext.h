// Writes result texts: pieces of rich text, numbers with 5 significant digits, and values at fixed positions.
#pragma once

#include "document/numbertext.h"

inline QString ind(int x) { return "<ind x=\"" + QString::number(x) + "\">"; }

class ResultText {
public:
    explicit ResultText(int column = 100) : column(column) {}

    ResultText &operator<<(const QString &piece) {
        text += piece;
        return *this;
    }
    ResultText &operator<<(double value) { return *this << generalNumber(value, 5); }
    ResultText &operator<<(int value) { return *this << QString::number(value); }

    // A label, and its value in the text's column.
    template <class Value> ResultText &line(const QString &label, const Value &value) {
        return *this << label << ind(column) << value << "<br>";
    }
    ResultText &line(const QString &content = {}) { return *this << content << "<br>"; }

    operator QString() const { return text; }

private:
    int column;
    QString text;
};
