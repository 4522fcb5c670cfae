/*
 * Keeps the built-in names in maps under lower-case keys, so that a look-up needs only to lower
 * its own name. The pointers handed out lead into the maps, whose entries stay in place when more
 * are added, and are good as long as the library lives.
 */
#include "scripting/engine/library.h"

namespace scripting {

namespace {

QString keyOf(const char *name) { return QString(name).toLower(); }

template <class T> const T *find(const std::map<QString, T> &table, const QString &name) {
    const auto found = table.find(name.toLower());
    return found == table.end() ? nullptr : &found->second;
}

} // namespace

void Library::addRoutines(std::initializer_list<Builtin> table) {
    // `emplace` leaves an entry that is already there, so of two routines with the same key the
    // first one stays.
    for (const Builtin &routine : table) routines.emplace(keyOf(routine.name), routine);
}

void Library::addConstants(std::initializer_list<Named> table) {
    for (const auto &[name, value] : table) constants.emplace(keyOf(name), value);
}

void Library::addTypes(std::initializer_list<const char *> names, const Value &firstValue) {
    for (const char *name : names) types.emplace(keyOf(name), firstValue);
}

void Library::addClasses(std::initializer_list<const char *> names) {
    addTypes(names, {});
    for (const char *name : names) classes.append(name);
}

const Builtin *Library::routine(const QString &name) const { return find(routines, name); }
const Value *Library::constant(const QString &name) const { return find(constants, name); }
const Value *Library::firstValue(const QString &type) const { return find(types, type); }
bool Library::isClass(const QString &name) const { return classes.contains(name, Qt::CaseInsensitive); }

} // namespace scripting
