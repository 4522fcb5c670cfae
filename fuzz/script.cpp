// A libFuzzer program for scripts. They are compiled but not run, as they may write files.
#include "document/decodetext.h"
#include "scripting/engine/compiler.h"
#include "scripting/engine/parser.h"
#include "scripting/library/tables.h"

#include <cstddef>
#include <cstdint>

using namespace scripting;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t *data, std::size_t size) {
    static const Library library = standardLibrary();
    const QByteArray bytes(reinterpret_cast<const char *>(data), static_cast<qsizetype>(size));
    try {
        compile(parse(decodeText(bytes), library), library);
    } catch (const Error &) {}
    return 0;
}
