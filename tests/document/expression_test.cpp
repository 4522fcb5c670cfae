#include "document/evaluate.h"
#include "document/tables.h"

#include <gtest/gtest.h>

namespace {

constexpr char failure[] = "The expression has no result in row 1 column A";

class Expressions : public testing::Test {
protected:
    QString result(const QString &cells, const QString &expression, QList<int> columns = {4}) {
        Sheet sheet = table(cells);
        if (sheet.columnCount() > 5) sheet.setCell(nameRow, 5, "Length, left"); // beside A
        return tableText(evaluate(sheet, Selection::ofColumns(sheet, columns), expression, generators));
    }

    num::Generators generators{num::Random(), num::ClockRandom(1)};
};

TEST_F(Expressions, Values) {
    const struct {
        const char *expression, *value; // for x = 3
    } cases[] = {
        {"-2^2", "4"},
        {"2^3^2", "512"},
        {"7 mod 4 * 2", "6"},
        {"-7.5 mod 5", "-3"}, // rounded to even first
        {"2*7 mod 4", "Expected operator - aborting"},
        {"1 + 2*x - 4/8", "6.5"},
        {"0,5*X", "1.5"},
        {"2 - -3", "5"},
        {"- -3", "Expected expression - aborting"},
        {"1.5e-3 + .5", "0.5015"},
        {"sqr(sin(x)) + sqr(cos(x))", "1"},
        {"atan(1)*4 + asin(1)", "4.71238898038469"},
        {"exp(ln(5)) + abs(-2) + sqrt(16)", "11"},
        {"round(2.5) + trunc(-2.7)", "0"},
        {"abs x", "Expected opening parenthesis - aborting"},
        {"(1+2", "Expected operator or closing parenthesis. - aborting"},
        {"2+", "Expected expression - aborting"},
        {"", "Expected expression - aborting"},
        {"2 x", "Expected operator - aborting"},
        {"nonsense", "Expected expression - aborting"},
        {"1e", "Invalid number - aborting"},
        {"ln(0)", failure},
        {"1/0", failure},
        {"5 mod 0.2", failure},
        {"(-8)^0.5", failure},
        {"exp(1000)", failure},
        {"!", failure},
        {"-!", "Expected expression - aborting"},
        {"((((((((((((x))))))))))))", "3"},
        {"(((((((((((((x)))))))))))))", "Parser stack overflow - aborting"},
    };
    for (const auto &c : cases) EXPECT_EQ(result("3", c.expression), c.value) << c.expression;
}

TEST_F(Expressions, Cells) {
    const struct {
        const char *expression, *columns; // A and B from 1 10 / _ 20 / 4 ? / 8 40
    } cases[] = {
        {"x*2", "2 20 / _ 40 / 8 ? / 16 80"},
        {"x - mean*3/10", "-0.3 3 / _ 13 / 2.7 ? / 6.7 33"},
        {"integral", "1 10 / _ 30 / 5 ? / 13 70"},
        {"i + 100*j", "101 201 / _ 202 / 103 ? / 104 204"},
        {"u", "0 0 / _ 10 / ? ? / 4 ?"},
        {"d", "? 20 / _ ? / 8 ? / 0 0"},
        {"r", "10 0 / _ 0 / ? ? / 40 0"},
        {"l", "0 1 / _ ? / 0 ? / 0 8"},
        {"n + min/100 + max/10000", "3.0108 3.104 / _ 3.104 / 3.0108 ? / 3.0108 3.104"},
        {"sum", "13 70 / _ 70 / 13 ? / 13 70"},
        {"round(stdev*1000)", "3512 15275 / _ 15275 / 3512 ? / 3512 15275"}, // R: sd
        {"%A", "1 1 / _ ? / 4 ? / 8 8"},
        {"%Length, left / 10", "1 1 / _ 2 / ? ? / 4 4"},
        {"%unknown", "No column is named \"unknown\""},
        {"ln(x - 4)", failure},
        {"ln(5 - x)", "The expression has no result in row 4 column A"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(result("1 10 / _ 20 / 4 ? / 8 40", c.expression, {4, 5}), c.columns) << c.expression;
}

TEST_F(Expressions, NeighboursStandInTheSameRow) { // and are unknown beyond the ends of their column
    EXPECT_EQ(result("_ 1 / 5 2 / 6 3 / _ 4", "l", {4, 5}), "_ ? / 0 5 / 0 6 / _ ?");
    EXPECT_EQ(result("1 _ / 2 5 / 3 6 / 4 _", "x - r", {4, 5}), "? _ / -3 5 / -3 6 / ? _");
}

TEST_F(Expressions, ColumnsMayHaveAnyName) {
    Sheet sheet = table("1 2 4 8 16");
    const char *const names[] = {"C", "C-13", "Größe", " C ", " Length max"};
    for (int i = 0; i < 5; ++i) sheet.setCell(nameRow, firstDataColumn + i, names[i]);
    const struct {
        const char *expression, *value;
    } cases[] = {
        {"%C-1", "0"},      {"%C-13", "2"},        {"%c-13 + %GRÖßE", "6"},
        {"%Größe", "4"},    {"%Größe*2 - 1", "7"}, {"% length max / 4", "4"},
        {"%C-130", "-129"}, {"%C mod 1", "0"},
    };
    for (const auto &c : cases) {
        const auto result = evaluate(sheet, Selection::ofColumns(sheet, {4}), c.expression, generators);
        EXPECT_EQ(result.sheet->cell(firstDataRow, 4), c.value) << c.expression;
    }
}

TEST_F(Expressions, OfNamesAlikeTheOneWithDataIsMeant) {
    Sheet sheet = table("5 _ 2 4");
    const char *const names[] = {"x", "n", "N", "n"};
    for (int i = 0; i < 4; ++i) sheet.setCell(nameRow, firstDataColumn + i, names[i]);
    for (const auto &[expression, value] : {std::pair{"%n", "4"}, {"%N", "2"}}) {
        const auto result = evaluate(sheet, Selection::ofColumns(sheet, {4}), expression, generators);
        EXPECT_EQ(result.sheet->cell(firstDataRow, 4), value) << expression;
    }
}

TEST_F(Expressions, DeviatesAreDrawnForEachCell) {
    const QString drawn = result("1 / 1 / 1", "random");
    EXPECT_NE(drawn.section(" / ", 0, 0), drawn.section(" / ", 1, 1));
    EXPECT_EQ(result("1", "normal"), generalNumber(num::Random().gasdev()));
}

} // namespace
