// Every format through the same doors as in the program: opening a path, and the formats of "Save as ...".
#include "formats/opening.h"
#include "formats/reading.h"
#include "formats/saving.h"
#include "formats/workbook.h"
#include "printtext.h"

#include <QFile>
#include <QLocale>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <gtest/gtest.h>

using Rows = QList<QStringList>;

static const QString samples = TEST_DATA "/formats/";

// As "Import settings" opens for a workbook.
static OpenedFile open(const QString &path) {
    const bool wholeGrid = workbookStartsWithTypes(path).value_or(false);
    return openFile(path, DocumentState(), wholeGrid ? TableStart{typeRow, colorColumn} : TableStart());
}

// The row names and the first cells of the data.
static Rows corner(const Sheet &sheet, int rows, int columns) {
    Rows result;
    for (int i = 1; i <= rows; ++i) {
        result.append({sheet.rowName(dataRow(i))});
        for (int k = 1; k <= columns && dataColumn(k) < sheet.columnCount(); ++k)
            result.last().append(sheet.cell(dataRow(i), dataColumn(k)));
    }
    return result;
}

static QStringList columnNames(const Sheet &sheet, int columns) {
    QStringList names;
    for (int k = 1; k <= columns; ++k) names.append(sheet.columnName(dataColumn(k)));
    return names;
}

TEST(Opening, ReadsEveryFormat) {
    const struct {
        const char *file;
        QStringList columns;
        Rows cells;
        int notices = 0;
    } cases[] = {
        {"workbook.xls",
         {"count", "Länge", "sum", "label", "date", "time", "true", "error"},
         {{"漢 A", "12", "3.14159265358979", "15.1415926535898", "漢 A-x", "2020-02-29", "13:30:00", "1",
           "?"},
          {"B", "-7", "0.25", "1234567.89", "", "", "", "", ""}}},
        {"bare.xls", {"Länge"}, {{"shell A", "12.5"}, {"shell B", "-3"}}},
        {"interleaved.nex",
         {"one", "char_two", "C", "D", "E", "F", "G", "H", "I"},
         {{"Ursus", "A", "C", "?", "T", "T", "T", "T", "T", "T"},
          {"Canis lupus", "A", "C", "?", "T", "T", "T", "A", "T", "T"},
          {"Felis", "G", "C", "{AG}", "T", "C", "C", "C", "C", "C"}},
         1},
        {"matrix.nex",
         {"A", "B"},
         {{"O'Brien_1", "0", "1", "2", "0", "1", "2"}, {"it's", "2", "1", "0", "?", "1", "0"}}},
        {"measurements.nex", {"A", "B"}, {{"a", "1.5", "2.25", "-3"}, {"b", "0.1", "?", "1e2"}}, 1},
        {"alignment.phy",
         {"1", "2"},
         {{"Alpha", "A", "A", "C", "G", "T", "G", "G", "C", "C", "A", "C", "A"},
          {"Beta sp.", "A", "A", "G", "G", "T", "C", "G", "C", "C", "A", "C", "A"},
          {"Gammarus_pulex", "C", "A", "G", "T", "T", "C", "G", "C", "C", "A", "C", "A"}}},
        {"sequences.fas",
         {"1", "2"},
         {{"gi|1 first sequence", "A", "C", "G", "T", "?", "?", "A", "C", "G", ""},
          {"second", "G", "G", "T", "T", "C", "C", "A", "A", "G", "G"}}},
        {"landmarks.tps",
         {"X1", "Y1", "X2", "Y2", "X3", "Y3", "G"},
         {{"0", "56.5", "122.75", "-10", "75", "0.25", "3.5"}, {"1", "0.5", "1", "1.5", "2", "2.5", "3"}},
         1},
        {"outline.tps",
         {"X1", "Y1"},
         {{"ammonite 1", "1", "2", "3", "4", "5", "6", "7", "8"},
          {"trilobite", "8", "7", "6", "5", "4", "3", "2", "1"}}},
        {"rectangular.nts",
         {"height", "width", "length", "whorls", "rib_count"},
         {{"shell1", "10.5", "3", "4", "7", "12"},
          {"shell2", "11", "?", "5", "6", "13"},
          {"shell3", "9", "2", "3", "?", "14"}}},
        {"distances.NTS",
         {"a", "b", "c"},
         {{"a", "0", "0.5", "0.25"}, {"b", "0.5", "0", "0.75"}, {"c", "0.25", "0.75", "0"}}},
        {"sections.dat",
         {"Section", "Alpha", "Beta", "Gamma", "E"},
         {{"North-3", "North", "0", "1", "0"},
          {"North-2", "North", "1", "1", "0"},
          {"North-1", "North", "1", "0", "0"},
          {"South-5", "South", "0", "0", "0"},
          {"South-4", "South", "0", "1", "0"},
          {"6", "", "", "", ""}},
         2},
        {"wells.dat",
         {"Globigerina_bulloides", "Orbulina", "Nummulites", "D"},
         {{"Well_A", "100.5", "250.25", "100.5"}, {"WELL_B", "90", "0", "120"}}},
        {"oldwells.dat",
         {"Globigerina_bulloides"},
         {{"Well_A", "100", "250", "100"}, {"WELL_B", "90", "0", "120"}}},
        {"haploid.arp",
         {"Sample", "1"},
         {{"h1", "0", "A", "C", "G", "?"}, {"h2", "0", "A", "C", "G", "T"}, {"h3", "1", "T", "T", "T", "T"}}},
        {"diploid.arp",
         {"Sample"},
         {{"ind1", "0", "120", "98", "122", "98"}, {"ind2", "0", "120", "100", "?", "100"}}},
        {"old.dat",
         {"Present", "Width"},
         {{"shell", "1", "2.5"}, {"fish", "two \"words\"", ""}, {"plain", "1", "7"}}},
    };
    for (const auto &expected : cases) {
        SCOPED_TRACE(expected.file);
        const OpenedFile file = open(samples + expected.file);
        const int columns = static_cast<int>(expected.cells.first().size()) - 1;
        EXPECT_EQ(corner(file.state.sheet, static_cast<int>(expected.cells.size()), columns), expected.cells);
        EXPECT_EQ(columnNames(file.state.sheet, static_cast<int>(expected.columns.size())), expected.columns);
        EXPECT_EQ(file.notices.size(), expected.notices);
        EXPECT_FALSE(file.state.identity->native);
    }
}

static OpenedFile openText(const QByteArray &bytes, const QString &extension = {}) {
    const QTemporaryDir folder;
    EXPECT_EQ(saveFiles(folder.filePath("file"), {{extension, bytes}}), "");
    return open(folder.filePath("file" + extension));
}

TEST(Opening, KeepsRowsApartAndWarnsOfWhatIsAmiss) {
    const auto nexus = [](const char *format, const char *matrix) {
        return QByteArray("#NEXUS\nbegin data; dimensions ntax=2 nchar=4; format ") + format + ";\nmatrix\n"
             + matrix + "\n;\nend;";
    };
    const auto arlequin = [](const char *profile, int size, const char *lines) {
        return QByteArray("[Profile]\nLocusSeparator=NONE\n") + profile
             + "\n[Data]\nSampleSize=" + QByteArray::number(size) + "\nSampleData={\n" + lines + "\n}";
    };
    const struct {
        QByteArray file;
        const char *rows;
        int warnings;
        const char *extension = "";
    } cases[] = {
        {nexus("interleave", "Alpha 01\nBeta 11\n\nBeta 00\nalpha 10"), "Alpha 0110 Beta 1100", 0},
        {nexus("", "Alpha 01\n10\nBeta\n1101"), "Alpha 0110 Beta 1101", 0},
        {nexus("", "Alpha 010\nBeta 1101"), "Alpha 010 Beta 1101", 1},
        {nexus("", "Alpha 01011\nBeta 1101"), "Alpha 01011 Beta 1101", 1},
        {nexus("", "Alpha 0101"), "Alpha 0101 2 ", 1},
        {nexus("", "Alpha 01\n01"), "Alpha 0101 2 ", 1},
        {nexus("", "Alpha 0000\nBeta 1111") + "begin taxa; taxlabels Beta Alpha; end;",
         "Alpha 0000 Beta 1111", 0},
        {">a\nACNT\n>fel\nNN\n", "a AC?T fel ??", 0},
        {">a\nACNT\n>b\nNL\n", "a ACNT b NL", 0},
        {">a\n0110\n>b\n1011\n", "a 0110 b 1011", 0},
        {nexus("", "Alpha ACNT\nBeta A-nR"), "Alpha AC?T Beta A-?R", 0}, // no gap is declared
        {nexus("", "Alpha ACNT\nBeta LKNV"), "Alpha ACNT Beta LKNV", 0},
        {"2 4\na ACNT\nb -cnr\n", "a AC?T b ?c?r", 0, ".phy"},
        {"2 4\na 01-1\nb 0NN0\n", "a 01-1 b 0NN0", 0, ".phy"},
        {arlequin("NbSamples=1", 2, "# first year\nh1 1 AC\nh2 1 AT"), "h1 0AC h2 0AT", 0},
        {arlequin("NbSamples=2", 2, "h1 1 AC\nh2 1 AT"), "h1 0AC h2 0AT", 1},
        {arlequin("", 1, "h1 1 AC\nh2 1 AT"), "h1 0AC 2 ", 1},
        {arlequin("", 3, "h1 1 AC\nh2 1 AT"), "h1 0AC h2 0AT", 1},
        {arlequin("", 3, "h1 1 AC\nh2 AT\nh3 1 AG"), "h1 0AC 2 ", 1},
        {arlequin("GenotypicData=1", 2, "h1 1 AC\nAG\nh2 1 AT"), "h1 0ACAG h2 0AT", 1},
        {arlequin("GenotypicData=1", 2, "h1 1 AC\nAG\nh2 1 A\nAT"), "h1 0ACAG h2 0AAT", 1},
        {arlequin("DataType=FREQUENCY", 40, "h1 0.25\nh2 0.75"), "h1 00.25 h2 00.75", 0},
        {"2 2\na AC\nb GT\n\n \n", "a AC b GT", 0, ".phy"},
        {"2 2\na AC\nb GT\nc TT\n", "a AC b GT", 1, ".phy"},
        {"3 2\na AC\nb GT\n\n", "a AC b GT", 1, ".phy"},
        {"2 2\na         ACC\nb         GTT\n", "a AC b GT", 1, ".phy"},
        {"LM=1\n1 2\nID=a\nVARIABLES=OrigNum=1\nLM=1\n3 4\nID=b", "a 12 b 34", 0},
        {"LM=1\n1 2\n5 6\nID=a\nLM=1\n3 4\nID=b", "a 12 b 34", 1},
        {"LM=2\n1 2\nID=a\nLM=2\n3 4\n5 6\nID=b", "a 12 b 3456", 1},
        {"LM=1\n1 2\nID=a\n3 4\nID=b\nLM=1\n5 6\nID=c", "a 12 c 56", 1},
        {"ID=a\nLM=1\n1 2\nID=b\n3 4\nID=c\nLM=1\n5 6\n", "a 12 c 56", 1},
        {"LM=1\n1 2\nID=a\nSCALE=2\nLM=1\n3 4\nID=b", "a 24 b 68", 1},
        {"LM=1\n2 2147483647\nID=a\nSCALE=2\nLM=1\n3 4\nID=b\nSCALE=2", "a 42147483647 b 68",
         0}, // as Darv writes a missing one
        {"LM=1\n1 2\nID=a\nLM=1\n3 4", "a 12 2 34", 1},
        {"LM=1\n1 2\nLM=1\n3 4", "1 12 2 34", 0}, // many leave out the last line's end
        {"1 2B 2 0\na 1 2\nb 3 4\nc 5 6\n", "a 12 b 34", 1, ".nts"},
        {"1 2B 2 0\na 1 2 9\nb 3 4\n", "a 12 b 34", 1, ".nts"},
        {"1 2L 2 0\na x b\n1 2\n3 4\n", "a 12 x 34", 1, ".nts"},
        {"1 3B 2 0\na 1 2\nb 3 4\n", "a 12 b 34", 1, ".nts"},
        {"#NEXUS\nbegin trees; end;", "1  2 ", 1},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.file.data());
        const OpenedFile file = openText(c.file, c.extension);
        QStringList rows;
        for (const QStringList &row : corner(file.state.sheet, 2, 6))
            rows << row.first() << row.mid(1).join("");
        EXPECT_EQ(rows.join(' '), c.rows);
        EXPECT_EQ(file.notices.size(), c.warnings);
    }
    for (const QByteArray &file : {nexus("transpose", "c 01"), nexus("nolabels", "0101"),
                                   nexus("labels=no", "0101"), QByteArray("PK\3\4\0\0x", 7)})
        EXPECT_THROW(openText(file), Unreadable) << file.data();
}

TEST(Opening, WarnsOfRascEventsWithoutDepthOrName) {
    const struct {
        const char *taxa, *depths, *warning;
    } cases[] = {
        {"x\ny", "\n0010.00,0020.00,", "Well W: no depth for 2 events, read as absent"},
        {"x\ny", "0010.00,", "Well W: no depth for 1 event, read as absent"},
        {"x\ny", "0010.00,0020.00,0030.00,", "Well W: more depths than events"},
        {"x", "0010.00,0020.00,", "Well W: no name in the dictionary for 1 event"},
        {"\nx\ny", "0010.00,0020.00,", "Well W: no name in the dictionary for 1 event"},
    };
    const QTemporaryDir folder;
    for (const auto &[taxa, depths, warning] : cases) {
        ASSERT_EQ(saveFiles(folder.filePath("x"),
                            {{".dat", "W\n   1   2-999\nLAST"},
                             {".dic", QByteArray(taxa) + "\nLAST"},
                             {".dep", QByteArray("DECIMAL DEPTH FILE\nW\nM\nAUTHOR\n") + depths + "\nLAST"}}),
                  "");
        QStringList warnings;
        for (const Notice &notice : open(folder.filePath("x.dat")).notices) warnings.append(notice.text);
        EXPECT_EQ(warnings, QStringList{warning});
    }
}

static Sheet imported(QStringView text, Delimiter delimiter, TableStart start = {},
                      QString *warnings = nullptr) {
    Notices notices;
    const Sheet sheet = readDelimited(text, delimiter, start, notices);
    if (warnings)
        for (const Notice &notice : notices) *warnings += notice.text;
    return sheet;
}

TEST(Opening, TakesCellsOutOfTheirQuotes) {
    const struct {
        const char *text;
        Delimiter delimiter;
        Rows cells;
    } tables[] = {
        {R"("","x","y"
"a","Oslo, N","1.5"
b,"5 in,2
c,"","a ""b"", c"
d,"a" or "b",")",
         Delimiter::Comma,
         {{"a", "Oslo, N", "1.5"},
          {"b", "\"5 in", "2"},
          {"c", "", "a \"b\", c"},
          {"d", "\"a\" or \"b\"", "\""}}},
        {"id,x,y\ns1,\"first\r\nsecond\",5\ns2,ok,7\n",
         Delimiter::Comma,
         {{"s1", "first second", "5"}, {"s2", "ok", "7"}}},
        // write.table(data.frame(x = c("say \"hi\" now", "a\tb\nc"), y = 1:2, row.names = c("Site 1", "s2")))
        {"\"x\" \"y\"\n\"Site 1\" \"say \\\"hi\\\" now\" 1\n\"s2\" \"a\tb\nc\" 2\n",
         Delimiter::Whitespace,
         {{"Site 1", "say \"hi\" now", "1"}, {"s2", "a b c", "2"}}},
        {"\"x\"\t\"y\"\n\"Site 1\"\t\"say \\\"hi\\\" now\"\t1\n\"s2\"\t\"a\tb\nc\"\t2\n",
         Delimiter::Tab,
         {{"Site 1", "say \"hi\" now", "1"}, {"s2", "a b c", "2"}}},
        // write.table(format(data.frame(x = c(93, 110), y = c("", "b"), row.names = c("s1", "s2"))))
        {"\"x\" \"y\"\n\"s1\" \" 93\" \"\"\n\"s2\" \"110\" \"b\"\n",
         Delimiter::Whitespace,
         {{"s1", " 93", ""}, {"s2", "110", "b"}}},
        {"id x y\na 5 Oslo\n\" 6 \"\n", Delimiter::Whitespace, {{"a", "5", "Oslo"}, {"\"", "6", "\""}}},
        {"\"id\", \"x\", \"y\"\n\"a\", \"Oslo, N\", 5\nb, \", \", 7\nc, \"5, 6\nd, 7, 8\"\n",
         Delimiter::Comma,
         {{"a", "Oslo, N", " 5"}, {"b", " \"", " \""}, {"c", " \"5", " 6"}, {"d", " 7", " 8\""}}},
        {"id\tx\ty\na\t5\"\tOslo\n\"\t6\"\t\"\n\"\t7\"\t\"\n",
         Delimiter::Tab,
         {{"a", "5\"", "Oslo"}, {"\"", "6\"", "\""}, {"\"", "7\"", "\""}}},
        {"id,x,y\na , \" , \"\n\" , \" , 7\nb,\" , \",7\n\" , 5 , 6\n\" , \"N, S\" , 8\n",
         Delimiter::Comma,
         {{"a", " \"", " \""},
          {"\"", " \"", " 7"},
          {"b", " , ", "7"},
          {"\"", " 5", " 6"},
          {"\"", "N, S", " 8"}}},
        {"id,x,y\na,5,Oslo\n\",6,\"\n\",7,\"\n",
         Delimiter::Comma,
         {{"a", "5", "Oslo"}, {"\"", "6", "\""}, {"\"", "7", "\""}}},
    };
    for (const auto &table : tables) {
        const Sheet sheet = imported(QString(table.text), table.delimiter);
        EXPECT_EQ(columnNames(sheet, 2), QStringList({"x", "y"})) << table.text;
        EXPECT_EQ(corner(sheet, static_cast<int>(table.cells.size()), 2), table.cells) << table.text;
    }
}

TEST(Opening, NamesTheFirstLineOfATableThatIsUneven) {
    const struct {
        const char *text;
        Delimiter delimiter;
        const char *line = "";
        TableStart start = {};
    } tables[] = {
        {"id,town,x\ns1,\"Oslo,\nN\",5\ns2,Oslo, N,5\ns3,Bergen, N,5\n", Delimiter::Comma,
         "line 4: s2,Oslo, N,5"},
        {"id,x,y,z\ns1,1\ns2,1,2,3,,\n", Delimiter::Comma},
        {"id x  y\ns1 1  2\n\ns2    3\n", Delimiter::Whitespace, "line 4: s2    3"},
        {"1 2 3\n4   6\n", Delimiter::Whitespace, "line 2: 4   6", {firstDataRow, firstDataColumn}},
        {"   x  y\ns1 1  2\ns2 3  4\n", Delimiter::Whitespace},
        {"s2,Bergen, N,7\ns1,Oslo,5\ns3,Oslo,5\n",
         Delimiter::Comma,
         "line 1: s2,Bergen, N,7",
         {firstDataRow, firstDataColumn}},
        {"s1,5\ns2,5,6\ns3,5,6,7\n", Delimiter::Comma, "", {firstDataRow, firstDataColumn}},
        {"id\tx\ty\ns1\t1\t2\ns2\t1\t2\tnew\n", Delimiter::Tab, "line 3: s2\t1\t2\tnew"},
    };
    for (const auto &table : tables) {
        QString warnings;
        imported(QString(table.text), table.delimiter, table.start, &warnings);
        EXPECT_TRUE(*table.line ? warnings.endsWith(table.line) : warnings.isEmpty())
            << table.text << warnings.toStdString();
    }
}

TEST(Opening, ReadsAWorksheetAlone) {
    // The formats are one for dates, "0.0 _D_M", which leaves the room of "DM" behind a number, one for times
    // and "[h]:mm". The cells hold the days 59 and 61, as Excel counts a 29 February 1900; 1234.5; 0; 1.5.
    const QByteArray sheet = QByteArray::fromHex(
        "0908 0400 0006 1000  1e04 0e00 a400 0900 00 302e305c205f445f4d  1e04 0b00 a500 0600 00 5b685d3a6d6d"
        "e000 0400 0000 0e00  e000 0400 0000 a400  e000 0400 0000 1400  e000 0400 0000 a500"
        "7e02 0a00 0100 0100 0000 ee000000  7e02 0a00 0100 0200 0000 f6000000"
        "7e02 0a00 0100 0300 0100 eb880700  7e02 0a00 0100 0400 0200 02000000"
        "7e02 0a00 0100 0500 0300 5b020000  0a00 0000");
    for (const int lost : {0, 4}) { // the end record
        const OpenedFile file = openText(sheet.chopped(lost), ".XLS");
        EXPECT_EQ(corner(file.state.sheet, 1, 5).first().mid(1),
                  QStringList({"1900-02-28", "1900-03-01", "1234.5", "00:00:00", "36:00:00"}));
        EXPECT_EQ(file.notices.size(), lost ? 1 : 0);
    }
}

TEST(Opening, LeavesTablesToTheImportWindow) {
    const QTemporaryDir folder;
    const struct {
        const char *name;
        QByteArray bytes;
    } tables[] = {{"numbers.txt", ".5 1.25\n.75 2\n"},
                  {"columns.txt", "...1 .id\n1 5\n"},
                  {"grains.txt", ">2 mm\t<2 mm\nS1\t12\t88\n"},
                  {"grains.csv", ">2 mm,<2 mm\r\nS1,12,88\r\n"},
                  {"percentages.txt", ">2mm <2mm\nS1 12.5 87.5\n"},
                  {"specimens.txt", "ID\tLM\tx\nLM 1\t5\t6\n"},
                  {"pictures.txt", "Image\tx\n1\t5\n"},
                  {"landmarks.txt", "LM\tx\n1\t5\n"},
                  {"dates.txt", "Datum\tSection\tx\nA\tN\t5\n"},
                  {"years.txt", "Datum,Section,x\n2020,1,5\n2021,2,6\n"},
                  {"dogs.phy", "2 9\nCanis l   ACGTACGT\nVulpes v  ACGTACGA\n"}, // they have eight bases
                  {"instrument.xls", QByteArray("\xFF\xFE\x61\0\t\0\x62\0\n\0", 10)}};
    for (const auto &[name, bytes] : tables) {
        ASSERT_EQ(saveFiles(folder.filePath(name), {{"", bytes}}), "");
        try {
            open(folder.filePath(name));
            ADD_FAILURE() << name;
        } catch (const Refused &reason) {
            EXPECT_EQ(reason.message, "") << name;
        }
    }
}

// As R's write.table writes chickwts and vegan's dune without the names of rows, of columns, or both.
TEST(Opening, ImportNamesEachSettingThatLosesData) {
    constexpr TableStart onlyColumnNames{nameRow, firstDataColumn};
    const struct {
        const char *table;
        TableStart start;
        bool rows, columns;
    } cases[] = {
        {"179\t\"horsebean\"\n160\t\"horsebean\"\n136\t\"horsebean\"\n", {}, true, true},
        {"179\t\"horsebean\"\n160\t\"horsebean\"\n", onlyColumnNames, false, true},
        {"\"1\"\t179\t\"horsebean\"\n\"2\"\t160\t\"horsebean\"\n", {}, false, true},
        {"\"weight\"\t\"feed\"\n179\t\"horsebean\"\n160\t\"horsebean\"\n", {}, true, false},
        {"\"horsebean\"\t179\n\"horsebean\"\t160\n\"horsebean\"\t136\n", {}, true, true},
        {"\"y\"\t\"ap\"\n\"y\"\t\"p\"\n\"n\"\t\"a\"\n\"y\"\t\"p\"\n", {}, true, false}, // bacteria
        {"1\t0\t0\t0\t3\n3\t0\t0\t2\t0\n3\t0\t0\t3\t0\n", {}, true, true},
        {"1\t0\t0\t0\t3\n3\t0\t0\t2\t0\n", onlyColumnNames, false, true},
        {"\"a\"\t1\t0\t0\n\"b\"\t3\t0\t2\n", {}, false, true},
        {"\"Arctic fox\"\t3.385\t44.5\n\"Owl monkey\"\t0.48\t15.5\n", {}, false, true}, // MASS's mammals
    };
    const QTemporaryDir folder;
    const QString path = folder.filePath("table");
    for (const auto &c : cases) {
        ASSERT_EQ(saveFiles(path, {{"", c.table}}), "");
        QString told;
        for (const Notice &notice : importFile(path, DocumentState(), Delimiter::Tab, c.start).notices)
            told += notice.text;
        EXPECT_EQ(told.contains("\"Rows contain\""), c.rows) << c.table << told.toStdString();
        EXPECT_EQ(told.contains("\"Columns contain\""), c.columns) << c.table << told.toStdString();
    }
}

TEST(Opening, ImportTellsOfDataAmongTheNames) {
    const auto messageOf = [](const QByteArray &bytes, TableStart start = {}) {
        const QTemporaryDir folder;
        const QString path = folder.filePath("table");
        EXPECT_EQ(saveFiles(path, {{"", bytes}}), "");
        try {
            const Notices notices = importFile(path, DocumentState(), likelyDelimiter(path), start).notices;
            return notices.isEmpty() ? QString() : notices.first().text;
        } catch (const Unreadable &problem) {
            return problem.message;
        }
    };
    const struct {
        const char *table, *message;
    } cases[] = {
        {"speed,dist\n4,2\n4,10\n", "speed became the names"}, // R's cars
        {"Depth\tPinus\n10\t5\n20\t6\n", "Depth became the names"},
        {"Rock\tSiO2\nbasalt\t49\nbasalt\t51\n", "Rock became the names"},
        {",SiO2\nbasalt,49\nbasalt,51\n", "The first column became the names"},
        {"A\t5.1\t1.4\t3.5\twet\nB\t4.9\t1.5\t3\tdry\n", "The first line became the names of the columns"},
        {"Taxon\t0.5\t1\t2.5\nPinus\t5\t6\t7\nBetula\t4\t3\t2\n", ""}, // depths
        {"Taxon\t18\t15\t24\nPinus\t5\t6\t7\nBetula\t4\t3\t2\n", ""},  // numbered plots
        {"Site\tPinus\nA\t5\nB\t6\n", ""},
        {"No.\tPinus\n1\t5\n2\t6\n", ""},
        {"\"\",\"x\"\n\"7\",5\n\"9\",6\n", ""}, // some of a data frame's rows, as R writes them
        {"\"x\"\t\"y\"\n\"7\"\t5\t1\n\"9\"\t6\t2\n", ""},
        {"a;b\n1,5;2\n", "No data were found in the file. Semicolons are not read"},
        {"a b\n1 2\n", "No data were found in the file. Try another separator"},
        {"a\tb\n", "No data were found in the file"},
        {"Rock;Colour\nbasalt;black\n", "No data were found in the file. Semicolons are not read"},
        {"a b\nX 1 2\nY 3 4\n", "No data were found in the file. Try another separator"},
        {"\"x\"\n\"1\" 3\n\"2\" 4\n", "No data were found in the file. Try another separator"},
        {"\"x\" \"g\"\n\"1\" 3 \"a\"\n\"2\" 4 \"b\"\n",
         "No data were found in the file. Try another separator"},
        {"Length, mm\n2.5\n3.7\n", "No data were found in the file. Try another separator"},
        {"2.5\n3.7\n",
         "No data were found in the file. Try another separator or, for a single column, \"Only data cells\" under "
         "\"Rows contain\" and \"Columns contain\""},
        {"A\t5.1\nB\t4.9\n", "The first line became the names of the columns"},
        {"Site\t1998\nA\t5\nB\t6\n", ""},
        {"Rainfall\nMonth Oslo Rome\nJan 49 67\nJan 49 70\n",
         "No data were found in the file. Try another separator"},
        {"Rainfall\nMonth mm\nJan 49\nJan 67\n", "No data were found in the file. Try another separator"},
        {"Rainfall\nmm\nOslo 49\nNew York 67\n", "No data were found in the file. Try another separator"},
        {"Rainfall\nMonth,Oslo,Rome\nJan,49,67\n", "No data were found in the file. Try another separator"},
        {"Rainfall\nMonth;Oslo;Rome\nJan;49;67\n", "No data were found in the file. Semicolons are not read"},
        {"count\nPinus 5\nBetula NA\n", "No data were found in the file. Try another separator"},
        {"x\nNew Guinea 306\nNew Britain 15\n", "No data were found in the file. Try another separator"},
        {"Facies\nsand\nmud\nsand\n", "No data were found in the file. Try another separator"},
        {"Length\n2,5\n2,7\n", "No data were found in the file. Try another separator"},
        {"Site; plot,Pinus\nA,5\nB,6\n", ""},
    };
    for (const auto &[table, message] : cases) {
        const QString shown = messageOf(table);
        EXPECT_TRUE(*message ? shown.startsWith(message) : shown.isEmpty()) << table << shown.toStdString();
    }
    EXPECT_EQ(messageOf("speed,dist\n4,2\n4,10\n", {nameRow, firstDataColumn}), "");
    for (const char *numbers : {"2.5\n3.7\n4.1\n", "25\n37\n41\n"})
        EXPECT_TRUE(
            messageOf(numbers, {nameRow, firstDataColumn}).startsWith("The first line became the names"))
            << numbers;
    for (const char *names :
         {"Species\nTurdus merula\n\nParus major\n", "Specimen\nPMO 101\nPMO 102\n",
          "Layer\nBed 12\nMarker 3\nTop\n", "Specimen\nHolotype\nPMO 101\nPMO 102\n",
          "Car\nMazda RX4\nMazda RX4 Wag\nDatsun 710\nValiant\n", "Species\nAcer rubrum\nAcer sp. 2\n",
          "Taxon name\nTurdus merula Linnaeus, 1758\nParus major Linnaeus, 1758\n"})
        EXPECT_EQ(messageOf(names), "No data were found in the file") << names;
}

TEST(Opening, TellsDecimalCommasFromSeparators) {
    const struct {
        const char *text;
        Delimiter delimiter, onGermanDesktop;
    } tables[] = {
        {"2,5\n3,7\n4,1\n", Delimiter::Comma, Delimiter::Tab},
        {"Length, mm\n2,5\n3\n\n4,1\n", Delimiter::Comma, Delimiter::Tab},
        {"Length, mm\n25\n37\n", Delimiter::Tab, Delimiter::Tab},
        {"speed,dist\n4,2\n4,10\n", Delimiter::Comma, Delimiter::Comma},
        {"\"Length, mm\",\"Width, mm\"\n4,2\n4,10\n", Delimiter::Comma, Delimiter::Comma},
        {"A,5\nB,6\n", Delimiter::Comma, Delimiter::Comma},
        {"1,2,3\n4,5,6\n", Delimiter::Comma, Delimiter::Comma},
        {"Length, mm;Width, mm\n2,5;3,1\n", Delimiter::Tab, Delimiter::Tab},
        {"id,tags\n1,a;b\n2,c;d\n", Delimiter::Comma, Delimiter::Comma},
    };
    for (const auto &[text, delimiter, onGermanDesktop] : tables) {
        EXPECT_EQ(delimiterOf(QString(text)), delimiter) << text;
        QLocale::setDefault(QLocale::German);
        EXPECT_EQ(delimiterOf(QString(text)), onGermanDesktop) << text;
        QLocale::setDefault(QLocale::c());
    }
}

TEST(Opening, PutsColumnNamesAboveTheirData) {
    const struct {
        const char *text;
        Delimiter delimiter;
        TableStart start = {};
    } tables[] = {
        {"length\twidth\nx\t1\t\ny\t3\t4\n\n", Delimiter::Tab}, // as R writes it
        {"\"length\"\t\"width\"\t\"note\"\n\"x\"\t1\t2\t\n\"y\"\t3\t4\t\n", Delimiter::Tab},
        {"name\tlength\twidth\nx\t1\t\ny\t3\t4\n", Delimiter::Tab},
        {"name\tlength\twidth\t\nx\t1\t\tnew\ny\t3\t4\told\n", Delimiter::Tab},
        {"name,length,width\nx,1,2,\ny,3,4,\n", Delimiter::Comma},
        {"name,length,width,\nx,1,2,, \ny,3,,,\n", Delimiter::Comma},
        {"length,width\nx,1,2,\ny,3,4,\n", Delimiter::Comma},
        {"length,width,\nx,1,2,\ny,3,4,\n", Delimiter::Comma},
        {"   length width\nx      1     2\ny      3     4\n", Delimiter::Whitespace},
        {"-  -\nlength width\nRed Dot x 1 2\n", Delimiter::Whitespace, {typeRow, colorColumn}},
    };
    for (const auto &table : tables)
        EXPECT_EQ(columnNames(imported(QString(table.text), table.delimiter, table.start), 2),
                  QStringList({"length", "width"}))
            << table.text;
}

static Sheet sheetOf(const Rows &rows, const QStringList &names) {
    Sheet sheet;
    for (int k = 0; k < names.size(); ++k) sheet.setCell(nameRow, firstDataColumn + k, names[k]);
    makeRoom(sheet, rows.size(), rows.first().size() - 1);
    for (int i = 0; i < rows.size(); ++i)
        for (int k = 0; k < rows[i].size(); ++k)
            sheet.setCell(firstDataRow + i, rowNameColumn + k, rows[i][k]);
    return sheet;
}

static const SaveFormat &format(const QString &filter) {
    for (const SaveFormat &format : saveFormats())
        if (filter == format.filter) return format;
    throw filter;
}

static OpenedFile reopened(const char *filter, const Sheet &sheet) {
    const QTemporaryDir folder;
    DocumentState state;
    state.sheet = sheet;
    const auto files =
        format(filter).write(state, Selection::cells(1, 1, sheet.rowCount() - 1, sheet.columnCount() - 1));
    EXPECT_EQ(saveFiles(folder.filePath("x"), files), "");
    const QString extension = files.size() > 1 ? ".dat" : files.first().extension;
    return open(folder.filePath("x" + extension));
}

static Sheet savedAndOpened(const char *filter, const Sheet &sheet) {
    return reopened(filter, sheet).state.sheet;
}

TEST(Opening, TakesVeryLongTables) {
    const QString text = "n\tx\n" + QString("1\t7\n").repeated(700'000);
    EXPECT_EQ(imported(text, Delimiter::Tab).cell(700'002, firstDataColumn), "7");
}

TEST(Opening, NamesColumnsWhoseLowestNumbersMayMeanUnknownValues) {
    const Rows rows{{"a", "41", "-99", "-99", "-999", "-999"},
                    {"b", "-999.0", "-104.5", "-5", "-999", "x"},
                    {"c", "?", "-9.99E2", "7", "-999", ""}};
    for (const char *filter : {"DARV (*.dat)", "Excel (*.xls)"}) {
        const Notices notices =
            reopened(filter, sheetOf(rows, {"Ozone", "Temp", "Change", "Longitude", "Note"})).notices;
        ASSERT_EQ(notices.size(), 1) << filter;
        EXPECT_TRUE(
            notices.first().text.startsWith("The lowest numbers in the columns Ozone and Temp are -999"))
            << notices.first().text.toStdString();
    }
}

TEST(Saving, GivesBackWhatWasWritten) {
    const Rows numbers{{"a b", "1.5", "-2", "300", "1E-20"}, {"it's", "0.25", "7", "", "12345678.9"}};
    const Rows characters{{"Homo sapiens", "A", "C", "G", "T"}, {"it's", "?", "-", "0", "A"}};
    const Rows depths{{"Well_A", "100.5", "0", "100.5", "9999.99"}, {"B", "0", "0.01", "7", "7"}};
    const QStringList names{"first", "second one", "third", "4"};
    const auto with = [](Rows rows, std::initializer_list<std::pair<const char *, const char *>> changes) {
        for (QStringList &row : rows)
            for (const auto &[before, after] : changes)
                row.replaceInStrings(QRegularExpression(before), after);
        return rows;
    };
    const struct {
        const char *filter;
        Rows rows, back;
    } cases[] = {
        {"DARV (*.dat)", numbers, numbers},
        {"Excel (*.xls)", numbers, numbers},
        {"Excel (*.xls)", with(numbers, {{"^1.5$", " 1.5 "}}), numbers}, // or Excel takes it for a text
        {"Excel (*.xls)", characters, characters},
        {"Nexus (*.nex)", characters, characters},
        {"FASTA (*.fas)", characters, with(characters, {{"^-$", "?"}})},
        {"TPS (*.tps)", numbers, with(numbers, {{" ", "_"}, {"^$", "2147483647"}})},
        {"NTSYS (*.nts)", numbers, with(numbers, {{" ", "_"}, {"'", "_"}, {"^$", "?"}})},
        {"RASC (*.dic)", depths, depths},
    };
    for (const auto &expected : cases) {
        SCOPED_TRACE(expected.filter);
        EXPECT_EQ(corner(savedAndOpened(expected.filter, sheetOf(expected.rows, names)), 2, 4),
                  expected.back);
    }
}

TEST(Saving, GroupsAreNoCharactersOrTaxa) {
    Sheet sheet = sheetOf({{"a", "1", "0", "1"}, {"b", "2", "1", "0"}}, {"Site", "x", "y"});
    sheet.setCell(typeRow, firstDataColumn, "Group");
    for (const char *filter : {"Nexus (*.nex)", "FASTA (*.fas)", "RASC (*.dic)"})
        EXPECT_EQ(corner(savedAndOpened(filter, sheet), 2, 2), (Rows{{"a", "0", "1"}, {"b", "1", "0"}}))
            << filter;
}

TEST(Saving, NativeFileIsOnlyThatWhateverItsColumnsAreCalled) {
    for (const char *name : {"Datum", "ID", "#NEXUS", "LAST"})
        EXPECT_EQ(savedAndOpened("DARV (*.dat)", sheetOf({{"a", "1"}}, {name})).columnName(firstDataColumn),
                  name);
}

TEST(Saving, WorkbookHoldsTheAttributesAndManyTexts) {
    Sheet sheet(2000, 30);
    for (int row = firstDataRow; row < sheet.rowCount(); ++row) {
        sheet.setCell(row, 4, QString("Ærø \u6f22 %1").arg(row).repeated(row % 50));
        sheet.setCell(row, 5, "007");
        sheet.setCell(row, 33, QString::number(row));
    }
    sheet.setCell(10, 4, QString(30000, u'é'));
    sheet.setCell(typeRow, 4, "String");
    sheet.setCell(typeRow, 5, "Group");
    sheet.setCell(7, colorColumn, "Red");
    const Sheet back = savedAndOpened("Excel (*.xls)", sheet);
    EXPECT_TRUE(back == sheet);
}

TEST(Saving, TablesEndWithTheLastDataOrNameOfTheUsers) {
    DocumentState state;
    state.sheet = imported(u"n,x,y\na,1,2\nb,3,4\n\n", Delimiter::Comma);
    const auto written = [&](const char *filter) { return format(filter).write(state, {}).first().bytes; };
    for (const int size : {2, 3}) {
        const int cells = (size + 2) * (size + 3);
        EXPECT_EQ(decodeText(written("Text (*.txt)")).count(u'\n'), size + 2);
        EXPECT_EQ(decodeText(written("Text (*.txt)")).section(u'\r', 0, 0).count(u'-'), size);
        EXPECT_EQ(written("Rich text (*.rtf)").count("\\cellx"), cells);
        EXPECT_EQ(std::ranges::max(openWorkbook(written("Excel (*.xls)")).cells, {}, &Workbook::Cell::column)
                      .column,
                  size + 2);
        state.sheet.setCell(dataRow(3), rowNameColumn, "barren");
        state.sheet.setCell(nameRow, dataColumn(3), "SD");
    }
}

TEST(Saving, RefusesWhatTheFormatCannotHold) {
    const struct {
        const char *filter;
        Rows rows;
    } cases[] = {
        {"Nexus (*.nex)", {{"a", ""}}},
        {"Nexus (*.nex)", {{"a", "12"}}},
        {"Nexus (*.nex)", {{"a", ";"}}},
        {"Nexus (*.nex)", {{"a", "(A"}}},
        {"FASTA (*.fas)", {{"a", ""}}},
        {"FASTA (*.fas)", {{"a", "(AG)"}}},
        {"RASC (*.dic)", {{"a", "1", ""}, {"b", "1", "1"}}},
        {"RASC (*.dic)", {{"a", "10000"}}},
        {"RASC (*.dic)", {{"LAST", "1"}}},
        {"TPS (*.tps)", {{"a", "1"}}},
        {"TPS (*.tps)", {{"a", "250", "1", "2"}}},
        {"NTSYS (*.nts)", {{"a", "x"}}},
    };
    for (const auto &refused : cases)
        EXPECT_THROW(savedAndOpened(refused.filter, sheetOf(refused.rows, {})), Unwritable)
            << refused.filter << ' ' << refused.rows.first().last().toStdString();
    EXPECT_THROW(savedAndOpened("Excel (*.xls)", sheetOf({QStringList(300, "1")}, {})), Unwritable);
    DocumentState state; // nothing has been selected yet
    state.sheet = sheetOf({{"a", "1", "2"}}, {});
    EXPECT_THROW(format("NTSYS (*.nts)").write(state, Selection()), Unwritable);
}

TEST(Saving, FailureKeepsTheOldFile) {
    const QTemporaryDir folder;
    const QString base = folder.filePath("x");
    ASSERT_EQ(saveFiles(base, {{".dat", "old"}}), "");
    ASSERT_TRUE(QDir().mkdir(base + ".dep")); // can't be replaced by a file
    EXPECT_NE(saveFiles(base, {{".dat", "new"}, {".dep", "new"}}), "");
    QFile file(base + ".dat");
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    EXPECT_EQ(file.readAll(), "old");
}

// Opening ends in one of its three ways, and soon, whatever is wrong with the file.
TEST(Opening, EndsWithDamagedFiles) {
    const QTemporaryDir folder;
    const auto tryToOpen = [&](const QString &name, const QByteArray &bytes) -> std::optional<QStringList> {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
        file.close();
        try {
            const OpenedFile opened = open(file.fileName());
            EXPECT_GT(opened.state.sheet.rowCount(), firstDataRow);
            QStringList notices;
            for (const Notice &notice : opened.notices) notices.append(notice.text);
            return notices;
        } catch (const Refused &) {
        } catch (const Unreadable &problem) {
            EXPECT_NE(problem.message, "");
        }
        return std::nullopt;
    };
    const QDir sampleFolder(samples);
    ASSERT_FALSE(sampleFolder.entryList(QDir::Files).isEmpty());
    for (const QString &name : sampleFolder.entryList(QDir::Files))
        QFile::copy(samples + name, folder.filePath(name));
    for (const QString &name : sampleFolder.entryList(QDir::Files)) {
        SCOPED_TRACE(name.toStdString());
        QFile file(samples + name);
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        const QByteArray whole = file.readAll();
        ASSERT_FALSE(whole.isEmpty());
        const qsizetype step = 1 + whole.size() / 1000;
        for (qsizetype size = 0; size <= whole.size(); size += step) tryToOpen(name, whole.left(size));

        const auto notices = tryToOpen(name, whole);
        static const QRegularExpression number("\\d+");
        const QString text = QString::fromLatin1(whole);
        for (auto match = number.globalMatch(text); match.hasNext();) {
            const QRegularExpressionMatch count = match.next();
            if (notices && count.capturedLength() > 1 && match.hasNext()) { // the last may end the file
                const qsizetype inNumber = count.capturedStart() + 1;
                EXPECT_NE(tryToOpen(name, whole.left(inNumber)), notices) << "cut off after " << inNumber;
            }
            for (const char *wrong : {"-1", "0", "2000000000"})
                tryToOpen(
                    name,
                    QString(text).replace(count.capturedStart(), count.capturedLength(), wrong).toLatin1());
        }
        tryToOpen(name, whole);
    }
}

TEST(Opening, KnowsAllEncodingsAndLineEnds) {
    const QStringList lines{"é", "", "€"};
    const struct {
        const char *bytes;
        int size;
    } texts[] = {{"\xC3\xA9\r\n\r\n\xE2\x82\xAC", 9},
                 {"\xEF\xBB\xBF\xC3\xA9\n\n\xE2\x82\xAC\n", 11},
                 {"\xE9\r\r\x80\r", 5},
                 {"\xE9\r\r\n\x80", 5},
                 {"\xE9\r\n\r\n\x80\r\n\x1A", 9},
                 {"\xFF\xFE\xE9\0\n\0\n\0\xAC\x20", 10},
                 {"\n\xE9", 2}};
    for (const auto &[bytes, size] : texts) {
        const QString text = decodeText(QByteArray(bytes, size));
        QStringList found;
        for (const QStringView line : splitLines(text)) found.append(line.toString());
        EXPECT_EQ(found, size == 2 ? QStringList({"", "é"}) : lines) << bytes;
    }
    EXPECT_TRUE(decodeText("\xC3\xA9\xE2\x82").startsWith("é")); // cut off within "€"
}
