/*
 * Holds the operators that are not compiled inline: joining, shifts, integer division, inversion,
 * exclusive or and mixed comparison. Each converts its operands as it needs, and a zero divisor or
 * an overflow ends in one of the fail functions. Negation goes through subtract, so that the
 * overflow check there serves it too.
 */
#include "scripting/engine/operators.h"

namespace scripting {

namespace {

bool isTruth(const Value &value) { return value.isBoolean() || value.isNothing(); }

std::uint64_t bits(const Value &value) { return static_cast<std::uint64_t>(value.toInteger()); }

Integer divisorOf(const Value &value) {
    const Integer divisor = value.toInteger();
    if (divisor == 0) failDivision();
    return divisor;
}

} // namespace

void failOverflow() { fail("Integer overflow"); }
void failDivision() { fail("Division by zero"); }

Value joined(const Value &a, const Value &b) {
    const QString left = a.toText(), right = b.toText();
    // Two bytes for each character, counted before reserve allocates them.
    checkRoom(2 * static_cast<double>(left.size() + right.size()));
    QString both;
    both.reserve(left.size() + right.size());
    return both.append(left).append(right);
}

Value negate(const Value &a) { return subtract(0, a); }

// The smallest integer divided by -1 would trap, in both of these.
Value quotient(const Value &a, const Value &b) {
    const Integer divisor = divisorOf(b);
    // Going through negate turns the smallest integer by -1 into an overflow failure.
    return divisor == -1 ? negate(a.toInteger()) : a.toInteger() / divisor;
}

Value modulo(const Value &a, const Value &b) {
    const Integer dividend = a.toInteger(), divisor = divisorOf(b);
    return divisor == -1 ? 0 : dividend % divisor;
}

// The count wraps at 64, so 65 shifts by 1; unsigned bits make the right shift fill with zeros
// even for a negative number.
Value shiftLeft(const Value &a, const Value &b) { return static_cast<Integer>(bits(a) << bits(b) % 64); }
Value shiftRight(const Value &a, const Value &b) { return static_cast<Integer>(bits(a) >> bits(b) % 64); }

Value invert(const Value &a) {
    if (isTruth(a)) return !a.toBoolean();
    return ~a.toInteger();
}

Value exclusiveOr(const Value &a, const Value &b) {
    if (isTruth(a) && isTruth(b)) return a.toBoolean() != b.toBoolean();
    return a.toInteger() ^ b.toInteger();
}

std::partial_ordering compareMixed(const Value &a, const Value &b) {
    if (joins(a, b)) return a.toText().compare(b.toText()) <=> 0;
    if (isTruth(a) && isTruth(b)) return a.toBoolean() <=> b.toBoolean();
    return compare(a.toNumber(), b.toNumber());
}

} // namespace scripting
