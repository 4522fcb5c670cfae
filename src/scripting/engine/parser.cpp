/*
 * Turns the tokens of a script into a syntax::Program in one pass, by methods that call one
 * another as the constructs nest. script() reads the declarations, then the main statements;
 * `body` points at the body being filled, so that declarations and uses land there. deeper()
 * limits the parser's own recursion, and attach() the height of expression trees. An unexpected
 * token throws, so no partial tree is returned. Calls inside braces run from left to right, which
 * keeps them in the order of the source; as arguments in parentheses they could run in another.
 */
#include "scripting/engine/parser.h"

#include "document/numbertext.h"
#include "scripting/engine/tokenreader.h"

#include <QScopedValueRollback>

namespace scripting {

namespace {

using syntax::Block;
using syntax::Expression;
using Kind = Expression::Kind;
using Form = syntax::Statement::Form;

// Compiling, running and destroying a tree all recurse as deep as it is.
constexpr int deepest = 400;
constexpr auto tooDeep = "The script is nested too deeply";

// The values rise with how tightly an operator binds, and expression() adds 1 to get the next
// level, so order and spacing matter.
enum Precedence { comparing, adding, multiplying, prefixing };

// The signs stand here twice, and the precedence tells the rows apart: "-" after an operand is
// Subtract, before one it is Negate.
constexpr struct Spelling {
    const char *text;
    Operator op;
    int precedence;
} operators[] = {
    {"=", Operator::Equal, comparing},      {"<>", Operator::Unequal, comparing},
    {"<", Operator::Less, comparing},       {"<=", Operator::AtMost, comparing},
    {">", Operator::Greater, comparing},    {">=", Operator::AtLeast, comparing},
    {"+", Operator::Add, adding},           {"-", Operator::Subtract, adding},
    {"or", Operator::Or, adding},           {"xor", Operator::Xor, adding},
    {"*", Operator::Multiply, multiplying}, {"/", Operator::Divide, multiplying},
    {"div", Operator::Div, multiplying},    {"mod", Operator::Mod, multiplying},
    {"and", Operator::And, multiplying},    {"shl", Operator::Shl, multiplying},
    {"shr", Operator::Shr, multiplying},    {"not", Operator::Not, prefixing},
    {"-", Operator::Negate, prefixing},     {"+", Operator::Plus, prefixing},
};

// A chain such as 1+1+1 is read in a loop, without recursion, yet each round puts the tree so far
// under a new node. So the depth is counted here as well, where deeper() would see nothing.
void attach(Expression &parent, Expression operand) {
    parent.depth = std::max(parent.depth, operand.depth + 1);
    if (parent.depth > deepest) throw Error{tooDeep, operand.line};
    parent.operands.push_back(std::move(operand));
}

// Makes the expression the first operand of a new one.
void wrap(Expression &expression, Kind kind) {
    Expression outer{kind, expression.line};
    attach(outer, std::move(expression));
    expression = std::move(outer);
}

class Parser : TokenReader {
public:
    Parser(QStringView source, const Library &library) : TokenReader(source), library(library) {}

    // Sections and routines may alternate in any order before the statements. A main "begin ...
    // end." needs no case of its own: it is read as one compound statement, and what follows the
    // dot is left unread.
    syntax::Program script() {
        if (accept("program")) skipHeading();
        if (accept("uses")) skipHeading();
        for (;;) {
            if (seesAny({"procedure", "function"}))
                program.routines.push_back(routine());
            else if (!section())
                break;
        }
        program.main.statements = statements();
        if (!atEnd() && !sees(".")) failExpecting("a statement");
        return std::move(program);
    }

private:
    // The caller must keep the result in a variable: depth falls back when that goes out of scope,
    // also by an exception. Statements and factors share the count.
    [[nodiscard]] QScopedValueRollback<int> deeper() {
        if (depth == deepest) failHere(tooDeep);
        return QScopedValueRollback(depth, depth + 1);
    }

    // ---- Declarations ----

    void skipHeading() {
        while (seesName() || seesAny({",", ".", "(", ")"})) take();
        expect(";");
    }

    // False means that nothing was taken, so that the caller can go on with something else. One
    // keyword covers several declarations, and the tokens ahead decide whether another follows.
    bool section() {
        if (accept("const")) {
            do constant();
            while (seesName() && seesAny({"=", ":"}, 1));
        } else if (accept("var")) {
            do variables();
            while (seesName() && (seesAny({",", ":"}, 1) || (sees(";", 1) && !seesBareCall())));
        } else {
            return false;
        }
        return true;
    }

    // Only the main body is ambiguous, since in a routine the statements start at "begin". There a
    // lone name counts as a call if it is "exit", a routine read so far or a builtin that needs no
    // argument.
    bool seesBareCall() const {
        const QString key = peek().text.toLower();
        const Builtin *builtin = library.routine(key);
        const auto isNamed = [&](const syntax::Routine &routine) { return routine.name.key() == key; };
        return body == &program.main
            && ((builtin && builtin->arity.least == 0) || key == "exit"
                || std::ranges::any_of(program.routines, isNamed));
    }

    void constant() {
        syntax::Declaration declared{expectName(), true, optionalType()};
        expect("=");
        declared.value = expression();
        expect(";");
        body->declarations.push_back(std::move(declared));
    }

    void variables() {
        const std::vector<syntax::Name> declared = names();
        const syntax::Type type = optionalType();
        std::optional<Expression> value;
        if (accept("=")) value = expression();
        if (!atEnd()) expect(";");
        for (const syntax::Name &name : declared) body->declarations.push_back({name, false, type, value});
    }

    std::vector<syntax::Name> names() {
        std::vector<syntax::Name> list;
        do list.push_back(expectName());
        while (accept(","));
        return list;
    }

    // Both "array[1..2, 1..3] of T" and "array[1..2] of array[1..3] of T" give the same two
    // dimensions. With no ":" the type stays empty.
    syntax::Type optionalType() {
        syntax::Type type;
        if (!accept(":")) return type;
        bool isOpen = false; // "array of T" has no bounds, and so no first value
        while (accept("array")) {
            if (accept("[")) {
                do type.dimensions.push_back(bounds());
                while (accept(","));
                expect("]");
            } else {
                isOpen = true;
            }
            expect("of");
        }
        if (type.dimensions.size() > 2) failHere("An array has one or two dimensions");
        if (!seesName()) failExpecting("a type");
        if (!library.firstValue(peek().text)) failHere(QString("Unknown type \"%1\"").arg(peek().text));
        type.name = expectName();
        return isOpen ? syntax::Type() : type;
    }

    syntax::Range bounds() {
        syntax::Range range{expression()};
        expect("..");
        range.high = expression();
        return range;
    }

    syntax::Routine routine() {
        const bool isFunction = take().text == "function";
        syntax::Routine declared{expectName(), isFunction, parameters()};
        if (isFunction) declared.result = optionalType();
        expect(";");
        if (seesAny({"external", "stdcall", "cdecl"})) failHere("A script cannot call external libraries");
        if (!accept("forward")) {
            // From here declarations and uses go to the routine. The rollback ends with this
            // block, before `declared` is returned, so body never points into an object that is
            // gone.
            const QScopedValueRollback inRoutine(body, &declared.body.emplace());
            while (section()) {}
            expect("begin");
            body->statements = statementsUpTo("end");
        }
        if (!atEnd()) expect(";");
        return declared;
    }

    std::vector<syntax::Parameter> parameters() {
        using enum syntax::Parameter::Passing;
        std::vector<syntax::Parameter> list;
        if (!accept("(") || accept(")")) return list;
        do {
            const auto passing = accept("var") ? Reference : accept("const") ? Constant : Value;
            const std::vector<syntax::Name> declared = names();
            const syntax::Type type = optionalType();
            for (const syntax::Name &name : declared) list.push_back({name, passing, type});
        } while (accept(";"));
        expect(")");
        return list;
    }

    // ---- Statements ----

    bool seesEndOfList() const {
        // These tokens close a list of some construct, and none is taken; whoever asked for the
        // list checks that it is the right one.
        return atEnd() || seesAny({"end", "else", "until", "except", "finally", "."});
    }

    Block statements() {
        Block block;
        do addStatement(block);
        while (accept(";"));
        if (!seesEndOfList()) failExpecting("\";\"");
        return block;
    }

    Block statementsUpTo(const char *closing) {
        Block block = statements();
        expect(closing);
        return block;
    }

    Block statementAfter(const char *opening) {
        expect(opening);
        Block block;
        addStatement(block);
        return block;
    }

    // The line is noted before the statement is read, as reading moves it on. In "else if" each
    // further "if" is one level deeper, so that a long chain counts against the limit.
    void addStatement(Block &block) {
        if (sees(";") || seesEndOfList()) return;
        const auto nested = deeper();
        const int first = line();
        block.push_back({first, statement()});
    }

    Form statement() {
        if (accept("begin")) return statementsUpTo("end");
        if (accept("if")) return ifStatement();
        if (accept("for")) return forStatement();
        if (accept("while")) return whileStatement();
        if (accept("repeat")) return repeatStatement();
        if (accept("case")) return caseStatement();
        if (accept("try")) return tryStatement();
        if (accept("raise")) return raiseStatement();
        if (!seesName() && !sees("array")) failExpecting("a statement");
        // These three are names to the scanner, not keywords, so a variable may be called so, and
        // "exit := 1" is an assignment.
        if (seesAny({"break", "continue", "exit"}) && !seesAny({":=", "["}, 1)) return jump();
        return assignmentOrCall();
    }

    // The left side is read as a factor, since expression() would take "=" for a comparison. So "x
    // = 5" fails with ":=" expected, while a lone name or call becomes a Call.
    Form assignmentOrCall() {
        Expression start = factor();
        if (!sees(":=") && !sees("=") && (start.kind == Kind::Name || start.kind == Kind::Call))
            return syntax::Call{std::move(start)};
        expect(":=");
        if (start.kind == Kind::Name) body->uses.push_back({start.name});
        return syntax::Assignment{std::move(start), expression()};
    }

    Form jump() {
        if (!accept("exit")) return syntax::LeaveRound{take().text.toLower() == "break"};
        syntax::Exit exit;
        if (accept("(") && !accept(")")) {
            exit.result = expression();
            expect(")");
        }
        return exit;
    }

    // The innermost "if" reads first and so takes the "else": in "if a then if b then c else d", d
    // belongs to b.
    Form ifStatement() {
        syntax::If result{expression(), statementAfter("then"), Block()};
        if (accept("else")) addStatement(result.otherwise);
        return result;
    }

    Form forStatement() {
        const syntax::Name counter = expectName();
        body->uses.push_back({counter});
        expect(":=");
        Expression first = expression();
        const bool downward = accept("downto");
        if (!downward) expect("to");
        // Not in the braces below, where GCC 12 would destroy it twice after an error in the loop.
        Expression variable{Kind::Name, counter.line, {}, counter};
        return syntax::For{std::move(variable), std::move(first), expression(), downward,
                           statementAfter("do")};
    }

    Form whileStatement() { return syntax::While{expression(), statementAfter("do")}; }
    Form repeatStatement() { return syntax::Repeat{statementsUpTo("until"), expression()}; }

    // "1, 3..5: x" gives one branch with two ranges, the first with no high end set. A branch not
    // followed by ";" must be the last.
    Form caseStatement() {
        syntax::Case result{expression(), {}, Block()};
        expect("of");
        while (!seesAny({"else", "end"})) {
            std::vector<syntax::Range> labels;
            do {
                labels.push_back({expression()});
                if (accept("..")) labels.back().high = expression();
            } while (accept(","));
            result.branches.push_back({std::move(labels), statementAfter(":")});
            if (!accept(";")) break;
        }
        if (accept("else")) result.otherwise = statements();
        expect("end");
        return result;
    }

    Form tryStatement() {
        Block guarded = statements();
        if (accept("finally")) return syntax::TryFinally{std::move(guarded), statementsUpTo("end")};
        expect("except");
        syntax::TryExcept result{std::move(guarded), Block()};
        // "on" is no keyword either; only a name after it makes it a clause, so that "on := 1"
        // stays a statement of the handler.
        if (sees("on") && peek(1).kind == Token::Kind::Name) {
            take();
            if (sees(":", 1)) {
                result.exception = expectName();
                take();
            }
            expect("Exception");
            result.handler = statementAfter("do");
            while (accept(";")) {}
            if (accept("else")) statements(); // never reached: every error is an Exception
        } else {
            result.handler = statements();
        }
        expect("end");
        return result;
    }

    Form raiseStatement() {
        if (sees(";") || seesEndOfList()) return syntax::Raise{};
        for (const char *text : {"Exception", ".", "Create", "("}) expect(text);
        syntax::Raise result{expression()};
        expect(")");
        return result;
    }

    // ---- Expressions ----

    // Accepts an operator that binds at least as tightly as `lowest`, and is a prefix only if that is asked
    // for.
    const Spelling *acceptOperator(int lowest) {
        for (const Spelling &spelling : operators)
            if (spelling.precedence >= lowest && (spelling.precedence < prefixing || lowest == prefixing)
                && accept(spelling.text))
                return &spelling;
        return nullptr;
    }

    // Each round wraps what is read so far as the left operand, and the right one takes only
    // tighter operators. In 8-3-2 the right side of the first "-" stops after 3, which gives
    // (8-3)-2; in 1+2*3 it takes all of 2*3. As "and" binds tighter than "=", a = 1 and b = 2
    // reads as (a = (1 and b)) = 2.
    Expression expression(int lowest = comparing) {
        Expression left = factor();
        // At the prefixing level there is nothing left to join. Asking all the same would take the
        // "-" of a*b-c for a prefix.
        while (const Spelling *spelling = lowest < prefixing ? acceptOperator(lowest) : nullptr) {
            wrap(left, Kind::Binary);
            left.op = spelling->op;
            attach(left, expression(spelling->precedence + 1));
        }
        return left;
    }

    // A prefix applies after the indexes, as the inner call has taken them: -a[1] negates the
    // element. And -2*3 is (-2)*3, since only one factor is read.
    Expression factor() {
        const auto nested = deeper();
        const Spelling *prefix = acceptOperator(prefixing);
        Expression result = prefix ? factor() : primary();
        if (prefix) {
            wrap(result, Kind::Unary);
            result.op = prefix->op;
        }
        while (accept("[")) {
            // a[1][2] and a[1, 2] both end as one Index with the operands a, 1 and 2.
            if (result.kind != Kind::Index) wrap(result, Kind::Index);
            elements(result);
        }
        return result;
    }

    Expression primary() {
        if (seesName() || sees("array")) return named();
        Expression result{Kind::Literal, line()};
        if (peek().kind == Token::Kind::Number) {
            result.value = number();
        } else if (peek().kind == Token::Kind::Text) {
            result.value = take().text;
        } else if (accept("[")) {
            result.kind = Kind::List;
            if (!accept("]")) elements(result);
        } else {
            if (!accept("(")) failExpecting("an expression");
            result = expression();
            expect(")");
        }
        return result;
    }

    void elements(Expression &parent) {
        do attach(parent, expression());
        while (accept(","));
        expect("]");
    }

    scripting::Value number() {
        const Token &token = take();
        if (const auto whole = readWholeNumber(token.text)) return *whole;
        if (const auto real = readNumber(token.text)) return *real;
        throw Error{"The number is out of range", token.line};
    }

    Expression named() {
        const Token &token = take();
        if (library.isClass(token.text))
            throw Error{QString("\"%1\" can only be named as a type").arg(token.text), token.line};
        Expression result{Kind::Name, token.line, {}, {token.text, token.line}};
        if (accept("(")) {
            result.kind = Kind::Call;
            if (!accept(")")) arguments(result);
        } else if (sees(".") && peek(1).kind == Token::Kind::Name) {
            // A dot counts here only with a name after it, so that the one that ends the script is
            // left for script().
            take();
            expect("Message");
            result.kind = Kind::Message;
        }
        return result;
    }

    void arguments(Expression &call) {
        do {
            Expression argument = expression();
            // This comes before attach, so the operand count is the argument's position, from 0.
            if (argument.kind == Kind::Name)
                body->uses.push_back({argument.name, call.name, call.operands.size()});
            // "x:8:2" becomes a Field with the operands x, 8 and 2; a third ":" is left over and
            // fails at ")".
            if (sees(":")) wrap(argument, Kind::Field);
            while (argument.operands.size() < 3 && accept(":")) attach(argument, expression());
            attach(call, std::move(argument));
        } while (accept(","));
        expect(")");
    }

    const Library &library;
    syntax::Program program;
    syntax::Body *body = &program.main; // that is being read
    int depth = 0;
};

} // namespace

syntax::Program parse(QStringView source, const Library &library) { return Parser(source, library).script(); }

} // namespace scripting
