#include "sheet/boxcoxform.h"

#include "dialogs/dialogs.h"
#include "windows/selecteddata.h"
#include "windows/workspace.h"

#include <QLabel>

#include <cmath>

static constexpr int digits = 6;

TboxcoxForm::TboxcoxForm() : EditWindow("Box-Cox transformation") {
    lambdaEdit = field("Lambda:", {}, {bound(&TboxcoxForm::checkLambda)});
    connect(lambdaEdit, &QLineEdit::textEdited, this, &TboxcoxForm::lambdaEditChange);
    loglikeLabel = value("Log likelihood:");
    actionButton("Transform", &TboxcoxForm::compute);
}

void TboxcoxForm::execute() {
    auto selected = getcolumns();
    if (!selected) return;
    QString message;
    auto read = BoxCox::from(std::move(*selected), message);
    if (!read) {
        dialogs().error(message);
        return;
    }
    sample = std::move(read);
    rememberSheet();
    if (sample->shift() != 0)
        dialogs().warning("Adding " + generalNumber(sample->shift())
                          + " to avoid zero or negative input values");
    lambdaval = sample->bestLambda();
    lambdaEdit->setText(generalNumber(lambdaval, digits));
    showLikelihood();
    show();
}

void TboxcoxForm::showLikelihood() {
    loglikeLabel->setText(generalNumber(sample->loglikelihood(lambdaval), digits));
}

std::optional<double> TboxcoxForm::typedLambda() const {
    const QString text = lambdaEdit->text().trimmed();
    return text.isEmpty() || text == "-" ? 0 : readNumber(text);
}

// While the user types, what can't be used is no mistake yet.
void TboxcoxForm::lambdaEditChange() {
    const auto lambda = typedLambda();
    if (!lambda || std::abs(*lambda) > BoxCox::largestLambda) return;
    lambdaval = *lambda;
    showLikelihood();
}

void TboxcoxForm::checkLambda() {
    const auto lambda = typedLambda();
    if (!lambda)
        dialogs().error("Invalid numerical value");
    else if (std::abs(*lambda) > BoxCox::largestLambda)
        dialogs().error("Lambda must be between -4 and 4");
    else if (readNumber(lambdaEdit->text().trimmed()))
        return; // no text stands for 0
    lambdaEdit->setText(generalNumber(lambdaval, digits));
}

void TboxcoxForm::compute() {
    if (checkSheet() && applyEdit(sample->transformed(workspace().document.sheet(), lambdaval))) close();
}
