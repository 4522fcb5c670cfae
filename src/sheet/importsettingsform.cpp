#include "sheet/importsettingsform.h"

TimportsettingsForm::TimportsettingsForm() : TableLayoutWindow("Import settings", Closing::Hides) {
    setWindowModality(Qt::ApplicationModal);
    addLayoutOptions();
    addButtons("OK", [this] { accept(); });
}

void TimportsettingsForm::execute(bool laidOutAsGrid, Answered whenAnswered) {
    answered = std::move(whenAnswered);
    wholeGrid = laidOutAsGrid;
    setStart(wholeGrid ? TableStart{typeRow, colorColumn} : usual);
    show();
}

void TimportsettingsForm::accept() {
    answer = start();
    if (!wholeGrid) usual = *answer;
    close();
}

void TimportsettingsForm::closeEvent(QCloseEvent *event) {
    TableLayoutWindow::closeEvent(event);
    const auto chosen = std::exchange(answer, std::nullopt);
    if (const auto next = std::exchange(answered, nullptr)) next(chosen);
}
