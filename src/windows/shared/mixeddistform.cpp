#include "windows/shared/mixeddistform.h"

#include <QVBoxLayout>

#include <algorithm>

using num::ColumnType;

std::vector<ColumnType> columntypes(const QStringList &datatypes) {
    std::vector<ColumnType> types;
    for (const QString &datatype : datatypes)
        types.push_back(datatype == "-"         ? ColumnType::Continuous
                        : datatype == "Ordinal" ? ColumnType::Ordinal
                        : datatype == "Nominal" ? ColumnType::Nominal
                        : datatype == "Binary"  ? ColumnType::Binary
                                                : ColumnType::Other);
    return types;
}

TmixeddistForm::TmixeddistForm() : OptionsWindow("Similarity measures for mixed data") {
    setWindowModality(Qt::ApplicationModal);
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(addPanel());
    layout->setSizeConstraint(QLayout::SetFixedSize);
    contCombo = addType("Continuous or unspecified variables", ColumnType::Continuous);
    ordinalCombo = addType("Ordinal variates", ColumnType::Ordinal);
    nominalCombo = addType("Nominal variates", ColumnType::Nominal);
    binaryCombo = addType("Binary variates", ColumnType::Binary);
    button("Close", {[this] { close(); }});
}

QComboBox *TmixeddistForm::addType(const QString &label, ColumnType type) {
    QStringList items;
    for (const num::SimilarityIndex index : num::mixedChoices(type)) {
        const std::string_view text = num::entryOf(index).text;
        items.append(QString::fromLatin1(text.data(), static_cast<qsizetype>(text.size())));
    }
    return choice(label, items);
}

void TmixeddistForm::execute(const std::vector<ColumnType> &types, Answered whenAnswered) {
    answered = std::move(whenAnswered);
    for (const auto &[list, type] :
         {std::pair{contCombo, ColumnType::Continuous}, std::pair{ordinalCombo, ColumnType::Ordinal},
          std::pair{nominalCombo, ColumnType::Nominal}, std::pair{binaryCombo, ColumnType::Binary}})
        list->setEnabled(std::find(types.begin(), types.end(), type) != types.end());
    show();
}

void TmixeddistForm::closeEvent(QCloseEvent *event) {
    OptionsWindow::closeEvent(event);
    const auto chosen = [](const QComboBox *list, ColumnType type) {
        return num::mixedChoices(type)[static_cast<std::size_t>(list->currentIndex())];
    };
    if (const auto next = std::exchange(answered, nullptr))
        next({chosen(contCombo, ColumnType::Continuous), chosen(ordinalCombo, ColumnType::Ordinal),
              chosen(nominalCombo, ColumnType::Nominal), chosen(binaryCombo, ColumnType::Binary)});
}
