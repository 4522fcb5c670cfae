// The way into the engine. A source goes through scanner, parser and compiler, and its code runs on a
// machine.
#pragma once

#include "scripting/engine/library.h"

namespace scripting {

// Gives the error that ended the script, if any; after a compile error nothing has run. Being stopped by the
// host is no error.
std::optional<Error> execute(QStringView source, const Library &library, Host &host);

} // namespace scripting
