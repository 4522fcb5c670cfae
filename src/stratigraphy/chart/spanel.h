// The controls of one panel of the stratigraphic chart.
#pragma once

#include "document/stratchart.h"

#include <QGroupBox>

class QCheckBox;
class QComboBox;
class QLineEdit;

namespace stratigraphy {

class Tspanel : public QGroupBox {
    Q_OBJECT

public:
    explicit Tspanel(int index);

    // A position beyond the names is kept, with nothing chosen in its list.
    void showSettings(const StratPanel &panel, const QStringList &columnNames);

signals:
    void edited(const StratPanel &panel);
    void moved(int by);
    void deleted();

private:
    QLineEdit *addField(const QString &label, QString StratPanel::*setting);
    QComboBox *addList(const QString &label, int StratPanel::*setting);
    QCheckBox *addCheck(const QString &caption, bool StratPanel::*setting);
    template <class T> void edit(T StratPanel::*setting, const T &value);

    StratPanel settings;
    QStringList names;
    QLineEdit *widthEdit, *titleEdit;
    QComboBox *depthCombo, *dataCombo, *data2combo, *typecombo;
    QCheckBox *levelsCheck, *levelsrCheck;
};

} // namespace stratigraphy
