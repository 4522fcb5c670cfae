// One run of a script within the program.
#pragma once

#include "scripting/engine/error.h"

#include <functional>
#include <optional>

class TscriptoutputForm;

// Serves events while it runs, and ends when `stopAsked` says so. However it ends, its output is shown and
// what it wrote to the sheet is committed.
std::optional<script::Error> runScript(const QString &source, TscriptoutputForm &output,
                                       const std::function<bool()> &stopAsked);
