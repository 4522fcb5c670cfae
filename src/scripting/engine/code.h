// Compiled code is a tree of closures. Names are slots by now, and each node has chosen its operation.
#pragma once

#include "scripting/engine/library.h"
#include "scripting/engine/operators.h"

#include <variant>

namespace scripting {

// ---- Expressions ----

struct Expression {
    Integer integer(Machine &machine) const {
        return slot ? machine[*slot].toInteger() : evaluate(machine).toInteger();
    }
    bool holds(Machine &machine) const { return evaluate(machine).toBoolean(); }

    std::function<Value(Machine &)> evaluate;
    std::optional<Slot> slot = {}; // of a plain variable, which can be looked at where it lies
};
using Expressions = std::vector<Expression>;

// A variable with any indexes.
struct Target {
    Place place(Machine &machine) const {
        Place result = machine.place(slot);
        for (const Expression &index : indexes) result.indexes.add(index.integer(machine));
        return result;
    }

    Slot slot;
    Expressions indexes = {};
};

struct Routine;

Expression literal(Value value);
Expression read(Target target);
Expression indexing(Expression whole, Expressions indexes);
Expression list(Expressions elements);
Expression newArray(Expressions lowsAndHighs, Value everyElement);
Expression field(Expressions valueWidthDecimals);
Expression unary(Operator op, Expression operand);
Expression binary(Operator op, Expression left, Expression right);

// An argument is passed as a value or, when the routine may change it, as a place.
using Argument = std::variant<Expression, Target>;
Expression call(const Builtin &builtin, std::vector<Argument> arguments);
Expression call(const Routine &routine, std::vector<Argument> arguments);

// ---- Statements ----

enum class Flow { Next, Break, Continue, Exit }; // how a statement has ended
using Action = std::function<Flow(Machine &)>;

struct Statement {
    int line;
    Action action;
};

struct Block {
    Flow run(Machine &machine) const {
        for (const Statement &statement : statements) {
            machine.line = statement.line;
            if (const Flow flow = statement.action(machine); flow != Flow::Next) return flow;
        }
        return Flow::Next;
    }

    std::vector<Statement> statements;
};

struct CaseBranch {
    struct Label {
        Expression low;
        std::optional<Expression> high;
    };
    std::vector<Label> labels;
    Block body;
};

Action compound(Block block);
Action assignment(Target target, Expression value);
Action accumulation(Slot variable, Expressions terms); // v := v + a + b, which lengthens a text in place
Action evaluation(Expression expression);
Action conditional(Expression condition, Block then, Block otherwise);
Action selection(Expression selector, std::vector<CaseBranch> branches, Block otherwise);
Action countedLoop(Slot counter, Expression first, Expression last, bool downward, Block body);
Action whileLoop(Expression condition, Block body);
Action repeatLoop(Block body, Expression until, int untilLine);
Action jump(Flow flow);
Action tryFinally(Block body, Block cleanup);
Action tryExcept(Block body, std::optional<Slot> message, Block handler);
Action raising(std::optional<Expression> message);

// ---- Routines ----

// Its locals are the result, the parameters that are values, and its own variables, in this order.
struct Routine {
    std::size_t localCount = 1;
    Block body;
};

} // namespace scripting
