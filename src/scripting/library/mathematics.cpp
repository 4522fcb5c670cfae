/*
 * Supplies the arithmetic and elementary functions that scripts call by name. Small factories such
 * as ofNumber, ofElements and choosing wrap a plain function or operator into a Builtin, so that
 * addMathematics can list them as a table. Functions made by ofNumber go through double, whereas
 * abs, sqr, min, max, inc and dec work on Values by way of the engine's operators.
 */
#include "scripting/library/tables.h"

#include "numerics/distributions/special.h"
#include "scripting/engine/operators.h"
#include "scripting/library/numericarrays.h"

#include <numbers>

namespace scripting {

namespace {

using Function = double (*)(double);

Builtin ofNumber(const char *name, Function function) {
    return {name, 1, [function](const Call &call) { return function(call.number(0)); }};
}

// What is missing stays so.
Builtin ofElements(const char *name, Function function) {
    const auto apply = [function](double x) { return num::isMissing(x) ? x : function(x); };
    return {name, 1, [apply](const Call &call) -> Value {
                if (!call[0].isArray()) return apply(call.number(0));
                const Array &a = call[0].toArray();
                if (a.dimensions() == 1)
                    return vectorOf(rowsOf(a), [&](int i) { return apply(a.at(i).toDouble()); });
                return matrixOf(rowsOf(a), columnsOf(a),
                                [&](int i, int j) { return apply(a.at(i, j).toDouble()); });
            }};
}

// An integer is whole already, and may have more digits than a double.
Builtin toWhole(const char *name, Function rounding) {
    return {name, 1, [rounding](const Call &call) {
                const Value x = call[0].toNumber();
                // Going through double would spoil large integers: 9007199254740993 would come
                // back as 9007199254740992. In the default rounding mode nearbyint takes halves to
                // the even neighbour, so round(2.5) is 2 and round(3.5) is 4.
                return x.isInteger() ? x.toInteger() : exactInteger(rounding(x.toDouble()));
            }};
}

Value absolute(const Call &call) {
    const Value x = call[0].toNumber();
    // The sign test may use a double, since rounding to one does not turn a sign around. The
    // result is made from the Value itself, not from that double.
    return x.toDouble() < 0 ? negate(x) : x;
}

Builtin choosing(const char *name, std::partial_ordering wanted) {
    return {name, 2, [wanted](const Call &call) {
                const Value a = call[0].toNumber(), b = call[1].toNumber();
                // Equal or unordered operands yield b, since neither case matches the wanted
                // order.
                return compare(a, b) == wanted ? a : b;
            }};
}

Builtin stepping(const char *name, Value (*operation)(const Value &, const Value &)) {
    const auto step = [operation](const Call &call) {
        // The variable is read, changed and stored back: inc(x) steps by 1 and inc(x, 5) by 5.
        call.variable.set(operation(call.variable.get(), call.size() > 1 ? call[1].toNumber() : 1));
    };
    return {name, {1, 2}, step, Builtin::changes(0)};
}

Value uniformRandom(const Call &call) {
    const double uniform = call.machine.host.generators().clock.uniform();
    if (call.size() == 0) return uniform;
    // A draw of 0.75 makes random(10) the whole part of 7.5, which is 7.
    return exactInteger(std::trunc(uniform * static_cast<double>(call.integer(0))));
}

Value fresnelIntegrals(const Call &call) {
    const num::Fresnel integrals = num::fresnel(call.number(0));
    // The cosine integral is element 1 and the sine integral element 2.
    return vectorOf({integrals.c, integrals.s});
}

} // namespace

void addMathematics(Library &library) {
    library.addConstants({{"pi", std::numbers::pi}});
    library.addRoutines({
        {"abs", 1, absolute},
        {"sqr", 1, [](const Call &c) { return multiply(c[0], c[0]); }},
        ofNumber("sqrt", sqrt),
        ofNumber("sin", sin),
        ofNumber("cos", cos),
        ofNumber("tan", tan),
        ofNumber("arctan", atan),
        {"arctan2", 2, [](const Call &c) { return std::atan2(c.number(0), c.number(1)); }},
        ofNumber("exp", exp),
        ofNumber("ln", log),
        {"power", 2, [](const Call &c) { return std::pow(c.number(0), c.number(1)); }},
        {"fresnel", 1, fresnelIntegrals},
        ofNumber("int", trunc),
        ofNumber("frac", [](double x) { return x - std::trunc(x); }),
        toWhole("trunc", trunc),
        toWhole("round", nearbyint),
        {"odd", 1, [](const Call &c) { return c.integer(0) % 2 != 0; }},
        choosing("min", std::partial_ordering::less),
        choosing("max", std::partial_ordering::greater),
        stepping("inc", add),
        stepping("dec", subtract),
        {"random", {0, 1}, uniformRandom},
        {"randomize", 0, [](const Call &) {}},
        ofElements("arrabs", fabs),
        ofElements("arrcos", cos),
        ofElements("arrsin", sin),
        ofElements("arrtan", tan),
        ofElements("arrsqrt", sqrt),
        ofElements("arrln", log),
        ofElements("arrexp", exp),
    });
}

} // namespace scripting
