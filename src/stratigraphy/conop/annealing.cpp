/*
 * Seeks, by simulated annealing, the order of the taxa's first and last appearances that best fits
 * the observed sections. simana turns the table into sections, BCOXST finds which taxa coexist,
 * and START and Composite make a first sequence that respects this. ANNEAL then repeats
 * Annealing::trial, which makes a random move, scores the sections that it concerns and takes it
 * back if refused. Taxon t has the events 2t - 1 for its first and 2t for its last appearance;
 * events, taxa and positions count from 1.
 */
#include "stratigraphy/conop/annealing.h"

#include "document/numbertext.h"

#include <cmath>
#include <numeric>

namespace stratigraphy::conop {

namespace {

using Sections = std::vector<Section>;
using Coexistence = num::Matrix<char>;

struct Range {       // 0 for an end that was not observed
    double fad, lad; // the levels of the first and the last appearance datum
};

// The answer depends on the order of the arguments. For 4 to 5 against 2 to 8 it is false, as
// neither 2 nor 8 lies within the first range; the other way round it is true. BCOXST therefore
// asks both ways.
bool overlaps(Range i, Range j) {
    const auto within = [&](double level) { return i.fad < level && level <= i.lad; };
    if (i.fad > 0) {
        if (i.fad == j.fad || i.fad == j.lad || within(j.fad) || within(j.lad)) return true;
        // With no end observed, i is taken to reach any level above its beginning.
        if (i.lad == 0) return j.fad > i.fad || j.lad > i.fad;
    }
    if (i.lad == 0) return false;
    return i.lad == j.lad || (i.fad == 0 && ((j.lad > 0 && j.lad < i.lad) || (j.fad > 0 && j.fad < i.lad)));
}

Sequence shuffled(const Sequence &events, num::ClockRandom &random) {
    num::TarrayD draws(events.size());
    // The order of the random numbers decides the places, so each event lands in exactly one.
    for (double &draw : draws) draw = random.uniform();
    const num::TarrayI places = ASORT(draws);
    Sequence result(events.size());
    for (int i = 1; i <= events.size(); ++i) result[places[i]] = events[i];
    return result;
}

// The starting sequence: the events of `core`; in random order, the other first appearances below them and
// the last ones above.
Sequence START(const Sequence &core, const Sections &sections, int events, num::ClockRandom &random) {
    Sequence fads, lads;
    // An event that no section has is left out, and Composite gives it position 0.
    for (int event = 1; event <= events; ++event)
        if (std::ranges::find(core, event) == core.end()
            && std::ranges::any_of(sections, [event](const Section &section) { return section.has(event); }))
            (isFad(event) ? fads : lads).push_back(event);
    Sequence sequence = shuffled(fads, random);
    for (const int event : core) sequence.push_back(event);
    for (const int event : shuffled(lads, random)) sequence.push_back(event);
    return sequence;
}

struct Move {
    int from, to; // positions
};

// A sequence in which no taxon ends before it, or one it coexists with, has begun.
class Composite {
public:
    Composite(Sequence start, Coexistence COEXST)
        : events(std::move(start)), COEXST(std::move(COEXST)), position(2 * this->COEXST.rows()) {
        for (int p = 1; p <= events.size(); ++p) position[events[p]] = p;
        // A repair moves a first appearance only down and a last one only up, so a pair once in
        // order stays in order and one pass is enough. The position array is sized from the member
        // COEXST, the parameter having been moved from, so that member must be declared before
        // `position`.
        for (int lad = 2; lad <= position.size(); lad += 2) repair(lad - 1, lad);
        for (int lad = 2; lad <= position.size(); lad += 2)
            for (int fad = 1; fad <= position.size(); fad += 2)
                if (mustPrecede(fad, lad)) repair(fad, lad);
    }

    const Sequence &sequence() const { return events; }

    // Neighbours suffice, because a longer move starts by passing a neighbour. NABR would search
    // forever if no move were admissible, so this must be asked first.
    bool canMove() const {
        for (int p = 1; p < events.size(); ++p)
            if (admissible({p, p + 1})) return true;
        return false;
    }

    // A move to a random neighbour of this sequence.
    Move NABR(num::ClockRandom &random) const {
        const int NOBS = events.size(); // the number of observed events
        for (;;) {
            const int from = random.upTo(NOBS), partner = position[partnerOf(events[from])];
            // An event never passes its own partner, so the draw stops there: a last appearance
            // whose first is at 3 of 10 gets a place from 4 to 10. The sequence being in order
            // keeps both bounds at 1 or more.
            const int to = partner == 0        ? random.upTo(NOBS)
                         : isFad(events[from]) ? random.upTo(partner - 1)
                                               : partner + random.upTo(NOBS - partner);
            if (to != from && admissible({from, to})) return {from, to};
        }
    }

    // Whether the move changes the order of the events observed in the section.
    bool concerns(Move move, const Section &section) const {
        return section.has(events[move.from]) && passes(move, [&](int event) { return section.has(event); });
    }

    // Swapping neighbours step by step keeps the order of the events in between, so the move with
    // its ends exchanged restores the sequence.
    void apply(Move move) {
        const int step = move.to > move.from ? 1 : -1;
        for (int p = move.from; p != move.to; p += step) exchange(events[p], events[p + step]);
    }

private:
    bool mustPrecede(int fad, int lad) const {
        return isFad(fad) && !isFad(lad) && (lad == fad + 1 || COEXST[taxonOf(fad)][taxonOf(lad)]);
    }
    template <class Test> bool passes(Move move, Test test) const {
        const int step = move.to > move.from ? 1 : -1;
        for (int p = move.from; p != move.to; p += step)
            if (test(events[p + step])) return true;
        return false;
    }
    // Going up, an event must not pass one that it has to precede; going down, one that has to
    // precede it.
    bool admissible(Move move) const {
        const int moved = events[move.from];
        return !passes(move, [&](int other) {
            return move.to > move.from ? mustPrecede(moved, other) : mustPrecede(other, moved);
        });
    }
    void exchange(int a, int b) {
        std::swap(events[position[a]], events[position[b]]);
        std::swap(position[a], position[b]);
    }
    void repair(int fad, int lad) {
        // An event that is observed nowhere has position 0, and neither test then lets it be
        // exchanged.
        if (position[lad] > 0 && position[lad] < position[fad]) exchange(fad, lad);
    }

    Sequence events;
    Coexistence COEXST;    // [taxon][taxon]: known to coexist
    num::TarrayI position; // of each event in `events`; 0 for one that is observed nowhere
};

// A sequence's penalty, from those of the sections.
double FNABR(const std::vector<double> &penalties) {
    return std::accumulate(penalties.begin(), penalties.end(), 0.0);
}

// Keeps a reference to the sections, which must outlive it.
class Annealing {
public:
    Annealing(Composite start, const Sections &sections) : sections(sections), current(std::move(start)) {
        for (const Section &section : sections) penalties.push_back(section.SCTPEN(current.sequence()));
        HPEN = FNABR(penalties);
        keepAsBest();
    }

    bool canMove() const { return current.canMove(); }

    void trial(double temperature, num::ClockRandom &random) {
        const Move move = current.NABR(random), back{move.to, move.from};
        current.apply(move);
        std::vector<double> next = penalties;
        // The move has been made, so the moved event now stands at back.from. A section without
        // it, or without any event it passed, keeps its penalty.
        for (std::size_t j = 0; j < sections.size(); ++j)
            if (current.concerns(back, sections[j])) next[j] = sections[j].SCTPEN(current.sequence());
        const double NXTPEN = FNABR(next); // the penalty after the move
        // A worse sequence is kept with a probability that falls as T does: from penalty 10 to 12
        // at temperature 2 it is exp(-1), about 0.37.
        if (NXTPEN > HPEN && !(random.uniform() < std::exp((HPEN - NXTPEN) / temperature)))
            return current.apply(back);
        penalties = std::move(next);
        HPEN = NXTPEN;
        if (HPEN < BSTPEN) keepAsBest();
    }

    Sequence best;
    double BSTPEN = 0; // its penalty

private:
    void keepAsBest() {
        best = current.sequence();
        BSTPEN = HPEN;
    }

    const Sections &sections;
    Composite current;
    std::vector<double> penalties; // by section
    double HPEN = 0;               // the penalty of the current sequence
};

// Cools step by step and returns the best sequence met; `result` gets its penalty and the histories.
Sequence ANNEAL(Annealing annealing, const Options &options, Result &result, num::Task &task) {
    const int trials = annealing.canMove() ? options.trials : 0;
    double T = options.temperature;
    for (int step = 1; step <= options.steps && !task.stopAsked(); ++step) {
        for (int trial = 0; trial < trials && !task.stopAsked(); ++trial)
            annealing.trial(T, task.clockRandom());
        if (step % 10 == 0) {
            task.progress(double(step) / options.steps);
            task.report("Temperature:", generalNumber(T, 4).toStdString());
            task.report("Penalty:", generalNumber(annealing.BSTPEN, 5).toStdString());
        }
        // Cooled before it is stored: from 100 with ratio 0.9 the first entry is 90, beside the
        // best penalty met at 100.
        T *= options.ratio;
        result.Thistory.push_back(T);
        result.Phistory.push_back(annealing.BSTPEN);
    }
    result.BSTPEN = annealing.BSTPEN;
    return annealing.best;
}

} // namespace

Coexistence BCOXST(const Sections &sections, int taxa) {
    Coexistence COEXST(taxa, taxa), before(taxa, taxa);
    for (const Section &section : sections) {
        const auto range = [&](int taxon) {
            return Range{section.level(2 * taxon - 1), section.level(2 * taxon)};
        };
        for (int i = 1; i <= taxa; ++i)
            for (int j = 1; j <= taxa; ++j) {
                // Once i has ended below j in one section and j below i in another, their ranges
                // must have overlapped, though no section shows it.
                if (range(i).lad > 0 && range(i).lad < range(j).fad) before[i][j] = true;
                if (overlaps(range(i), range(j)) || (before[i][j] && before[j][i]))
                    COEXST[i][j] = COEXST[j][i] = true;
            }
    }
    return COEXST;
}

Result simana(const num::TarrayDD &levels, const Options &options, num::Task &task) {
    const int NSPC = levels.columns() / 2, TWOSPC = 2 * NSPC; // taxa, events
    Sections all, sections;
    for (int row = 1; row <= levels.rows(); ++row) all.emplace_back(levels[row]);
    // Sections without observations take no part in the search, but `all` keeps them so that the
    // placings match the table's rows.
    std::ranges::copy_if(all, std::back_inserter(sections),
                         [](const Section &s) { return !s.observed().empty(); });

    const Sequence core = options.randomStart || sections.empty() ? Sequence() : sections.front().observed();
    const Composite start(START(core, sections, TWOSPC, task.clockRandom()), BCOXST(sections, NSPC));
    Result result;
    const Sequence best = ANNEAL(Annealing(start, sections), options, result, task);

    result.BSTPRM = num::TarrayI(TWOSPC);
    // Turns the sequence round: BSTPRM gives the place of each event, not the event at each place.
    for (int p = 1; p <= best.size(); ++p) result.BSTPRM[best[p]] = p;
    for (const Section &section : all)
        result.placings.push_back(section.observed().empty() ? num::TarrayD() : section.PLACES(best));
    return result;
}

} // namespace stratigraphy::conop
