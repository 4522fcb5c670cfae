/*
 * Gives scripts their text functions and the conversions between texts, numbers and characters.
 * Positions count from 1 in a script and from 0 in QString, so the functions shift by one on the
 * way in or out. Delete and insert change a variable in place, marked by Builtin::changes with
 * that argument's index; the others return a value.
 */
#include "scripting/library/tables.h"

#include "scripting/engine/formatting.h"
#include "scripting/engine/operators.h"

namespace scripting {

namespace {

Integer length(const Call &call) {
    if (!call[0].isArray()) return call.text(0).size();
    const auto [low, high] = call[0].toArray().bounds(1);
    return high - low + 1;
}

QString copy(const Call &call) {
    const QString text = call.text(0);
    const Integer size = text.size();
    // Clamping precedes the subtraction, so extreme arguments cannot overflow. In 'abcd' a start
    // of 0 counts as 1, a start of 9 becomes 5 and gives an empty text, and a negative count
    // becomes 0.
    return text.mid(std::clamp<Integer>(call.integer(1), 1, size + 1) - 1,
                    std::clamp<Integer>(call.integer(2), 0, size));
}

Integer position(const Call &call) {
    const QString part = call.text(0);
    // indexOf finds an empty part at 0, which would make the result 1. A part that is not found
    // gives -1 + 1 = 0.
    return part.isEmpty() ? 0 : call.text(1).indexOf(part) + 1;
}

void remove(const Call &call) {
    QString text = call.variable.get().toText();
    const Integer first = call.integer(1), size = text.size();
    // Unlike in copy, a start outside the text is not clamped but leaves the variable alone.
    if (first >= 1 && first <= size)
        call.variable.set(text.remove(first - 1, std::clamp<Integer>(call.integer(2), 0, size)));
}

void insert(const Call &call) {
    const QString text = call.variable.get().toText();
    // A position past the end appends and one below 1 inserts in front; in 'abc', 2 puts the new
    // text after the a.
    const Integer before = std::clamp<Integer>(call.integer(2), 1, text.size() + 1) - 1;
    call.variable.set(joined(joined(text.left(before), call[0]), text.mid(before)));
}

QString character(const Call &call) {
    const Integer code = call.integer(0);
    if (code < 0 || code > 0xFFFF) fail(QString("No character has the code %1").arg(code));
    return QChar(static_cast<char16_t>(code));
}

Integer ordinal(const Call &call) {
    if (call[0].isBoolean()) return call.boolean(0);
    if (!call[0].isText()) return call.integer(0);
    // The size counts UTF-16 units, so a character beyond 0xFFFF has size 2 and is refused.
    if (call.text(0).size() != 1) fail("Expected a text of length 1");
    return call.text(0).front().unicode();
}

Value textToInteger(const Call &call) {
    if (const auto number = readWholeNumber(call.text(0))) return *number;
    // StrToIntDef brings a second argument, its fallback, which is returned as it is; StrToInt has
    // none and goes on to fail.
    if (call.size() > 1) return call[1];
    fail(QString("'%1' is not an integer").arg(call.text(0).left(40)));
}

} // namespace

void addTexts(Library &library) {
    library.addRoutines({
        {"length", 1, length},
        {"copy", 3, copy},
        {"pos", 2, position},
        {"delete", 3, remove, Builtin::changes(0)},
        {"insert", 3, insert, Builtin::changes(1)},
        {"uppercase", 1, [](const Call &c) { return c.text(0).toUpper(); }},
        {"lowercase", 1, [](const Call &c) { return c.text(0).toLower(); }},
        {"trim", 1, [](const Call &c) { return c.text(0).trimmed(); }},
        {"chr", 1, character},
        {"ord", 1, ordinal},
        {"IntToStr", 1, [](const Call &c) { return QString::number(c.integer(0)); }},
        {"StrToInt", 1, textToInteger},
        {"StrToIntDef", 2, textToInteger},
        {"FloatToStr", 1, [](const Call &c) { return Value(c.number(0)).toText(); }},
        {"StrToFloat", 1, [](const Call &c) { return c.number(0); }},
        {"VarToStr", 1, [](const Call &c) { return c.text(0); }},
        {"FormatFloat", 2, [](const Call &c) { return formatFloat(c.text(0), c.number(1)); }},
        {"Format", 2, [](const Call &c) { return formatValues(c.text(0), c[1].toArray()); }},
    });
}

} // namespace scripting
