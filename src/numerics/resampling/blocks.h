// Repetitions that cost little more than their random draws: spread over the processors in blocks, with the
// results of a single thread.
#pragma once

#include "numerics/resampling/repetition.h"

#include <numeric>

namespace num {

struct RepetitionBlock {
    int number = 0; // from 1
    int first = 1, last = 0;
};

inline constexpr int repetitionBlocks = 100;

// Calls compute(block, random) for blocks that make up the repetitions 1..n, each of which draws `draws`
// times. False when stopped.
template <class Generator, class Compute>
bool repeatInBlocks(int n, std::int64_t draws, Generator &random, Context &context, Compute compute) {
    struct Own {
        RepetitionBlock block;
        Generator random;
    };
    RepetitionBlock block;
    return repeatInParallel(
        repetitionBlocks, Own{block, random}, context,
        [&](Own &own) {
            const int number = block.number + 1;
            block = {number, block.last + 1, static_cast<int>(std::int64_t(n) * number / repetitionBlocks)};
            own = {block, random};
            random.skip(draws * (block.last - block.first + 1));
        },
        [&](int, Own &own) { compute(own.block, own.random); });
}

// Calls visit(k, items) after each of n shuffles down to `lowest`, every one of which goes on from the order
// that the one before it left. False when stopped.
template <class T, class Visit>
bool everyShuffle(const Vector<T> &items, int n, int lowest, Random &random, Context &context, Visit visit) {
    const int draws = std::max(0, items.size() - lowest + 1);

    // A block can't wait for the order it starts from, so a first round finds out where each moves the items.
    Vector<TarrayI> moves(repetitionBlocks, TarrayI(items.size()));
    Random ahead = random;
    const bool moved = repeatInBlocks(n, draws, ahead, context, [&](RepetitionBlock block, Random own) {
        TarrayI &places = moves[block.number];
        std::iota(places.begin(), places.end(), 1);
        for (int k = block.first; k <= block.last && !context.stopAsked(); ++k) shuffle(places, own, lowest);
    });
    if (!moved) return false;

    Vector<Vector<T>> starts(repetitionBlocks, items);
    for (int number = 1; number < repetitionBlocks; ++number)
        for (int i = 1; i <= items.size(); ++i) starts[number + 1][i] = starts[number][moves[number][i]];

    repeatInBlocks(n, draws, random, context, [&](RepetitionBlock block, Random own) {
        Vector<T> &order = starts[block.number];
        for (int k = block.first; k <= block.last && !context.stopAsked(); ++k) {
            shuffle(order, own, lowest);
            visit(k, std::as_const(order));
        }
    });
    return !context.stopAsked();
}

} // namespace num
