// One run of a script within the program.
#pragma once

#include "scripting/engine/error.h"

#include <functional>
#include <optional>

namespace scripting {

class TscriptoutputForm;

// Serves events while it runs, and ends when `stopAsked` says so. However it ends, its output is shown and
// what it wrote to the sheet is committed.
std::optional<Error> runScript(const QString &source, TscriptoutputForm &output,
                               const std::function<bool()> &stopAsked);

} // namespace scripting
