/*
 * Lets a script read and write text files and print to the host. AssignFile puts a file value into
 * a variable, and the other file routines act on that value. Write and WriteLn share one builder
 * and differ in the ending they append.
 */
#include "scripting/library/tables.h"

#include "scripting/engine/formatting.h"
#include "scripting/engine/textfile.h"

namespace scripting {

namespace {

// Writes to the file that is the first argument, else to the host.
Builtin writing(const char *name, const char *ending) {
    const auto write = [ending](const Call &call) {
        // This bool doubles as the number of leading arguments to skip below, 1 with a file and 0
        // without.
        const bool toFile = call.size() > 0 && call[0].isFile();
        Value line = QString();
        for (const Value &value : call.arguments.subspan(toFile)) line.appendText(writtenText(value));
        line.appendText(ending);
        toFile ? call[0].toFile().write(line.toText()) : call.machine.host.write(line.toText());
    };
    return {name, {0, Arity::any}, write, {.takesFields = true}};
}

void readLine(const Call &call) {
    // The line is read before a variable is looked for, so ReadLn with the file alone skips a
    // line.
    const QString line = call[0].toFile().readLine(call.machine);
    if (call.size() > 1) call.variable.set(line);
}

} // namespace

void addFiles(Library &library) {
    library.addRoutines({
        {"AssignFile", 2, [](const Call &c) { c.variable.set(Value::file(c.text(1))); }, Builtin::changes(0)},
        {"Reset", 1, [](const Call &c) { c[0].toFile().reset(); }},
        {"Rewrite", 1, [](const Call &c) { c[0].toFile().rewrite(); }},
        {"Append", 1, [](const Call &c) { c[0].toFile().append(); }},
        {"CloseFile", 1, [](const Call &c) { c[0].toFile().close(); }},
        {"Eof", 1, [](const Call &c) { return c[0].toFile().atEnd(); }},
        {"ReadLn", {1, 2}, readLine, Builtin::changes(1)},
        writing("Write", ""),
        writing("WriteLn", "\n"),
    });
}

} // namespace scripting
