#include "windows/shared/totals.h"

#include <gtest/gtest.h>

namespace {

TEST(Totals, AreToldInTheLastRowAndColumnUnlessTheyMayBeChance) {
    constexpr double none = num::missing;
    const struct {
        num::TarrayDD table;
        const char *inRow, *inColumn;
    } cases[] = {
        {{{32, 53, 10, 3}, {11, 50, 10, 30}, {43, 103, 20, 33}}, "sum", ""}, // HairEyeColor
        {{{32, 53, 10, 3, 98}, {11, 50, 10, 30, 101}, {43, 103, 20, 33, none}}, "sum", "sum"},
        {{{11.7, 8.7, 15.4, 8.4, 11.1}, {18.1, 11.7, 24.3, 13.6, 16.9}}, "", "mean"}, // VADeaths
        {{{12}, {60}, {none}, {48}, {120}}, "sum", ""},
        {{{18, 15, 11, 6}, {2, 5, 9, 14}, {20, 20, 20, 20}}, "sum", ""},
        {{{5.1, 4}, {4.9, none}, {6, 5}, {16, 9}}, "sum", ""},
        {{{1, 0, 1}, {0, 0, 0}, {2, 1, 3}, {0, 1, 1}}, "", ""},
        {{{4, 6, 5}, {1, 3, 2}}, "", ""},
        {{{5, 5, 5}, {7, 7, 7}, {9, 9, 9}}, "", ""},
        {{{100, 100}, {250, 250}}, "", ""},
        {{{0, 0}, {0, 100}, {0, 0}, {0, 100}}, "", ""},
        {{{1, 1, 1, 1, 1, 1, 1, 1, 1, 1}, // marks
          {2, 2, 2, 2, 2, 2, 2, 2, 2, 2},
          {3, 3, 3, 3, 3, 3, 3, 3, 3, 3},
          {2, 2, 2, 2, 2, 2, 2, 2, 2, 2}},
         "",
         ""},
    };
    const auto line = [](const QString &kind, const QString &of) {
        return kind.isEmpty() ? kind
                              : "The last " + of + " is the " + kind
                                    + " of the others, but counts as data: select the table without it";
    };
    for (const auto &[table, inRow, inColumn] : cases) {
        const auto which = testing::PrintToString(table[1]);
        EXPECT_EQ(totalsInLastRow(table), line(inRow, "row")) << which;
        EXPECT_EQ(totalsInLastColumn(table), line(inColumn, "column")) << which;
    }
    EXPECT_EQ(
        totalsInLastRow({{4.17, 4.81}, {5.58, 4.17}, {5.18, 4.41}, {4.98, 4.46}, {0.73, 0.32}}),
        "The last row but one is the mean of those above, but counts as data: select only the rows above it");
    EXPECT_EQ(
        totalsInLastRow({{12, 0}, {9, 17}, {0, 8}, {21, 25}, {2, 2}}), // and the numbers of taxa
        "The last row but one is the sum of those above, but counts as data: select only the rows above it");
    EXPECT_EQ(totalsInLastRow({{12, 0}, {9, 17}, {0, 8}, {2, 2}, {21, 25}}),
              "The last row is the sum of those above the last but one, but counts as data: select only the "
              "rows above both");
}

} // namespace
