#include "windows/optionswindow.h"

#include "graphics/decimalspinbox.h"
#include "windows/appearance.h"

#include <QLabel>
#include <QVBoxLayout>

namespace {

// Every change by the user ends as an edit does, also by the arrows, the keys and the wheel.
template <class Base> class SpinBox : public Base {
    void stepBy(int steps) override {
        Base::stepBy(steps);
        emit this->editingFinished();
    }
};

} // namespace

// ---- Placing ----

QWidget *OptionsWindow::addPanel() {
    panel = new QWidget;
    panel->hide();
    auto *column = new QVBoxLayout(panel);
    column->setContentsMargins(0, 0, 0, 0);
    options = new QGridLayout;
    options->setColumnStretch(1, 1);
    column->addLayout(options);
    column->addStretch(1);
    return panel;
}

void OptionsWindow::placeOption(const QString &label, QWidget *option, const Effect &effect) {
    const int row = options->rowCount();
    QLabel *text = nullptr;
    if (label.isEmpty()) {
        options->addWidget(option, row, 0, 1, -1);
    } else {
        text = new QLabel(label);
        text->setTextFormat(Qt::PlainText);
        text->setBuddy(option);
        options->addWidget(text, row, 0);
        options->addWidget(option, row, 1);
    }
    panel->show();
    addOption(option, text, effect, panel);
}

void OptionsWindow::placeList(const QString &label, QComboBox *list, const Effect &effect) {
    list->setMaximumWidth(scaled(200, font())); // also for names from the sheet
    list->setSizeAdjustPolicy(QComboBox::AdjustToContents);
    placeOption(label, list, effect);
    connect(list, &QComboBox::activated, this, [=, this] { act(list, effect); });
}

void OptionsWindow::placeField(const QString &label, QLineEdit *field, const Effect &effect) {
    field->setMinimumWidth(scaled(80, font())); // 9999 must not read as 999
    field->setMaximumWidth(scaled(100, font()));
    placeOption(label, field, effect);
    connect(field, &QLineEdit::editingFinished, this, [=, this] {
        if (!field->isModified()) return;
        field->setModified(false);
        act(field, effect);
    });
}

void OptionsWindow::placeSpin(const QString &label, QAbstractSpinBox *spin, const Effect &effect) {
    placeOption(label, spin, effect);
    connect(spin, &QAbstractSpinBox::editingFinished, this, [=, this] {
        if (isChanged(spin)) act(spin, effect);
    });
}

void OptionsWindow::fillGroup(QGroupBox *box, const std::function<void()> &addOptions) {
    placeOption({}, box);
    QGridLayout *outside = std::exchange(options, new QGridLayout(box));
    addOptions();
    options = outside;
}

// ---- The kinds of options ----

Option<QCheckBox> OptionsWindow::check(const QString &caption, Effect effect) {
    auto *box = new QCheckBox(caption);
    placeOption({}, box, effect);
    connect(box, &QCheckBox::clicked, this, [=, this] { act(box, effect); });
    return option(box);
}

Option<QRadioButton> OptionsWindow::radio(const QString &caption, Effect effect) {
    auto *box = new QRadioButton(caption);
    placeOption({}, box, effect);
    const auto beside = box->parentWidget()->findChildren<QRadioButton *>(Qt::FindDirectChildrenOnly);
    if (beside.first() == box) box->setChecked(true);
    connect(box, &QRadioButton::clicked, this, [=, this] { act(box, effect); });
    return option(box);
}

Option<CountField> OptionsWindow::count(const QString &label, int value, Effect effect) {
    auto *edit = new CountField;
    placeField(label, edit, effect);
    return option(edit).range(1, maximumCount).initially(value);
}

Option<NumberField> OptionsWindow::number(const QString &label, double value, Effect effect) {
    auto *edit = new NumberField;
    placeField(label, edit, effect);
    return option(edit).initially(value);
}

Option<QLineEdit> OptionsWindow::field(const QString &label, const QString &text, Effect effect) {
    auto *edit = new QLineEdit(text);
    placeField(label, edit, effect);
    return option(edit);
}

Option<QSpinBox> OptionsWindow::spin(const QString &label, int lowest, int highest, Effect effect) {
    QSpinBox *box = new SpinBox<QSpinBox>;
    box->setRange(lowest, highest);
    placeSpin(label, box, effect);
    return option(box);
}

Option<QDoubleSpinBox> OptionsWindow::decimalSpin(const QString &label, const SliderRange &range,
                                                  int decimals, Effect effect) {
    QDoubleSpinBox *box = new SpinBox<DecimalSpinBox>;
    box->setDecimals(decimals);
    box->setRange(range.lowest, range.highest);
    box->setSingleStep(range.step);
    box->setValue(range.value);
    box->setSuffix(range.unit);
    box->setMaximumWidth(scaled(120, font())); // also for a wide range
    placeSpin(label, box, effect);
    return option(box);
}

Option<ValueSlider> OptionsWindow::slider(const QString &label, const SliderRange &range, Effect effect) {
    auto *track = new ValueSlider(label, range);
    placeOption({}, track, effect);
    connect(track, &ValueSlider::changed, this, [=, this] { act(track, effect); });
    return option(track);
}

QPushButton *OptionsWindow::makeButton(const QString &caption, const Effect &effect) {
    auto *made = new QPushButton(caption);
    made->setAutoDefault(false);
    connect(made, &QPushButton::clicked, this, [=, this] { act(made, effect); });
    return made;
}

Option<QPushButton> OptionsWindow::button(const QString &caption, Effect effect) {
    QPushButton *made = makeButton(caption, effect);
    placeOption({}, made, effect);
    return option(made);
}

Option<QPushButton> OptionsWindow::buttonBeside(const QString &caption, Effect effect) {
    QPushButton *made = makeButton(caption, effect);
    options->addWidget(made, options->rowCount() - 1, 2);
    addOption(made, nullptr, effect, panel);
    return option(made);
}

Option<QLabel> OptionsWindow::value(const QString &label) {
    auto *text = new QLabel;
    text->setObjectName(label);
    text->setTextFormat(Qt::PlainText);
    text->setTextInteractionFlags(Qt::TextSelectableByMouse);
    placeOption(label, text, {});
    return option(text);
}

Option<QLabel> OptionsWindow::nameValue(const QString &label) {
    const Option<QLabel> text = value(label);
    text->setWordWrap(true);
    text->setFixedWidth(scaled(120, font()));
    return text;
}

Option<QLabel> OptionsWindow::remark(const QString &text) {
    const Option<QLabel> shown = value({});
    shown->setText(text);
    shown->setWordWrap(true);
    return shown;
}

Option<QGroupBox> OptionsWindow::group(const QString &caption, const std::function<void()> &addOptions) {
    auto *box = new QGroupBox(caption);
    fillGroup(box, addOptions);
    return option(box);
}
