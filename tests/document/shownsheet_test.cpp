#include "document/shownsheet.h"
#include "document/tables.h"

#include <gtest/gtest.h>

TEST(ShownSheet, WhereKeysLead) {
    const Sheet sheet = table("1 2 _ 4 / 5 _ _ _ / _ _ 7 _ / _ _ _ _"); // to row 6 and column 7
    const ShownSheet all{sheet, {typeRow, colorColumn}}, data{sheet, {firstDataRow, firstDataColumn}};
    const auto down = Qt::Vertical, across = Qt::Horizontal;
    const Selection block = Selection::cells(3, 4, 4, 5), withNames = Selection::cells(3, 1, 4, 5);
    const Selection columns = Selection::ofColumns(sheet, {4, 6}), whole = Selection::all(sheet);
    const struct {
        const char *way;
        std::optional<CellPosition> end, expected;
    } cases[] = {
        {"start of all", all.startOf(whole), {{2, 4}}},
        {"start of a row", all.startOf(Selection::ofRows(sheet, 5, 5)), {{5, 3}}},
        {"start of a list", all.startOf(Selection::ofColumns(sheet, {2})), {{3, 2}}},
        {"start without attributes", data.startOf(whole), {{3, 4}}},
        {"End", data.endOfData({6, 4}, false), {{6, 7}}},
        {"End in a hidden row", data.endOfData({nameRow, 4}, false), {{3, 7}}},
        {"Ctrl+End", data.endOfData({6, 4}, true), {{5, 7}}},
        {"along the data", data.edgeOfData({3, 4}, 1, 0), {{4, 4}}},
        {"over a gap", data.edgeOfData({3, 5}, 0, 1), {{3, 7}}},
        {"to the sheet's end", data.edgeOfData({4, 4}, 1, 0), {{6, 4}}},
        {"not to hidden cells", data.edgeOfData({3, 6}, -1, 0), {{3, 6}}},
        {"farthest", data.farthest(), {{6, 8}}},
        {"farthest in a full column", ShownSheet{table("1 _"), {}}.farthest(), {{4, 5}}},
        {"farthest in an empty sheet", ShownSheet{Sheet(0, 0), {}}.farthest(), {{3, 4}}},
        {"to the names of rows", all.landing({4, 6}, {4, 1}), {{4, 3}}},
        {"to the names of columns", all.landing({4, 6}, {1, 6}), {{2, 6}}},
        {"up, not into the corner", all.landing({5, 3}, {1, 3}), {{3, 3}}},
        {"back, not into the corner", all.landing({2, 6}, {2, 1}), {{2, 4}}},
        {"too far", all.landing({3, 4}, {30, 4}), {{6, 4}}},
        {"down a block", data.nextWithin(block, {4, 4}, down, false), {{3, 5}}},
        {"across a block", data.nextWithin(block, {3, 5}, across, false), {{4, 4}}},
        {"anew", data.nextWithin(block, {4, 5}, across, false), {{3, 4}}},
        {"anew, from the name on", all.nextWithin(columns, {6, 4}, down, false), {{2, 6}}},
        {"back", data.nextWithin(block, {3, 4}, down, true), {{4, 5}}},
        {"columns that lie apart", data.nextWithin(columns, {3, 4}, across, false), {{3, 6}}},
        {"below a block", data.nextBehind(block, down, false), {{5, 4}}},
        {"beside a block", data.nextBehind(block, across, false), {{3, 6}}},
        {"below names", all.nextBehind(withNames, down, false), {{5, 3}}},
        {"below all data, also with attributes", all.nextBehind(whole, down, false), {{6, 4}}},
        {"below all data", data.nextBehind(whole, down, false), {{6, 4}}},
        {"before the first row", data.nextBehind(block, down, true), {}},
        {"before the first column", data.nextBehind(block, across, true), {}},
    };
    for (const auto &c : cases) EXPECT_EQ(c.end, c.expected) << c.way;
}
