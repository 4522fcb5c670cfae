#include "formats/saving.h"

#include "document/handover.h"
#include "formats/fasta.h"
#include "formats/native.h"
#include "formats/nexus.h"
#include "formats/ntsys.h"
#include "formats/rasc.h"
#include "formats/textexport.h"
#include "formats/tps.h"
#include "formats/workbook.h"

static Tmyarray selected(const DocumentState &state, const Selection &selection, ColumnUse use = {}) {
    if (selection.isOneCell()) // as in a file just opened
        throw Unwritable{"Only one cell is selected. Select all that the file shall hold"};
    QString message;
    auto data = getarray(state.sheet, selection, use, message);
    if (!data) throw Unwritable{message};
    return std::move(*data);
}

// Their labels are neither characters nor taxa.
static Sheet withoutGroups(Sheet sheet) {
    QList<int> others;
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        if (sheet.type(column) != "Group") others.append(column);
    sheet.arrangeColumns(others);
    return sheet;
}

static bool always(const DocumentState &) { return true; }
static bool never(const DocumentState &) { return false; }
static bool withoutChart(const DocumentState &state) { return state.chart.panels.isEmpty(); }

const QList<SaveFormat> &saveFormats() {
    using State = const DocumentState &;
    using Selected = const Selection &;
    using Files = QList<OutputFile>;
    static const QList<SaveFormat> formats{
        {"DARV (*.dat)", ".dat", always,
         [](State state, Selected) {
             return Files{{".dat", writeNative(state)}};
         }},
        {"Text (*.txt)", ".txt", never,
         [](State state, Selected) {
             return Files{{".txt", writeText(state.sheet)}};
         }},
        {"Excel (*.xls)", ".xls", withoutChart,
         [](State state, Selected) {
             return Files{{".xls", writeWorkbook(state.sheet)}};
         }},
        {"Nexus (*.nex)", ".nex", never,
         [](State state, Selected) {
             return Files{{".nex", writeNexus(withoutGroups(state.sheet))}};
         }},
        {"TPS (*.tps)", ".tps", never,
         [](State state, Selected selection) {
             return Files{{".tps", writeTps(selected(state, selection, byPlace))}};
         }},
        {"NTSYS (*.nts)", ".nts", never,
         [](State state, Selected selection) {
             return Files{{".nts", writeNtsys(selected(state, selection))}};
         }},
        {"FASTA (*.fas)", ".fas", never,
         [](State state, Selected) {
             return Files{{".fas", writeFasta(withoutGroups(state.sheet))}};
         }},
        {"Rich text (*.rtf)", ".rtf", never,
         [](State state, Selected) {
             return Files{{".rtf", writeRichText(state.sheet)}};
         }},
        {"RASC (*.dic)", "", never,
         [](State state, Selected) {
             const RascFiles files = writeRasc(withoutGroups(state.sheet));
             return Files{{".dic", files.dictionary}, {".dat", files.data}, {".dep", files.depths}};
         }},
    };
    return formats;
}
