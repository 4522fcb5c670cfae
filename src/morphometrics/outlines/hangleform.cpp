#include "morphometrics/outlines/hangleform.h"

#include "dialogs/dialogs.h"
#include "morphometrics/outlines/runningsense.h"
#include "morphometrics/shapegraph.h"
#include "windows/selecteddata.h"
#include "windows/unfitselection.h"

namespace morphometrics {

static constexpr int harmonics = highestFrequency - lowestFrequency + 1;

ThangleForm::ThangleForm() : Analysis("Hangle Fourier shape analysis") {
    showOnlyBusy();
    addPage("Coefficients");
    coeffGrid = addGrid();
    smoothCombo =
        choice<int>("Smooth at least N times:",
                    {{"0", 0}, {"1", 1}, {"5", 5}, {"10", 10}, {"20", 20}, {"30", 30}}, recomputes())
            .initially(5);
    using enum Start;
    startCombo = choice<Start>("Starting point normal.:",
                               {{"None", AsGiven},
                                {"2nd harmonic", Harmonic2},
                                {"3rd harmonic", Harmonic3},
                                {"4th harmonic", Harmonic4},
                                {"Match all (Hmatch)", Hmatch},
                                {"Match all (Htree)", Htree}},
                               recomputes())
                     .initially(Hmatch);

    addPage("Shapes");
    graph = addOutlineGraph(*this);
    shapeCombo = choice<int>("Shape:", {}, redraws(&ThangleForm::drawshape));
    modeSpin = spin("Modes:", 1, harmonics, redraws(&ThangleForm::drawshape)).initially(5);
}

std::optional<ThangleForm::Outlines> ThangleForm::read() {
    const auto selected = getarray(byPlace);
    if (!selected) return std::nullopt;
    if (selected->numcolumns < 8) return refuse(unfitColumns("At least 8 columns required (four x/y pairs)"));
    Outlines outlines;
    for (int i = 1; i <= selected->numrows; ++i) {
        const num::Values row = selected->arr[i];
        const QString &name = selected->rownames[i - 1];
        Outline points;
        for (int y = 2; y <= row.size(); y += 2)
            if (!num::isMissing(row[y - 1]) && !num::isMissing(row[y]))
                points.push_back({row[y - 1], row[y]});
        const int known = knownvalues(row).size();
        if (known < 8) return refuse("At least 8 columns required (four x/y pairs), row" + name);
        if (known != 2 * std::ssize(points))
            return refuse("Even number of columns required (x/y pairs), row" + name);
        outlines.push_back({name.toStdString(), std::move(points)});
    }
    notice(runningOtherWay(outlines));
    showRoles({{"points", selected->colnames}}); // the rows may differ in their number
    return outlines;
}

void ThangleForm::compute() {
    const bool isNew = hasNewData();
    run([smoothings = smoothCombo->value(), start = startCombo->value()](
            const Outlines &outlines, num::Task &task) { return analyse(outlines, smoothings, start, task); },
        [this, isNew](std::vector<Spectrum> &&result) {
            spectra = std::move(result);
            if (isNew) {
                shapeCombo->setItems(numberedItems(rownames()));
                resetOutlineGraph(*graph);
            }
            filltable();
            drawshape();
        });
}

QStringList ThangleForm::rownames() const {
    QStringList names;
    for (const NamedOutline &outline : data()) names.append(QString::fromStdString(outline.name));
    return names;
}

void ThangleForm::filltable() {
    QStringList headings;
    num::TarrayDD table(static_cast<int>(spectra.size()), 2 * harmonics);
    for (int k = lowestFrequency; k <= highestFrequency; ++k) {
        headings << "cos " + QString::number(k) << "sin " + QString::number(k);
        const auto column = static_cast<int>(headings.size());
        for (int i = 1; i <= table.rows(); ++i) {
            table[i][column - 1] = spectra[i - 1][k].real();
            table[i][column] = spectra[i - 1][k].imag();
        }
    }
    coeffGrid->setTable(rownames(), headings, std::move(table), 6);
}

void ThangleForm::drawshape() {
    const int shape = shapeCombo->value();
    const Outline outline = reconstruct(spectra[shape - 1], modeSpin->value());
    if (outline.empty()) {
        graph->clear();
        return dialogs().error("FAILED: NEED TO CATER FOR THE CASE ARG=0");
    }
    graph->graph().title = "Shape " + QString::number(shape);
    drawOutline(*graph, outline);
}

} // namespace morphometrics
