// One section in constrained optimization: how far its observed ranges must change to fit a sequence.
// Taxon i has the events 2i - 1, its first appearance, and 2i, its last; levels grow upwards.
#pragma once

#include "stratigraphy/observed.h"

namespace stratigraphy::conop {

inline bool isFad(int event) { return event % 2 == 1; }
inline int taxonOf(int event) { return (event + 1) / 2; }
inline int partnerOf(int event) { return isFad(event) ? event + 1 : event - 1; }

using Sequence = num::TarrayI; // events, from the oldest

// The places of the values in ascending order, by a Shell sort whose order of equal values shows in results.
num::TarrayI ASORT(num::Values x);

class Section {
public:
    static constexpr int LARGE = 77; // contracting an observed range costs so many times as much as extending

    explicit Section(num::Values levelOfEvent);

    const Sequence &observed() const { return events; } // from the bottom
    bool has(int event) const { return rowOf[event] > 0; }
    double level(int event) const { return has(event) ? levels[rowOf[event]] : 0; }

    // The least cost of placing the sequence, in its order, at the section's levels.
    double SCTPEN(const Sequence &sequence) const;

    // The level of each event in such a placing; missing for those that the sequence lacks.
    num::TarrayD PLACES(const Sequence &sequence) const;

private:
    Sequence events;     // by row
    num::TarrayD levels; // by row
    num::TarrayI rowOf;  // by event; 0 when not observed
};

} // namespace stratigraphy::conop
