// Writes result texts of the usual form: a label, and its values at fixed positions behind it.
#pragma once

#include "document/numbertext.h"

class ResultText {
public:
    explicit ResultText(int column) : column(column) {}

    ResultText &line(const QString &label, const QString &value) {
        text += label + "<ind x=\"" + QString::number(column) + "\">" + value + "<br>";
        return *this;
    }
    ResultText &line(const QString &label, double value, int digits = 5) {
        return line(label, generalNumber(value, digits));
    }
    ResultText &line(const QString &label, int value) { return line(label, QString::number(value)); }
    ResultText &line(const QString &content = {}) {
        text += content + "<br>";
        return *this;
    }

    operator QString() const { return text; }

private:
    int column;
    QString text;
};
