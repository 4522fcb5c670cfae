/*
 * Builds the controls of one panel and reports what the user does to them. Each control is tied to
 * one StratPanel field by a pointer to member, and a change goes through edit, which sends the
 * whole panel with `edited`. The box holds only a copy of the settings: the receiver changes the
 * chart and answers with showSettings. The connected signals don't come from setText,
 * setCurrentIndex or setChecked, so filling in the controls sends nothing back.
 */
#include "stratigraphy/chart/spanel.h"

#include "windows/controls.h"

#include <QCheckBox>
#include <QComboBox>
#include <QFormLayout>
#include <QLineEdit>
#include <QStyle>
#include <QToolButton>

namespace stratigraphy {

Tspanel::Tspanel(int index) : QGroupBox("Panel " + QString::number(index + 1)) {
    auto *form = new QFormLayout(this);
    form->setVerticalSpacing(2);
    form->setFieldGrowthPolicy(QFormLayout::AllNonFixedFieldsGrow); // KDE's style would keep the lists narrow
    auto *buttons = new QHBoxLayout;
    const auto addButton = [&](const QString &caption, QStyle::StandardPixmap picture, auto action) {
        auto *button = new QToolButton;
        button->setText(caption);
        button->setToolTip(caption);
        button->setIcon(style()->standardIcon(picture));
        button->setFocusPolicy(Qt::StrongFocus); // which ends an edit before the panels change places
        connect(button, &QToolButton::clicked, this, action);
        buttons->addWidget(button);
        return button;
    };
    ignoreSecondClick(*addButton("Delete", QStyle::SP_BrowserStop, [this] { emit deleted(); }));
    addButton("Move left", QStyle::SP_ArrowLeft, [this] { emit moved(-1); });
    addButton("Move right", QStyle::SP_ArrowRight, [this] { emit moved(1); });
    buttons->addStretch();
    form->addRow(buttons);

    widthEdit = addField("Width:", &StratPanel::width);
    titleEdit = addField("Title:", &StratPanel::title);
    depthCombo = addList("Level:", &StratPanel::depth);
    dataCombo = addList("Data start:", &StratPanel::data);
    data2combo = addList("Data end:", &StratPanel::data2);
    typecombo = addList("Type:", &StratPanel::type);
    // The position in this list is the value of StratPanel::type, from 0 for "Line" to 7 for
    // "Zones"; an item put in between would renumber those after it.
    typecombo->addItems({"Line", "Dots", "Line+dots", "Silhouette", "Bars", "Stacked", "Spindle", "Zones"});
    levelsCheck = addCheck("Levels left", &StratPanel::levels);
    levelsrCheck = addCheck("Levels right", &StratPanel::levelsr);
    form->addRow(levelsCheck, levelsrCheck);
    // Measured once all rows and types are in; the column names come later and must not change it.
    setFixedWidth(sizeHint().width());
}

template <class T> void Tspanel::edit(T StratPanel::*setting, const T &value) {
    StratPanel next = settings;
    next.*setting = value;
    // The slots get `next`, not `settings`, because showSettings may overwrite `settings` while
    // they still read their argument.
    if (std::exchange(settings, next) != next) emit edited(next); // once: a message box ends an edit again
}

QLineEdit *Tspanel::addField(const QString &label, QString StratPanel::*setting) {
    auto *field = new QLineEdit;
    static_cast<QFormLayout *>(layout())->addRow(label, field);
    // A pasted cell brings its line break, which would end the panel's line in the file.
    connect(field, &QLineEdit::editingFinished, this,
            [=, this] { edit(setting, field->text().simplified()); });
    return field;
}

QComboBox *Tspanel::addList(const QString &label, int StratPanel::*setting) {
    auto *list = new QComboBox;
    // The width follows the minimum contents length, so long column names don't widen the list.
    list->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    static_cast<QFormLayout *>(layout())->addRow(label, list);
    // currentIndexChanged would also fire while showSettings refills the list, and would overwrite
    // the setting.
    connect(list, &QComboBox::activated, this, [=, this](int item) { edit(setting, item); });
    return list;
}

// Unlike addField and addList, this leaves the layout to the caller, which puts two boxes in one
// row.
QCheckBox *Tspanel::addCheck(const QString &caption, bool StratPanel::*setting) {
    auto *box = new QCheckBox(caption);
    connect(box, &QCheckBox::clicked, this, [=, this](bool on) { edit(setting, on); });
    return box;
}

void Tspanel::showSettings(const StratPanel &panel, const QStringList &columnNames) {
    settings = panel;
    // Refilled only for new names; clear drops the choice, so the positions are set afterwards.
    if (std::exchange(names, columnNames) != columnNames)
        for (QComboBox *list : {depthCombo, dataCombo, data2combo}) {
            list->clear();
            list->addItems(names);
        }
    widthEdit->setText(panel.width);
    titleEdit->setText(panel.title);
    depthCombo->setCurrentIndex(panel.depth);
    dataCombo->setCurrentIndex(panel.data);
    data2combo->setCurrentIndex(panel.data2);
    typecombo->setCurrentIndex(panel.type);
    levelsCheck->setChecked(panel.levels);
    levelsrCheck->setChecked(panel.levelsr);
}

} // namespace stratigraphy
