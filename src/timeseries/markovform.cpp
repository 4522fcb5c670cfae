/*
 * Splits the selected columns into sequences of states, computes their chain, and shows
 * chi-square, p and one of four matrices. The chain is kept, so choosing another matrix only
 * redraws the grid, while the box for embedded chains starts a new computation.
 */
#include "timeseries/markovform.h"

namespace timeseries {

// The sum of the diagonal, for observed and expected frequencies alike.
static double repeatsIn(const num::TarrayDD &transitions) {
    double repeats = 0;
    for (int i = 1; i <= transitions.rows(); ++i) repeats += transitions[i][i];
    return repeats;
}

TmarkovForm::TmarkovForm() : Analysis("Markov chain") {
    grid = addGrid();
    matrixCombo = choice<Table>("Matrix",
                                {{"Transition frequencies", &MarkovChain::obsfreq},
                                 {"Transition probabilities", &MarkovChain::obsprob},
                                 {"Expected frequencies", &MarkovChain::expfreq},
                                 {"Expected probabilities", &MarkovChain::expprob}},
                                redraws(&TmarkovForm::fillgrid));
    embedCheck = check("Embedded (no repeats)", recomputes());
    chi2Label = addResultLabel(*this, "chi2:");
    pLabel = addResultLabel(*this, "p:");
    resize(760, 400);
}

std::optional<std::vector<num::TarrayD>> TmarkovForm::read() {
    showRoles({}, timeRunsDown);
    const auto columns = getnumbers(asStates);
    if (!columns) return std::nullopt;
    std::vector<num::TarrayD> sequences;
    for (const Tcolumn &column : columns->columnlist)
        for (int i = 1; i <= column.vec.size(); ++i) {
            if (num::isMissing(column.vec[i])) continue;
            // Each column starts a sequence at its first known value, whether that is in row 1 or
            // below missing ones, so back() has a sequence to add to. A column 3, 3, missing, 5, 7
            // gives the sequences 3, 3 and 5, 7, without a transition from 3 to 5.
            if (i == 1 || num::isMissing(column.vec[i - 1]))
                sequences.emplace_back(); // a gap is no transition
            sequences.back().push_back(column.vec[i]);
        }
    return sequences;
}

void TmarkovForm::compute() {
    // The box is read when the computation is set up, and the function carries the copied state
    // rather than reaching into the window.
    run(
        [embedded = embedCheck->isChecked()](const std::vector<num::TarrayD> &sequences, num::Task &task) {
            return markovChain(sequences, embedded, task);
        },
        [this](MarkovChain computed) {
            chain = std::move(computed);
            showResult(chi2Label, chain.chi2);
            showResult(pLabel, chain.p);
            if (!embedCheck->isChecked() && chain.states.size() > 2) // two have no embedded test
                notice(onlyChangesNotice(repeatsIn(chain.obsfreq), repeatsIn(chain.expfreq),
                                         "tick \"Embedded\""));
            fillgrid();
        });
}

void TmarkovForm::fillgrid() {
    QStringList names;
    for (const double state : chain.states) names.append(generalNumber(state));
    const Table table = matrixCombo->value();
    // Observed frequencies are whole counts and are shown in full; the other matrices hold
    // fractions.
    grid->setTable(names, names, chain.*table, table == &MarkovChain::obsfreq ? allDigits : 4);
}

} // namespace timeseries
