/*
 * Compiles the source and runs its main block on a new machine: compile errors arrive through the
 * catch, run errors as the result of `attempt`, which lets Stopped pass.
 */
#include "scripting/engine/engine.h"

#include "scripting/engine/compiler.h"
#include "scripting/engine/parser.h"

namespace scripting {

std::optional<Error> execute(QStringView source, const Library &library, Host &host) {
    try {
        const Program program = compile(parse(source, library), library);
        Machine machine(host, program.globalCount);
        return machine.attempt([&] { program.main.run(machine); });
    } catch (const Error &ofCompiling) {
        return ofCompiling;
    } catch (const Stopped &) {
        return std::nullopt;
    }
}

} // namespace scripting
