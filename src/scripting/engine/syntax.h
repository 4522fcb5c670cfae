// A script as the parser has read it; no name is resolved yet.
#pragma once

#include "scripting/engine/operators.h"

#include <variant>

namespace scripting::syntax {

struct Name {
    QString key() const { return text.toLower(); }

    QString text;
    int line = 0;
};

struct Expression {
    enum class Kind {
        Literal, // value
        Name,    // name
        Call,    // name(operands)
        Message, // name.Message
        Index,   // operand 0 [the others]
        List,    // [operands]
        Field,   // operand 0 : width : decimals
        Unary,   // op operand 0
        Binary   // operand 0 op operand 1
    };

    Kind kind = Kind::Literal;
    int line = 0;
    std::vector<Expression> operands = {};
    Name name = {};
    Value value = {};
    Operator op = {};
    int depth = 1; // of the tree
};

struct Range {
    Expression low;
    std::optional<Expression> high = {}; // a case label may be a single value
};

// ---- Statements ----

struct Statement;
using Block = std::vector<Statement>;

struct Assignment {
    Expression target, value;
};

struct Call {
    Expression call; // or a name alone
};

struct If {
    Expression condition;
    Block then, otherwise;
};

struct For {
    Expression counter, first, last;
    bool downward = false;
    Block body;
};

struct While {
    Expression condition;
    Block body;
};

struct Repeat {
    Block body;
    Expression until = {};
};

struct Case {
    struct Branch {
        std::vector<Range> labels;
        Block body;
    };
    Expression selector;
    std::vector<Branch> branches;
    Block otherwise;
};

struct LeaveRound {
    bool endsLoop; // "break", else "continue"
};

struct Exit {
    std::optional<Expression> result;
};

struct TryFinally {
    Block body, cleanup;
};

struct TryExcept {
    Block body, handler;
    std::optional<Name> exception = {};
};

struct Raise {
    std::optional<Expression> message; // without one, the error being handled
};

struct Statement {
    using Form = std::variant<Block, Assignment, Call, If, For, While, Repeat, Case, LeaveRound, Exit,
                              TryFinally, TryExcept, Raise>;

    int line;
    Form form;
};

// ---- Declarations ----

struct Type {
    std::vector<Range> dimensions;
    std::optional<Name> name; // of the elements, if there are dimensions
};

struct Declaration {
    Name name;
    bool isConstant = false;
    Type type = {};
    std::optional<Expression> value = {};
};

// A name that is assigned to, or that is passed to a routine, which may do so.
struct Use {
    Name name;
    std::optional<Name> routine = {};
    std::size_t position = 0;
};

struct Body {
    std::vector<Declaration> declarations;
    Block statements;
    std::vector<Use> uses;
};

struct Parameter {
    enum class Passing { Value, Constant, Reference };

    Name name;
    Passing passing;
    Type type;
};

struct Routine {
    Name name;
    bool isFunction = false;
    std::vector<Parameter> parameters = {};
    Type result = {};
    std::optional<Body> body = {}; // none for "forward"
};

struct Program {
    std::vector<Routine> routines;
    Body main;
};

} // namespace scripting::syntax
