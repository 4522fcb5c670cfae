/*
 * Reads and writes what indexes name inside a value. The first indexes, as many as the array has
 * dimensions, pick an element, and one more picks a character of a text; a plain text takes just
 * the character's. Reading gives a Value of its own, while writing changes the array or text
 * within the variable.
 */
#include "scripting/engine/place.h"

namespace scripting {

namespace {

// One template serves both reading and writing, since AnyArray takes on the constness of the
// array.
template <class AnyArray> auto &element(AnyArray &array, const Indexes &indexes) {
    if (array.dimensions() == 1) return array.at(indexes.values[0]);
    if (indexes.count < 2) fail("A matrix needs two indexes");
    return array.at(indexes.values[0], indexes.values[1]);
}

// The position that the index left over after `used` others names in the text.
qsizetype characterPosition(const Value &text, const Indexes &indexes, std::size_t used) {
    if (!text.isText() && used == 0) fail("Only an array or a text has an index");
    if (!text.isText() || indexes.count > used + 1) fail("Too many indexes");
    const Integer index = indexes.values[used], length = text.toText().size();
    if (index < 1 || index > length)
        fail(QString("Index %1 is outside the text's 1..%2").arg(index).arg(length));
    // Scripts count characters from 1, QString from 0: in "abc" index 3 gives position 2.
    return index - 1;
}

Value character(const Value &text, const Indexes &indexes, std::size_t used) {
    const qsizetype position = characterPosition(text, indexes, used);
    return QString(text.toText().at(position));
}

std::size_t dimensionsOf(const Value &value) {
    return value.isArray() ? static_cast<std::size_t>(value.toArray().dimensions()) : 0;
}

} // namespace

Value indexed(const Value &whole, const Indexes &indexes) {
    const std::size_t used = dimensionsOf(whole);
    const Value &part = used > 0 ? element(whole.toArray(), indexes) : whole;
    return indexes.count == used ? part : character(part, indexes, used);
}

void setIndexed(Value &whole, const Indexes &indexes, Value value) {
    const std::size_t used = dimensionsOf(whole);
    Value &part = used > 0 ? element(whole.editArray(), indexes) : whole;
    if (indexes.count == used) {
        part = asElement(std::move(value));
        return;
    }
    // Position and letter are both checked before setCharacter, so a failure leaves the text as it
    // was.
    const qsizetype position = characterPosition(part, indexes, used);
    const QString letter = value.toText();
    if (letter.size() != 1) fail("Expected a text of length 1");
    part.setCharacter(position, letter.front());
}

} // namespace scripting
