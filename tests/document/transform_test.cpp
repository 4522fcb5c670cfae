#include "document/boxcox.h"
#include "document/interpolation.h"
#include "document/sizeremoval.h"
#include "document/tables.h"
#include "document/transform.h"

#include <gtest/gtest.h>

namespace {

TEST(Transform, ReplacesNumbersAndLeavesWhatIsUnknown) {
    const struct {
        EditResult (*command)(const Sheet &, const Selection &);
        const char *before, *after;
    } cases[] = {
        {logTransform, "1 10 / 100 _", "0 1 / 2 _"},
        {logTransform, "1 10 / 0 5", "Can not log-transform zero or negative values: 0 in row 2 column A"},
        {subtractMean, "1 4 / _ 4 / 2 4 / 6 4", "-2 0 / _ 0 / -1 0 / 3 0"},
        {convertToRanks, "5 a / 3 _ / 5 g / 10 c / -2 ?",
         "Letters in B are read as numbers: make it a Group column"
         "3.5 1 / 2 _ / 3.5 3 / 5 2 / 1 ?"},
        {rowPercentage, "1 1 2 / 0 0 _ / 3 _ 1", "25 25 50 / 0 0 _ / 75 _ 25"},
        {normalizeRowLength, "3 4 / 0 0 / -2 _", "0.6 0.8 / 0 0 / -1 _"},
        {removeTrend, "1 / 2 / 4 / 3", "-0.3 / -0.1 / 1.1 / -0.7"}, // R: resid(lm(y ~ seq(y)))
        {removeTrend, "1 2 / 5 7 / _ 3 / 2 9",
         "1 -2.65384615384615 / 5 -0.884615384615385 / _ ? / 2 3.53846153846154"},
        {removeTrend, "1 2 3 / 4 5 6", "Must select one or two columns"},
        {subtractMean, "1.7e308 / -1.7e308 / 1.7e308", beyondNumbers},
        {removeTrend, "1 / 1e308 / -1e308", beyondNumbers},
        {booksteinFitting, "0 0 1e308 0 1 1", beyondNumbers},
        {normalizeRowLength, "3e200 4e200 / 3e-200 4e-200", "0.6 0.8 / 0.6 0.8"},
        {removeTrend, "1 / 2", "More than two values must be given"},
        {removeTrend, "1 3 / 1 4 / 1 5", "Zero standard deviation on X"},
        {removeTrend, "4 / 4 / 4", "Zero standard deviation on Y"},
        {booksteinFitting, "0 0 2 0 1 1 / 3 1 3 5 1 1", "0 0 1 0 0.5 0.5 / 0 0 1 0 0 0.5"},
        {booksteinFitting, "0 0 2 0 1 1 / 3 1 3 5 ? 1", "Missing coordinate in row 2"},
        {booksteinFitting, "9 0 0 2 0", "Wrong number of columns. A size column must not be selected"},
        {booksteinFitting, "0 0 2 0 / 1 1 1 1", "The first two landmarks coincide in row 2"},
    };
    for (const auto &c : cases) {
        const Sheet sheet = table(c.before);
        EXPECT_EQ(tableText(c.command(sheet, everything(sheet))), c.after) << c.before;
    }
}

TEST(Transform, WritesToTheSelectedColumnsOnly) {
    Sheet sheet = table("1 red 10 1000 / 100 blue 10 10");
    sheet.setCell(typeRow, firstDataColumn + 1, "Group");
    const Selection selection = Selection::ofColumns(sheet, {4, 5, 7});
    EXPECT_EQ(tableText(logTransform(sheet, selection)), "0 red 10 3 / 2 blue 10 1");
}

// ---- Regular interpolation ----

std::optional<UnevenSeries> series(const Sheet &sheet, const Selection &selection, QString &message) {
    auto selected = getarray(sheet, selection, false, message);
    return selected ? UnevenSeries::from(*selected, message) : std::nullopt;
}

TEST(Interpolation, BringsSeriesToEvenSpacing) {
    const struct {
        const char *before;
        Interpolation method;
        double spacing; // 0: by `count`
        int count;
        const char *after;
    } cases[] = {
        {"0 0 / 1 10 / 3 30 / 4 40", Interpolation::Linear, 0, 5, "0 0 / 1 10 / 2 20 / 3 30 / 4 40"},
        {"3 1 / 0 2 / 9 2 / 1 7 / 4.5 8", Interpolation::Linear, 0, 7,
         "0 2 / 1.5 5.5 / 3 1 / 4.5 8 / 6 6 / 7.5 4 / 9 2"}, // R: approx
        {"0 5 / 1 10 / 3 30", Interpolation::Nearest, 0.5, 0,
         "0 5 / 0.5 5 / 1 10 / 1.5 10 / 2 10 / 2.5 30 / 3 30"},
        {"0 0 / 0.1 1 / 0.3 3", Interpolation::Linear, 0.1, 0, "0 0 / 0.1 1 / 0.2 2 / 0.3 3"},
        {"0 1 / 1 2 / 3 10 / 4 17", Interpolation::Quadratic, 0, 9,
         "0 1 / 0.5 1.25 / 1 2 / 1.5 3.25 / 2 5 / 2.5 7.25 / 3 10 / 3.5 13.25 / 4 17"}, // 1 + x^2
        // What is unknown is passed over, and nothing invented beyond the first and last known value.
        {"0 0 ? / ? 9 9 / 3 ? 5 / 6 60 9 / 7 _ _", Interpolation::Linear, 0, 3, "0 0 ? / 3 30 5 / 6 60 9"},
        {"2 7 / ? 5 / ? 5 / 3 1", Interpolation::Nearest, 0, 2, "2 7 / 3 1"},
        // The oldest row stays the first, also where an age doesn't fit. R: approx
        {"9 2 60 / 4 7 ? / 4 7 _ / 0 3 10", Interpolation::Nearest, 0, 4,
         "9 2 60 / 6 7 60 / 3 7 10 / 0 3 10"},
        {"9 2 60 / 4 7 ? / 5 1 30 / 2 6 40 / 0 3 10", Interpolation::Linear, 2, 0,
         "8 1.75 52.5 / 6 1.25 37.5 / 4 7 33.3333333333333 / 2 6 40 / 0 3 10"},
        {"0 1 / 1 2 / 1 3", Interpolation::Linear, 0, 3,
         "Two rows have the same position: use another method"},
        {"0 1 / 1 2", Interpolation::Linear, 0, 1, "Invalid N value"},
        {"0 1 / 1 2", Interpolation::Linear, -1, 0, "Invalid numerical value"},
        {"0 1 / 1 2", Interpolation::Linear, 1e-300, 0, Sheet::tooLarge},
    };
    for (const auto &c : cases) {
        const Sheet sheet = table(c.before);
        QString message;
        const auto uneven = series(sheet, everything(sheet), message);
        ASSERT_TRUE(uneven) << c.before;
        EXPECT_EQ(tableText(c.spacing != 0 ? uneven->withSpacing(sheet, c.method, c.spacing)
                                           : uneven->withCount(sheet, c.method, c.count)),
                  c.after)
            << c.before;
    }
}

const QString leftBehind = "The names, colours, symbols and other columns have stayed where they were and no "
                           "longer belong to the interpolated rows";

TEST(Interpolation, WarnsWhenNamesNoLongerFit) {
    for (const QString before : {"20 2 / 30 1 / 10 3", "10 3 / 20 2 / 30 1"}) {
        Sheet sheet = table(before);
        sheet.setCell(firstDataRow, rowNameColumn, "base");
        QString message;
        EXPECT_EQ(
            tableText(series(sheet, everything(sheet), message)->withCount(sheet, Interpolation::Linear, 3)),
            (before.startsWith("20") ? leftBehind : "") + "10 3 / 20 2 / 30 1");
    }
}

TEST(Interpolation, LeavesOtherColumnsAlone) {
    const Sheet sheet = table("0 a 0 / 2 b 20 / 4 c 40");
    QString message;
    const auto uneven = series(sheet, Selection::ofColumns(sheet, {4, 6}), message);
    EXPECT_EQ(tableText(uneven->withCount(sheet, Interpolation::Linear, 2)),
              leftBehind + "0 a 0 / 4 b 40 / _ c _");
    EXPECT_FALSE(series(sheet, Selection::ofColumns(sheet, {4}), message));
    EXPECT_EQ(message, "Need at least two selected columns");
}

TEST(Interpolation, AntialiasingKeepsSlowWaves) {
    QStringList rows;
    for (int i = 0; i < 200; ++i)
        rows.append(QString::number(i) + ' ' + QString::number(std::sin(i / 10.0), 'g', 15));
    const Sheet sheet = table(rows.join(" / "));
    QString message;
    const auto uneven = series(sheet, everything(sheet), message);
    const auto wide = *uneven->withSpacing(sheet, Interpolation::Antialiasing, 3).sheet;
    const auto shifted = *uneven->withCount(sheet, Interpolation::Antialiasing, 301).sheet;
    EXPECT_NEAR(cellValue(wide.cell(firstDataRow + 30, 5)).value(), std::sin(9), 0.01);
    const double x = cellValue(shifted.cell(firstDataRow + 100, 4)).value();
    EXPECT_NEAR(cellValue(shifted.cell(firstDataRow + 100, 5)).value(), std::sin(x / 10), 0.01);
}

TEST(Interpolation, AntialiasingKeepsAConstant) {
    const Sheet sheet = table("1 100 / 2 100 / 2.2 100 / 2.4 100 / 2.4 100 / 6 100 / 7 100");
    QString message;
    const auto uneven = series(sheet, everything(sheet), message);
    EXPECT_EQ(tableText(uneven->withSpacing(sheet, Interpolation::Antialiasing, 1.5)),
              "1 100 / 2.5 100 / 4 100 / 5.5 100 / 7 100");
}

// ---- Box-Cox ----

std::optional<BoxCox> boxcox(const Sheet &sheet, QString &message) {
    auto selected = getcolumns(sheet, everything(sheet), message);
    return selected ? BoxCox::from(*selected, message) : std::nullopt;
}

// R: MASS::boxcox finds the same lambda for trees$Volume and iris$Sepal.Length.
TEST(BoxCox, FindsTheMostLikelyLambda) {
    const Sheet iris = dataset("iris.txt");
    const struct {
        Sheet sheet;
        double lambda, loglikelihood;
    } cases[] = {
        {table("10.3 10.3 10.2 16.4 18.8 19.7 15.6 18.2 22.6 19.9 24.2 21 21.4 21.3 19.1 22.2 33.8 27.4 25.7 "
               "24.9 34.5 31.7 36.3 38.3 42.6 55.4 55.7 58.3 51.5 51 77"),
         -0.07477, -81.5273},
        {table("1 2 / 4 8"), 0, -3.714483},
    };
    QString message;
    for (const auto &c : cases) {
        const auto found = boxcox(c.sheet, message);
        EXPECT_NEAR(found->bestLambda(), c.lambda, 1e-5);
        EXPECT_NEAR(found->loglikelihood(found->bestLambda()), c.loglikelihood, 1e-4);
    }
    const auto sepals = getcolumns(iris, Selection::ofColumns(iris, {4}), message);
    const auto found = BoxCox::from(*sepals, message);
    EXPECT_NEAR(found->bestLambda(), -0.14475, 1e-5);
    EXPECT_NEAR(found->loglikelihood(-0.14475), 30.3723, 1e-4);
}

TEST(BoxCox, RefusesToMakeDifferentValuesEqual) {
    QString message;
    const Sheet sheet = table("50000 / 52000 / 54000 / 56000 / 60000 / 65000 / 75000 / 110000");
    const auto found = boxcox(sheet, message);
    EXPECT_FALSE(found->transformed(sheet, found->bestLambda()).sheet);
    EXPECT_TRUE(found->transformed(sheet, -1).sheet);
}

TEST(BoxCox, TransformsShiftedValues) {
    QString message;
    const Sheet sheet = table("_ 0 / 5 a");
    const auto found = boxcox(sheet, message);
    EXPECT_EQ(found->shift(), 1);
    EXPECT_EQ(tableText(found->transformed(sheet, 2)), "_ 0 / 17.5 1.5"); // (6^2 - 1) / 2, a is 1
    EXPECT_EQ(tableText(found->transformed(sheet, 0)), "_ 0 / 1.79175946922805 0.693147180559945");
    EXPECT_FALSE(boxcox(table("3 3 / 3 _"), message));
    EXPECT_EQ(message, "Need at least two different values");
}

// ---- Removing size ----

// R: iris[, 1:4] projected onto the space orthogonal to prcomp's first axis; slopes by lm.
TEST(SizeRemoval, FollowsTheChosenMethod) {
    const Sheet iris = dataset("iris.txt");
    const Selection selection = Selection::ofColumns(iris, {4, 5, 6, 7});
    QString message;
    const auto selected = getarray(iris, selection, false, message);
    const struct {
        SizeRemoval method;
        const char *firstRow;
    } cases[] = {
        {SizeRemoval::IsometricBurnaby, "4.081526 3.738205 -1.014303 -0.8097448"},
        {SizeRemoval::AllometricBurnaby, "0.7563856 0.5162046 0.3905773 -0.2852712"},
        {SizeRemoval::AllometricStandard, "5.843333 3.44662 2.259007 0.4272093"},
    };
    for (const auto &c : cases) {
        const QString text = tableText(removeSize(iris, *selected, c.method));
        EXPECT_EQ(text.section(" / ", 0, 0), QString(c.firstRow) + " setosa");
    }
}

TEST(SizeRemoval, TakesMoreDistancesThanSpecimens) { // R: prcomp
    const Sheet sheet = table("1 2 4 3 / 2 5 7 5 / 4 7 15 11");
    QString message;
    const auto selected = getarray(sheet, everything(sheet), false, message);
    EXPECT_EQ(tableText(removeSize(sheet, *selected, SizeRemoval::IsometricBurnaby)).section(" / ", 0, 0),
              "-0.1004646 0.2889244 -0.09655282 0.00391176");
}

TEST(SizeRemoval, LeavesWhatIsUnknown) { // as with the mean in its place
    const auto without = [](const char *text) {
        const Sheet sheet = table(text);
        QString message;
        const auto selected = getarray(sheet, everything(sheet), false, message);
        return removeSize(sheet, *selected, SizeRemoval::AllometricStandard);
    };
    const EditResult result = without("1 2 / 2 ? / 4 4");
    Sheet expected = *without("1 2 / 2 3 / 4 4").sheet;
    expected.setCell(firstDataRow + 1, firstDataColumn + 1, "?");
    EXPECT_EQ(tableText(*result.sheet), tableText(expected));
    EXPECT_EQ(result.message, "1 unknown value in B: column means stood in for them, and they stay unknown");
}

TEST(SizeRemoval, RefusesWhatHasNoLogarithm) {
    const Sheet sheet = table("1 2 / 0 3 / 4 4");
    QString message;
    const auto selected = getarray(sheet, everything(sheet), false, message);
    EXPECT_EQ(tableText(removeSize(sheet, *selected, SizeRemoval::AllometricStandard)),
              "Can not log-transform zero or negative values: 0 in row 2 column A");
}

} // namespace
