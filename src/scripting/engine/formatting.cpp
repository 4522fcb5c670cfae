/*
 * Writes numbers and other values as text. `Decimal` takes a double apart into decimal digits and
 * a power of ten and rounds on those digits; the functions below it lay the result out by width,
 * specifier or pattern. Writing a Decimal cuts its digits for good, so each one is made for a
 * single use.
 */
#include "scripting/engine/formatting.h"

#include "document/numbertext.h"

#include <QRegularExpression>

namespace scripting {

namespace {

// 1.005 is stored a little too low. At 15 digits it reads 1.00500000000000 and rounds to 1.01, at
// 17 it reads 1.0049999999999999 and rounds to 1.00.
constexpr int reliableDigits = 15, allDigits = 17;
constexpr Integer mostDecimals = 400; // beyond the last digit of the smallest double

// The magnitude 0.digits times 10 to the power of `point`.
class Decimal {
public:
    Decimal(double number, int significant) : negative(number < 0) {
        // 123.4 is written as 1.234...e+02, which gives the digits 1234... and the point 3, as in
        // 0.1234 times 1000.
        const QStringList parts = QString::number(std::abs(number), 'e', significant - 1).split(u'e');
        digits = QString(parts[0]).remove(u'.');
        point = parts[1].toInt() + 1;
    }

    QString fixed(Integer decimals) {
        decimals = std::min(decimals, mostDecimals);
        // Rounding comes first, as it can move the point: 9.99 to one decimal becomes 0.1 times 10
        // to the power of 2, read as 10.0.
        keep(point + decimals);
        const QString whole = point > 0 ? digitsFrom(0, point) : "0";
        return sign() + whole + (decimals > 0 ? decimalSeparator() + digitsFrom(point, decimals) : "");
    }

    QString scientific(Integer significant) {
        keep(significant);
        return sign() + digitsFrom(0, 1) + decimalSeparator() + digitsFrom(1, significant - 1)
             + QString::asprintf("E%+04d", point - 1);
    }

private:
    void keep(Integer count) {
        if (count >= digits.size()) return;
        const bool roundsUp = count >= 0 && digits[count] >= u'5';
        digits.truncate(count);
        if (!roundsUp) return;
        while (digits.endsWith(u'9')) digits.chop(1);
        // No digit is left to take the carry, so it becomes a new leading 1, one place higher:
        // 0.06 to one decimal turns into 0.1.
        if (digits.isEmpty()) {
            digits = "0";
            ++point;
        }
        digits.back() = QChar(digits.back().unicode() + 1);
    }

    // Places outside the stored digits read as 0. The point of 0.05 is -1, so its decimals start
    // one place before the first digit.
    QString digitsFrom(Integer first, Integer count) const {
        QString result;
        for (Integer i = first; i < first + count; ++i)
            result += i >= 0 && i < digits.size() ? digits[i] : QChar(u'0');
        return result;
    }

    // Asked after rounding, so that -0.001 to two decimals is 0.00 without a minus.
    QString sign() const { return negative && digits.count(u'0') < digits.size() ? "-" : ""; }

    bool negative;
    QString digits;
    int point;
};

QString padded(const QString &text, Integer width, bool onTheLeft = true, QChar filling = u' ') {
    if (width <= text.size()) return text;
    checkRoom(2 * static_cast<double>(width));
    return onTheLeft ? text.rightJustified(width, filling) : text.leftJustified(width, filling);
}

QString converted(const Value &value, QChar conversion, std::optional<Integer> precision) {
    const auto significant =
        static_cast<int>(std::clamp<Integer>(precision.value_or(allDigits), 1, allDigits));
    switch (conversion.toLower().unicode()) {
    case u'd': {
        const Integer whole = value.toInteger();
        // The minus is taken off the text, since the lowest Integer can't be negated. Precision
        // counts digits only: -7 with precision 3 is -007.
        return (whole < 0 ? "-" : "")
             + padded(QString::number(whole).remove(u'-'), precision.value_or(0), true, u'0');
    }
    case u'f':
        return Decimal(value.toDouble(), allDigits).fixed(precision.value_or(2));
    case u'e':
        return Decimal(value.toDouble(), allDigits).scientific(std::max(2, significant));
    case u'g':
        return generalNumber(value.toDouble(), significant);
    default:
        return value.toText().left(precision.value_or(-1));
    }
}

} // namespace

QString writtenText(const Value &value, Integer width, Integer decimals) {
    if (decimals >= 0) return padded(Decimal(value.toDouble(), reliableDigits).fixed(decimals), width);
    return padded(value.isBoolean() ? value.toText().toUpper() : value.toText(), width);
}

QString formatValues(const QString &pattern, const Array &values) {
    // At most 18 digits keep toLongLong within its range. The optional group lets a lone % match
    // too, so that it can be reported.
    static const QRegularExpression specifier(R"(%(?:%|(-?)(\d{0,18})(\.\d{0,18})?([dsfeg]))?)",
                                              QRegularExpression::CaseInsensitiveOption);
    auto [next, last] = values.bounds(1);
    Value result = QString();
    qsizetype copied = 0;
    for (const QRegularExpressionMatch &match : specifier.globalMatch(pattern)) {
        result.appendText(pattern.sliced(copied, match.capturedStart() - copied));
        copied = match.capturedEnd();
        if (match.captured() == "%") fail("Invalid format: \"%\" must lead to d, s, f, e or g");
        if (match.captured() == "%%") {
            result.appendText("%");
            continue;
        }
        if (next > last) fail("The format needs more values");
        std::optional<Integer> precision;
        // The capture includes the point, so "%.f" has precision 0 and not the default of 2.
        if (match.capturedLength(3) > 0) precision = match.captured(3).mid(1).toLongLong();
        const QString text = converted(values.at(next++), match.captured(4).front(), precision);
        result.appendText(padded(text, match.captured(2).toLongLong(), match.capturedLength(1) == 0));
    }
    result.appendText(pattern.sliced(copied));
    return result.toText();
}

QString formatFloat(const QString &pattern, double number) {
    static const QRegularExpression form(R"(^([^0#.]*)#*([0#]*)(?:\.([0#]*))?([^0#]*)$)");
    if (pattern.isEmpty()) return generalNumber(number);
    const QRegularExpressionMatch match = form.match(pattern);
    if (!match.hasMatch()) fail("Invalid format: a number is made of 0, # and a point");

    const QString decimals = match.captured(3);
    // Written with all the decimals of the pattern; zeros then go from the end, down to the
    // pattern's last "0". Under "0.0#", 2.5 is first 2.50, then 2.5.
    QString text = Decimal(number, allDigits).fixed(decimals.size());
    const QString sign = text.startsWith(u'-') ? "-" : "";
    text.remove(u'-');
    QString whole = text.section(decimalSeparator(), 0, 0), fraction = text.section(decimalSeparator(), 1);
    // A whole part of 0 comes back only through the padding: one half is 0.5 under "0.0" but .5
    // under "#.0".
    if (whole == "0") whole.clear();
    while (fraction.size() > decimals.lastIndexOf(u'0') + 1 && fraction.endsWith(u'0')) fraction.chop(1);
    if (!fraction.isEmpty()) fraction.prepend(decimalSeparator());
    return sign + match.captured(1) + whole.rightJustified(match.capturedLength(2), u'0') + fraction
         + match.captured(4);
}

} // namespace scripting
