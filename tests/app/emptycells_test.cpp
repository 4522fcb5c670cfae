// What empty rows, columns and group cells mean, in the commands of all menus.
#include "formats/saving.h"
#include "harness/darv.h"
#include "sheet/menu.h"
#include "windows/resultgrid.h"
#include "windows/textview.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {

// Cells are separated by blanks and rows by " / "; "_" is an empty cell.
QString table(QString text) { return text.replace(" / ", "\n").replace(u' ', u'\t').remove(u'_') + u'\n'; }

// Runs menu commands on typed tables and gathers what they put out as one string. Most tests write
// the same gap in two ways, or leave it out altogether, and then compare these strings, so they
// need no expected numbers of their own.
class EmptyCells : public testing::Test {
protected:
    // Standing answers for the questions that a command may ask on its way, so that it runs
    // through without a user.
    EmptyCells() {
        darv.dialogs.everyNumber = "2";
        darv.dialogs.everyYesOrNo = "No";
    }

    // By its name in the menu table.
    OpenWindow choose(const QString &name, const QString &sheet) {
        darv.type(table(sheet));
        return choose(name);
    }
    // The name must be in the table, since the search result is used at once.
    OpenWindow choose(const QString &name) {
        const QList<MenuCommand> commands = menuCommands({});
        const MenuCommand &command =
            *std::ranges::find_if(commands, [&](const MenuCommand &each) { return each.name == name; });
        // A command that stands directly in its menu has an empty submenu, which would be a step
        // too many in the path.
        QStringList path{command.menu, command.submenu, command.caption};
        path.removeAll("");
        return darv.choose(path);
    }

    // Its messages, texts and tables, and the numbers that it leaves in the sheet.
    QString outcome(const QString &name, const QString &sheet) {
        // Sets the generators back to the fixture's untouched copy, so that commands with random
        // numbers draw the same ones in each run. This needs the main loan: were another still
        // out, this one would be a branch and giveBack would ignore it.
        Workspace::Loan loan = workspace().borrowGenerators();
        loan.generators = generators;
        workspace().giveBack(loan);
        OpenWindow window = choose(name, sheet);
        QString result;
        if (window.isShown()) {
            // Where a window asks for options first, they are accepted as they stand. The click
            // may close the window, so whether it is shown is asked again below.
            for (auto *button : window->findChildren<QPushButton *>())
                if (button->text() == "OK") button->click();
        }
        if (window.isShown()) {
            result += window.notes().join(u'\n');
            for (const auto *text : window->findChildren<TextView *>()) result += htmltotext(text->html());
            for (const auto *grid : window->findChildren<ResultGrid *>()) result += gridtotext(*grid);
            window.close();
        }
        // Some commands write their results here. The typed numbers are gathered along with them,
        // but blanks and question marks are not, so sheets that differ only in these can give
        // equal strings.
        const Sheet &after = darv.document().sheet();
        for (int column = firstDataColumn; column < after.columnCount(); ++column)
            for (const QString &cell : after.column(column).mid(firstDataRow - 1))
                if (after.isNumeric(column) && !cell.isEmpty() && cell != "?") result += u' ' + cell;
        return darv.messages().join(u'\n') + u'\n' + result;
    }

    Darv darv;
    const num::Generators generators; // the same draws for every outcome
};

TEST_F(EmptyCells, AnEmptyRowIsNoSpecimen) {
    // The fourth row, gap, has three blanks and one question mark, none of which is a value.
    const QString sheet = "@ g:Group a b c d / r1 N 2 1 3 9 / r2 N 4 2 1 7 / r3 N 5 3 4 4 / gap N _ ? _ _ / "
                          "r4 S 4 4 1 5 / r5 S 7 5 6 1 / r6 S 3 8 2 2 / r7 S 9 6 5 3";
    for (const char *name :
         {"MenuItemPCA", "MenuItemCA", "MenuItemDetrend", "MenuItemCCA", "MenuItemDiscrim", "MenuItemPLS",
          "MenuItemCABFAC", "MenuItemCabRecon", "MenuItemKmeans", "MenuItemSimper", "MenuItemLm2dPCA",
          "MenuItemLm2dTPS", "MenuItemLandPCA3D", "MenuItemRemSizeDist"}) {
        // The line end belongs to the search: the message must stop there, without further advice.
        EXPECT_TRUE(outcome(name, sheet).contains("Row gap has no values - please remove\n")) << name;
        // Column a of row gap, as the group column comes first. It must still be blank, not filled
        // with an estimate.
        EXPECT_EQ(darv.cell(firstDataRow + 3, firstDataColumn + 1), "") << name;
    }

    // Ward's method would fill it with means, and by Bray-Curtis it equals every other row.
    for (const char *name : {"MenuItemClassicCluster", "MenuItemNeighbourJoin", "MenuItemSimilarity",
                             "MenuItemPCoA", "MenuItemNMDS", "MenuItemOneANOSIM", "MenuItemOnePermanova",
                             "MenuItemTwoPermanova", "MenuItemMantelcorr", "MenuItemGenetic"}) {
        // These must refuse before any window opens, with this message alone.
        EXPECT_FALSE(choose(name, sheet).isShown()) << name;
        EXPECT_EQ(darv.messages(), QStringList("Row gap has no values - please remove")) << name;
    }
    choose("MenuItemMantel", sheet); // where its partner would stay behind
    EXPECT_EQ(darv.messages(),
              QStringList("Row gap has no values - please mark as group \"?\" in every table"));

    // Rows 2, 4, 5, 7, 8 and 9 have no values, two of them with a question mark. The message names
    // the first three of the six and counts the rest.
    const QString many =
        "@ g:Group a b / 1 N 2 1 / 2 N _ _ / 3 N 5 3 / 4 N _ ? / 5 N _ _ / 6 S 4 4 / 7 S _ _ / "
        "8 S _ ? / 9 S _ _ / 10 S 3 8";
    for (const char *name : {"MenuItemPCA", "MenuItemOneANOSIM"}) {
        choose(name, many);
        EXPECT_EQ(darv.messages(), QStringList("6 rows have no values - please remove: 2, 4, 5 and 3 others"))
            << name;
    }

    // Regressions go on without the row instead of refusing. Its blanks in a, c and d and the
    // question mark in b make the 4 unknown values of the message.
    const QString without = QString(sheet).remove(" / gap N _ ? _ _");
    const QString leftOut = "4 unknown values in a, b, c and d: 1 row left out";
    for (const char *name :
         {"MenuItemMultivarReg", "MenuItemMultiple", "MenuItemMultimulti", "MenuItemLandlinreg3D"})
        EXPECT_TRUE(outcome(name, sheet).contains(leftOut)) << name;
    // Here the outcome must be the same as if the row had never been typed, so no message may
    // mention it either.
    EXPECT_EQ(outcome("MenuItemReginter", sheet), outcome("MenuItemReginter", without));
}

TEST_F(EmptyCells, SkippedColumnsAddNoRows) {
    // The note adds three rows, the last with text in the fourth column only. As the commands skip
    // that column, the five rows of numbers must remain five, with no unknown values reported for
    // the others.
    const QString rows = " / 2 1 3 / 4 2 1 / 5 3 4 / 4 4 1 / 7 5 6", note = " / _ / _ / _ _ _ note";
    const QString plain = outcome("MenuItemMultiple", "y a b" + rows);
    EXPECT_TRUE(plain.contains("0.158")) << plain.toStdString(); // R: lm(y ~ a + b)
    EXPECT_EQ(outcome("MenuItemMultiple", "y a b n:String" + rows + note), plain);
    EXPECT_EQ(outcome("MenuItemMultiple", "y a b n:Group" + rows + note), plain);
    EXPECT_EQ(outcome("MenuItemReginter", "y a b n:String" + rows + note),
              outcome("MenuItemReginter", "y a b" + rows));
}

TEST_F(EmptyCells, AnEmptyNamedColumnIsAColumnOfUnknowns) {
    // The percent sign holds the place of the gap's cells. Each sheet is run once with blanks
    // there and once with question marks.
    const QString two = "x gap y / 1 % 2 / 2 % 5 / 3 % 4 / 5 % 9 / 6 % 7 / 8 % 8";
    const QString three = "x gap y z / 1 % 2 3 / 2 % 5 1 / 3 % 4 4 / 5 % 9 2 / 6 % 7 6 / 8 % 8 5";
    // The gap is the second column of the second pair here, so it must keep its place for x3 to
    // stay the fifth column.
    const QString four = "x1 y1 x2 gap x3 / 1 2 3 % 0 / 2 5 1 % 3 / 3 4 4 % 0 / 5 9 2 % 1 / 6 7 6 % 4";
    // The gap is the y of the first landmark. If it were dropped, x2 would move into its place and
    // the pairs would break up.
    const QString landmarks = "x1 gap x2 y2 / 1 % 2 3 / 2 % 5 1 / 3 % 4 4 / 5 % 9 2 / 6 % 7 6";
    // Commands need different numbers of columns, hence several sheets. The references are to the
    // strings above, which outlive this table.
    const struct {
        const QString &sheet;
        QStringList names;
    } cases[] = {
        {two,
         {"XYGraph", "MenuItemBivar", "MenuItemPolynomial", "MenuItemLOESS", "MenuItemdeBoor",
          "MenuItemSimple", "MenuTwosamplePaired", "MenuItemErrors", "MenuItemSurvival", "MenuItemNeighbour",
          "MenuItemRemovetrend", "MenuItemReginter", "MenuItemCrosscorr", "MenuItemCoordtrans"}},
        {three,
         {"Bubble", "MenuItemGridding", "MenuItemMultiple", "MenuItemMultivarReg", "MenuItemMultimulti",
          "MenuItemCCA", "MenuItemPLS", "MenuItemGenetic", "MenuItemBeta", "MenuItemQuadrat",
          "MenuItemMaotau", "MenuItemSHE", "MenuItemRemSizeDist"}},
        {four, {"MenuItemANCOVA", "Ternary", "MenuItem3dPlot"}},
        {landmarks,
         {"MenuItemBookstein", "MenuItemProcrustes", "MenuItemLMtrans", "MenuItemLm2dPCA",
          "MenuItemLm2dTPS"}},
    };
    for (const auto &[sheet, names] : cases)
        for (const QString &name : names) {
            // Names the command when a comparison inside it fails.
            SCOPED_TRACE(name.toStdString());
            const QString empty = QString(sheet).replace("%", "_"),
                          unknown = QString(sheet).replace("%", "?");
            const QRegularExpression selected("; selected: [^\n]*"); // which names the empty one
            // The refusals count too: a command that can't work with the gap must say so in the
            // same words for both sheets.
            EXPECT_EQ(outcome(name, empty).remove(selected), outcome(name, unknown).remove(selected));
        }
}

TEST_F(EmptyCells, ANamedColumnBehindTheNumbersIsLeftOut) {
    const struct {
        QString sheet;
        QStringList names;
    } cases[] = {
        {"x y / 1 2 / 2 5 / 3 4 / 5 9 / 6 7 / 8 8",
         {"XYGraph", "MenuItemBivar", "MenuItemPolynomial", "MenuItemLOESS", "MenuItemdeBoor",
          "MenuItemSimple", "MenuTwosamplePaired", "MenuItemErrors", "MenuItemNeighbour",
          "MenuItemRemovetrend", "MenuItemReginter", "MenuItemCrosscorr", "MenuItemCoordtrans"}},
        {"x y z / 1 2 3 / 2 5 1 / 3 4 4 / 5 9 2 / 6 7 6 / 8 8 5",
         {"Bubble", "Ternary", "MenuItem3dPlot", "MenuItemGridding", "MenuItemMultiple",
          "MenuItemMultivarReg", "MenuItemMultimulti", "MenuItemCCA", "MenuItemPLS", "MenuItemSHE",
          "MenuItemRemSizeDist"}},
        {"x1 y1 x2 y2 / 1 2 3 3 / 2 1 5 1 / 3 2 4 4 / 1 1 9 2 / 2 3 7 6", // for the first also their errors
         {"XYGraphError", "MenuItemANCOVA", "MenuItemGenetic", "MenuItemBookstein", "MenuItemProcrustes",
          "MenuItemLMtrans", "MenuItemLm2dPCA", "MenuItemLm2dTPS", "MenuItemCONOP"}},
    };
    for (const auto &[sheet, names] : cases)
        for (const QString &name : names) {
            SCOPED_TRACE(name.toStdString());
            // Adds columns on the right: names to the first row, cells to the others. The first
            // row is told by its address, not its text. With the first call below, "x y" becomes
            // "x y notes more" and "1 2" becomes "1 2 _ _".
            const auto beside = [&](const QString &columns, const QString &cells) {
                QStringList rows = sheet.split(" / ");
                for (QString &row : rows) row += &row == &rows.first() ? columns : cells;
                return outcome(name, rows.join(" / "));
            };
            const QString alone = outcome(name, sheet);
            EXPECT_EQ(beside(" notes more", " _ _"), alone);
            // The text column behind the empty one must not make that one count as lying between
            // data.
            EXPECT_EQ(beside(" notes Site:String", " _ N"), alone);
        }
}

TEST_F(EmptyCells, SpacersAreDroppedAndSoAreEmptyVariables) {
    // The second column is empty in each row. Its name B is just the letter of its place, so it
    // passes for a spacer, while a name such as gap is the user's own.
    const QString rows = " / 1 _ 2 / 2 _ 5 / 3 _ 4 / 5 _ 9", closed = "x y / 1 2 / 2 5 / 3 4 / 5 9";
    const QString spaced = outcome("MenuItemPolynomial", "x B y" + rows), line = "Empty column left out: B";
    EXPECT_TRUE(spaced.contains(line)) << spaced.toStdString();
    // Apart from the line that reports it, nothing may differ from a sheet without the column.
    EXPECT_EQ(QString(spaced).remove(line), outcome("MenuItemPolynomial", closed));
    // These commands drop even an empty column with a name of its own, and without a word, as the
    // strings must match exactly.
    for (const char *name : {"MenuItemPCA", "MenuUnisummary", "MenuItemCorr"})
        EXPECT_EQ(outcome(name, "x gap y" + rows), outcome(name, closed)) << name;
}

TEST_F(EmptyCells, CapitalsInThePlaceOfOthersAreTheUsers) {
    // Y stands in the second place, whose own letter is B, so it is a name and its blanks are
    // unknown values. In the longer list Y comes again in place 25, where it is the column's own
    // letter; that must not turn the first one into a spacer.
    for (const QString names : {"X Y Z S", "X Y Z S E F G H I J K L M N O P Q R S T U V W X Y Z"})
        EXPECT_EQ(outcome("MenuItemMultiple", names + " / 1 _ 2 3 / 2 _ 5 1 / 4 _ 4 4 / 3 _ 1 7"),
                  outcome("MenuItemMultiple", names + " / 1 ? 2 3 / 2 ? 5 1 / 4 ? 4 4 / 3 ? 1 7"));
}

// Two samples have 2 taxa each and the empty one has 0, so the index is 3 / (4/3) - 1 = 1.25.
// Without the empty sample the average would be 2 and the index 0.5.
TEST_F(EmptyCells, ASampleWithoutFindsCounts) {
    // 3 taxa, on average 4/3 in a sample
    for (const char *sheet : {"s1 s2 s3 / 1 _ 0 / 1 _ 1 / 0 _ 1", "s1 s2 s3 / 1 0 _ / 1 1 _ / 0 1 _"})
        EXPECT_TRUE(outcome("MenuItemBeta", sheet).contains("Whittaker:\t1.25")) << sheet;
}

TEST_F(EmptyCells, TpsFilesKeepAnEmptyLandmark) {
    // The second of three landmarks has neither x nor y.
    darv.type(table("x1 y1 x2 y2 x3 y3 / 1 2 _ _ 5 6"));
    const auto tps = std::ranges::find_if(
        saveFormats(), [](const SaveFormat &format) { return QString(format.extension) == ".tps"; });
    const auto [extension, bytes] = tps->write(darv.document().state(), darv.document().selection()).first();
    // The count includes the empty landmark; leaving it out would give 2 and renumber the third.
    EXPECT_TRUE(bytes.startsWith("LM=3"));
}

TEST_F(EmptyCells, RearrangingLeavesNoNamedEmptyColumns) {
    darv.type(table("x1 y1 x2 y2 x3 y3 / 0 0 1 1 2 1 / 1 0 2 3 4 4"));
    choose("MenuItemGroupcolMulti");
    // Takes in all that the first command left in the sheet. A column with a name but no values
    // would count as unknown coordinates in the second command, which must have nothing to report.
    darv.selectAll();
    choose("MenuItemBookstein");
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(EmptyCells, FirstAndLastAppearancesStayPairedUnderAnyName) {
    // The first column of each pair names the taxon. A blank column is the last appearance of B,
    // then the first of B, then the first of A. In the last two sheets the sixth column is blank
    // and the names behind it have no values at all.
    for (const char *sheet :
         {"A At B Bt C Ct / 1 4 2 _ 5 9 / 3 6 1 _ 8 9", "A At B Bt C Ct / 1 4 _ 7 5 9 / 3 6 _ 5 8 9",
          "A At B Bt C Ct / _ 4 2 7 5 9 / _ 6 1 5 8 9", "A E B F C G H I / 1 4 2 7 5 / 3 6 1 5 8",
          "A At B Bt C Ct Hu / 1 4 2 7 5 / 3 6 1 5 8"}) {
        SCOPED_TRACE(sheet);
        OpenWindow window = choose("MenuItemCONOP", sheet);
        // Few steps are enough, since only the names of the taxa are looked at, not the quality of
        // the solution.
        window.set("Cooling steps", "2");
        window.press("Compute");
        window.tab("Composite ranges");
        const QString ranges = window.copy();
        // The line end before the name ties the search to the start of a line.
        for (const char *taxon : {"\nA and ", "\nB and ", "\nC and "})
            EXPECT_TRUE(ranges.contains(taxon)) << ranges.toStdString();
        // Neither H nor Hu has any values, so they must not appear as taxa.
        EXPECT_FALSE(ranges.contains("\nH"));
    }
}

TEST_F(EmptyCells, ASpacerBetweenAppearancesIsWarnedOf) {
    // The third column is empty in both rows, between the first pair and what follows.
    const QString rows = " / 1 4 _ 2 7 5 9 / 3 6 _ 1 5 8 9";
    const auto warnings = [&](const char *names) {
        return choose("MenuItemCONOP", names + rows)
            .notes()
            .filter(" counts as a first or last appearance")
            .size();
    };
    // C is the letter of the third place, so the column looks like a spacer, yet it is counted as
    // an appearance and shifts the pairs behind it. That deserves one warning.
    EXPECT_EQ(warnings("a at C b bt c ct"), 1);
    // With the name b it is plainly the first appearance of a second taxon, whose values are
    // unknown.
    EXPECT_EQ(warnings("a at b bt c ct d dt"), 0);
}

TEST_F(EmptyCells, ErrorBarsMayBeEmptyAnywhere) {
    // In turn: no value in ex, single gaps in both error columns, and no value in ey with an empty
    // column behind it.
    for (const char *sheet :
         {"x y ex ey / 1 2 _ 1 / 2 3 _ 1 / 3 5 _ 2", "x y ex ey / 1 2 _ 1 / 2 3 1 1 / 3 5 1 _",
          "x y ex ey notes / 1 2 1 / 2 3 1 / 3 5 2"}) {
        EXPECT_TRUE(choose("XYGraphError", sheet).isShown());
        EXPECT_EQ(darv.messages(), QStringList());
    }
    // The points themselves are needed, however: without any y there is nothing to draw.
    choose("XYGraphError", "x y ex ey / 1 _ 1 1 / 2 _ 1 1");
    EXPECT_EQ(darv.messages(), QStringList("No valid data in column y"));
}

TEST_F(EmptyCells, UnequalColumnsPointToTheQuestionMark) {
    // In both sheets y lacks only its first value, so it has one less than x: 4 against 5, and 3
    // against 4.
    const QString two = "x y / 1 _ / 2 3 / 3 5 / 4 4 / 5 7",
                  four = "x y u v / 1 _ 1 1 / 2 3 2 1 / 3 5 3 1 / 4 4 4 1";
    for (const char *name : {"MenuTwosamplePaired", "MenuItemPolynomial", "MenuItemdeBoor", "MenuItemSimple"})
        EXPECT_TRUE(outcome(name, two).contains("Mark unknown values in their place with \"?\"")) << name;
    for (const char *name :
         {"XYGraph", "XYGraphError", "MenuItemBivar", "MenuItemANCOVA", "MenuItemSurvival"})
        EXPECT_TRUE(outcome(name, four).contains("Mark unknown values in their place with \"?\"")) << name;
}

TEST_F(EmptyCells, CommandsThatUseGroupsWarnOnceOfANamelessOne) {
    // The middle three rows have values but no group name.
    const QString one = "Site:Group a / N 2 / N 4 / N 5 / _ 4 / _ 7 / _ 3 / S 9 / S 1 / S 6";
    const QString two =
        "Site:Group a b / N 2 1 / N 4 2 / N 5 7 / _ 4 4 / _ 7 5 / _ 3 8 / S 9 6 / S 1 2 / S 6 1";
    // Counts the warnings instead of just looking for one, so that a command which checks its
    // groups twice fails.
    const auto warnings = [&](const char *name, const QString &sheet) {
        return outcome(name, sheet).count("Empty cells in column Site");
    };
    for (const char *name : {"MenuItemANOVAs", "MenuUnisummary", "Boxplot", "MenuItemStackGroups"})
        EXPECT_EQ(warnings(name, one), 1) << name;
    for (const char *name :
         {"MenuItemDiscrim", "MenuItemPCA", "MenuItemPCoA", "MenuItemMANOVA", "MenuItemSimper",
          "MenuItemOneANOSIM", "XYGraph", "MenuItemKerneldens", "MenuItemUA", "MenuItemColsym"})
        EXPECT_EQ(warnings(name, two), 1) << name;
    // These don't use the groups, so a warning would only confuse.
    for (const char *name : {"MenuUnisummary", "MenuItemCorr", "MenuItemMultiple", "MenuItemDistinct"})
        EXPECT_EQ(warnings(name, two), 0) << name;
    // The row without a group name has no value either, so nothing is lost and no warning is due.
    EXPECT_EQ(warnings("MenuItemANOVAs", "Site:Group a / N 2 / N 4 / _ _ / S 9 / S 1"), 0);
}

TEST_F(EmptyCells, AnEmptyTaxonomicLevelIsUnknown) {
    // For the taxa found in s, one level is blank: Genus in the first two sheets, Order in the
    // third. The second sheet adds a taxon with a genus but no finds, which must not change the
    // result.
    for (const char *sheet :
         {"Genus:Group Family:Group s / _ f1 2 / _ f2 3 / _ f3 1",
          "Genus:Group Family:Group s / _ f1 2 / _ f2 3 / _ f3 1 / g f4 0",
          "Genus:Group Family:Group Order:Group s later / a f1 _ 2 / b f2 _ 3 / c f3 _ 1"})
        EXPECT_EQ(choose("MenuItemDistinct", sheet).cell("Distinctness", "s"), "3") << sheet;
}

} // namespace
