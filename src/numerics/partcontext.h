// For a part of some work that may fail by itself, or runs on another thread: it stops with the whole, but
// keeps its failure and its progress.
#pragma once

#include "numerics/context.h"

namespace num {

class PartContext : public Context {
public:
    explicit PartContext(const Context &whole) : whole(whole) {}
    bool stopAsked() const override { return whole.stopAsked(); }

private:
    const Context &whole;
};

} // namespace num
