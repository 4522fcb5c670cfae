// The check before a large allocation: the system grants more than it has, and then ends the program.
#pragma once

#include "numerics/context.h"

namespace num {

// Fails when so many doubles would take more than half of the computer's memory.
bool checkMemory(double doubles, Context &context);

} // namespace num
