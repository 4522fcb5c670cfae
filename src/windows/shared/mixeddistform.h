// Asks which similarity index the "Mixed" index is to use for each type of columns.
#pragma once

#include "numerics/similarity.h"
#include "windows/optionswindow.h"

// The types of columns as the numerical library knows them.
std::vector<num::ColumnType> columntypes(const QStringList &datatypes);

class TmixeddistForm : public OptionsWindow {
public:
    TmixeddistForm();

    // Gets the choices when the user closes the window.
    using Answered = std::function<void(const num::MixedIndices &)>;
    void execute(const std::vector<num::ColumnType> &types, Answered answered);

protected:
    void closeEvent(QCloseEvent *event) override;

private:
    QComboBox *addType(const QString &label, num::ColumnType type);

    QComboBox *contCombo, *ordinalCombo, *nominalCombo, *binaryCombo;
    Answered answered;
};
