// Writes result texts: pieces of rich text, numbers, and values at fixed positions.
#pragma once

#include "numerics/resampling/bootstrap.h"
#include "windows/resultnumber.h"

#include <concepts>

inline QString ind(int x) { return "<ind x=\"" + QString::number(x) + "\">"; }

// An estimate or a limit, with the digits that the interval asks for.
inline QString estimateNumber(double estimate, const num::Interval &interval, int digits = 5,
                              const QString &undefined = "NA") {
    return estimateNumber(estimate, (interval.upper - interval.lower) / 2, digits, undefined);
}

inline QString interval(const num::Interval &interval, int digits = 5, const QString &undefined = "NA",
                        const QString &between = " ") {
    return "(" + estimateNumber(interval.lower, interval, digits, undefined) + between
         + estimateNumber(interval.upper, interval, digits, undefined) + ")";
}

inline QString commaInterval(const num::Interval &limits, int digits = 5) {
    return interval(limits, digits, "NA", ", ");
}

class ResultText {
public:
    // Doubles get `digits` significant digits, or read `undefined`; integers are written in full.
    explicit ResultText(int column = 100, int digits = 5, const QString &undefined = "NA")
        : column(column), digits(digits), undefined(undefined) {}

    ResultText &operator<<(const QString &piece) {
        text += piece;
        return *this;
    }
    ResultText &operator<<(double value) { return *this << resultNumber(value, digits, undefined); }
    ResultText &operator<<(std::integral auto value) { return *this << QString::number(value); }

    // A label, and its value in the text's column.
    template <class Value> ResultText &line(const QString &label, const Value &value) {
        return *this << label << ind(column) << value << "<br>";
    }
    ResultText &line(const QString &content = {}) { return *this << content << "<br>"; }

    // The values of two samples side by side.
    template <class Value> ResultText &both(const QString &label, const Value &value1, const Value &value2) {
        const QString bold = "<b>" + label + ":</b>";
        return *this << bold << ind(100) << value1 << ind(200) << bold << ind(310) << value2 << "<br>";
    }

    // The p value stands beside a test's name or statistic. `hypothesis` is what the test supposes, as "same
    // mean".
    template <class Value> ResultText &p(const QString &hypothesis, const Value &value) {
        return *this << ind(200) << "<b><i>p</i> (" << hypothesis << ")</b>:" << ind(310) << value;
    }

    operator QString() const { return text; }

private:
    int column, digits;
    QString undefined, text;
};
