/*
 * Reorders a table of presences so that they gather along a diagonal, and shows the result as
 * painted cells with its criterion. The table goes from read to the seriation that compute starts,
 * and its result to fillgrid, which fills both the grid and the stored presences. The cell painter
 * and the SVG button draw from those stored presences, not from the numbers in the grid.
 */
#include "ordination/seriationform.h"

#include "document/wording.h"
#include "numerics/vectors.h"
#include "windows/selecteddata.h"
#include "windows/unfitselection.h"

#include <QLabel>

namespace ordination {

TseriationForm::TseriationForm() : Analysis("Seriation") {
    seriGrid = addGrid();
    seriGrid->turnHeadings(presenceWidth);
    // Looks up the member at each painting, so the cells follow the latest result without a new
    // painter.
    seriGrid->setPainter([this](QPainter &painter, const QRect &cell, int row, int column) {
        paintPresence(painter, cell, presences.cells[row][column]);
    });
    constraintRadios =
        radios<bool>("Constraints", {{"Constrained", true}, {"Unconstrained", false}}, recomputes());
    critLabel = value("Criterion:");
    group("Monte Carlo:", [this] {
        meanLabel = value("Mean:");
        stdLabel = value("StdDev:");
        zLabel = value("Z:");
        pLabel = value("p(random):");
    }).visibleWhen([this] { return !pLabel->text().isEmpty(); });
    button("Save as SVG", redraws([this] { savePresenceDrawing(presences); }));
}

std::optional<Tmyarray> TseriationForm::read() {
    auto table = getarray();
    if (!table) return std::nullopt;
    if (table->numrows < 2 || table->numcolumns < 2)
        return refuse(unfitColumns("At least 2 rows and columns required"));
    // Neither notice stops the run; the table goes on unchanged.
    notice(countedAsZero(unknownsOf(*table)));
    notice(countedAsAbsent(num::allValues(table->arr)));
    return table;
}

void TseriationForm::compute() {
    // Copied into both lambdas, so the result is shown with the choice it was calculated with,
    // even if the radio buttons have changed since.
    const bool constrained = constraintRadios->value();
    run([constrained](const Tmyarray &table,
                      num::Task &task) { return seriate(table.arr, constrained, task); },
        [this, constrained](const Seriation &seriation) {
            if (constrained) showRoles({{"samples", data().colnames}}, "kept in their order");
            fillgrid(seriation);
            critLabel->setText(resultNumber(seriation.dcrit, 6));
            // The defaults only stand in for a missing test. Their 0 and 1 are never shown: the
            // labels are emptied instead, and an empty p hides the whole Monte Carlo group.
            const SeriationTest test = seriation.test.value_or(SeriationTest());
            for (const auto &[label, number] : {std::pair{meanLabel, test.mean},
                                                {stdLabel, test.stdev},
                                                {zLabel, test.z},
                                                {pLabel, test.p}})
                label->setText(seriation.test ? resultNumber(number, 6) : QString());
        });
}

// The numbers behind the cells are whole, and a presence is at least 1.
void TseriationForm::fillgrid(const Seriation &seriation) {
    // A copy, because the result is const and the cells are rounded below. The former positions
    // count from 1 and the name lists from 0: if the first row stood third, its name is
    // rownames[2].
    num::TarrayDD numbers = seriation.table;
    PresenceTable table{{}, {}, {numbers.rows(), numbers.columns()}};
    for (const int row : seriation.rows) table.rownames.append(data().rownames[row - 1]);
    for (const int column : seriation.columns) table.colnames.append(data().colnames[column - 1]);
    for (int i = 1; i <= numbers.rows(); ++i)
        for (int j = 1; j <= numbers.columns(); ++j) {
            double &number = numbers[i][j];
            // The colour is decided before the rounding: 0.4 is black and becomes 1, 2.7 becomes
            // 2, and -1.5 is white and becomes -1.
            table.cells[i][j] = number > 0 ? Presence::Black : Presence::White;
            number = std::trunc(number > 0 ? std::max(number, 1.0) : number);
        }
    // Must come before the move below, which empties the names used here.
    seriGrid->setTable(table.rownames, table.colnames, std::move(numbers), allDigits);
    presences = std::move(table);
}

} // namespace ordination
