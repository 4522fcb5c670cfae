#include "sheet/interpolationform.h"

#include "dialogs/dialogs.h"
#include "windows/selecteddata.h"
#include "windows/workspace.h"

#include <QLabel>

TreginterpolForm::TreginterpolForm() : EditWindow("Regular interpolation") {
    nLabel = value("N:");
    dtLabel = value("Mean spacing:");
    using enum Interpolation;
    method = radios<Interpolation>(
        "Interpolation method",
        {{"Nearest", Nearest}, {"Linear", Linear}, {"Quadratic", Quadratic}, {"Antialiasing", Antialiasing}});
    nEdit = count("New N:", 0).range(0, INT_MAX);
    buttonBeside("Apply", {bound(&TreginterpolForm::applyCount)});
    dtEdit = number("New spacing:", 0);
    buttonBeside("Apply", {bound(&TreginterpolForm::applySpacing)});
}

void TreginterpolForm::execute() {
    auto selected = getarray(byPlace);
    if (!selected) return;
    const QStringList names = selected->colnames;
    QString message;
    auto read = UnevenSeries::from(std::move(*selected), message);
    if (!read) {
        dialogs().error(message);
        return;
    }
    series = std::move(read);
    place = workspace().document.selection();
    rememberSheet();
    setRoles({{"positions", names.mid(0, 1)}, {"values", names.mid(1)}});
    const QString count = QString::number(series->count()), spacing = generalNumber(series->meanSpacing(), 4);
    nLabel->setText(count);
    nEdit->setText(count);
    dtLabel->setText(spacing);
    dtEdit->setText(spacing);
    show();
}

void TreginterpolForm::applyCount() {
    const auto points = nEdit->typed();
    if (checkSheet())
        finish(series->withCount(workspace().document.sheet(), method->value(), points.value_or(0)));
}

void TreginterpolForm::applySpacing() {
    const double spacing = dtEdit->value();
    if (checkSheet()) finish(series->withSpacing(workspace().document.sheet(), method->value(), spacing));
}

void TreginterpolForm::finish(const EditResult &result) {
    Document &document = workspace().document;
    const Sheet before = document.sheet();
    Selection selection = document.selection();
    const bool isSeries = selection == place && place.mode == Selection::Mode::Cells;
    if (!applyEdit(result)) return;
    const auto changed = Selection::ofChange(before, document.sheet());
    if (isSeries && changed) { // all of it stays selected, else "Enter" would lead into the new values
        selection.bottom = std::max(selection.bottom, changed->bottom);
        document.selectChanged(selection);
    }
    close();
}
