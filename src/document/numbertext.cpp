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
    const int exponent = std::atoi(std::string(e + 1, end).c_str());
    std::string mantissa(static_cast<const char *>(buffer), e);
    std::erase(mantissa, '.');
    mantissa.erase(mantissa.find_last_not_of('0') + 1);

    std::string text = value < 0 ? "-" : "";
    if (exponent >= digits || std::fabs(value) < 0.00001) {
        text += mantissa[0];
        if (mantissa.size() > 1) text += "." + mantissa.substr(1);
        std::string power = std::to_string(std::abs(exponent));
        if (static_cast<int>(power.size()) < exponentDigits)
            power.insert(0, exponentDigits - power.size(), '0');
        text += (exponent < 0 ? "E-" : "E") + power;
    } else if (exponent < 0) {
        text += "0." + std::string(static_cast<std::size_t>(-exponent - 1), '0') + mantissa;
    } else {
        const auto whole = static_cast<std::size_t>(exponent) + 1;
        if (mantissa.size() < whole) mantissa.resize(whole, '0');
        text += mantissa.substr(0, whole);
        if (mantissa.size() > whole) text += "." + mantissa.substr(whole);
    }
    return localized(text, separator);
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
    QVarLengthArray<char, 64> digits;
    for (const QChar c : text) {
        const char16_t u = c.unicode();
        if (u >= u'0' && u <= u'9')
            digits.append(static_cast<char>(u));
        else if (u == u'.' || u == u',')
            digits.append('.');
        else if (u == u'-' || u == u'e' || u == u'E')
            digits.append(static_cast<char>(u));
        else if (u != u'+')
            return std::nullopt;
        else if (!digits.isEmpty())
            digits.append('+');
        else if (text.size() < 2 || text[1] == u'-' || text[1] == u'+')
            return std::nullopt;
    }
    double value = 0;
    const auto [end, error] = std::from_chars(digits.begin(), digits.end(), value);
    if (error != std::errc() || end != digits.end()) return std::nullopt;
    return value;
}

std::optional<int> readInteger(QStringView text) {
    bool ok = false;
    const int value = text.toInt(&ok);
    return ok ? std::optional(value) : std::nullopt;
}
