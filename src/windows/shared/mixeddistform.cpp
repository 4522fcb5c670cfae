#include "windows/shared/mixeddistform.h"

#include <QHideEvent>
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

QString indexName(num::SimilarityIndex id) {
    return QString::fromStdString(std::string(num::entryOf(id).text));
}

TmixeddistForm::TmixeddistForm(const std::vector<ColumnType> &types)
    : OptionsWindow("Similarity measures for mixed data", Closing::Hides) {
    setWindowModality(Qt::ApplicationModal);
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(addPanel());
    layout->setSizeConstraint(QLayout::SetFixedSize);

    const auto addType = [&](const QString &label, ColumnType type) {
        Items<num::SimilarityIndex> items;
        for (const num::SimilarityIndex id : num::mixedChoices(type)) items.emplace_back(indexName(id), id);
        const bool occurs = std::ranges::count(types, type) > 0;
        return choice(label, items).enabledWhen([occurs] { return occurs; });
    };
    contCombo = addType("Continuous or unspecified variables", ColumnType::Continuous);
    ordinalCombo = addType("Ordinal variates", ColumnType::Ordinal);
    nominalCombo = addType("Nominal variates", ColumnType::Nominal);
    binaryCombo = addType("Binary variates", ColumnType::Binary);
    button("Close", {[this] { close(); }});
}

num::MixedIndices TmixeddistForm::ask() {
    show();
    asking.exec();
    return {contCombo->value(), ordinalCombo->value(), nominalCombo->value(), binaryCombo->value()};
}

void TmixeddistForm::hideEvent(QHideEvent *event) {
    if (!event->spontaneous()) asking.quit(); // not when it is only minimised
}
