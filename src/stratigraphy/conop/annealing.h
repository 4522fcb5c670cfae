// Constrained optimization (Kemple, Sadler & Strauss 1995): simulated annealing for the sequence of first and
// last appearances that needs the least change of the observed ranges. Taxa known to coexist stay so.
#pragma once

#include "numerics/task.h"
#include "stratigraphy/conop/section.h"

namespace stratigraphy::conop {

struct Options {
    int steps = 300, trials = 20; // of cooling; for each step
    double temperature = 400, ratio = 0.95;
    bool randomStart = false; // else the sequence of the first section
};

struct Result {
    num::TarrayI BSTPRM; // the position of each event, from 1 for the oldest; 0 when observed nowhere
    double BSTPEN = 0;   // the penalty of that sequence
    num::TarrayD Thistory, Phistory;    // after each step: the temperature, the best penalty
    num::Vector<num::TarrayD> placings; // [section][event]; none for a section without events
};

// [taxon][taxon]: whether their ranges overlap in some section, or were observed in both orders. A range's
// end that was not observed counts as beyond the section.
num::Matrix<char> BCOXST(const std::vector<Section> &sections, int taxa);

// Simulated annealing. A row is a section; the columns are the events. Levels are positive.
Result simana(const num::TarrayDD &levels, const Options &options, num::Task &task);

} // namespace stratigraphy::conop
