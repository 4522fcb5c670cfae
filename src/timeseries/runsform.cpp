/*
 * Applies the runs test to one column, with the terms that the radio buttons choose, and shows the
 * result as text. Another choice computes anew.
 */
#include "timeseries/runsform.h"

#include "windows/resulttext.h"

namespace timeseries {

TrunsForm::TrunsForm() : Analysis("Runs test") {
    text = addText();
    termRadios = radios<RunsOf>("Preprocessing",
                                {{"None (binary data)", RunsOf::Signs},
                                 {"Runs about the mean", RunsOf::Deviations},
                                 {"Runs up and down (on differences)", RunsOf::Differences}},
                                recomputes());
    resize(620, 280);
}

void TrunsForm::compute() {
    // Read before the run, so that the computation works on a copy and not on the radio buttons.
    const RunsOf terms = termRadios->value();
    run([terms](const DataRows &column, num::Task &task) { return runsTest(column.x(), terms, task); },
        [this](const RunsTest &test) {
            // Z and p stay missing when all values are equal, while the Monte Carlo p is still
            // given. For runs up and down, N1 and N2 count differences: with 10 values they add up
            // to 9.
            text->setText(ResultText(100, 5, "Undefined")
                              .line("<b><i>N</i><sub>1</sub>:</b>", test.N1)
                              .line("<b><i>N</i><sub>2</sub>:</b>", test.N2)
                              .line("<b>Runs:</b>", test.runs)
                              .line("<b>Expected runs:</b>", test.expected)
                              .line("<b><i>Z</i></b>", test.Z)
                              .line("<b><i>p</i>(random):</b>", test.p)
                              .line("<b>Monte Carlo <i>p</i>:</b>", test.pShuffled));
        });
}

} // namespace timeseries
