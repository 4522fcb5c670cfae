// The state of a running script: its variables, its line, and the watch on time and stack.
#pragma once

#include "numerics/resampling/random.h"
#include "scripting/engine/place.h"

#include <atomic>
#include <chrono>
#include <functional>
#include <thread>

namespace scripting {

// What a script runs in.
class Host {
public:
    virtual ~Host() = default;

    virtual void write(const QString &text) = 0;
    virtual bool serve() = 0; // called about every 50 ms; false ends the run
    virtual num::Generators &generators() = 0;
};

// Where a name's value lies.
struct Slot {
    enum class Storage { Global, Local, Reference }; // the last is a "var" parameter

    bool operator==(const Slot &) const = default;

    Storage storage;
    std::size_t index;
};

// The variables of one call of a routine.
struct Frame {
    Value *locals = nullptr;
    const Place *references = nullptr;
};

class Machine {
public:
    Machine(Host &host, std::size_t globalCount);

    // The value in a slot that is no reference.
    Value &operator[](Slot slot) {
        return (slot.storage == Slot::Storage::Local ? frame.locals : globals.data())[slot.index];
    }
    Place place(Slot slot) {
        return slot.storage == Slot::Storage::Reference ? frame.references[slot.index]
                                                        : Place{&(*this)[slot]};
    }

    // Lets the host serve when that is due, and throws Stopped when it says so. Every loop and call does
    // this.
    void poll() {
        if (due.load(std::memory_order_relaxed)) serve();
    }
    void serve(); // now
    void sleep(std::chrono::milliseconds time);
    bool stopAsked(); // for code that must not throw; the next poll will

    void checkStack() const;

    // The error that ends the action, with its line.
    std::optional<Error> attempt(const std::function<void()> &action);

    Host &host;
    Frame frame;
    int line = 0;                   // of the innermost statement
    const Error *handled = nullptr; // by the innermost "except"

private:
    std::vector<Value> globals;
    std::uintptr_t stackLimit;
    bool stopped = false;

    // Reading the clock in every round would cost more than many rounds do, so a thread tells the time.
    std::atomic<bool> due = false;
    std::jthread ticker;
};

} // namespace scripting
