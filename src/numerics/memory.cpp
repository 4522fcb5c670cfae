/*
 * Compares the bytes wanted with half of the installed memory, not with what is free at the
 * moment.
 */
#include "numerics/memory.h"

#include <unistd.h>

namespace num {

bool checkMemory(double doubles, Context &context) {
    const double installed = double(sysconf(_SC_PHYS_PAGES)) * double(sysconf(_SC_PAGESIZE));
    if (doubles * sizeof(double) <= installed / 2) return true;
    context.fail("Not enough memory");
    return false;
}

} // namespace num
