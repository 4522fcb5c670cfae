// Asks which similarity index the "Mixed" index is to use for each type of columns.
#pragma once

#include "numerics/distances/similarity.h"
#include "windows/optionswindow.h"

#include <QEventLoop>

// The types of columns as the numerical library knows them.
std::vector<num::ColumnType> columntypes(const QStringList &datatypes);
QString indexName(num::SimilarityIndex id);

class TmixeddistForm : public OptionsWindow {
public:
    explicit TmixeddistForm(const std::vector<num::ColumnType> &types);

    num::MixedIndices ask(); // returns when the user closes the window

private:
    void hideEvent(QHideEvent *event) override;

    Choice<num::SimilarityIndex> *contCombo, *ordinalCombo, *nominalCombo, *binaryCombo;
    QEventLoop asking;
};
