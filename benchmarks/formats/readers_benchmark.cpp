// Every reader of other formats on files of 0.1 and 1 MB: the bytes per second stay about the same when a
// reader is linear.
#include "formats/arlequin.h"
#include "formats/datum.h"
#include "formats/delimited.h"
#include "formats/fasta.h"
#include "formats/nexus.h"
#include "formats/ntsys.h"
#include "formats/oldnative.h"
#include "formats/phylip.h"
#include "formats/rasc.h"
#include "formats/tps.h"
#include "formats/workbook.h"

#include <benchmark/benchmark.h>

static constexpr int width = 100;

// Repeats a line that brings its own line break. The whole text is built before the timing starts.
static QString lines(qint64 count, const QString &line) {
    return line.repeated(static_cast<qsizetype>(count));
}

template <class Content, class Read>
static void run(benchmark::State &state, const Content &file, Read read) {
    // Readers that report notices and those that take the file alone go through the same loop; the
    // choice is made at compile time. Notices are new in each iteration, so they don't pile up.
    for (auto _ : state) {
        Notices notices;
        if constexpr (std::is_invocable_v<Read, Content, Notices &>)
            benchmark::DoNotOptimize(read(file, notices));
        else
            benchmark::DoNotOptimize(read(file));
    }
    // The texts are plain ASCII, so a character counts as one byte. The workbook is a byte array
    // and gives its real size.
    state.SetBytesProcessed(state.iterations() * file.size());
}

// A line of letters has 100 characters, but a line of numbers has 100 numbers and so 300
// characters. Files of numbers are therefore about three times as large as the argument says.
static const QString letters = QString("ACGT").repeated(width / 4), numbers = QString("12 ").repeated(width);

static void nexus(benchmark::State &state) {
    // An argument of 100,000 gives 1,000 taxa. The header has to state the same counts as the
    // matrix below it.
    const qint64 taxa = state.range(0) / width;
    run(state,
        QString("#NEXUS begin data; dimensions ntax=%1 nchar=%2; matrix\n").arg(taxa).arg(width)
            + lines(taxa, "name " + letters + "\n") + "; end;",
        readNexus);
}
static void longNexus(benchmark::State &state) {
    // Two taxa with long sequences: 5,000 letters each for an argument of 100,000. This shows the
    // cost of length, where nexus shows that of many taxa.
    const qint64 length = state.range(0) / 20;
    run(state,
        QString("#NEXUS begin data; dimensions ntax=2 nchar=%1; matrix\n").arg(length)
            + lines(2, "name " + lines(length, "A") + "\n") + "; end;",
        readNexus);
}
static void fasta(benchmark::State &state) {
    run(state, lines(state.range(0) / width, ">name\n" + letters + "\n"), readFasta);
}
static void longFasta(benchmark::State &state) {
    // A single record over many lines: 100,000 / 20 / 100 = 50 lines, or 5,000 letters.
    run(state, ">name\n" + lines(state.range(0) / 20 / width, letters + "\n"), readFasta);
}
static void phylip(benchmark::State &state) {
    const qint64 taxa = state.range(0) / width;
    // The name is padded to ten characters, the fixed width of names in strict PHYLIP files.
    run(state, QString("%1 %2\n").arg(taxa).arg(width) + lines(taxa, "name      " + letters + "\n"),
        readPhylip);
}
static void tps(benchmark::State &state) {
    // LM is 50 because the 100 numbers on the next line are 50 pairs of x and y.
    run(state, lines(state.range(0) / width, QString("LM=%1\n%2\nID=1\n").arg(width / 2).arg(numbers)),
        readTps);
}
static void ntsys(benchmark::State &state) {
    const qint64 rows = state.range(0) / width;
    run(state, QString("1 %1 %2 0\n").arg(rows).arg(width) + lines(rows, numbers + "\n"), readNtsys);
}
static void datum(benchmark::State &state) {
    QString text = "DATUM ";
    // The sections are numbered, so their names all differ.
    for (qint64 i = 0; i < state.range(0) / width; ++i)
        text += QString("SECTION s%1 from 1 to 10 a 1 5 b 2 7 ").arg(i);
    run(state, text, readDatum);
}
static void rasc(benchmark::State &state) {
    QString data, depths = "DECIMAL DEPTH FILE\n";
    // Both texts name the same wells, W0, W1 and so on, 10,000 of them for an argument of 100,000.
    // The bytes per second count the data alone, as the depths reach the reader through the
    // capture.
    for (qint64 i = 0; i < state.range(0) / 10; ++i) {
        data += QString("W%1\n   1   2-999\n").arg(i);
        depths += QString("W%1\nM\nA\n0001.00,0002.00,\n").arg(i);
    }
    run(state, data + "LAST\n", [&](const QString &text, Notices &notices) {
        return readRasc(text, u"One\nTwo\nLAST\n", depths, notices);
    });
}
static void arlequin(benchmark::State &state) {
    const qint64 size = state.range(0) / width;
    run(state,
        QString("[Profile]\nLocusSeparator=NONE\n[Data]\n[[Samples]]\nSampleSize=%1\nSampleData={\n")
                .arg(size)
            + lines(size, "id 1 " + letters + "\n") + "}\n",
        readArlequin);
}
static void oldNative(benchmark::State &state) {
    run(state, ". a b\n" + lines(state.range(0) / width, "name " + numbers + "\n"), readOldNative);
}
static void delimited(benchmark::State &state) {
    run(state, lines(state.range(0) / width, numbers + "\n"), [](const QString &text, Notices &notices) {
        return readDelimited(text, Delimiter::Whitespace, TableStart(), notices);
    });
}

static void workbook(benchmark::State &state) { // of numbers and texts
    // An argument of 100,000 gives 1,250 rows.
    Sheet sheet(static_cast<int>(state.range(0) / 80), 2);
    for (int row = firstDataRow; row < sheet.rowCount(); ++row)
        for (const int column : {4, 5}) sheet.setCell(row, column, QString::number(row));
    // Both columns hold the same digits, but the type makes the second one text, so that numbers
    // and strings are both read.
    sheet.setCell(typeRow, 5, "String");
    run(state, writeWorkbook(sheet),
        [](const QByteArray &bytes) { return readWorkbook(openWorkbook(bytes), TableStart()); });
}

static void sizes(benchmark::internal::Benchmark *reader) {
    // The sizes are ten times apart, so a linear reader takes about ten times as long on the
    // second.
    reader->Arg(100'000)->Arg(1'000'000)->Unit(benchmark::kMillisecond);
}
BENCHMARK(nexus)->Apply(sizes);
BENCHMARK(longNexus)->Apply(sizes);
BENCHMARK(fasta)->Apply(sizes);
BENCHMARK(longFasta)->Apply(sizes);
BENCHMARK(phylip)->Apply(sizes);
BENCHMARK(tps)->Apply(sizes);
BENCHMARK(ntsys)->Apply(sizes);
BENCHMARK(datum)->Apply(sizes);
BENCHMARK(rasc)->Apply(sizes);
BENCHMARK(arlequin)->Apply(sizes);
BENCHMARK(oldNative)->Apply(sizes);
BENCHMARK(delimited)->Apply(sizes);
BENCHMARK(workbook)->Apply(sizes);
