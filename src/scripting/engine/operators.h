// The operators on values. The common cases stand here, so that they are compiled into the expressions.
#pragma once

#include "scripting/engine/value.h"

#include <compare>

namespace scripting {

// clang-format off
enum class Operator {
    Not, Negate, Plus,
    Multiply, Divide, Div, Mod, And, Shl, Shr,
    Add, Subtract, Or, Xor,
    Equal, Unequal, Less, AtMost, Greater, AtLeast
};
// clang-format on

[[noreturn]] void failOverflow();
[[noreturn]] void failDivision();

// Integers give an integer, where `whole` tells of an overflow; other numbers give a double.
template <class Whole, class Real> Value arithmetic(const Value &a, const Value &b, Whole whole, Real real) {
    if (a.isInteger() && b.isInteger()) {
        Integer result = 0;
        if (whole(a.toInteger(), b.toInteger(), &result)) failOverflow();
        return result;
    }
    if (a.isDouble() || b.isDouble()) return real(a.toDouble(), b.toDouble());
    return arithmetic(a.toNumber(), b.toNumber(), whole, real);
}

// Whether "+" joins the two as texts.
inline bool joins(const Value &a, const Value &b) {
    return a.isText() ? b.isText() || b.isNothing() : b.isText() && a.isNothing();
}
Value joined(const Value &a, const Value &b);

inline Value add(const Value &a, const Value &b) {
    if (joins(a, b)) return joined(a, b);
    return arithmetic(
        a, b, [](Integer x, Integer y, Integer *z) { return __builtin_add_overflow(x, y, z); },
        std::plus<>());
}

inline Value subtract(const Value &a, const Value &b) {
    return arithmetic(
        a, b, [](Integer x, Integer y, Integer *z) { return __builtin_sub_overflow(x, y, z); },
        std::minus<>());
}

inline Value multiply(const Value &a, const Value &b) {
    return arithmetic(
        a, b, [](Integer x, Integer y, Integer *z) { return __builtin_mul_overflow(x, y, z); },
        std::multiplies<>());
}

inline Value divide(const Value &a, const Value &b) {
    const double divisor = b.toDouble();
    if (divisor == 0) failDivision();
    return a.toDouble() / divisor;
}

Value negate(const Value &a);
Value quotient(const Value &a, const Value &b);
Value modulo(const Value &a, const Value &b);
Value shiftLeft(const Value &a, const Value &b);
Value shiftRight(const Value &a, const Value &b);
Value invert(const Value &a);
Value exclusiveOr(const Value &a, const Value &b);

std::partial_ordering compareMixed(const Value &a, const Value &b);

inline std::partial_ordering compare(const Value &a, const Value &b) {
    if (a.isInteger() && b.isInteger()) return a.toInteger() <=> b.toInteger();
    if (a.isDouble() || b.isDouble()) return a.toDouble() <=> b.toDouble();
    return compareMixed(a, b);
}

// An array differs from whatever is no array.
inline bool equal(const Value &a, const Value &b) { return a.isArray() == b.isArray() && compare(a, b) == 0; }

} // namespace scripting
