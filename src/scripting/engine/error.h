// What is thrown to end a script early.
#pragma once

#include <QString>

namespace scripting {

// An error of compiling or running. Whoever doesn't know the line leaves it 0, and the machine fills it in.
struct Error {
    QString message;
    int line = 0;
};

// The user wants the run to end. No "except" or "finally" sees this.
struct Stopped {};

[[noreturn]] inline void fail(QString message) { throw Error{std::move(message)}; }

} // namespace scripting
