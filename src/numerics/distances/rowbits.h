// One bit for each cell of a data matrix, to compare whole rows at once.
#pragma once

#include "numerics/arrays.h"

#include <bit>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace num {

inline bool isPresent(double x) { return x > 0 && !isMissing(x); }

class RowBits {
public:
    template <class Test>
    RowBits(const TarrayDD &data, Test test)
        : words((data.columns() + 63) / 64), bits(static_cast<std::size_t>(data.rows()) * words) {
        for (int i = 1; i <= data.rows(); ++i) {
            const Values row = data[i];
            std::uint64_t *first = word(i);
            for (int k = 0; k < row.size(); ++k)
                if (test(row[k + 1])) first[k / 64] |= std::uint64_t{1} << k % 64;
        }
    }

    // The number of columns set in row i of this and in row j of the other.
    int shared(int i, const RowBits &other, int j) const {
        const std::uint64_t *a = word(i), *b = other.word(j);
        int count = 0;
        for (std::size_t k = 0; k < words; ++k) count += std::popcount(a[k] & b[k]);
        return count;
    }
    int count(int i) const { return shared(i, *this, i); }

private:
    std::uint64_t *word(int i) { return bits.data() + (i - 1) * words; }
    const std::uint64_t *word(int i) const { return bits.data() + (i - 1) * words; }

    std::size_t words;
    std::vector<std::uint64_t> bits;
};

} // namespace num
