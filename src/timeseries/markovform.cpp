#include "timeseries/markovform.h"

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

std::optional<Samples> TmarkovForm::read() {
    const auto columns = getnumbers();
    if (!columns) return std::nullopt;
    Samples samples = samplesof(*columns);
    if (samples.empty()) return refuse("No data columns selected");
    return samples;
}

void TmarkovForm::compute() {
    run(
        [embedded = embedCheck->isChecked()](const Samples &samples, Task &task) {
            std::vector<num::TarrayD> sequences;
            for (const Sample &sample : samples) sequences.push_back(sample.values);
            return markovChain(sequences, embedded, task);
        },
        [this](MarkovChain computed) {
            chain = std::move(computed);
            showResult(chi2Label, chain.chi2);
            showResult(pLabel, chain.p);
            fillgrid();
        });
}

void TmarkovForm::fillgrid() {
    QStringList names;
    for (const double state : chain.states) names.append(generalNumber(state));
    const Table table = matrixCombo->value();
    grid->setTable(names, names, chain.*table, table == &MarkovChain::obsfreq ? allDigits : 4);
}
