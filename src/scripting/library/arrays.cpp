/*
 * Gives scripts their arrays: creating them, asking for their bounds and taking out a row or a
 * column. The table in addArrays binds each name to a small function that reads its arguments from
 * the Call. VarArrayCreate keeps the bounds it is given, while vector, array, row and column make
 * arrays that start at 1.
 */
#include "scripting/library/tables.h"

#include "scripting/library/numericarrays.h"

namespace scripting {

namespace {

enum ElementType { varInteger = 3, varDouble = 5, varVariant = 12 };

// The type code becomes a sample element for the new array: integer 0, floating 0.0 or an empty
// Value.
Value firstElement(Integer type) {
    if (type == varInteger) return 0;
    if (type == varDouble) return 0.0;
    if (type != varVariant) fail("Expected varDouble, varInteger or varVariant");
    return {};
}

Array createArray(const Call &call) {
    const Array &limits = call[0].toArray();
    const auto [first, last] = limits.bounds(1);
    // The limits come in pairs, so there must be two or four of them. Limits 0, 4, 1, 3 stored at
    // 0 to 3 give last - first = 3 and the dimensions 0..4 and 1..3.
    if (last - first != 1 && last - first != 3)
        fail("Expected the low and high bounds of one or two dimensions");
    std::vector<Bounds> dimensions;
    for (Integer i = first; i < last; i += 2)
        dimensions.push_back({limits.at(i).toInteger(), limits.at(i + 1).toInteger()});
    return {dimensions, firstElement(call.integer(1))};
}

Array row(const Call &call) {
    const Array &a = call[0].toArray();
    const Integer i = call.integer(1);
    // A row past the upper bound reads as zeros instead of failing: row 5 of a 3 by 2 array is
    // 0.0, 0.0.
    return vectorOf(columnsOf(a), [&](int j) { return i > rowsOf(a) ? 0.0 : a.at(i, j); });
}

Array column(const Call &call) {
    const Array &a = call[0].toArray();
    const Integer j = call.integer(1);
    return vectorOf(rowsOf(a), [&](int i) { return j > columnsOf(a) ? 0.0 : a.at(i, j); });
}

} // namespace

void addArrays(Library &library) {
    library.addConstants(
        {{"varInteger", int(varInteger)}, {"varDouble", int(varDouble)}, {"varVariant", int(varVariant)}});
    library.addRoutines({
        {"VarArrayCreate", 2, createArray},
        {"VarArrayLowBound", 2, [](const Call &c) { return c[0].toArray().bounds(c.integer(1)).low; }},
        {"VarArrayHighBound", 2, [](const Call &c) { return c[0].toArray().bounds(c.integer(1)).high; }},
        {"VarArrayDimCount", 1,
         [](const Call &c) { return c[0].isArray() ? c[0].toArray().dimensions() : 0; }},
        {"VarIsArray", 1, [](const Call &c) { return c[0].isArray(); }},
        {"vector", 1,
         [](const Call &c) {
             return Array({{1, c.integer(0)}}, 0.0);
         }},
        {"array", 2,
         [](const Call &c) {
             return Array({{1, c.integer(0)}, {1, c.integer(1)}}, 0.0);
         }},
        {"nrows", 1, [](const Call &c) { return c[0].toArray().bounds(1).high; }},
        {"ncols", 1, [](const Call &c) { return c[0].toArray().bounds(2).high; }},
        {"row", 2, row},
        {"column", 2, column},
    });
}

} // namespace scripting
