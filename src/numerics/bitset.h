// One set of the numbers 0 to 4095.
#pragma once

#include <bitset>
#include <cstddef>

namespace num {

using setofbyte16 = std::bitset<4096>; // as large as 16 sets of the values of a byte

inline void clearbitset(setofbyte16 &s) { s.reset(); }
inline bool inbitset(int k, const setofbyte16 &s) { return k >= 0 && k < 4096 && s[std::size_t(k)]; }

// False for a number that the set cannot hold.
inline bool addbitset(setofbyte16 &s, int k) {
    if (k < 0 || k >= 4096) return false;
    s.set(std::size_t(k));
    return true;
}

} // namespace num
