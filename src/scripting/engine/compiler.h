// Resolves the names of a parsed script, checks their use and makes its code.
#pragma once

#include "scripting/engine/code.h"
#include "scripting/engine/syntax.h"

#include <memory>

namespace scripting {

// It refers to the library that it was compiled with.
struct Program {
    std::vector<std::unique_ptr<Routine>> routines;
    std::size_t globalCount = 0;
    Block main;
};

Program compile(const syntax::Program &source, const Library &library); // throws an Error

} // namespace scripting
