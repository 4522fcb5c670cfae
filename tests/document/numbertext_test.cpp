/*
 * Checks how numbers become text and how typed text becomes numbers. Writing follows the decimal
 * separator of the default locale unless a point is asked for, while reading takes point and comma
 * alike and refuses whatever is not entirely a number.
 */
#include "document/numbertext.h"

#include <QLocale>

#include <gtest/gtest.h>

#include <limits>

namespace {

TEST(NumberText, GeneralFormat) {
    const struct {
        double value;
        int digits;
        const char *text;
    } cases[] = {
        {0, 5, "0"},
        {-0.0, 5, "0"},
        {5, 5, "5"},
        {1234.5678, 5, "1234.6"},
        {12345, 5, "12345"},
        {123456, 5, "1.2346E5"},
        {99999.6, 5, "1E5"},
        {0.1, 15, "0.1"},
        {0.00001, 4, "0.00001"},
        {0.0000099, 4, "9.9E-6"},
        {-1.5e-20, 15, "-1.5E-20"},
        {1e15, 15, "1E15"},
        {123456789012345, 15, "123456789012345"},
        {std::numeric_limits<double>::quiet_NaN(), 5, "NAN"},
        {-std::numeric_limits<double>::infinity(), 5, "-INF"},
    };
    // The digits are significant ones: 99999.6 rounded to five is 100000, which needs six places
    // and so becomes 1E5.
    for (const auto &c : cases) EXPECT_EQ(generalNumber(c.value, c.digits).toStdString(), c.text);
    EXPECT_EQ(generalNumber(1.5e-7, 5, 2), "1.5E-07");
}

TEST(NumberText, FixedFormat) {
    EXPECT_EQ(fixedNumber(3.14159, 2), "3.14");
    EXPECT_EQ(fixedNumber(2, 2), "2.00");
    // What rounds to zero loses its minus sign.
    EXPECT_EQ(fixedNumber(-0.001, 2), "0.00");
    EXPECT_EQ(fixedNumber(1.005, 0), "1");
    // Fifteen significant digits are written, 13 before the point and 2 behind it; zeros fill the
    // rest.
    EXPECT_EQ(fixedNumber(1234567890123.45678, 4), "1234567890123.4600");
}

TEST(NumberText, FollowsTheUsersSeparator) {
    const QLocale before;
    QLocale::setDefault(QLocale(QLocale::German));
    EXPECT_EQ(generalNumber(1234.5), "1234,5");
    EXPECT_EQ(generalNumber(1234.5, 15, 1, Separator::Point), "1234.5");
    EXPECT_EQ(fixedNumber(0.5, 1), "0,5");
    // The default locale holds for the whole process, so later tests need the former one back.
    QLocale::setDefault(before);
}

TEST(NumberText, Reading) {
    for (const char *text : {"1.5", "1,5", "+1.5", "15e-1", "0.15E+1"})
        EXPECT_EQ(readNumber(QString(text)), 1.5) << text;
    EXPECT_EQ(readNumber(u".5"), 0.5);
    EXPECT_EQ(readNumber(u"5."), 5);
    EXPECT_EQ(readNumber(u"\u22123,5e\u22121"), -0.35);
    EXPECT_EQ(readInteger(u"\u2212500"), -500);
    // About 1.1E299, still within a double; the half is far below its precision.
    EXPECT_EQ(readNumber(QString(300, u'1') + ",5"), std::stod(std::string(300, '1')));
    for (const char *text : {"", "+", "-", "+-1", "+\u22121", "++1", "1 ", "10\u201320", "1.234,5", "inf",
                             "nan", "0x10", "1e", "e5", "abc"})
        EXPECT_EQ(readNumber(QString(text)), std::nullopt) << text;
}

} // namespace
