/*
 * Keeps one total of bytes per thread; a resize checks the growth before it changes the total or
 * the Allotment, so a failure leaves both as they were.
 */
#include "scripting/engine/memory.h"

#include "scripting/engine/error.h"

namespace scripting {

namespace {

constexpr std::int64_t limit = 1 << 30;
thread_local std::int64_t used = 0;

} // namespace

void checkRoom(double bytes) {
    if (bytes > static_cast<double>(limit - used)) fail("The script's texts and arrays need more than 1 GB");
}

void Allotment::resize(double bytes) {
    checkRoom(bytes - size());
    const std::int64_t wanted = bytes > 0 ? static_cast<std::int64_t>(bytes) : 0;
    used += wanted - held;
    held = wanted;
}

} // namespace scripting
