#include "sheet/reginterpolform.h"

#include "dialogs/dialogs.h"
#include "windows/selecteddata.h"
#include "windows/workspace.h"

#include <QLabel>

TreginterpolForm::TreginterpolForm() : EditWindow("Regular interpolation") {
    nLabel = value("N:");
    dtLabel = value("Mean spacing:");
    group("Interpolation method", [this] {
        nearestRadio = radio("Nearest");
        linearRadio = radio("Linear");
        quadRadio = radio("Quadratic");
        sincRadio = radio("Antialiasing");
    });
    nEdit = field("New N:", "0");
    buttonBeside("Apply", {bound(&TreginterpolForm::applyCount)});
    dtEdit = field("New spacing:", "0");
    buttonBeside("Apply", {bound(&TreginterpolForm::applySpacing)});
}

void TreginterpolForm::execute() {
    auto selected = getarray();
    if (!selected) return;
    QString message;
    auto read = UnevenSeries::from(std::move(*selected), message);
    if (!read) {
        dialogs().error(message);
        return;
    }
    series = std::move(read);
    rememberSheet();
    const QString count = QString::number(series->count()), spacing = generalNumber(series->meanSpacing(), 4);
    nLabel->setText(count);
    nEdit->setText(count);
    dtLabel->setText(spacing);
    dtEdit->setText(spacing);
    show();
}

Interpolation TreginterpolForm::method() const {
    if (linearRadio->isChecked()) return Interpolation::Linear;
    if (quadRadio->isChecked()) return Interpolation::Quadratic;
    if (sincRadio->isChecked()) return Interpolation::Antialiasing;
    return Interpolation::Nearest;
}

void TreginterpolForm::applyCount() {
    const auto points = readInteger(nEdit->text().trimmed());
    if (checkSheet()) finish(series->withCount(workspace().document.sheet(), method(), points.value_or(0)));
}

void TreginterpolForm::applySpacing() {
    const auto spacing = number(dtEdit);
    if (spacing && checkSheet())
        finish(series->withSpacing(workspace().document.sheet(), method(), *spacing));
}

void TreginterpolForm::finish(const EditResult &result) {
    if (applyEdit(result)) close();
}
