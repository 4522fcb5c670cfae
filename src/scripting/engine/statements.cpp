/*
 * Builds the closures that a script's statements run as. Each builder moves its ready-made parts
 * into an Action, which works on the Machine it is given and returns a Flow. Loops judge the flow
 * of their body in `runRound`, while conditions, selections and blocks hand it outward unchanged.
 * Errors travel as exceptions instead, and the two try statements catch them through
 * `Machine::attempt`.
 */
#include "scripting/engine/code.h"

#include <QScopedValueRollback>

namespace scripting {

namespace {

// Runs one round of a loop. Gives the way the whole loop ends, if it does.
std::optional<Flow> runRound(const Block &body, Machine &machine) {
    // Polled before the body, so that a loop whose body is empty still polls in each round.
    machine.poll();
    const Flow flow = body.run(machine);
    // Break ends this loop but not what surrounds it, so the loop as a whole gives Next. Exit has
    // to travel further out. Any other flow leaves the decision to the loop's own condition.
    if (flow == Flow::Break) return Flow::Next;
    if (flow == Flow::Exit) return Flow::Exit;
    return std::nullopt;
}

// The UTF-16 code of a text of exactly one unit: 'A' gives 65. A number, an empty text and a
// longer text give nothing.
std::optional<Integer> characterCode(const Value &value) {
    if (!value.isText() || value.toText().size() != 1) return std::nullopt;
    return value.toText().front().unicode();
}

bool matches(const CaseBranch::Label &label, const Value &value, Machine &machine) {
    if (!label.high) return equal(value, label.low.evaluate(machine));
    // The upper bound is evaluated only if the value reaches the lower one. For the label 1..5, a
    // value of 7 passes the first test and fails the second.
    return compare(value, label.low.evaluate(machine)) >= 0
        && compare(value, label.high->evaluate(machine)) <= 0;
}

// A term may read or change the variable, so it is written only after all of them.
void addToText(const Place &variable, const Expressions &terms, Machine &machine) {
    // Kept from before the terms run, because a term may change the variable itself.
    Value sum = variable.get();
    std::vector<Value> values;
    for (const Expression &term : terms) values.push_back(term.evaluate(machine));
    // One term that is no text sends the whole sum through `add`, from left to right.
    if (!std::ranges::all_of(values, &Value::isText)) {
        for (const Value &value : values) sum = add(sum, value);
        return variable.set(std::move(sum));
    }
    // Puts the old text back, whatever the terms did to it. It is moved, since a share left behind
    // in `sum` would make `appendText` copy the whole text. With 'ab' in s, adding s itself still
    // gives 'abab': `values` holds the old text, so the append works on a copy.
    variable.set(std::move(sum));
    for (const Value &value : values) variable.variable->appendText(value.toText());
}

} // namespace

Action compound(Block block) {
    return [block = std::move(block)](Machine &machine) { return block.run(machine); };
}

Action assignment(Target target, Expression value) {
    // The choice is made once, when the statement is built: a plain variable without indexes is
    // written straight through its slot.
    if (target.slot.storage != Slot::Storage::Reference && target.indexes.empty())
        return [slot = target.slot, value = std::move(value)](Machine &machine) {
            // The right side of an assignment is evaluated first in C++, so the slot is looked up
            // after the value is known. The general form below keeps the same order.
            machine[slot] = value.evaluate(machine);
            return Flow::Next;
        };
    return [target = std::move(target), value = std::move(value)](Machine &machine) {
        Value result = value.evaluate(machine);
        target.place(machine).set(std::move(result));
        return Flow::Next;
    };
}

Action accumulation(Slot variable, Expressions terms) {
    return [variable, terms = std::move(terms)](Machine &machine) {
        const Place place = machine.place(variable);
        const bool isWhole = place.indexes.count == 0;
        // Only a whole variable that holds a text can grow in place; elements and numbers take the
        // general way.
        if (isWhole && place.variable->isText()) {
            addToText(place, terms, machine);
            return Flow::Next;
        }
        Value sum = place.get();
        // The sum is gathered apart from the variable, so a term that fails leaves it without a
        // partial sum.
        for (const Expression &term : terms) sum = add(sum, term.evaluate(machine));
        place.set(std::move(sum));
        return Flow::Next;
    };
}

Action evaluation(Expression expression) {
    return [expression = std::move(expression)](Machine &machine) {
        expression.evaluate(machine);
        return Flow::Next;
    };
}

Action conditional(Expression condition, Block then, Block otherwise) {
    return [condition = std::move(condition), then = std::move(then), otherwise = std::move(otherwise)](
               Machine &machine) { return (condition.holds(machine) ? then : otherwise).run(machine); };
}

Action selection(Expression selector, std::vector<CaseBranch> branches, Block otherwise) {
    return [selector = std::move(selector), branches = std::move(branches),
            otherwise = std::move(otherwise)](Machine &machine) {
        // The selector is evaluated once. Labels are evaluated in written order until one matches,
        // and those after it are not evaluated at all.
        const Value value = selector.evaluate(machine);
        for (const CaseBranch &branch : branches)
            for (const CaseBranch::Label &label : branch.labels)
                if (matches(label, value, machine)) return branch.body.run(machine);
        return otherwise.run(machine);
    };
}

Action countedLoop(Slot counter, Expression first, Expression last, bool downward, Block body) {
    return [=, first = std::move(first), last = std::move(last), body = std::move(body)](Machine &machine) {
        const Value from = first.evaluate(machine), to = last.evaluate(machine);
        // Both ends must be single characters. From '1' to '9' the counter holds texts, but from
        // '1' to '10' it holds numbers, as '10' has two characters.
        const bool overCharacters = characterCode(from) && characterCode(to);
        const Integer start = overCharacters ? *characterCode(from) : from.toInteger();
        const Integer end = overCharacters ? *characterCode(to) : to.toInteger();
        // With no round to run, the counter keeps its old value.
        if (downward ? start < end : start > end) return Flow::Next;

        const Place variable = machine.place(counter);
        // The rounds follow `i`, so a body that writes to the counter does not change their
        // number. Testing for the end before stepping keeps `i` from overflowing at the largest
        // integer; after 1 to 3 the counter still holds 3.
        for (Integer i = start;; i += downward ? -1 : 1) {
            variable.set(overCharacters ? Value(QString(QChar(static_cast<char16_t>(i)))) : Value(i));
            if (const auto ending = runRound(body, machine)) return *ending;
            if (i == end) return Flow::Next;
        }
    };
}

Action whileLoop(Expression condition, Block body) {
    return [condition = std::move(condition), body = std::move(body)](Machine &machine) {
        // The body moves the machine's line on, so it is set back before the condition is tested
        // again, and an error there is told at the line of the loop.
        for (const int line = machine.line; condition.holds(machine); machine.line = line)
            if (const auto ending = runRound(body, machine)) return *ending;
        return Flow::Next;
    };
}

Action repeatLoop(Block body, Expression until, int untilLine) {
    return [body = std::move(body), until = std::move(until), untilLine](Machine &machine) {
        do {
            if (const auto ending = runRound(body, machine)) return *ending;
            // The condition stands on a line of its own, after the body.
            machine.line = untilLine;
        } while (!until.holds(machine));
        return Flow::Next;
    };
}

Action jump(Flow flow) {
    return [flow](Machine &) { return flow; };
}

Action tryFinally(Block body, Block cleanup) {
    return [body = std::move(body), cleanup = std::move(cleanup)](Machine &machine) {
        Flow flow = Flow::Next;
        // The body's flow is kept until the cleanup has run, so leaving the body by a jump runs
        // the cleanup too. An error raised by the cleanup takes the place of the body's.
        const auto error = machine.attempt([&] { flow = body.run(machine); });
        cleanup.run(machine);
        if (error) throw *error;
        return flow;
    };
}

Action tryExcept(Block body, std::optional<Slot> message, Block handler) {
    return [body = std::move(body), message, handler = std::move(handler)](Machine &machine) {
        Flow flow = Flow::Next;
        const auto error = machine.attempt([&] { flow = body.run(machine); });
        if (!error) return flow;
        if (message) machine[*message] = error->message;
        // Lets a raise without a message find this error. The former pointer comes back however
        // the handler ends, so an outer handler finds its own error again.
        const QScopedValueRollback handling(machine.handled, &*error);
        return handler.run(machine);
    };
}

Action raising(std::optional<Expression> message) {
    return [message = std::move(message)](Machine &machine) -> Flow {
        // Needs a handler to be running, as `handled` is set by `tryExcept`.
        if (!message) throw *machine.handled;
        fail(message->evaluate(machine).toText());
    };
}

} // namespace scripting
