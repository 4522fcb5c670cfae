#include "document/argb.h"
#include "document/block.h"
#include "document/columnnames.h"
#include "document/handover.h"

#include <QLocale>

#include <gtest/gtest.h>

namespace {

// The first two lines are the columns' types and names.
Sheet sheetOf(const QString &text) { return pasted(Sheet(6, 8), text, typeRow, firstDataColumn)->sheet; }

Selection everything(const Sheet &sheet) {
    return Selection::cells(1, 1, sheet.rowCount() - 1, sheet.columnCount() - 1);
}

constexpr double m = num::missing;

TEST(Handover, TakesTheSelectedBlockWithItsAttributes) {
    Sheet sheet = sheetOf("-\tOrdinal\tGroup\tString\tBinary\n"
                          "A\tB\tSite\tNote\tC\n"
                          "9\t9\tx\ty\t9\n"
                          "1\t 2,5 \tOslo\tlong\t0\n"
                          "\t?\t?\t\tg\n"
                          "3\t-1.5e2\toslo \t\t  \n"
                          "\t\t\t\t\n");
    sheet.setCell(4, colorColumn, "Red");
    sheet.setCell(4, symbolColumn, "Plus");
    sheet.setCell(5, symbolColumn, "plus");
    QString message;
    const auto block = getarray(sheet, Selection::cells(4, 4, 8, 8), false, message);
    ASSERT_TRUE(block) << message.toStdString();
    EXPECT_EQ(block->arr, (num::TarrayDD{{1, 2.5, 0}, {m, m, 4}, {3, -150, m}}));
    EXPECT_EQ(block->rownames, QStringList({"2", "3", "4"}));
    EXPECT_EQ(block->rowsymbols, QStringList({"Plus", "Dot", "Dot"}));
    EXPECT_EQ(block->rowcolors, (num::TarrayCol{0xFFFF0000, black, black}));
    EXPECT_EQ(block->colnames, QStringList({"A", "B", "C"}));
    EXPECT_EQ(block->datatypes, QStringList({"-", "Ordinal", "Binary"}));
    EXPECT_EQ(block->datacolnums, (num::TarrayI{4, 5, 8}));
    EXPECT_EQ(block->firstrow, 4);
    EXPECT_EQ(block->firstcol, 4);
    EXPECT_EQ(block->numgroups, 1);
    EXPECT_EQ(block->group1name, "Site");
    EXPECT_EQ(block->group1names, QStringList("Oslo"));
    EXPECT_EQ(block->group1nums, (num::TarrayI{1, noGroup, 1}));
    EXPECT_EQ(block->group2names, QStringList("All"));
    EXPECT_EQ(block->group2nums, (num::TarrayI{1, 1, 1}));
}

TEST(Handover, TakesGroupsWhoseNamesLookAlikeAsOne) {
    const Sheet sheet = sheetOf("-\tGroup\nA\tSite\n"
                                "1\tLa Pe\u00F1a\n2\tLa\u00A0Pe\u00F1a\n3\tLa Pen\u0303a \n4\tLa Pena\n");
    QString message;
    const auto block = getarray(sheet, Selection::all(sheet), withGroups, message);
    ASSERT_TRUE(block);
    EXPECT_EQ(block->group1names, QStringList({"La Pe\u00F1a", "La Pena"}));
    EXPECT_EQ(block->group1nums, (num::TarrayI{1, 1, 1, 2}));
}

TEST(Handover, OnlySelectedColumnsBoundTheBlock) {
    const Sheet sheet = sheetOf("-\t-\t-\nA\tB\tC\n1\t1\t\n2\t2\t5\n\t3\t\n\t4\t\n");
    QString message;
    const auto block = getarray(sheet, Selection::ofColumns(sheet, {6, 4}), false, message);
    ASSERT_TRUE(block);
    EXPECT_EQ(block->arr, (num::TarrayDD{{1, m}, {2, 5}}));
}

TEST(Handover, GivesColumnsOfTheirOwnLengths) {
    const Sheet sheet = sheetOf("Group\t-\tString\nG\tA\tS\nx\t\t a \n\t1\t\nx\t?\tb\nX\t2\t\n?\t3\t\n");
    QString message;
    const auto columns = getcolumns(sheet, everything(sheet), message);
    ASSERT_TRUE(columns) << message.toStdString();
    ASSERT_EQ(columns->numcolumns, 2);
    const Tcolumn &a = columns->columnlist[0], &s = columns->columnlist[1];
    EXPECT_EQ(a.vec, (num::TarrayD{1, m, 2, 3}));
    EXPECT_EQ(std::tuple(a.name, a.colnum, a.firstrow, a.nall, a.n), std::tuple("A", 5, 4, 4, 3));
    EXPECT_EQ(s.strings, QStringList({" a ", "", "b"}));
    EXPECT_EQ(s.n, 3);
    EXPECT_EQ(columns->group1names, QStringList({"x", ""})); // an empty cell is a group like any other
    EXPECT_EQ(columns->group1nums, (num::TarrayI{1, 2, 1, 1, noGroup}));

    // A value goes to the group of its own row, though its column starts lower than the groups.
    const Tcolumns groups = getgroups_ascolumns(*columns);
    ASSERT_EQ(groups.numcolumns, 2);
    EXPECT_EQ(groups.columnlist[0].vec, (num::TarrayD{m, 2}));
    EXPECT_EQ(groups.columnlist[0].n, 1);
    EXPECT_EQ(groups.columnlist[1].vec, (num::TarrayD{1}));
    EXPECT_EQ(groups.columnlist[1].name, "");
}

TEST(Handover, TellsTheUsersNamesFromItsOwn) {
    const auto own = [](const Sheet &sheet) {
        QStringList names;
        for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
            if (!hasDefaultName(sheet, column)) names.append(sheet.columnName(column));
        return names.join(u' ');
    };
    Sheet shifted(1, 40);
    shifted.insertColumns(firstDataColumn, 1, [](int) { return QString("Size"); });
    EXPECT_EQ(own(shifted), "Size");
    shifted.setCell(nameRow, firstDataColumn + 1, "X");
    shifted.setCell(nameRow, firstDataColumn + 2, "Y");
    shifted.setCell(firstDataRow, firstDataColumn + 5, "1");
    EXPECT_EQ(own(shifted), "Size X Y");
    EXPECT_EQ(own(sheetOf("-\n1\t5\tc9\t\tSD\t20\t1998\t1999\tx\tBt")), "SD 20 1998 1999 x Bt");
}

TEST(Handover, SaysWhichColumnsAreLeftOutBeforeOthers) {
    const struct {
        QString names;
        EmptyColumns empty;
        QString line;
    } cases[] = {
        {"X\tY\tZ\tV", EmptyColumns::Unknown,
         "Empty column left out: X"},                 // in a sheet that has room for ours
        {"X\tY\tZ\tV", EmptyColumns::Dropped, ""},    // no place has a role
        {"Size\tY\tZ\tV", EmptyColumns::Unknown, ""}, // a column of "?"
    };
    for (const auto &[names, empty, line] : cases) {
        Sheet sheet(6, 18);
        sheet = pasted(sheet, names + "\n\t1\t5\t\n\t2\t7\t", nameRow, firstDataColumn)->sheet;
        EXPECT_EQ(emptyColumnsLeftOut(sheet, everything(sheet), empty), line) << names.toStdString();
    }
    Sheet nameless = sheetOf("-\t-\t-\nx\tB\ty\n1\t\t5\n");
    nameless.setCell(nameRow, firstDataColumn + 1, "");
    EXPECT_EQ(emptyColumnsLeftOut(nameless, everything(nameless), EmptyColumns::Unknown),
              "Empty column left out: no. 2");
}

TEST(Handover, SaysWhichLettersItReadsAsNumbers) {
    const struct {
        QString text, line;
    } cases[] = {
        {"-\t-\nTreatment\tLength\nC\t1.5\n\t2\nt\t3\n",
         "Letters in Treatment are read as numbers: make it a Group column"},
        {"-\t-\t-\nSoil\tLength\tPlot\n?\t1.5\tA\nA\t2\tC\n",
         "Letters in Soil and Plot are read as numbers: make them Group columns"},
        {"Group\t-\nTreatment\tLength\nC\t1.5\nT\t2\n", ""},
        {"Nominal\t-\nTreatment\tLength\nC\t1.5\nT\t2\n", ""},
        {"-\t-\t-\ns1\ts2\ts3\nA\tC\t?\nG\t?\t?\n", ""}, // sequences
        {"-\t-\nRain\ty\nT\t1\n0.3\t2\n",
         "Letters among the numbers in Rain are read as nucleotides: A is 1, T and U are 2, C is 3, G is 4"},
    };
    for (const auto &[text, line] : cases) {
        const Sheet sheet = sheetOf(text);
        EXPECT_EQ(lettersAsNumbers(sheet, everything(sheet)), line) << text.toStdString();
    }
}

TEST(Handover, SaysWhichGroupsHaveNoName) {
    const Sheet sheet = sheetOf("Group\tGroup\t-\nSmoke\tSex\tPulse\nNever\tF\t70\nNA\t\t65\n");
    EXPECT_EQ(doubtfulGroups(sheet, everything(sheet), 1),
              "\"NA\" in column Smoke counts as a group. \"?\" marks a row without a group");
    EXPECT_EQ(doubtfulGroups(sheet, everything(sheet), 2),
              "Empty cells in column Sex form a group without a name. \"NA\" in column Smoke counts as a "
              "group. \"?\" marks a row without a group");
}

TEST(Handover, SaysWhichGroupsDifferOnlyInCapitals) {
    const Sheet sheet = sheetOf("Group\tGroup\t-\nGenotype\tSite\tWeight\nAA\t b\t70\nAa\tB\t65\naa\ta\t61\n"
                                "Aa \tb\t59\n");
    EXPECT_EQ(doubtfulGroups(sheet, everything(sheet), 1),
              "AA, Aa and aa in column Genotype count as one group: capitals make no difference");
    EXPECT_EQ(
        doubtfulGroups(sheet, Selection::cells(3, 4, 4, 6), 2),
        "AA and Aa in column Genotype count as one group: capitals make no difference. b and B in column "
        "Site count as one group: capitals make no difference");
    EXPECT_EQ(doubtfulGroups(sheet, Selection::cells(5, 5, 6, 6), 1), "");
}

TEST(Handover, SaysWhyItRefuses) {
    const QString sevenGroups = QString("Group\t").repeated(7) + "-\n" + QString("G\t").repeated(7) + "A\n"
                              + QString("x\t").repeated(7) + "1";
    const QString help =
        ". Texts need the type Group or String (Column attributes), unknown values are \"?\"";
    const QString labels =
        ". If this row holds labels, select only the rows of numbers. Unknown values are \"?\"";
    const QString unit = ". Numbers have no units, texts" + help.mid(QString(". Texts").size());
    const struct {
        QString text, array, columns;
    } cases[] = {
        {"-\nA\n", "No data selected", "No data columns selected"},
        {"-\nA\n?\n", "No valid data in array", "No valid data in column A"},
        {"Group\nA\nx\n", "No valid data in array", ""},
        {"String\nA\nx\n", "No valid data in array", ""},
        {"-\t-\nA\tB\n1\t2\n3\t 1,5x \n", "Invalid value \"1,5x\" in row 2 column B" + unit, "same"},
        {"-\t-\nA\tB\n14.0 %\t2\n3\t\n", "Invalid value \"14.0 %\" in row 1 column A" + unit, "same"},
        {"-\t-\nA\tB\n<0.5\t14 %\n3\t4\n", "Invalid value \"<0.5\" in row 1 column A" + help, "same"},
        {"Group\t-\nA\tB\nx\t4\ny\tn.d.\n", "Invalid value \"n.d.\" in row 2 column B" + help, "same"},
        {"Group\t-\nA\tB\nSite\tAge\nx\t4\n", "Invalid value \"Age\" in row 1 column B" + labels, "same"},
        {"-\nA\nAge\n4\n", "Invalid value \"Age\" in row 1 column A" + labels, "same"},
        {"-\nA\n1.234,5\n", "Invalid value \"1.234,5\" in row 1 column A" + help, "same"},
        {"-\nA\nac\n", "Invalid value \"ac\" in row 1 column A" + help, "same"},
        {"-\t-\n1\t2\nSF\tBF\n3\t0\n", "Invalid value \"SF\" in row 1 column 1" + labels, "same"},
        {"-\t-\t-\t-\n1\t2\t3\t4\n3\t0\t5\t1\n\tB\tF\tNA\n", "Invalid value \"B\" in row 2 column 2" + labels,
         "same"},
        {"-\t-\nA\tB\n(mm)\t(mm)\n3\t4\n", "Invalid value \"(mm)\" in row 1 column A" + labels, "same"},
        {"Group\t-\nSpecies\tSleep\ncat\tNA\ndog\t10.1\n",
         "Invalid value \"NA\" in row 1 column Sleep" + help, "same"},
        {"Group\t-\t-\nSpecies\tSleep\tBrain\ndog\t10.1\t70\ncow\tn.d.\tn.d.\ncat\t12.5\t25.6\n",
         "Invalid value \"n.d.\" in row 2 column Sleep" + help, "same"},
        {"-\t-\nA\tB\nSF\tx\nBF\ty\n", "Invalid value \"SF\" in row 1 column A" + help, "same"},
        {"Nominal\nA\nx\n",
         "Invalid value \"x\" in row 1 column A. In a column of type Nominal write categories as numbers, "
         "unknown values as \"?\". Groups to compare need the type Group",
         "same"},
        {"group\nA\nx\n", "Invalid value \"x\" in row 1 column A" + help, "same"},
        {"-\t-\nA\tB\n1\t?\n", "", "No valid data in column B"},
        {sevenGroups, "Maximum six group columns allowed", "Maximum two group columns allowed"},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.text.toStdString());
        const Sheet sheet = sheetOf(c.text);
        QString array, columns;
        EXPECT_EQ(getarray(sheet, everything(sheet), false, array).has_value(), c.array.isEmpty());
        EXPECT_EQ(array, c.array);
        EXPECT_EQ(getcolumns(sheet, everything(sheet), columns).has_value(), c.columns.isEmpty());
        EXPECT_EQ(columns, c.columns == "same" ? c.array : c.columns);
    }

    const Sheet groupsOnly = sheetOf("Group\nG\nx\ny\n");
    QString message;
    const auto block = getarray(groupsOnly, everything(groupsOnly), true, message);
    ASSERT_TRUE(block);
    EXPECT_EQ(block->numcolumns, 0);
    EXPECT_EQ(block->group1names, QStringList({"x", "y"}));
}

TEST(Handover, ReadsPointsAndCommasInEveryLocale) {
    const Sheet sheet = sheetOf("-\nA\n1,5\n2.5\n-3.25E-1\nu\n");
    for (const char *locale : {"en_GB", "nb_NO"}) {
        QLocale::setDefault(QLocale(locale));
        QString message;
        const auto block = getarray(sheet, everything(sheet), false, message);
        ASSERT_TRUE(block) << message.toStdString();
        EXPECT_EQ(block->arr, (num::TarrayDD{{1.5}, {2.5}, {-0.325}, {2}}));
    }
    QLocale::setDefault(QLocale::c());
}

} // namespace
