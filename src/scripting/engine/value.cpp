/*
 * Holds the parts of Value and Array that allocate, convert or fail. Texts, arrays and files live
 * in counted boxes; a change to a text first makes sure that its box has one owner. Memory is
 * claimed through an Allotment before it is taken, so a script that asks for too much is refused
 * beforehand.
 */
#include "scripting/engine/value.h"

#include "document/numbertext.h"
#include "scripting/engine/textfile.h"

#include <limits>

namespace scripting {

struct Value::Text {
    // The allotment is declared first and so reads the capacity before the text is moved away.
    explicit Text(QString text) : allotment(bytesFor(text.capacity())), letters(std::move(text)) {}

    // Two bytes for each UTF-16 unit: a capacity of 10 counts as 96 + 20 = 116 bytes.
    static double bytesFor(qsizetype length) {
        constexpr double ofHeaders = 96;
        return ofHeaders + 2 * static_cast<double>(length);
    }

    Allotment allotment;
    QString letters;
};

Value::Value(QString text) : type(Kind::Text), content{.shared = new Box<Text>(std::move(text))} {}
Value::Value(Array array) : type(Kind::Array), content{.shared = new Box<Array>(std::move(array))} {}

Value Value::file(const QString &path) {
    Value value;
    // The kind is set after the box exists. If making it throws, the value is still Nothing and
    // its destructor releases no pointer.
    value.content.shared = new Box<TextFile>(path);
    value.type = Kind::File;
    return value;
}

void Value::release() {
    // The destructor of Shared is virtual, so the content of the box goes with it.
    if (--content.shared->references == 0) delete content.shared;
}

// ---- Conversions ----

void Value::failNotFinite() { fail("The result is not a finite number"); }

void Value::failAs(const char *wanted) const {
    // In the order of Kind, which serves as the index.
    constexpr const char *kinds[] = {"nothing", "a number", "a number", "a Boolean",
                                     "a text",  "an array", "a file"};
    constexpr qsizetype quoted = 40;
    QString found = kinds[static_cast<int>(type)];
    if (isText()) found = "the text '" + toText().left(quoted) + (toText().size() > quoted ? "...'" : "'");
    fail(QString("Expected %1 but found %2").arg(wanted, found));
}

Integer exactInteger(double whole) {
    // Written as a negation so that NaN fails too. The upper limit is excluded because 2^63 itself
    // does not fit, while -2^63 does.
    if (!(whole >= -0x1p63 && whole < 0x1p63)) fail("Integer overflow");
    return static_cast<Integer>(whole);
}

std::optional<Integer> readWholeNumber(QStringView text) {
    bool ok = false;
    // Hexadecimal is read unsigned, so all 64 bits can be given: $FFFFFFFFFFFFFFFF becomes -1.
    const Integer number =
        text.startsWith(u'$') ? static_cast<Integer>(text.mid(1).toULongLong(&ok, 16)) : text.toLongLong(&ok);
    return ok ? std::optional(number) : std::nullopt;
}

Value Value::toNumber() const {
    if (isInteger() || isDouble()) return *this;
    if (isNothing()) return 0;
    if (isText()) {
        const QStringView text = QStringView(boxed<Text>().letters).trimmed();
        // Whole numbers are tried first, as a double could not hold each digit of a large one.
        if (const auto whole = readWholeNumber(text)) return *whole;
        if (const auto number = readNumber(text)) return *number;
    }
    failAs("a number");
}

Integer Value::roundedNumber() const {
    // With the default rounding mode a half goes to the even neighbour: 2.5 gives 2 and 3.5 gives
    // 4. A text such as '2.5' becomes a double first and then comes back here.
    return isDouble() ? exactInteger(std::nearbyint(content.real)) : toNumber().toInteger();
}

bool Value::truth() const {
    if (isNothing() || isInteger() || isDouble()) return toDouble() != 0;
    if (isText() && toText().compare(u"True", Qt::CaseInsensitive) == 0) return true;
    if (isText() && toText().compare(u"False", Qt::CaseInsensitive) == 0) return false;
    failAs("a Boolean");
}

QString Value::toText() const {
    if (isText()) return boxed<Text>().letters;
    if (isInteger()) return QString::number(content.integer);
    if (isDouble()) return generalNumber(content.real);
    if (isBoolean()) return toBoolean() ? "True" : "False";
    if (isNothing()) return {};
    failAs("a text");
}

TextFile &Value::toFile() const {
    if (!isFile()) failAs("a file");
    return boxed<TextFile>();
}

// ---- Changing a text ----

// A text of this value alone, with room for that length.
Value::Text &Value::editText(qsizetype length) {
    // A number is turned into a text here too, and a shared text gets a box of its own.
    if (!isText() || content.shared->references > 1) *this = toText();
    Text &text = boxed<Text>();
    if (length > text.letters.capacity()) {
        // Growing by half keeps repeated appends from copying each time: a full text of 100
        // letters that needs 101 gets room for 150.
        const qsizetype room = std::max(length, text.letters.size() + text.letters.size() / 2);
        text.allotment.resize(Text::bytesFor(room));
        text.letters.reserve(room);
    }
    return text;
}

void Value::appendText(const QString &more) {
    const qsizetype length = toText().size() + more.size();
    editText(length).letters += more;
}

// The position must lie within the text; it is not checked here.
void Value::setCharacter(qsizetype position, QChar character) { editText(0).letters[position] = character; }

// ---- Arrays ----

Array::Array(const std::vector<Bounds> &dimensions, const Value &everyElement)
    : dimensionCount(static_cast<int>(dimensions.size())) {
    if (dimensions.empty() || dimensions.size() > limits.size()) fail("An array has one or two dimensions");
    std::ranges::copy(dimensions, limits.begin());

    double count = 1;
    for (const auto [low, high] : dimensions) {
        // Reckoned in doubles, since the difference of two 64-bit bounds can overflow. The bounds
        // 1..3 give 3, and 1..0 give an empty dimension.
        const double size = static_cast<double>(high) - static_cast<double>(low) + 1;
        if (size < 0) fail("The size of an array cannot be negative");
        count *= size;
    }
    // Claimed before the elements are made, so an enormous size is refused here and does not reach
    // the cast below.
    allotment.resize(count * sizeof(Value));

    constexpr Integer largest = std::numeric_limits<int>::max() - 1;
    for (const auto [low, high] : dimensions)
        if (low < -largest || high > largest) fail("The bounds of the array are too large");
    // Each element is a copy, so a text given for all of them is shared until one is changed.
    elements.assign(static_cast<std::size_t>(count), everyElement);
}

Bounds Array::bounds(Integer dimension) const {
    if (dimension < 1 || dimension > dimensionCount)
        fail(QString("The array has no dimension %1").arg(dimension));
    return limits[static_cast<std::size_t>(dimension - 1)];
}

void Array::failDimensions() const {
    fail(dimensionCount == 1 ? "Expected a matrix but found a vector"
                             : "Expected a vector but found a matrix");
}

void Array::failIndex(Integer index, Bounds bounds) {
    fail(QString("Index %1 is outside the bounds %2..%3").arg(index).arg(bounds.low).arg(bounds.high));
}

} // namespace scripting
