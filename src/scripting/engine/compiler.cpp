/*
 * Translates a script's syntax tree into closures, with names resolved to slots and mistakes
 * thrown as errors with a line. It goes over the source more than once: routines and global names
 * are declared first, then what the bodies assign without declaring, and only then is code made
 * for the routines and, last, the main program. Name lookup depends on which routine was entered
 * last, so `current` and `locals` must fit the body at hand. Statements and expressions are
 * compiled by mutual recursion, with `around` telling them what encloses them.
 */
#include "scripting/engine/compiler.h"

#include <QScopedValueRollback>

namespace scripting {

namespace {

using Kind = syntax::Expression::Kind;
using Passing = syntax::Parameter::Passing;
using Storage = Slot::Storage;
using Operands = std::span<const syntax::Expression>;

// `message` has %1 for the name.
[[noreturn]] void refuse(const syntax::Name &name, const QString &message) {
    throw Error{message.arg('"' + name.text + '"'), name.line};
}

// The message names just the two ends of the range: with 1 and 3 it says "1 or 3 arguments", with
// 1 and 1 it says "1 argument".
void checkArity(const syntax::Name &name, std::size_t given, Arity arity) {
    if (given >= arity.least && given <= arity.most) return;
    QString wanted = QString::number(arity.least);
    if (arity.most > arity.least) wanted += " or " + QString::number(arity.most);
    refuse(name, "%1 takes " + wanted + (wanted == "1" ? " argument" : " arguments") + ", not "
                     + QString::number(given));
}

// The role says what a script may do with the name: target accepts Variable alone, and an
// Exception can be read only through its Message.
struct Variable {
    enum class Role { Variable, Constant, Counter, Exception };

    Slot slot;
    Role role = Role::Variable;
};
using Role = Variable::Role;
using Variables = std::map<QString, Variable>;

// `source` points into the syntax tree. `code` belongs to the program, which holds it by
// unique_ptr, so the pointer stays good while more routines are added.
struct DeclaredRoutine {
    const syntax::Routine *source;
    Routine *code;
};

// What a jump or a "raise" finds around it.
struct Surroundings {
    // A "finally" part starts with `loop` false, so a "break" there cannot reach a loop outside,
    // while a loop inside the part sets it again. `cleanup` stays true in that loop, and "exit"
    // remains refused.
    bool loop = false, cleanup = false, handler = false;
};

// Good for one compilation, as compile moves the program out at its end.
class Compiler {
public:
    explicit Compiler(const Library &library) : library(library) {}

    Program compile(const syntax::Program &source) {
        // Routines come before the global variables because declare refuses a global that has the
        // name of a routine.
        for (const syntax::Routine &routine : source.routines) declareRoutine(routine);
        declareAll(source.main);
        declareAssigned(source.main);
        // This round ends before any body is compiled. Otherwise a name that one routine assigns
        // and an earlier one reads could still be taken there for a built-in constant or routine
        // of that name.
        for (const syntax::Routine &routine : source.routines) {
            if (!routines.at(routine.name.key()).source->body) refuse(routine.name, "%1 has no body");
            if (!routine.body) continue;
            enter(routine);
            declareAssigned(*routine.body);
        }

        for (const syntax::Routine &routine : source.routines)
            if (routine.body) compileRoutine(routine);
        // Back to the main program: new slots are global again, and the names of the last routine
        // must no longer be found.
        current = nullptr;
        locals.clear();
        addBody(program.main, source.main);
        return std::move(program);
    }

private:
    // ---- Names ----

    Slot newSlot() {
        return current ? Slot{Storage::Local, current->code->localCount++}
                       : Slot{Storage::Global, program.globalCount++};
    }

    void declare(const syntax::Name &name, Variable variable) {
        // emplace leaves an existing entry alone and reports it. A local name may hide a global or
        // a routine; within one scope a name can be declared once.
        const bool isNew = (current ? locals : globals).emplace(name.key(), variable).second;
        if (!isNew || (!current && routines.contains(name.key()))) refuse(name, "%1 is declared twice");
    }

    void declareAll(const syntax::Body &body) {
        for (const syntax::Declaration &declared : body.declarations)
            declare(declared.name, {newSlot(), declared.isConstant ? Role::Constant : Role::Variable});
    }

    void declareRoutine(const syntax::Routine &routine) {
        // A new entry starts with null pointers, so a null `source` means that the name is new. A
        // forward declaration and the later full one share the entry and its code.
        DeclaredRoutine &declared = routines[routine.name.key()];
        if (const syntax::Routine *earlier = declared.source) {
            // Refuses a second body, and also a second forward declaration.
            if (earlier->body || !routine.body) refuse(routine.name, "%1 is declared twice");
            // Comparing through this member checks the number of parameters and how each is
            // passed. Their names and types may differ, and those of the declaration with the body
            // count from then on.
            constexpr auto passing = &syntax::Parameter::passing;
            if (earlier->isFunction != routine.isFunction
                || !std::ranges::equal(earlier->parameters, routine.parameters, {}, passing, passing))
                refuse(routine.name, "%1 differs from its forward declaration");
        } else {
            declared.code = program.routines.emplace_back(std::make_unique<Routine>()).get();
        }
        declared.source = &routine;
    }

    // What the script assigns without declaring it is a global variable, whatever else has that name.
    void declareAssigned(const syntax::Body &body) {
        // A use with a routine is an argument at that position. It counts as assigned if the
        // routine may change it, as InputQuery does with position 2, its third argument.
        for (const syntax::Use &use : body.uses)
            if (!find(use.name) && (!use.routine || changes(*use.routine, use.position))) addGlobal(use.name);
    }

    Variable &addGlobal(const syntax::Name &name) {
        // This overwrites an entry of that name, so callers look with find first. References into
        // a std::map stay valid when others are added.
        return globals[name.key()] = {{Storage::Global, program.globalCount++}};
    }

    // Makes the routine's names the local ones.
    void enter(const syntax::Routine &routine) {
        // Runs twice for a routine, once to find assigned names and once to compile, so the count
        // of locals starts afresh. The first slot handed out must be that of the result, since
        // resultSlot is fixed at 0; procedures reserve it too. References are numbered apart. For
        // a function with parameters a, var b and c, the result is local 0, a is local 1, b is
        // reference 0 and c is local 2.
        current = &routines.at(routine.name.key());
        current->code->localCount = 0;
        locals.clear();
        const Variable result{newSlot()};
        std::size_t references = 0;
        for (const auto &[name, passing, type] : routine.parameters) {
            const Slot slot =
                passing == Passing::Reference ? Slot{Storage::Reference, references++} : newSlot();
            declare(name, {slot, passing == Passing::Constant ? Role::Constant : Role::Variable});
        }
        declareAll(*routine.body);
        // insert does not replace, so a parameter or variable that the routine itself calls
        // "result" keeps that name. Within the function its own name is a variable for the result.
        if (routine.isFunction) locals.insert({{"result", result}, {routine.name.key(), result}});
    }

    Variable *find(const syntax::Name &name) {
        // Locals are searched first and so hide globals of the same name.
        for (Variables *variables : {&locals, &globals})
            if (const auto found = variables->find(name.key()); found != variables->end())
                return &found->second;
        return nullptr;
    }

    const DeclaredRoutine *findRoutine(const syntax::Name &name) const {
        const auto found = routines.find(name.key());
        return found == routines.end() ? nullptr : &found->second;
    }

    // Null when the name stands for a routine or a built-in constant.
    Variable *variable(const syntax::Name &name) {
        // A known variable wins over a routine or constant of that name. A name that nothing knows
        // becomes a new global, even when it is only read.
        if (Variable *known = find(name)) return known;
        if (findRoutine(name) || library.routine(name.text) || library.constant(name.text)) return nullptr;
        return &addGlobal(name);
    }

    bool changes(const syntax::Name &routine, std::size_t position) const {
        // The script's own routine hides a built-in one. The position may lie beyond the
        // parameters, because declareAssigned asks before callOf has checked the number of
        // arguments.
        if (const DeclaredRoutine *declared = findRoutine(routine)) {
            const auto &parameters = declared->source->parameters;
            return position < parameters.size() && parameters[position].passing == Passing::Reference;
        }
        const Builtin *builtin = library.routine(routine.text);
        return builtin && builtin->traits.changes == position;
    }

    // ---- Bodies ----

    static constexpr Slot resultSlot{Storage::Local, 0};

    void compileRoutine(const syntax::Routine &routine) {
        // Entered again, as `locals` holds the names of one routine at a time.
        enter(routine);
        Block &code = current->code->body;
        if (routine.result.name)
            code.statements.push_back(
                {routine.name.line, assignment({resultSlot}, firstValue(routine.result))});
        addBody(code, *routine.body);
    }

    // Constants come first, as the bounds of a variable may name one that is declared after it.
    void addBody(Block &code, const syntax::Body &body) {
        // A declaration with neither a value nor a type gets no statement.
        for (const bool constants : {true, false})
            for (const auto &[name, isConstant, type, value] : body.declarations)
                if (isConstant == constants && (value || type.name))
                    code.statements.push_back(
                        {name.line,
                         assignment({find(name)->slot}, value ? expression(*value) : firstValue(type))});
        addStatements(code, body.statements);
    }

    Expression firstValue(const syntax::Type &type) {
        const Value &value = *library.firstValue(type.name->text);
        if (type.dimensions.empty()) return literal(value);
        // Bounds go into one flat list, low before high: dimensions 1..3 and 0..4 give 1, 3, 0, 4.
        // They are expressions, worked out when the declaration runs.
        Expressions limits;
        for (const auto &[low, high] : type.dimensions)
            limits.insert(limits.end(), {expression(low), expression(*high)});
        return newArray(std::move(limits), value);
    }

    // ---- Statements ----

    void addStatements(Block &code, const syntax::Block &source) {
        for (const syntax::Statement &statement : source) {
            // Kept for errors that have no name to take a line from. An inner block is spliced
            // into the same list, where its statements keep their own lines.
            line = statement.line;
            if (const auto *inner = std::get_if<syntax::Block>(&statement.form))
                addStatements(code, *inner);
            else
                code.statements.push_back(
                    {statement.line,
                     std::visit([this](const auto &form) { return action(form); }, statement.form)});
        }
    }

    Block block(const syntax::Block &source) {
        Block code;
        addStatements(code, source);
        return code;
    }

    Block loopBody(const syntax::Block &source) {
        // The old value returns when the body is done, so code after an inner loop still knows of
        // the outer one, and code after the outermost knows of none.
        const QScopedValueRollback inLoop(around.loop, true);
        return block(source);
    }

    // std::visit needs an overload for each form, though addStatements unfolds blocks itself.
    Action action(const syntax::Block &source) { return compound(block(source)); }

    Action action(const syntax::Assignment &source) {
        Target written = target(source.target);
        std::vector<const syntax::Expression *> terms;
        const syntax::Expression *first = &source.value;
        // Sums lean left: v + a + b is (v + a) + b, so this walk collects b, then a, and stops at
        // v. The terms are therefore compiled in reverse, to run as a, b.
        for (; first->kind == Kind::Binary && first->op == Operator::Add; first = &first->operands[0])
            terms.push_back(&first->operands[1]);

        // Slots are compared and not names, so a function's own name and "result" count as the
        // same variable. An indexed target, or a sum that starts with something else, becomes a
        // plain assignment.
        const Variable *summand = first->kind == Kind::Name ? find(first->name) : nullptr;
        if (terms.empty() || !written.indexes.empty() || !summand || summand->slot != written.slot)
            return assignment(std::move(written), expression(source.value));
        Expressions added;
        for (auto term = terms.rbegin(); term != terms.rend(); ++term) added.push_back(expression(**term));
        return accumulation(written.slot, std::move(added));
    }

    // Goes straight to callOf and not through functionCall, as a procedure is allowed here.
    Action action(const syntax::Call &source) { return evaluation(callOf(source.call)); }

    Action action(const syntax::If &source) {
        // Parts are compiled in separate steps, in the order of the source. C++ leaves the order
        // of arguments open, and compiling hands out slots and throws at the first mistake.
        Expression condition = expression(source.condition);
        Block then = block(source.then);
        return conditional(std::move(condition), std::move(then), block(source.otherwise));
    }

    Action action(const syntax::For &source) {
        // target also refuses the counter of an enclosing loop, so nested loops cannot share one.
        const Slot counter = target(source.counter).slot;
        Expression first = expression(source.first), last = expression(source.last);
        // The name is a Counter just while the body is compiled, which makes target refuse it
        // there. Afterwards it has its former role again.
        const QScopedValueRollback counting(find(source.counter.name)->role, Role::Counter);
        return countedLoop(counter, std::move(first), std::move(last), source.downward,
                           loopBody(source.body));
    }

    Action action(const syntax::While &source) {
        Expression condition = expression(source.condition);
        return whileLoop(std::move(condition), loopBody(source.body));
    }

    Action action(const syntax::Repeat &source) {
        Block body = loopBody(source.body);
        // The condition is no statement of its own, so Block::run sets no line for it and it is
        // passed along.
        return repeatLoop(std::move(body), expression(source.until), source.until.line);
    }

    Action action(const syntax::Case &source) {
        Expression selector = expression(source.selector);
        std::vector<CaseBranch> branches;
        for (const auto &[labels, body] : source.branches) {
            CaseBranch &branch = branches.emplace_back();
            for (const auto &[low, high] : labels) branch.labels.push_back({expression(low), optional(high)});
            branch.body = block(body);
        }
        return selection(std::move(selector), std::move(branches), block(source.otherwise));
    }

    Action action(const syntax::LeaveRound &source) const {
        // Such a statement has no name, so its own word stands in for one in the message.
        if (!around.loop) refuse({source.endsLoop ? "break" : "continue", line}, "%1 has no loop to leave");
        return jump(source.endsLoop ? Flow::Break : Flow::Continue);
    }

    Action action(const syntax::Exit &source) {
        if (around.cleanup) throw Error{"\"exit\" cannot leave a \"finally\" part", line};
        if (!source.result) return jump(Flow::Exit);
        // `current` is null in the main program and must be tested first.
        if (!current || !current->source->isFunction) throw Error{"Only a function has a result", line};
        // Setting the result and leaving are two steps, but a statement has one action, so a block
        // joins them.
        Block steps;
        steps.statements.push_back({line, assignment({resultSlot}, expression(*source.result))});
        steps.statements.push_back({line, jump(Flow::Exit)});
        return compound(std::move(steps));
    }

    Action action(const syntax::TryFinally &source) {
        Block body = block(source.body);
        // The protected body was compiled with the old surroundings. For the cleanup `loop` falls
        // back to false, while `handler` is kept, so a bare "raise" still works in a "finally"
        // within an "except" part.
        const QScopedValueRollback inCleanup(around, {.cleanup = true, .handler = around.handler});
        return tryFinally(std::move(body), block(source.cleanup));
    }

    Action action(const syntax::TryExcept &source) {
        Block body = block(source.body);
        const QScopedValueRollback inHandler(around.handler, true);
        if (!source.exception) return tryExcept(std::move(body), {}, block(source.handler));

        const QString key = source.exception->key();
        // Takes a local of the same name out for the length of the handler. The node itself is
        // moved, so a reference to its role held by an enclosing counted loop stays good.
        auto hidden = locals.extract(key);
        const Slot message = newSlot();
        // The name goes among the locals even in the main program, where its slot is global, so
        // that it hides any global and can be removed afterwards.
        locals[key] = {message, Role::Exception};
        Block handler = block(source.handler);
        locals.erase(key);
        // If nothing was hidden the node is empty and insert does nothing.
        locals.insert(std::move(hidden));
        return tryExcept(std::move(body), message, std::move(handler));
    }

    Action action(const syntax::Raise &source) {
        if (!source.message && !around.handler)
            throw Error{"\"raise\" alone belongs in an \"except\" part", line};
        return raising(optional(source.message));
    }

    // ---- Expressions ----

    Expression expression(const syntax::Expression &source) {
        switch (source.kind) {
        case Kind::Literal:
            return literal(source.value);
        case Kind::Name:
            return named(source);
        case Kind::Call:
            return functionCall(source);
        case Kind::Message:
            return message(source.name);
        case Kind::Index:
            return element(source.operands[0], Operands(source.operands).subspan(1));
        case Kind::List:
            return list(expressions(source.operands));
        case Kind::Unary:
            return unary(source.op, expression(source.operands[0]));
        case Kind::Binary: {
            Expression left = expression(source.operands[0]);
            return binary(source.op, std::move(left), expression(source.operands[1]));
        }
        // Widths are compiled by callOf for built-in routines that take them; one met anywhere
        // else ends up at the error below.
        case Kind::Field:
            break;
        }
        throw Error{"Only Write and WriteLn take a width", source.line};
    }

    Expressions expressions(Operands sources) {
        Expressions code;
        for (const syntax::Expression &source : sources) code.push_back(expression(source));
        return code;
    }

    std::optional<Expression> optional(const std::optional<syntax::Expression> &source) {
        return source ? std::optional(expression(*source)) : std::nullopt;
    }

    Expression named(const syntax::Expression &source) {
        if (const Variable *found = variable(source.name)) {
            if (found->role == Role::Exception) refuse(source.name, "%1 can only be asked for its Message");
            return read({found->slot});
        }
        const Value *constant = library.constant(source.name.text);
        // Here the name is a constant or a routine, as variable made a global of anything else.
        // The script's own routine wins over a constant, and a routine named alone is called
        // without arguments.
        return constant && !findRoutine(source.name) ? literal(*constant) : functionCall(source);
    }

    Expression message(const syntax::Name &name) {
        // Uses find and not variable, so that a mistyped name is refused and does not become a
        // global.
        const Variable *found = find(name);
        if (!found || found->role != Role::Exception) refuse(name, "%1 is no exception");
        return read({found->slot});
    }

    Expression element(const syntax::Expression &whole, Operands indexes) {
        // An element of a variable is read through its slot and indexes. Any other whole, such as
        // a function's result, is computed first and then indexed.
        if (const Variable *found = whole.kind == Kind::Name ? variable(whole.name) : nullptr)
            return read({found->slot, expressions(indexes)});
        return indexing(expression(whole), expressions(indexes));
    }

    Target target(const syntax::Expression &source) {
        const bool isIndexed = source.kind == Kind::Index;
        const syntax::Expression &whole = isIndexed ? source.operands[0] : source;
        if (whole.kind != Kind::Name) throw Error{"Expected a variable", source.line};
        const Variable *found = variable(whole.name);
        if (found && found->role == Role::Counter) refuse(whole.name, "%1 cannot be changed within its loop");
        if (!found || found->role != Role::Variable) refuse(whole.name, "%1 cannot be changed");
        // `isIndexed` doubles as the number of operands to skip: 1 passes over the array itself.
        return {found->slot, expressions(Operands(source.operands).subspan(isIndexed))};
    }

    Expression functionCall(const syntax::Expression &source) {
        const DeclaredRoutine *declared = findRoutine(source.name);
        if (declared && !declared->source->isFunction) refuse(source.name, "The procedure %1 has no result");
        return callOf(source);
    }

    Expression callOf(const syntax::Expression &source) {
        const DeclaredRoutine *declared = findRoutine(source.name);
        const Builtin *builtin = declared ? nullptr : library.routine(source.name.text);
        if (!declared && !builtin) refuse(source.name, "Unknown routine %1");
        checkArity(source.name, source.operands.size(),
                   builtin ? builtin->arity : declared->source->parameters.size());

        std::vector<Argument> arguments;
        for (const syntax::Expression &operand : source.operands) {
            // The arguments made so far give the position of this operand, counted from 0. Where
            // the routine may change it, it has to be a variable or an element, which target
            // checks.
            if (changes(source.name, arguments.size()))
                arguments.emplace_back(target(operand));
            else if (operand.kind == Kind::Field && builtin && builtin->traits.takesFields)
                arguments.emplace_back(field(expressions(operand.operands)));
            else
                arguments.emplace_back(expression(operand));
        }
        // The routine called may not have its body yet, as with recursion or a call to a later
        // one. Its Routine object exists since declareRoutine and is filled before the program is
        // returned.
        return builtin ? call(*builtin, std::move(arguments)) : call(*declared->code, std::move(arguments));
    }

    const Library &library;
    Program program;
    std::map<QString, DeclaredRoutine> routines;
    Variables globals, locals;
    const DeclaredRoutine *current = nullptr; // null in the main program
    Surroundings around;
    int line = 0;
};

} // namespace

Program compile(const syntax::Program &source, const Library &library) {
    return Compiler(library).compile(source);
}

} // namespace scripting
