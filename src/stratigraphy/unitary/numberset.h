// A set of the numbers 1..n, for taxa, cliques and associations. Sets that meet have the same n.
#pragma once

#include "numerics/arrays.h"

#include <bit>

namespace stratigraphy::unitary {

// Number k is bit k % 64 of word k / 64. Bit 0 of the first word stays clear as long as the
// numbers start at 1, which lets 0 mean "none" in after() and in the iterators. The operators walk
// this set's words and index the other's without a check, so both must be built for the same n.
class NumberSet {
public:
    NumberSet() = default;
    // The extra word gives n itself a place when it is a multiple of 64: the number 64 is bit 0 of
    // word 1.
    explicit NumberSet(int n) : words(static_cast<std::size_t>(n) / 64 + 1) {}

    bool has(int k) const { return words[k / 64] & bit(k); }
    void add(int k) { words[k / 64] |= bit(k); }
    void remove(int k) { words[k / 64] &= ~bit(k); }

    bool empty() const { return !meets(*this); }
    int count() const { return shared(*this); }
    int shared(const NumberSet &other) const { return countIn(other, 0); }
    int beyond(const NumberSet &other) const { return countIn(other, ~Word{0}); } // members that it lacks
    bool meets(const NumberSet &other) const {
        return !std::ranges::equal(words, other.words, [](Word a, Word b) { return !(a & b); });
    }
    bool within(const NumberSet &other) const {
        return std::ranges::equal(words, other.words, [](Word a, Word b) { return !(a & ~b); });
    }

    NumberSet &operator|=(const NumberSet &other) {
        for (std::size_t i = 0; i < words.size(); ++i) words[i] |= other.words[i];
        return *this;
    }
    NumberSet &operator&=(const NumberSet &other) {
        for (std::size_t i = 0; i < words.size(); ++i) words[i] &= other.words[i];
        return *this;
    }
    NumberSet &operator-=(const NumberSet &other) {
        for (std::size_t i = 0; i < words.size(); ++i) words[i] &= ~other.words[i];
        return *this;
    }
    // The argument taken by value is the working copy. As |= yields a reference, std::move is
    // needed to hand the words on without copying them again.
    friend NumberSet operator|(NumberSet a, const NumberSet &b) { return std::move(a |= b); }
    friend NumberSet operator&(NumberSet a, const NumberSet &b) { return std::move(a &= b); }
    friend NumberSet operator-(NumberSet a, const NumberSet &b) { return std::move(a -= b); }
    bool operator==(const NumberSet &) const = default;

    // The smallest member above k; 0 when there is none.
    int after(int k) const {
        std::size_t i = static_cast<std::size_t>(k) / 64;
        // Drops the bits up to k % 64. Shifting ~1 keeps the shift below 64, where it would be
        // undefined: for k = 63 no bit is left and the next word is searched. In {3, 70}, after(3)
        // finds nothing more in word 0 and returns 64 + 6.
        Word rest = words[i] & (~Word{1} << k % 64);
        while (!rest) {
            if (++i == words.size()) return 0;
            rest = words[i];
        }
        return static_cast<int>(64 * i) + std::countr_zero(rest);
    }

    // Each step searches the set through the pointer, so the set must outlive the loop.
    struct Iterator { // ascending
        const NumberSet *set;
        int member;

        int operator*() const { return member; }
        void operator++() { member = set->after(member); }
        bool operator==(const Iterator &) const = default;
    };
    Iterator begin() const { return {this, after(0)}; }
    Iterator end() const { return {this, 0}; }

private:
    using Word = std::uint64_t;
    static Word bit(int k) { return Word{1} << k % 64; }
    // With `inverted` 0 this counts the common members; with all bits set it flips the other's
    // words and counts what the other lacks.
    int countIn(const NumberSet &other, Word inverted) const {
        int result = 0;
        for (std::size_t i = 0; i < words.size(); ++i)
            if (const Word both = words[i] & (other.words[i] ^ inverted)) result += std::popcount(both);
        return result;
    }

    // One word even by default, since after() reads a word before it compares with the size.
    std::vector<Word> words = {0};
};

using NumberSets = num::Vector<NumberSet>;

// The places of the sets that no other contains; of equal ones, the last.
inline num::TarrayI maximalSets(num::View<const NumberSet> sets) {
    num::TarrayI places;
    for (int i = 1; i <= sets.size(); ++i) {
        bool contained = false;
        // Equal sets contain each other, so among them only a later one counts: of {1, 2}, {1},
        // {1, 2} just place 3 remains.
        for (int j = 1; j <= sets.size() && !contained; ++j)
            contained = j != i && sets[i].within(sets[j]) && (j > i || sets[i] != sets[j]);
        if (!contained) places.push_back(i);
    }
    return places;
}

// The numbers from first to last; none at first.
struct Span {
    int first = 0, last = 0;

    bool empty() const { return first < 1 || last < first; }
    bool has(int k) const { return first <= k && k <= last; }
    // Fills gaps: including 5 in 2..3 gives 2..5. An empty span is replaced, as its 0 would
    // otherwise remain the first number.
    void include(int k) { *this = empty() ? Span{k, k} : Span{std::min(first, k), std::max(last, k)}; }
    bool operator==(const Span &) const = default;
};

// For each of the numbers 1..n, the first and the last of the sets that hold it.
inline num::Vector<Span> spansIn(const NumberSets &sets, int n) {
    num::Vector<Span> spans(n);
    for (int place = 1; place <= sets.size(); ++place)
        for (const int k : sets[place]) spans[k].include(place);
    return spans;
}

} // namespace stratigraphy::unitary
