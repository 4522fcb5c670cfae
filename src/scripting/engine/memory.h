// The limit on what a script's texts and arrays take together.
#pragma once

#include <cstdint>
#include <utility>

namespace scripting {

// Fails when that much more would exceed the limit. A double, so that no product of sizes overflows.
void checkRoom(double bytes);

// Bytes that count against the limit for as long as this exists. It is sized before they are allocated.
class Allotment {
public:
    explicit Allotment(double bytes = 0) { resize(bytes); }
    Allotment(const Allotment &other) : Allotment(other.size()) {}
    Allotment(Allotment &&other) noexcept : held(std::exchange(other.held, 0)) {}
    Allotment &operator=(const Allotment &) = delete;
    ~Allotment() { resize(0); }

    double size() const { return static_cast<double>(held); }
    void resize(double bytes);

private:
    std::int64_t held = 0;
};

} // namespace scripting
