/*
 * Keeps a running script in touch with its host and within its stack. A ticker thread does no more
 * than set `due` every 50 milliseconds; the host itself is served on the thread that calls
 * stopAsked. Once the host refuses, the machine stays stopped, and `serve` ends the run by
 * throwing Stopped, which `attempt` doesn't catch.
 */
#include "scripting/engine/machine.h"

#include <condition_variable>
#include <mutex>
#include <sys/resource.h>

namespace scripting {

namespace {

using namespace std::chrono_literals;

constexpr auto servingInterval = 50ms;

std::uintptr_t stackPosition() { return reinterpret_cast<std::uintptr_t>(__builtin_frame_address(0)); }

// The rest is for the host, the library, and the statements within the last call.
std::uintptr_t stackForCalls() {
    constexpr rlim_t usual = 8 << 20;
    rlimit limit{usual, usual};
    getrlimit(RLIMIT_STACK, &limit);
    // At the usual 8 MiB, calls get 6.
    return std::min(limit.rlim_cur, usual) / 4 * 3;
}

void tick(const std::stop_token &stop, std::atomic<bool> &due) {
    std::mutex mutex;
    std::unique_lock lock(mutex);
    std::condition_variable_any never;
    while (!never.wait_for(lock, stop, servingInterval, [&] { return stop.stop_requested(); })) due = true;
}

} // namespace

Machine::Machine(Host &host, std::size_t globalCount)
    : host(host),
      globals(globalCount),
      stackLimit(stackPosition() - stackForCalls()),
      ticker(tick, std::ref(due)) {}

void Machine::serve() {
    due = true;
    if (stopAsked()) throw Stopped();
}

bool Machine::stopAsked() {
    if (due && !stopped) {
        stopped = !host.serve();
        // After a stop `due` stays set, and `stopped` keeps the host from being asked again.
        due = stopped;
    }
    return stopped;
}

void Machine::sleep(std::chrono::milliseconds time) {
    using std::chrono::steady_clock;
    constexpr std::chrono::milliseconds longest = std::chrono::years(100); // the clock's range is limited
    const auto end = steady_clock::now() + std::clamp(time, 0ms, longest);
    // Waits in steps of at most 10 milliseconds with a poll before each; even a time of 0 polls
    // once.
    do {
        poll();
        std::this_thread::sleep_until(std::min(end, steady_clock::now() + servingInterval / 5));
    } while (steady_clock::now() < end);
}

void Machine::checkStack() const {
    // The stack grows downwards, so a deeper call has a lower position.
    if (stackPosition() < stackLimit) fail("Calls are nested too deeply");
}

std::optional<Error> Machine::attempt(const std::function<void()> &action) {
    try {
        action();
        return std::nullopt;
    } catch (const Error &error) {
        return Error{error.message, error.line > 0 ? error.line : line};
    } catch (const std::bad_alloc &) {
        return Error{"Not enough memory", line};
    }
}

} // namespace scripting
