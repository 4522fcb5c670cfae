// Numbers as people and files read them, whatever the C library's locale.
#pragma once

#include <QString>

#include <optional>

// The user's decimal separator: a point or a comma.
QChar decimalSeparator();

enum class Separator { Locale, Point };

// At most `digits` significant digits and no trailing zeros; scientific ("1.5E-7") when more than
// `digits` digits would stand left of the separator or the value is below 0.00001.
QString generalNumber(double value, int digits = 15, int exponentDigits = 1,
                      Separator separator = Separator::Locale);

// Always fixed notation with `decimals` digits behind the separator, and no more than 15 significant ones.
QString fixedNumber(double value, int decimals, Separator separator = Separator::Locale);

// Optional sign, digits with one point or comma, optional exponent. No blanks, "inf", "nan" or grouping.
std::optional<double> readNumber(QStringView text);
std::optional<int> readInteger(QStringView text);
