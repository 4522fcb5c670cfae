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

TEST_F(Readers, PairsCountAllTheirUnknownValues) {
    QStringList notices;
    const NoticeTaker taker([&](const QString &line) { notices.append(line); });
    darv.type("x\ty\tu\tv\n1\t2\t1\t1\n\t\t2\t2\n3\t?\t3\t3\n?\t?\t4\t4\n\t\t5\t5\n");
    const Tcolumns columns = getnumbers(byPlace).value();
    completerows(columns, 0, 2);
    completerows(columns, 2, 2);
    EXPECT_EQ(notices, QStringList{"5 unknown values in x and y: 3 rows left out"}); // the pair ends in row 4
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

TEST_F(Readers, EveryGroupColumnCanLeaveOutRows) {
    darv.type("a:Group\tb:Group\tc:Group\td:Group\te:Group\tf:Group\tx\n"
              "1\t1\t1\t1\t1\t?\t4\n1\t1\t1\t?\t1\t1\t5\n1\t1\t1\t1\t1\t1\t6\n");
    const Tmyarray array = getarray().value();
    EXPECT_EQ(groupedrows(array, 3), TarrayI({1, 2, 3}));
    EXPECT_EQ(groupedrows(array, 4), TarrayI({1, 3}));
    EXPECT_EQ(groupedrows(array, 6), TarrayI({3}));
}

TEST_F(Readers, SayWhichGroupsAreNotCompared) {
    const auto repeated = [](const char *rows) { return QString(rows).repeated(16); };
    const struct {
        QString sheet;
        QString line;
    } cases[] = {
        {"len\tdose\n" + repeated("4.2\t0.5\n16.5\t1\n23.6\t2\n11.5\t0.5\n17.3\t1\n25.5\t2\n"),
         "If the numbers in dose are groups, give it the type Group (Column attributes)"},
        {"visits\tsmoke\n6\t0\n" + repeated("0\t0\n0\t1\n3\t1\n1\t0\n2\t0\n"),
         "If the numbers in smoke are groups, give it the type Group (Column attributes)"},
        {"Abra\tCardium\n6\t0\n" + repeated("0\t0\n2\t0\n3\t1\n1\t0\n"), ""},               // a rare species
        {"Q1\tQ2\n1\t4\n" + repeated("3\t3\n4\t4\n3\t4\n2\t5\n"), ""},                      // scores
        {"length\twidth\n" + repeated("61.5\t7.1\n70.2\t7.2\n66.4\t7.2\n72.8\t7.3\n"), ""}, // coarse
        {"extra\tgroup\n0.7\t1\n-1.6\t1\n1.9\t2\n0.8\t2\n",
         "If the numbers in group are groups, give it the type Group (Column attributes)"},
        {"extra\tgroup\tsex\n0.7\t1\t0\n-1.6\t1\t1\n1.9\t2\t1\n0.8\t2\t0\n",
         "If the numbers in group and sex are groups, give them the type Group (Column attributes)"},
        {"bwt\tsmoke\n2523\t0\n2551\t1\n2557\t0\n2594\t1\n",
         "If the numbers in smoke are groups, give it the type Group (Column attributes)"},
        {"Abra\tCardium\n5\t0\n7\t0\n0\t1\n9\t1\n", ""}, // counts
        {"before\tafter\n1\t2\n2\t2\n1\t3\n2\t3\n", ""}, // scores
        {"left\tright\n0.5\t7\n1.5\t7\n2\t8\n", ""},
        {"treat:Group\tpre\tpost\nA\t9.5\t1.5\nB\t13\t1\nB\t12\t2\n",
         "pre and post are compared, not the groups in treat. To compare groups, select treat and one column of "
         "numbers"},
        {"supp:Group\tdose:Group\tlen\nVC\tlow\t4.2\nOJ\thigh\t15.2\nOJ\tlow\t8.2\n",
         "The groups in supp are compared, not those in dose"},
        {"Subject:Group\tpre\tpost\nAnn\t9.5\t1.5\nBob\t13\t1\n?\t12\t2\n?\t11\t2\n", ""}, // names
        {"supp:Group\tsex:Group\tlen\nVC\tF\t4.2\nOJ\tF\t15.2\n", ""},
        {"sex:Group\tpre\tpost\nF\t9.5\t1.5\nF\t13\t1\n", ""},
    };
    for (const auto &[sheet, line] : cases) {
        QStringList notices;
        const NoticeTaker taker([&](const QString &said) { notices.append(said); });
        darv.type(sheet);
        getsamples();
        EXPECT_EQ(notices.join(u'|'), line) << sheet.toStdString();
    }
}

TEST_F(Readers, SamplesTellOfTotalsBelowFewRowsButTablesDoNot) {
    const struct {
        const char *last, *line;
    } cases[] = {
        {"14.93\t13.39\n",
         "The last row is the sum of the others, but counts as data: select the table without it"},
        {"4.98\t4.46\n0.73\t0.32\n", // and the standard deviations
         "The last row but one is the mean of those above, but counts as data: select only the rows above it"},
        {"6.11\t3.59\n", ""},
    };
    for (const auto &[last, line] : cases) {
        QStringList notices;
        const NoticeTaker taker([&](const QString &said) { notices.append(said); });
        darv.type(QString("ctrl\ttrt\n4.17\t4.81\n5.58\t4.17\n5.18\t4.41\n") + last);
        getarray(ColumnUse());
        EXPECT_EQ(notices, QStringList());
        getsamples();
        EXPECT_EQ(notices.join(u'|'), line);
    }
}

} // namespace
