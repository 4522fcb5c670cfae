#include "document/block.h"
#include "document/shownsheet.h"
#include "document/tables.h"

#include <QMimeData>
#include <gtest/gtest.h>

namespace {

TEST(Block, BrokenCellsTakeOneLineButDittoMarksStayRows) {
    const std::pair<const char *, const char *> blocks[] = {
        {"owl\t\" found dead\non 3 May\"\t7\n", "owl| found dead on 3 May|7"},
        {"owl\t\"5\"\"\r\n\r\nlong\"\r\nhen\t3", "owl|5\"  long / hen|3"},
        {"Turdus\n\" philomelos\n\"\n\"\n5\"", "Turdus / \" philomelos / \" / \" / 5\""},
        {"5\tMay\n6\t\"\n\"\t\"", "5|May / 6|\" / \"|\""},
        {"6\"\tTurdus merula\n5\"\t\" philomelos\n7\"\t\" viscivorus",
         "6\"|Turdus merula / 5\"|\" philomelos / 7\"|\" viscivorus"},
        {"6\"\tTurdus merula\n5\"\t\" philomelos\n\n7\"\t\" viscivorus",
         "6\"|Turdus merula / 5\"|\" philomelos / | / 7\"|\" viscivorus"},
        {"owl\t\"\r\nfound dead\"\t7\r\nhen\t\t3\r\n", "owl| found dead|7 / hen||3"},
        {"owl\t\"found dead\non 3\"\t7\n\nhen", "owl|found dead on 3|7 / || / hen"},
        {"owl\t\" found dead\non 3 May\"\t7\nhen\n", "owl| found dead on 3 May|7 / hen"},
        {"6\"\tTurdus merula\n5\"\t\" philomelos\nhen\n7\"\t\"found\nin May\"\t5",
         "6\"|Turdus merula| / 5\"|\" philomelos| / hen|| / 7\"|found in May|5"},
    };
    for (const auto &[block, cells] : blocks) {
        const Sheet sheet = pasted(Sheet(0, 0), block, firstDataRow, firstDataColumn)->sheet;
        const QString text =
            blockText(sheet, Selection::cells(firstDataRow, firstDataColumn, sheet.rowCount() - 1,
                                              sheet.columnCount() - 1));
        EXPECT_EQ(text.trimmed().replace(u'\t', u'|').replace("\n", " / "), cells);
    }
}

TEST(Block, NamesOfColumnsMayLackTheCellAboveTheRows) { // as R writes them
    const std::pair<const char *, const char *> tables[] = {
        {"income\teducation\ngov\t12\t13\nfarm\t5\t6\n", "4|income|education"},
        {"income\teducation\ngov\t12\t\nfarm\t5\t6\n", "4|income|education"},
        {"income\teducation\ngov\t12\t13\ngov\t5\tNA\n", "4|income|education"}, // a matrix
        {"income\tregion\ngov\t12\tnorth\nfarm\t5\tsouth\n", "4|income|region"},
        {"\tincome\ngov\t12\n", "4|income"},
        {"income\teducation\n12\t13\n", "income|education"},
        {"income\teducation\n12\t13\tseen\n12\t6\t\n", "income|education|6"}, // a remark without a name
        {"income\teducation\n12\t13\t\n5\t6\t\n", "income|education|6"},      // the lines end in a separator
    };
    for (const auto &[text, names] : tables) {
        const Pasted result = *pasted(Sheet(0, 0), text, nameRow, firstDataColumn);
        const Selection row = Selection::cells(nameRow, firstDataColumn, nameRow, result.block.right);
        EXPECT_EQ(blockText(result.sheet, row).replace(u'\t', u'|'), names);
    }
}

TEST(Block, IsReadAsCopiedUnlessDamaged) {
    const Sheet sheet = table("\"a / b\" / _"); // as text it could be one cell of two lines
    const Selection rows = Selection::cells(firstDataRow, firstDataColumn, 5, 4);
    const auto content = copied(sheet, rows);
    const auto read = [&] { return blockText(pasted(Sheet(3, 1), *content, rows)->sheet, rows); };
    EXPECT_EQ(read(), blockText(sheet, rows));

    content->setText("text");
    const QString format = content->formats().last();
    const QByteArray cells = content->data(format);
    QList<QByteArray> damaged{cells + '\0', QByteArray(cells).replace(0, 4, "\xff\xff\xff\xfe")};
    for (qsizetype size = 0; size < cells.size(); ++size) damaged.append(cells.first(size));
    for (const QByteArray &bytes : damaged) {
        content->setData(format, bytes);
        EXPECT_EQ(read(), "text\n\n\n") << bytes.toHex().toStdString();
    }
}

TEST(Block, ACutTableComesBackWithTheNamesBehindIt) {
    Sheet sheet = table("1 _ / _ _");
    sheet.setCell(nameRow, 5, "P");
    sheet.setCell(4, rowNameColumn, "103");
    const Selection whole = Selection::all(sheet);
    const auto content = copied(sheet, whole);
    const Sheet rest = emptied(sheet, withinTable(sheet, whole));
    EXPECT_EQ(rest.used().row, 0);
    EXPECT_TRUE(pasted(rest, *content, whole)->sheet == sheet);
    EXPECT_TRUE(pasted(rest, *content, Selection())->sheet == sheet);
}

TEST(Block, AWholeTableReplacesAnother) {
    Sheet source = table("1 2 _ / 3 4 _ / _ _ _"), target = table("5 6 7 8 / 5 6 7 8 / 5 6 7 8 / 5 6 7 8");
    source.setCell(nameRow, 4, "new");
    target.setCell(nameRow, 4, "old");
    target.setCell(nameRow, 7, "old");
    const CellPosition hidden, shown{typeRow, colorColumn};
    const auto whole = [](const Sheet &sheet, CellPosition first) {
        return ShownSheet{sheet, first}.shownPart(Selection::all(sheet));
    };
    const struct {
        CellPosition copied, pasted;
        const char *names;
    } cases[] = {{hidden, hidden, "old|old"},
                 {hidden, shown, "old|old"},
                 {shown, hidden, "new|D"},
                 {shown, shown, "new|D"}};
    for (const auto &c : cases) {
        const auto content = copied(source, whole(source, c.copied));
        const Pasted result = *pasted(target, *content, whole(target, c.pasted));
        EXPECT_EQ(tableText(result.sheet), "1 2 / 3 4");
        EXPECT_EQ(result.sheet.columnName(4) + '|' + result.sheet.columnName(7), c.names);
        EXPECT_FALSE(result.becameAttributes);
        EXPECT_EQ(tableText(pasted(target, *content, Selection())->sheet),
                  "1 2 7 8 / 3 4 7 8 / 5 6 7 8 / 5 6 7 8");
        const Sheet empty(0, 0);
        EXPECT_EQ(tableText(pasted(empty, *content, whole(empty, c.pasted))->sheet), "1 2 / 3 4");
    }
}

TEST(Block, NamesAmongTheDataAreTold) {
    const std::pair<const char *, bool> blocks[] = {
        {"Item\tCluster\nowl\t1\nhen\t2\n", true},
        {"length\n 3.5 \n", true}, // as spreadsheets align it
        {"length\n", false},
        {"owl\t1\nhen\t2\n", false},
        {"?\n3.5\n", false},
        {"<0.5\n3.5\n", false},
        {"\"length\n(mm)\"\n3.5\n", true},
        {"owl\nhen\n", false},
    };
    for (const auto &[text, told] : blocks) {
        QMimeData content;
        content.setText(text);
        const Sheet sheet(3, 3);
        EXPECT_EQ(pasted(sheet, content, Selection())->hasNamesAsData, told) << text;
        const Selection names = Selection::cells(nameRow, firstDataColumn, nameRow, firstDataColumn);
        EXPECT_FALSE(pasted(sheet, content, names)->hasNamesAsData) << text;
    }
    const Sheet values = table("n.d. / 3.5");
    const auto content = copied(values, Selection::cells(firstDataRow, firstDataColumn, 4, firstDataColumn));
    EXPECT_FALSE(pasted(values, *content, Selection())->hasNamesAsData); // they were data before
}

TEST(Block, NamesAloneReplaceNoData) {
    Sheet names = table("_ _");
    names.setCell(nameRow, firstDataColumn, "len");
    const Sheet data = table("1 2 / 3 4");
    const auto content = copied(names, Selection::all(names));
    const Sheet result = pasted(data, *content, Selection::all(data))->sheet;
    EXPECT_EQ(result.columnName(firstDataColumn), "len");
    EXPECT_EQ(tableText(result), "1 2 / 3 4");
}

} // namespace
