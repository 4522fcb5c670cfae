#include "document/block.h"
#include "document/tables.h"

#include <gtest/gtest.h>

namespace {

TEST(Block, BrokenCellsTakeOneLineButDittoMarksStayRows) {
    const std::pair<const char *, const char *> blocks[] = {
        {"owl\t\" found dead\non 3 May\"\t7\n", "owl| found dead on 3 May|7"},
        {"owl\t\"5\"\"\r\n\r\nlong\"\r\nhen\t3", "owl|5\"  long / hen|3"},
        {"Turdus\n\" philomelos\n\"\n\"\n5\"", "Turdus / \" philomelos / \" / \" / 5\""},
        {"5\tMay\n6\t\"\n\"\t\"", "5|May / 6|\" / \"|\""},
    };
    for (const auto &[block, cells] : blocks) {
        const Sheet sheet = *pasted(Sheet(0, 0), block, firstDataRow, firstDataColumn);
        const QString text =
            blockText(sheet, Selection::cells(firstDataRow, firstDataColumn, sheet.rowCount() - 1,
                                              sheet.columnCount() - 1));
        EXPECT_EQ(text.trimmed().replace(u'\t', u'|').replace("\n", " / "), cells);
    }
}

} // namespace
