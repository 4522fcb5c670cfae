/*
 * Builds the library of built-in names by running one table function per subject on an empty
 * Library. The types are entered with a value that all names in one call share, so Byte and Int64
 * both get integer 0.
 */
#include "scripting/library/tables.h"

namespace scripting {

namespace {

void addTypes(Library &library) {
    library.addTypes(
        {"Integer", "Int64", "LongInt", "SmallInt", "ShortInt", "Cardinal", "LongWord", "Word", "Byte"}, 0);
    library.addTypes({"Double", "Real", "Single", "Extended", "Currency", "TDateTime"}, 0.0);
    library.addTypes({"String", "AnsiString", "WideString", "UnicodeString", "Char"}, QString());
    library.addTypes({"Boolean"}, false);
    library.addTypes({"TextFile", "Text"}, Value::file({}));
    library.addTypes({"Variant"}, {});
    library.addConstants({{"True", true}, {"False", false}});
}

} // namespace

Library standardLibrary() {
    Library library;
    for (const auto add :
         {addTypes, addTime, addMathematics, addTexts, addFiles, addArrays, addStatistics, addMatrices})
        add(library);
    return library;
}

} // namespace scripting
