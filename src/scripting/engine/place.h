// Indexing, and the places that can be written: a variable, an element of it, a character of either.
#pragma once

#include "scripting/engine/value.h"

namespace scripting {

// The array's own, then that of a character.
struct Indexes {
    void add(Integer index) {
        if (count == values.size()) fail("Too many indexes");
        values[count++] = index;
    }

    std::size_t count = 0;
    std::array<Integer, 3> values{};
};

Value indexed(const Value &whole, const Indexes &indexes);
void setIndexed(Value &whole, const Indexes &indexes, Value value);

// It keeps the indexes, not the element's address, and so stays valid when the array is copied or replaced.
struct Place {
    Value get() const { return indexes.count == 0 ? *variable : indexed(*variable, indexes); }
    void set(Value value) const {
        if (indexes.count > 0) return setIndexed(*variable, indexes, std::move(value));
        *variable = std::move(value);
    }

    Value *variable = nullptr;
    Indexes indexes = {};
};

} // namespace scripting
