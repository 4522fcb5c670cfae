// The names that a script finds built in: routines, constants and types, registered from tables.
#pragma once

#include "scripting/engine/machine.h"

#include <QStringList>

#include <functional>
#include <limits>
#include <map>
#include <span>

namespace scripting {

// What a built-in routine is called with; arguments are counted from 0.
struct Call {
    std::size_t size() const { return arguments.size(); }
    const Value &operator[](std::size_t i) const { return arguments[i]; }
    double number(std::size_t i) const { return arguments[i].toDouble(); }
    Integer integer(std::size_t i) const { return arguments[i].toInteger(); }
    bool boolean(std::size_t i) const { return arguments[i].toBoolean(); }
    QString text(std::size_t i) const { return arguments[i].toText(); }

    Machine &machine;
    std::span<const Value> arguments;
    Place variable = {}; // the argument that the routine changes
};

struct Arity {
    static constexpr std::size_t any = std::numeric_limits<std::size_t>::max();

    Arity(std::size_t count) : least(count), most(count) {}
    Arity(std::size_t least, std::size_t most) : least(least), most(most) {}

    std::size_t least, most;
};

struct Builtin {
    struct Traits {
        std::optional<std::size_t> changes = {}; // this argument must be a variable, and comes as `variable`
        bool takesFields = false;                // x:width:decimals, which come as texts
    };
    static Traits changes(std::size_t argument) { return {argument}; }

    // `action` takes a Call and gives a value, or none.
    template <class Action>
    Builtin(const char *name, Arity arity, Action action) : Builtin(name, arity, action, Traits{{}, false}) {}
    template <class Action>
    Builtin(const char *name, Arity arity, Action action, Traits traits)
        : name(name), arity(arity), traits(traits) {
        run = [action](const Call &call) -> Value {
            if constexpr (std::is_void_v<decltype(action(call))>)
                return action(call), Value();
            else
                return action(call);
        };
    }

    const char *name;
    Arity arity;
    Traits traits;
    std::function<Value(const Call &)> run;
};

// Names ignore case. A look-up gives null for an unknown one.
class Library {
public:
    struct Named {
        const char *name;
        Value value;
    };

    void addRoutines(std::initializer_list<Builtin> table);
    void addConstants(std::initializer_list<Named> table);
    void addTypes(std::initializer_list<const char *> names, const Value &firstValue);
    void addClasses(std::initializer_list<const char *> names); // types whose names have no other use

    const Builtin *routine(const QString &name) const;
    const Value *constant(const QString &name) const;
    const Value *firstValue(const QString &type) const;
    bool isClass(const QString &name) const;

private:
    std::map<QString, Builtin> routines;
    std::map<QString, Value> constants, types;
    QStringList classes;
};

} // namespace scripting
