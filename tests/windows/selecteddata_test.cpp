#include "harness/darv.h"
#include "windows/notices.h"
#include "windows/selecteddata.h"

#include <gtest/gtest.h>

namespace {

using num::TarrayD;
using num::TarrayI;

class Readers : public testing::Test {
protected:
    Readers() {
        darv.type("x\ty\tz\tSite:Group\n"
                  "1\t\t5\ta\n"
                  "2\t20\t6\tb\n"
                  "?\t30\t7\tc\n"
                  "4\t40\t8\tc\n"
                  "\t50\t9\tb");
    }
    Darv darv;
};

TEST_F(Readers, OneColumnWithGapsClosedOrKept) {
    darv.selectColumns({"x"});
    EXPECT_EQ(getonecolumn("one").value().rows, TarrayI({1, 2, 4}));
    EXPECT_EQ(getonecolumn("one", {4, "four"}, Gaps::Kept).value().x(), TarrayD({1, 2, num::missing, 4}));
    EXPECT_FALSE(getonecolumn("one", {4, "four"}));
    EXPECT_FALSE(getpairs("two", "equal"));
    EXPECT_EQ(darv.messages(), QStringList({"four", "two; selected: 1 column of numbers"}));
}

TEST_F(Readers, PairsAndTriplesGoBySheetRow) {
    QStringList notices;
    const NoticeTaker taker([&](const QString &line) { notices.append(line); });
    darv.selectColumns({"x", "y"});
    const DataRows pairs = getpairs("two", "equal", {2, "few"}).value();
    EXPECT_EQ(pairs.x(), TarrayD({2, 4}));
    EXPECT_EQ(pairs.y(), TarrayD({20, 40}));
    EXPECT_EQ(pairs.rownames, QStringList({"2", "4"}));
    darv.selectColumns({"y", "z"});
    EXPECT_FALSE(getpairs("two", "equal"));
    EXPECT_EQ(getpairs("two", {}).value().size(), 4);
    darv.selectColumns({"x", "y", "z"});
    EXPECT_EQ(gettriples("three").value().z(), TarrayD({6, 8}));
    EXPECT_FALSE(gettriples("three", {3, "few"}));
    EXPECT_EQ(darv.messages(), QStringList({unequalLengths("equal"), "few"}));
    EXPECT_EQ(notices.first(), "3 unknown values in x and y: 3 rows left out");
}

TEST_F(Readers, GroupsAreCheckedAndGoWithTheirLastRow) {
    darv.selectColumns({"x", "y", "Site"});
    EXPECT_FALSE(getgrouped({.groups = {4, "groups"}}));
    EXPECT_FALSE(getgrouped({.groupColumns = 2, .otherGroupColumns = "two"}));
    EXPECT_FALSE(getgrouped({.groupSize = {2, "size"}}));
    EXPECT_EQ(darv.messages(),
              QStringList({"groups", "two; selected: 2 columns of numbers, 1 Group column", "size"}));

    const Tmyarray complete = getgrouped({.groups = {2, "groups"}, .completeRows = true}).value();
    EXPECT_EQ(complete.arr, num::TarrayDD({{2, 20}, {4, 40}}));
    EXPECT_EQ(complete.group1names, QStringList({"b", "c"}));
    EXPECT_EQ(complete.group1nums, TarrayI({1, 2}));
}

} // namespace
