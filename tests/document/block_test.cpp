#include "document/block.h"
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
    const auto read = [&] {
        return blockText(pasted(Sheet(3, 1), *content, rows.top, rows.left)->sheet, rows);
    };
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

} // namespace
