// A libFuzzer program for one reader, named FUZZED_READER when it is built. See the "fuzz" part of
// CMakeLists.txt.
#include "formats/arlequin.h"
#include "formats/datum.h"
#include "formats/delimited.h"
#include "formats/fasta.h"
#include "formats/native.h"
#include "formats/nexus.h"
#include "formats/ntsys.h"
#include "formats/oldnative.h"
#include "formats/phylip.h"
#include "formats/rasc.h"
#include "formats/reading.h"
#include "formats/tps.h"
#include "formats/workbook.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <string>

// Shared by the readers and emptied after each input, else it would grow for as long as the fuzzer
// runs.
static Notices notices;

// Brings readers with different parameters to one signature, raw bytes in and the result dropped.
// The text formats are decoded first; "native" and "workbook" get the bytes as they are.
static const std::map<std::string, std::function<void(const QByteArray &)>> readers{
    {"arlequin", [](const QByteArray &bytes) { readArlequin(decodeText(bytes), notices); }},
    {"datum", [](const QByteArray &bytes) { readDatum(decodeText(bytes), notices); }},
    {"delimited",
     [](const QByteArray &bytes) {
         readDelimited(decodeText(bytes), Delimiter::Whitespace, TableStart(), notices);
     }},
    {"fasta", [](const QByteArray &bytes) { readFasta(decodeText(bytes)); }},
    {"native", [](const QByteArray &bytes) { readNative(bytes, DocumentState(), notices); }},
    {"nexus", [](const QByteArray &bytes) { readNexus(decodeText(bytes), notices); }},
    {"ntsys", [](const QByteArray &bytes) { readNtsys(decodeText(bytes), notices); }},
    {"oldnative", [](const QByteArray &bytes) { readOldNative(decodeText(bytes), notices); }},
    {"phylip", [](const QByteArray &bytes) { readPhylip(decodeText(bytes), notices); }},
    {"rasc",
     [](const QByteArray &bytes) { // the three files behind each other, between form feeds
         // value() gives an empty array for a part that isn't there, so an input without form
         // feeds is a first file and two empty ones. Parts after the third are ignored.
         const QList<QByteArray> files = bytes.split('\f');
         readRasc(decodeText(files.value(0)), decodeText(files.value(1)), decodeText(files.value(2)),
                  notices);
     }},
    {"tps", [](const QByteArray &bytes) { readTps(decodeText(bytes), notices); }},
    {"workbook", [](const QByteArray &bytes) { readWorkbook(openWorkbook(bytes), TableStart()); }},
};

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t *data, std::size_t size) {
    // Looked up once, at the first input. A name that isn't in the map makes at() throw outside
    // the try block, which ends the program at once.
    static const auto &read = readers.at(FUZZED_READER);
    try {
        // The bytes are copied, as libFuzzer owns `data`. Refused and Unreadable are the readers'
        // regular ways to turn an input down; any other exception leaves the function and counts
        // as a crash.
        read(QByteArray(reinterpret_cast<const char *>(data), static_cast<qsizetype>(size)));
    } catch (const Refused &) {
    } catch (const Unreadable &) {}
    // After the handlers, so that it also runs for inputs that were turned down.
    notices.clear();
    return 0;
}
