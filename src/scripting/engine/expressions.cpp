/*
 * Builds the nodes of expressions as closures. The builders take their parts ready made and give
 * an Expression whose lambda does the work on the machine it is passed, so nothing is evaluated
 * while building. The node of a plain variable also carries its slot, through which operators
 * reach the value directly. Calls evaluate their arguments from left to right; a routine of the
 * script then has a frame of its own while its body runs. Routines and built-ins are held by
 * reference, so they must outlive the nodes.
 */
#include "scripting/engine/code.h"

#include "scripting/engine/formatting.h"

#include <QScopedValueRollback>
#include <QVarLengthArray>

namespace scripting {

namespace {

template <auto operation> Expression applying(Expression operand) {
    return {
        [operand = std::move(operand)](Machine &machine) { return operation(operand.evaluate(machine)); }};
}

// The left operand is evaluated before the right one. An operand with a slot is read from the
// machine itself; any other is evaluated into a temporary that lives until the operation is done.
template <auto operation> Expression applying(Expression left, Expression right) {
    return {[left = std::move(left), right = std::move(right)](Machine &machine) -> Value {
        const auto with = [&](const Value &a) -> Value {
            return right.slot ? operation(a, machine[*right.slot]) : operation(a, right.evaluate(machine));
        };
        return left.slot ? with(machine[*left.slot]) : with(left.evaluate(machine));
    }};
}

Value positive(const Value &a) { return a.toNumber(); }
bool unequal(const Value &a, const Value &b) { return !equal(a, b); }
bool less(const Value &a, const Value &b) { return compare(a, b) < 0; }
bool atMost(const Value &a, const Value &b) { return compare(a, b) <= 0; }
bool greater(const Value &a, const Value &b) { return compare(a, b) > 0; }
bool atLeast(const Value &a, const Value &b) { return compare(a, b) >= 0; }

// Nothing may stand for False or for 0, so it is handed on as it is.
Expression conjunction(Expression left, Expression right) {
    return {[left = std::move(left), right = std::move(right)](Machine &machine) -> Value {
        const Value a = left.evaluate(machine);
        if (a.isNothing()) return a;
        // The left value picks the meaning. False ends it without evaluating the right side, while
        // integers need both sides and are joined bit by bit, so 6 and 3 gives 2.
        if (a.isBoolean()) return a.toBoolean() && right.holds(machine);
        return a.toInteger() & right.integer(machine);
    }};
}

Expression disjunction(Expression left, Expression right) {
    return {[left = std::move(left), right = std::move(right)](Machine &machine) -> Value {
        const Value a = left.evaluate(machine);
        // Both "False or x" and "0 or x" come to x, so Nothing on the left gives the right value
        // as it is.
        if (a.isNothing()) return right.evaluate(machine);
        if (a.isBoolean()) return a.toBoolean() || right.holds(machine);
        return a.toInteger() | right.integer(machine);
    }};
}

Expression matrixElement(Slot slot, Expression row, Expression column) {
    return {[slot, row = std::move(row), column = std::move(column)](Machine &machine) {
        // The indexes are evaluated before `whole` is bound, since a call among them may assign to
        // this very variable.
        const Integer i = row.integer(machine), j = column.integer(machine);
        const Value &whole = machine[slot];
        if (whole.isArray() && whole.toArray().dimensions() == 2) return whole.toArray().at(i, j);
        return indexed(whole, {2, {i, j}});
    }};
}

// Counts the locals of a call against the limit, when there are more than the stack holds.
class Locals {
public:
    explicit Locals(std::size_t count) {
        // Eight values fit in the array itself and a ninth sends them to the heap, so the
        // allotment is made before that memory is taken.
        if (count > onStack) allotment.emplace(static_cast<double>(count * sizeof(Value)));
        values.resize(static_cast<qsizetype>(count));
    }
    Value *data() { return values.data(); }

private:
    static constexpr std::size_t onStack = 8;

    std::optional<Allotment> allotment;
    QVarLengthArray<Value, onStack> values;
};

} // namespace

Expression literal(Value value) {
    return {[value = std::move(value)](Machine &) { return value; }};
}

Expression read(Target target) {
    const Slot slot = target.slot;
    if (slot.storage != Slot::Storage::Reference) {
        // Passing the slot on is what lets an operator skip this lambda. A reference passes none,
        // as its value is reached through `place`.
        if (target.indexes.empty()) return {[slot](Machine &machine) { return machine[slot]; }, slot};
        if (target.indexes.size() == 2)
            return matrixElement(slot, std::move(target.indexes[0]), std::move(target.indexes[1]));
    }
    return {[target = std::move(target)](Machine &machine) { return target.place(machine).get(); }};
}

Expression indexing(Expression whole, Expressions indexes) {
    return {[whole = std::move(whole), indexes = std::move(indexes)](Machine &machine) {
        const Value value = whole.evaluate(machine);
        Indexes evaluated;
        for (const Expression &index : indexes) evaluated.add(index.integer(machine));
        return indexed(value, evaluated);
    }};
}

Expression list(Expressions elements) {
    return {[elements = std::move(elements)](Machine &machine) -> Value {
        // Lists count from 1, so an empty one has the bounds 1 to 0.
        Array array({{1, std::ssize(elements)}}, {});
        for (Integer i = 1; const Expression &element : elements)
            array.at(i++) = asElement(element.evaluate(machine));
        return array;
    }};
}

Expression newArray(Expressions lowsAndHighs, Value everyElement) {
    // The limits come in pairs, so their number must be even: 0, 9, 1, 3 make the dimensions 0..9
    // and 1..3.
    return {[limits = std::move(lowsAndHighs), everyElement](Machine &machine) -> Value {
        std::vector<Bounds> dimensions;
        for (std::size_t i = 0; i < limits.size(); i += 2)
            dimensions.push_back({limits[i].integer(machine), limits[i + 1].integer(machine)});
        return Array(dimensions, everyElement);
    }};
}

Expression field(Expressions valueWidthDecimals) {
    return {[parts = std::move(valueWidthDecimals)](Machine &machine) -> Value {
        const Value value = parts[0].evaluate(machine);
        const Integer width = parts[1].integer(machine);
        return writtenText(value, width, parts.size() > 2 ? parts[2].integer(machine) : -1);
    }};
}

Expression unary(Operator op, Expression operand) {
    if (op == Operator::Not) return applying<invert>(std::move(operand));
    if (op == Operator::Negate) return applying<negate>(std::move(operand));
    return applying<positive>(std::move(operand));
}

Expression binary(Operator op, Expression left, Expression right) {
    using enum Operator;
    // Built once, at the first call. `at` throws for an operator without an entry, so a new binary
    // operator needs one here.
    static const std::map<Operator, Expression (*)(Expression, Expression)> nodes{
        {Multiply, applying<multiply>},
        {Divide, applying<divide>},
        {Div, applying<quotient>},
        {Mod, applying<modulo>},
        {And, conjunction},
        {Shl, applying<shiftLeft>},
        {Shr, applying<shiftRight>},
        {Add, applying<add>},
        {Subtract, applying<subtract>},
        {Or, disjunction},
        {Xor, applying<exclusiveOr>},
        {Equal, applying<equal>},
        {Unequal, applying<unequal>},
        {Less, applying<less>},
        {AtMost, applying<atMost>},
        {Greater, applying<greater>},
        {AtLeast, applying<atLeast>}};
    return nodes.at(op)(std::move(left), std::move(right));
}

Expression call(const Builtin &builtin, std::vector<Argument> arguments) {
    return {[&builtin, arguments = std::move(arguments)](Machine &machine) {
        Locals values(arguments.size());
        Call call{machine, {values.data(), arguments.size()}};
        for (std::size_t i = 0; i < arguments.size(); ++i) {
            // A variable argument leaves its element of `values` empty, so that the others keep
            // their positions: after a variable x in p(x, 5), the 5 is still argument 1.
            if (const auto *target = std::get_if<Target>(&arguments[i]))
                call.variable = target->place(machine);
            else
                values.data()[i] = std::get<Expression>(arguments[i]).evaluate(machine);
        }
        machine.poll();
        return builtin.run(call);
    }};
}

Expression call(const Routine &routine, std::vector<Argument> arguments) {
    return {[&routine, arguments = std::move(arguments)](Machine &machine) {
        machine.checkStack();
        machine.poll();
        // Local 0 is the result and the value parameters follow from 1, while variable parameters
        // are numbered apart. For f(a, var b, c), a and c become locals 1 and 2 and b is reference
        // 0, so localCount must exceed the number of value parameters.
        Locals locals(routine.localCount);
        QVarLengthArray<Place, 2> references;
        Value *parameter = locals.data();
        for (const Argument &argument : arguments) {
            if (const auto *target = std::get_if<Target>(&argument))
                references.append(target->place(machine));
            else
                *++parameter = std::get<Expression>(argument).evaluate(machine);
        }

        // The frame changes only now, because the arguments above had to be evaluated in the
        // caller's. The rollback brings that one back on an exception too.
        const QScopedValueRollback inCall(machine.frame, Frame{locals.data(), references.data()});
        const int line = machine.line; // an error leaves its own line standing
        routine.body.run(machine);
        machine.line = line;
        return std::move(*locals.data());
    }};
}

} // namespace scripting
