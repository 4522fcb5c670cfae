#include "document/numbertext.h"

#include <QLocale>
#include <QVarLengthArray>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <string>
#include <string_view>

QChar decimalSeparator() { return QLocale().decimalPoint() == QLatin1String(",") ? u',' : u'.'; }

namespace {

constexpr QChar minusSign(0x2212); // as publishers print it

QString undefined(double value) {
    if (std::isnan(value)) return QStringLiteral("NAN");
    return value > 0 ? QStringLiteral("INF") : QStringLiteral("-INF");
}

QString localized(std::string_view digits, Separator separator) {
    QString text = QString::fromLatin1(digits.data(), static_cast<qsizetype>(digits.size()));
    if (separator == Separator::Locale && decimalSeparator() != u'.') text.replace(u'.', decimalSeparator());
    return text;
}

} // namespace

QString generalNumber(double value, int digits, int exponentDigits, Separator separator) {
    if (!std::isfinite(value)) return undefined(value);
    if (value == 0) return QStringLiteral("0");

    char buffer[64];
    const char *const end = std::to_chars(buffer, buffer + sizeof buffer, std::fabs(value),
                                          std::chars_format::scientific, digits - 1)
                                .ptr;
    const char *const e = std::find(static_cast<const char *>(buffer), end, 'e');
    int exponent = 0;
    std::from_chars(e + 2, end, exponent);
    if (e[1] == '-') exponent = -exponent;
    if (e > buffer + 1) buffer[1] = buffer[0]; // over the point
    const char *const first = e > buffer + 1 ? buffer + 1 : buffer;
    const char *last = e;
    while (last > first + 1 && last[-1] == '0') --last;

    QVarLengthArray<char, 128> text;
    const auto append = [&text](const char *from, const char *to) { text.append(from, to - from); };
    const auto appendZeros = [&text](int count) { text.resize(text.size() + std::max(0, count), '0'); };
    if (value < 0) text.append('-');
    if (exponent >= digits || std::fabs(value) < 0.00001) {
        text.append(*first);
        if (last > first + 1) text.append('.');
        append(first + 1, last);
        text.append('E');
        if (exponent < 0) text.append('-');
        char power[8];
        const char *const powerEnd = std::to_chars(power, power + sizeof power, std::abs(exponent)).ptr;
        appendZeros(exponentDigits - static_cast<int>(powerEnd - power));
        append(power, powerEnd);
    } else if (exponent < 0) {
        text.append("0.", 2);
        appendZeros(-exponent - 1);
        append(first, last);
    } else {
        const char *const point = first + exponent + 1;
        append(first, std::min(point, last));
        appendZeros(static_cast<int>(point - last));
        if (last > point) text.append('.');
        if (last > point) append(point, last);
    }
    return localized({text.data(), static_cast<std::size_t>(text.size())}, separator);
}

QString fixedNumber(double value, int decimals, Separator separator) {
    if (!std::isfinite(value)) return undefined(value);
    // Digits beyond the fifteenth are noise of the binary number: round them away first.
    char buffer[400];
    char *end = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific, 14).ptr;
    double rounded = value;
    std::from_chars(buffer, end, rounded);
    end = std::to_chars(buffer, buffer + sizeof buffer, rounded, std::chars_format::fixed, decimals).ptr;
    std::string_view text(buffer, static_cast<std::size_t>(end - buffer));
    if (text.front() == '-' && text.find_first_not_of("-0.") == text.npos) text.remove_prefix(1);
    return localized(text, separator);
}

std::optional<double> readNumber(QStringView text) {
    // from_chars takes "inf" and "nan" but neither a comma nor a plus sign.
    const auto isMinus = [](QChar c) { return c == u'-' || c == minusSign; };
    QVarLengthArray<char, 64> digits;
    for (const QChar c : text) {
        const char16_t u = c.unicode();
        if (u >= u'0' && u <= u'9')
            digits.append(static_cast<char>(u));
        else if (u == u'.' || u == u',')
            digits.append('.');
        else if (u == u'e' || u == u'E')
            digits.append('e');
        else if (isMinus(c))
            digits.append('-');
        else if (u != u'+')
            return std::nullopt;
        else if (!digits.isEmpty())
            digits.append('+');
        else if (text.size() < 2 || isMinus(text[1]) || text[1] == u'+')
            return std::nullopt;
    }
    double value = 0;
    const auto [end, error] = std::from_chars(digits.begin(), digits.end(), value);
    if (error != std::errc() || end != digits.end()) return std::nullopt;
    return value;
}

std::optional<int> readInteger(QStringView text) {
    bool ok = false;
    const int value = text.toString().replace(minusSign, u'-').toInt(&ok);
    return ok ? std::optional(value) : std::nullopt;
}
