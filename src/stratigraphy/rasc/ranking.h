// The optimum sequence of stratigraphic events (Agterberg & Nel 1982a): presorted by pair scores, then
// improved by Hay's exchanges. The event with the smaller value in a well comes first.
#pragma once

#include "numerics/task.h"
#include "stratigraphy/observed.h"

namespace stratigraphy::rasc {

struct Options {
    int kc = 1;     // wells in which an event must occur
    int mc1 = 1;    // wells in which a pair must occur, for ranking
    int mc2 = 1;    // and for scaling
    double tol = 0; // the majority that an exchange must exceed
};

// [i][j]: the wells in which column i comes before column j, ties counting a half. Both scores are 0 for
// events that share fewer wells than the threshold.
num::TarrayDD compute_s(const num::TarrayDD &wells, int threshold);

struct Ranking {
    struct Position {
        int event;    // its column
        int down, up; // how far it could move without passing an event whose order to it is settled
    };
    num::Vector<Position> sequence;
    int exchanges = 0, cycles = 0;
};

// A row is a well, a column an event.
Ranking rank(const num::TarrayDD &wells, const Options &options, num::Task &task);

// The numbers of events in the wells, in decreasing order.
num::TarrayD eventsPerWell(const num::TarrayDD &wells);

} // namespace stratigraphy::rasc
