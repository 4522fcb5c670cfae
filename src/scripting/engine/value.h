// What a variable holds. Copies share a text or an array until one of them is written; a file stays shared.
#pragma once

#include "scripting/engine/error.h"
#include "scripting/engine/memory.h"

#include <array>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

namespace scripting {

using Integer = std::int64_t;

class Array;
class TextFile;

// A kind and eight bytes of content: either the number itself or a pointer to a counted box. Every
// change of the two must keep them in step, because the destructor trusts the kind to tell whether
// there is a box to release.
class Value {
public:
    // The order matters: from Text on, the content is a box, and `failAs` uses the kind as an
    // index.
    enum class Kind : std::uint8_t { Nothing, Integer, Double, Boolean, Text, Array, File };

    Value() = default;
    Value(std::signed_integral auto number) : type(Kind::Integer), content{.integer = number} {}
    // Takes exactly a bool, so that a pointer does not turn into a Boolean by itself.
    Value(std::same_as<bool> auto truth) : type(Kind::Boolean), content{.integer = truth} {}
    Value(double number) : type(Kind::Double), content{.real = number} {
        // No double value is infinite or NaN; a calculation that gives one fails when its result
        // is stored.
        if (!std::isfinite(number)) failNotFinite();
    }
    Value(QString text);
    Value(Array array);
    static Value file(const QString &path);

    Value(const Value &other) : type(other.type), content(other.content) {
        if (isShared()) ++content.shared->references;
    }
    // The source becomes Nothing, so its destructor leaves the count alone and the share passes
    // over.
    Value(Value &&other) noexcept : type(std::exchange(other.type, Kind::Nothing)), content(other.content) {}
    // The argument is already a copy or a moved value. After the swap it carries the old content
    // away, which also makes assigning a value to itself harmless.
    Value &operator=(Value other) noexcept {
        std::swap(type, other.type);
        std::swap(content, other.content);
        return *this;
    }
    ~Value() {
        if (isShared()) release();
    }

    Kind kind() const { return type; }
    bool isNothing() const { return type == Kind::Nothing; }
    bool isInteger() const { return type == Kind::Integer; }
    bool isDouble() const { return type == Kind::Double; }
    bool isBoolean() const { return type == Kind::Boolean; }
    bool isText() const { return type == Kind::Text; }
    bool isArray() const { return type == Kind::Array; }
    bool isFile() const { return type == Kind::File; }

    // ---- Conversions; what can't be converted is an error ----

    Value toNumber() const; // an integer or a double
    // Doubles and texts are rounded, not cut off.
    Integer toInteger() const { return isInteger() ? content.integer : roundedNumber(); }
    double toDouble() const {
        return isDouble()  ? content.real
             : isInteger() ? static_cast<double>(content.integer)
                           : toNumber().toDouble();
    }
    bool toBoolean() const { return isBoolean() ? content.integer != 0 : truth(); }
    QString toText() const;
    const Array &toArray() const;
    TextFile &toFile() const;

    // ---- Changes, made in place unless another value shares the content ----

    Array &editArray();
    void appendText(const QString &more);
    void setCharacter(qsizetype position, QChar character); // counted from 0

private:
    struct Shared {
        virtual ~Shared() = default;
        // Starts at 1 for the value that makes the box. The count is a plain integer, so values
        // that share a box must stay on one thread.
        Integer references = 1;
    };
    template <class Content> struct Box : Shared {
        explicit Box(auto &&argument) : content(std::forward<decltype(argument)>(argument)) {}
        Content content;
    };
    struct Text;

    bool isShared() const { return type >= Kind::Text; }
    // Unchecked: the caller must have made sure that the kind fits Content.
    template <class Content> Content &boxed() const {
        return static_cast<Box<Content> *>(content.shared)->content;
    }
    void release();
    Text &editText(qsizetype length);
    Integer roundedNumber() const;
    bool truth() const;
    [[noreturn]] void failAs(const char *wanted) const;
    [[noreturn]] static void failNotFinite();

    Kind type = Kind::Nothing;
    // The kind tells which member counts; a Boolean is kept in `integer` as 0 or 1.
    union {
        Integer integer;
        double real;
        Shared *shared;
    } content{};
};

// A whole number given as a double; an error when it is too large.
Integer exactInteger(double whole);

// Decimal, or hexadecimal after "$".
std::optional<Integer> readWholeNumber(QStringView text);

struct Bounds {
    // Both bounds are included, so these defaults describe an empty range.
    Integer low = 1, high = 0;
};

// One or two dimensions. No element is an array itself.
class Array {
public:
    Array(const std::vector<Bounds> &dimensions, const Value &everyElement);

    int dimensions() const { return dimensionCount; }
    Bounds bounds(Integer dimension) const; // counted from 1

    const Value &at(Integer i) const { return elements[position(i)]; }
    const Value &at(Integer i, Integer j) const { return elements[position(i, j)]; }
    Value &at(Integer i) { return elements[position(i)]; }
    Value &at(Integer i, Integer j) { return elements[position(i, j)]; }

private:
    std::size_t position(Integer i) const {
        if (dimensionCount != 1) failDimensions();
        return offset(i, limits[0]);
    }
    std::size_t position(Integer i, Integer j) const {
        if (dimensionCount != 2) failDimensions();
        // Row by row: in an array 1..2, 1..3 the element (2, 3) has row 1 and column 2, counted
        // from 0, and so position 1 * 3 + 2 = 5.
        const auto columns = static_cast<std::size_t>(limits[1].high - limits[1].low + 1);
        const std::size_t row = offset(i, limits[0]);
        return row * columns + offset(j, limits[1]);
    }
    static std::size_t offset(Integer index, Bounds bounds) {
        // Checked before subtracting, so the difference cannot be negative.
        if (index < bounds.low || index > bounds.high) failIndex(index, bounds);
        return static_cast<std::size_t>(index - bounds.low);
    }
    [[noreturn]] void failDimensions() const;
    [[noreturn]] static void failIndex(Integer index, Bounds bounds);

    int dimensionCount;
    // The second is left at its empty default in a vector.
    std::array<Bounds, 2> limits;
    Allotment allotment;
    std::vector<Value> elements;
};

// The value as it goes into an array.
inline Value asElement(Value value) {
    // Keeps arrays from nesting, which also rules out an array that holds itself.
    if (value.isArray()) fail("An element of an array cannot be an array");
    return value;
}

inline const Array &Value::toArray() const {
    if (!isArray()) failAs("an array");
    return boxed<Array>();
}

inline Array &Value::editArray() {
    // A value that is no array fails in `toArray`. A shared array is copied whole, and the other
    // owners keep the old one. The reference holds until this value is next assigned.
    if (!isArray() || content.shared->references > 1) *this = Value(toArray());
    return boxed<Array>();
}

} // namespace scripting
