#include "document/wording.h"

#include <gtest/gtest.h>

TEST(Wording, CountsGapsAndNamesTheirColumns) {
    const QStringList names{"Ozone", "Solar.R", "Wind", "Temp", "Month"};
    const double gap = num::missing;
    const auto leftOut = [&](const num::TarrayDD &values) {
        return rowsLeftOut(unknownsOf(names.mid(0, values.columns()), values)).toStdString();
    };
    EXPECT_EQ(leftOut({{1, 2}, {3, 4}}), "");
    EXPECT_EQ(leftOut({{1, 2}, {gap, 4}}), "1 unknown value in Ozone: 1 row left out");
    EXPECT_EQ(leftOut({{gap, gap}, {gap, 4}}), "3 unknown values in Ozone and Solar.R: 2 rows left out");
    EXPECT_EQ(leftOut({{gap, gap, 1, gap}}), "3 unknown values in Ozone, Solar.R and Temp: 1 row left out");
    EXPECT_EQ(leftOut({{gap, gap, gap, gap, gap}}),
              "5 unknown values in Ozone, Solar.R, Wind and 2 others: 1 row left out");
    EXPECT_EQ(unknownsOf(names.mid(0, 2), {{gap, gap}, {1, gap}}).worst, "Solar.R");
    EXPECT_EQ(rowsLeftOut(unknownsOf({""}, {{1}, {gap}})),
              "1 unknown value in an unnamed column: 1 row left out");

    EXPECT_EQ(countedAsAbsent(num::TarrayD{0, gap, 2}), "");
    EXPECT_EQ(countedAsAbsent(num::TarrayD{0, -1, 2}), "1 negative value counts as absent");
    EXPECT_EQ(countedAsAbsent(num::TarrayD{-3, -1, 2}), "2 negative values count as absent");
}
