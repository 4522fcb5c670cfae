// Reads a source by recursive descent; what is no script throws an Error.
#pragma once

#include "scripting/engine/library.h"
#include "scripting/engine/syntax.h"

namespace scripting {

// The library tells a further variable from a first statement in "var a; b; cleartext;".
syntax::Program parse(QStringView source, const Library &library);

} // namespace scripting
